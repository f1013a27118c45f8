/*
 * Plays the kitchen's skeleton animations on tracks and remembers whether the pot's lid is open.
 * Equipping and unequipping play once and are followed by a loop. The first pot tap opens the lid
 * and later ones cook, until `PlayEquip` closes it and taps start over.
 */
#include "game/toys/kitchen/kitchen_toy_animation_controller.h"
#include "engine/scene/authored.h"

namespace {
constexpr float LID_CLOSE_DELAY = 0.25f, LID_FALL_TIME = 0.2f;         // seconds
}

void KitchenToyAnimationController::PlayAnimationOnTrack(const KitchenAnimation& animation) {
  skeletonAnimation->Animations().Set(int(animation.track), animation.animation, false);
}

void KitchenToyAnimationController::AddAnimationToTrack(const KitchenAnimation& animation, float delay) {
  skeletonAnimation->Animations().Queue(int(animation.track), animation.animation, false, delay);
}

void KitchenToyAnimationController::GoOnWith(const KitchenAnimation& animation) {
  skeletonAnimation->Animations().Queue(int(animation.track), animation.animation, true);
}

void KitchenToyAnimationController::PlayEquip() {
  PlayAnimationOnTrack(equipAnim);
  GoOnWith(equippedAnim);
  skeletonAnimation->Animations().SetEmpty(int(lidOpenAnim.track), LID_FALL_TIME);       // closed, also when the last one has just left
  potOpen = false;
}

void KitchenToyAnimationController::PlayUnEquip() {
  PlayAnimationOnTrack(unequipAnim);
  GoOnWith(idleAnim);
  // Only an open lid has a closing to play; `potOpen` itself stays set until the next `PlayEquip`.
  if (potOpen) AddAnimationToTrack(lidCloseAnim, LID_CLOSE_DELAY);
}

KitchenToyAnimationController::PotTap KitchenToyAnimationController::HandlePotTap() {
  if (!potOpen) {
    potOpen = true;
    PlayAnimationOnTrack(lidOpenAnim);
    return {.duration = lidOpenAnim.Duration(), .isFirst = true};
  }
  PlayAnimationOnTrack(potCookingAnim);
  AddAnimationToTrack(potCookingAnim, 0);
  AddAnimationToTrack(lidOpenSmokeAnim, 0);
  // Cooking plays twice in a row, so 0.6 seconds gives 1.2; the smoke isn't counted.
  return {.duration = 2 * potCookingAnim.Duration()};
}

REGISTER_COMPONENT(KitchenToyAnimationController)
