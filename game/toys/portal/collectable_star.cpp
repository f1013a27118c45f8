/*
 * Runs one star from its arrival to its tap. EnableAnimations unlocks it and starts the glow's
 * repeating tweens and the Twinkle routine; until then isInteractable is false and OnTouch ignores
 * taps. The first tap locks it again, stops the routine and the tweens, and raises OnTouched,
 * whose listener takes over the star.
 */
#include "game/toys/portal/collectable_star.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"

namespace {

constexpr float FADE_TIME = 1, TURN_TIME = 3, SHRINK_TIME = 2.5f;      // of the glow, seconds for each way
constexpr float GLOW_SCALE = 0.8f, GLOW_ANGLE = 45;
constexpr float TWINKLE_PAUSE = 10;            // seconds
constexpr float WAG_ANGLE = 45, WAG_TIME = 0.25f;
constexpr float GLOW_OUT_TIME = 0.5f;

}  // namespace

void CollectableStar::EnableAnimations() {
  trail->SetActive(false);
  isInteractable = true;
  Tweens::Fade(glow.Get(), 0, FADE_TIME).SetThereAndBack();
  Tweens::Rotate(glow.Get(), GLOW_ANGLE, TURN_TIME).SetThereAndBack();
  Tweens::Scale(glow.Get(), GLOW_SCALE, SHRINK_TIME).SetThereAndBack();
  fxPrefab.Instantiate(Object()->Parent(), Position());
  StartRoutine(Twinkle());
}

/// Each star at its own time.
Routine CollectableStar::Twinkle() {
  co_await Seconds(Random::Range(0.0f, TWINKLE_PAUSE));
  while (true) {
    // A round lasts TWINKLE_PAUSE in all: the wag takes 0.25 + 1 + 0.25 = 1.5 seconds, so the
    // pause before it is 10 - 1.5 = 8.5.
    co_await Seconds(TWINKLE_PAUSE - 6 * WAG_TIME);
    fxPrefab.Instantiate(Object()->Parent(), Position());
    Tweens::Rotate(Object(), WAG_ANGLE, WAG_TIME).SetEase(Ease::OutCubic);
    co_await Seconds(WAG_TIME);
    Tweens::Rotate(Object(), -WAG_ANGLE, 2 * WAG_TIME).SetEase(Ease::InOutBounce).SetThereAndBack(2);
    co_await Seconds(4 * WAG_TIME);
    Tweens::Rotate(Object(), 0, WAG_TIME).SetEase(Ease::OutCubic);
    co_await Seconds(WAG_TIME);
  }
}

void CollectableStar::OnTouch(const PelTouchPtr&) {
  if (!isInteractable) return;
  isInteractable = false;
  // The routine and the tweens go first, or a wag or the pulsing glow would work against the fade
  // and whatever movement a listener starts.
  StopRoutines();
  Tweens::Cancel(Object());
  Tweens::Cancel(glow.Get());
  Tweens::Fade(glow.Get(), 0, GLOW_OUT_TIME);
  trail->SetActive(true);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalEggAppear);
  fxPrefab.Instantiate(Object(), Position());
  OnTouched.Raise();
}

REGISTER_COMPONENT(CollectableStar)
