/*
 * Swaps a sprite between two pictures at a fixed interval, beginning unlit or by an even chance.
 */
#include "game/frame/motion/blinking_light.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void BlinkingLight::FirstFrame() {
  spriteRenderer = Find<SpriteRenderer>();
  Light(!startOff && Random::Value() > 0.5f);
}

void BlinkingLight::FrameStep() {
  if (blinkTimer >= blinkInterval) {
    Light(!lit);
    // Subtracted, not set to 0, so the rhythm doesn't drift: at 1.02 with an interval of 1 the
    // next count begins at 0.02.
    blinkTimer -= blinkInterval;
  }
  blinkTimer += Clock::DeltaTime();
}

void BlinkingLight::Light(bool value) {
  lit = value;
  if (spriteRenderer) spriteRenderer->sprite = lit ? onSprite : offSprite;
}

REGISTER_COMPONENT(BlinkingLight)
