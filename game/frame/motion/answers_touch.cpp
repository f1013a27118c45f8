/*
 * Wiggles its object and plays its clip as soon as it is pressed, without keeping the touch;
 * running tweens are cancelled first, so that quick presses don't pile up.
 */
#include "game/frame/motion/answers_touch.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"

void AnswersTouch::Answer() {
  Tweens::Cancel(Object());
  Wiggle(Object(), degrees);
  SoundController::PlayAudioClip(clip, {.pitch = 1});
}

REGISTER_COMPONENT(AnswersTouch)
