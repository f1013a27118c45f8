#pragma once
#include "engine/ui/ui_skeleton.h"
#include "game/coins/ad_popups.h"
#include "game/frame/progress/animal_types.h"

/// After a lost level: for coins the orders that failed come once more. Shows how the chef feels, and how it would feel then.
class FoodWatchAdPopup : public SimpleAdPopup {
 public:
  void Init(AnimalTypes chef);

  Ref<UiSkeleton> skeleton, secondSkeleton;

  BOOST_DESCRIBE_CLASS(FoodWatchAdPopup, (SimpleAdPopup), (skeleton, secondSkeleton), (), ())
};
