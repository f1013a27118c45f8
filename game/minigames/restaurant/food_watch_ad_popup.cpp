/*
 * Sets up two skeletons of the same chef in the same skin, one looping the whoops animation with
 * the sad one, the other airplane with happy.
 */
#include "game/minigames/restaurant/food_watch_ad_popup.h"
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

// Needs both skeletons assigned, as they are dereferenced without a check.
void FoodWatchAdPopup::Init(AnimalTypes chef) {
  const TableAsset<AnimalAnimationsData> animations("AnimalAnimationsData");
  ::Show(*skeleton, chef, animations->whoops, animations->sad);
  ::Show(*secondSkeleton, chef, animations->airplane, animations->happy);
}

REGISTER_COMPONENT(FoodWatchAdPopup)
