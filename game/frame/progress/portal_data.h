#pragma once
#include "engine/data/table.h"
#include "game/frame/progress/animal_types.h"

/// How the portal is earned, and how its games grow with the player. Lies at "PortalData".
struct PortalData {
  AnimalTypes unlockAfterAnimal1 = AnimalTypes::CherryPanda, unlockAfterAnimal2 = AnimalTypes::KiwiKoala;      // each opens a lock of the box
  AnimalLifeTypes unlockAfterAnimalLifeType = AnimalLifeTypes::Adult;
  AnimalTypes spawnEgg = AnimalTypes::BlackberrySheep;       // unlocked by the stars
  int initialPortalJumperDifficultyLevel = 1, initialPortalJumperStarDifficultyLevel = 3;
  int jumperDifficultyIncreasePerWin = 1, jumperDifficultyDecreasePerLose = 1;
  int spawnStarInBasketballLevel = 5;
  std::vector<int> spawnEggInPictureIndexes{0, 1};           // coloring pictures that carry a star
  int boxUnlockBonusCoins = 50, collectStarsBonusCoins = 100;

  static TableAsset<PortalData> Load() { return TableAsset<PortalData>("PortalData"); }
};
BOOST_DESCRIBE_STRUCT(PortalData, (),
                      (unlockAfterAnimal1, unlockAfterAnimal2, unlockAfterAnimalLifeType, spawnEgg, initialPortalJumperDifficultyLevel,
                       initialPortalJumperStarDifficultyLevel, jumperDifficultyIncreasePerWin, jumperDifficultyDecreasePerLose,
                       spawnStarInBasketballLevel, spawnEggInPictureIndexes, boxUnlockBonusCoins, collectStarsBonusCoins))
