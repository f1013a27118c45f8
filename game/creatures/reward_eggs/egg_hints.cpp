/*
 * Drives two bubbles on the food map, one for an egg that is still locked and one for an egg that
 * can be fetched. Both go through `PulseWithEgg`, and a flag for each keeps repeated calls from
 * starting its animation again. The locked hint can be moved while it shows and is taken down by
 * `HideLockedEggHint`; the unlocked one replaces it and stays.
 */
#include "game/creatures/reward_eggs/egg_rewards_collectables_controller.h"

// On the food map, a bubble with an egg says that there is one to be won, and another one that it can be fetched.

namespace {

constexpr float LOWEST_HINT = -3.5f;                   // units
constexpr float APPEAR_TIME = 0.4f, PULSE_TIME = 1;    // seconds
constexpr float NEW_EGG_SCALE = 1.1f, UNLOCKED_EGG_SCALE = 1.2f;

// Cancels what still runs on the bubble, or an older tween would fight the new one over the scale.
// It grows from 0 to 1, and only then swings between 1 and `scale`.
void PulseWithEgg(const UiGraphic& bubble, UiImage& icon, const PictureAsset& egg, float scale) {
  icon.picture = egg;
  SceneObject* object = bubble.Object();
  object->SetActive(true);
  Tweens::Cancel(object);
  object->SetLocalScale(0);
  Tweens::Scale(object, 1, APPEAR_TIME).OnComplete([=] { Tweens::Scale(object, {scale, scale, 1}, PULSE_TIME).SetThereAndBack(); });
}

}  // namespace

void EggRewardsCollectablesController::ShowLockedEggHint(const LockedEggRewardAnimal& row, float distanceFactor, float eggY) {
  SceneObject* button = newEggHintButton->Object();
  // Runs on each call, so the bubble follows the egg even when the rest is skipped. With a factor
  // of 0.5, an `eggY` of -4 gives -2, while -10 gives -5 and is held at -3.5.
  button->SetPosition({button->Position().x, std::max(LOWEST_HINT, distanceFactor * eggY), 0});
  // Until the hint is hidden, another `row` changes neither the picture nor where a click leads.
  if (isNewEggHintShown) return;
  eggHintCanvas->SetActive(true);
  PulseWithEgg(*button->Find<UiImage>(), *newEggHintIcon, row.animalEgg, NEW_EGG_SCALE);
  newEggHintButton->onClick.Add(this, [this, egg = row.animalType] { LeadTo(egg); });
  isNewEggHintShown = true;
}

void EggRewardsCollectablesController::HideLockedEggHint() {
  if (!isNewEggHintShown) return;
  Tweens::Cancel(newEggHintButton->Object());
  // Showing adds a handler each time, so without this the next hint would still lead to the former
  // egg as well.
  newEggHintButton->onClick.RemoveOwner(this);
  eggHintCanvas->SetActive(false);
  isNewEggHintShown = false;
}

void EggRewardsCollectablesController::ShowUnlockedEggHint(const PictureAsset& egg) {
  HideLockedEggHint();
  // Set before the flag is checked, so a later call can change the egg without disturbing the
  // pulse.
  unlockedEggHintIcon->picture = egg;
  if (isUnlockedEggHintShown) return;
  PulseWithEgg(*unlockedEggHint, *unlockedEggHintIcon, egg, UNLOCKED_EGG_SCALE);
  isUnlockedEggHintShown = true;
}
