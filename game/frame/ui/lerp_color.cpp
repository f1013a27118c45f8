/*
 * Blends an image, a sprite or both between two colours by the shared pulse. A delay leads into
 * that pulse, and in any other state the frame step leaves the colour alone.
 */
#include "game/frame/ui/lerp_color.h"
#include "engine/scene/authored.h"

void LerpColor::FirstFrame() {
  if (lerpState == LerpState::Lerp) StartLerp();
}

void LerpColor::StartLerp() {
  lerpState = LerpState::Lerp;
  RestartPulse();
}

void LerpColor::StartLerp(float delay) {
  delayTime = delay;
  delayTimer = 0;
  lerpState = LerpState::Delay;
}

void LerpColor::StartCustomLerp(LerpState state, float speed, int count) {
  lerpState = state;
  lerpSpeed = speed;
  lerpCount = count;
}

void LerpColor::EndLerp() {
  lerpState = LerpState::Neutral;
  // StartLerp leaves the count as it is, so without this the next run would end after its first
  // pulse.
  lerpCounter = 0;
  RestartPulse();
  Apply(startColor);
}

void LerpColor::Apply(const Color& color) {
  if (image) image->SetColor(color);
  if (sprite) sprite->SetColor(color);
}

void LerpColor::FrameStep() {
  if (lerpState == LerpState::Delay && DelayIsOver()) return StartLerp();
  if (lerpState != LerpState::Lerp) return;
  if (StepPulse() == Pulse::Ended) EndLerp();
  else Apply(Lerp(startColor, endColor, Blend()));
}

REGISTER_COMPONENT(LerpColor)
