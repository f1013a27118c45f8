#pragma once
#include "engine/ui/ui_skeleton.h"
#include "game/coins/ad_popups.h"
#include "game/frame/progress/animal_types.h"

/// How a day in the kitchen went, with its tips and the chef.
class FoodEndGamePopup : public PopupController {
 public:
  void Init(AnimalTypes chef) { chefType = chef; }
  void Show(bool win, int tips);

  Ref<UiText> txtCoins;
  Ref<SceneObject> winLabel, loseLabel, rays, btnReplay;
  Ref<UiSkeleton> skeleton;

  BOOST_DESCRIBE_CLASS(FoodEndGamePopup, (PopupController), (txtCoins, winLabel, loseLabel, rays, btnReplay, skeleton), (), ())

 private:
  AnimalTypes chefType = AnimalTypes::None;
};

/// After a lost level: for coins the orders that failed come once more. Shows how the chef feels, and how it would feel then.
class FoodWatchAdPopup : public SimpleAdPopup {
 public:
  void Init(AnimalTypes chef);

  Ref<UiSkeleton> skeleton, secondSkeleton;

  BOOST_DESCRIBE_CLASS(FoodWatchAdPopup, (SimpleAdPopup), (skeleton, secondSkeleton), (), ())
};
