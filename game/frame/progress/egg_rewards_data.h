#pragma once
#include "engine/base/find.h"
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "game/frame/progress/animal_types.h"

/// One creature that is won by collecting stickers.
struct LockedEggRewardAnimal {
  AnimalTypes animalType = AnimalTypes::None;
  PictureAsset animalEgg, sticker, lockIcon, collectableBarIcon, popupLabel;
  int requiredStickersCount = 0;
};
BOOST_DESCRIBE_STRUCT(LockedEggRewardAnimal, (), (animalType, animalEgg, sticker, lockIcon, collectableBarIcon, popupLabel, requiredStickersCount))

/// All of them, in the order in which they are offered. Lies at "EggRewardsData/EggRewardsData".
struct EggRewardsData {
  std::vector<LockedEggRewardAnimal> lockedAnimals;
  const LockedEggRewardAnimal* Find(AnimalTypes type) const { return FindBy(lockedAnimals, &LockedEggRewardAnimal::animalType, type); }
  static TableAsset<EggRewardsData> Load();
};
BOOST_DESCRIBE_STRUCT(EggRewardsData, (), (lockedAnimals))
