/*
 * Dresses the chef's skeletons and sets looping animations on them for two popups: one picks mood
 * and labels by the result, the other shows a failed and a happy chef at once.
 */
#include "game/minigames/restaurant/food_end_popups.h"
#include "engine/scene/authored.h"
#include "game/creatures/anim/animal_animations_data.h"
#include "game/creatures/skins/animal_skins_manager.h"

namespace {

void Show(UiSkeleton& skeleton, AnimalTypes type, const SpineAni& animation, const SpineAni& feeling) {
  AnimalSkinsManager::Instance().TrySetCustomSkin(type, skeleton);
  SpineAnimationsController chef(&skeleton);
  chef.PlayAnimation(animation, true);
  chef.PlayAnimation(feeling, true);
}

}  // namespace

// Init has to come first, since chefType is None until then. The leading scope in ::Show reaches
// the helper above, which this member would otherwise hide.
void FoodEndGamePopup::Show(bool win, int tips) {
  const TableAsset<AnimalAnimationsData> animations("AnimalAnimationsData");
  Object()->SetActive(true);
  ::Show(*skeleton, chefType, win ? animations->airplane : animations->whoops, win ? animations->happy : animations->sad);
  txtCoins->SetText(std::to_string(tips));
  for (const auto& [part, isShown] : {std::pair{winLabel, win}, {loseLabel, !win}, {rays, win}, {btnReplay, !win}}) part->SetActive(isShown);
}

void FoodWatchAdPopup::Init(AnimalTypes chef) {
  const TableAsset<AnimalAnimationsData> animations("AnimalAnimationsData");
  ::Show(*skeleton, chef, animations->whoops, animations->sad);
  ::Show(*secondSkeleton, chef, animations->airplane, animations->happy);
}

REGISTER_COMPONENT(FoodEndGamePopup, FoodWatchAdPopup)
