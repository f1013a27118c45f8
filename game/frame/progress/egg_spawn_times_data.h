#pragma once
#include <vector>
#include "engine/data/table.h"
#include "game/frame/progress/animal_types.h"

struct SpecialEggTime {
  AnimalTypes animalType = AnimalTypes::None;
  float hatchTime = 0;                       // seconds
};
BOOST_DESCRIBE_STRUCT(SpecialEggTime, (), (animalType, hatchTime))

/// How long eggs take, at "EggSpawnTimesData". Readable with no room loaded, since old records need it.
struct EggSpawnTimesData {
  std::vector<float> hatchTimes;             // seconds by spawn id
  std::vector<SpecialEggTime> specialEggs;   // creatures with a time of their own

  static constexpr float LONGEST = 172800;   // for every spawn id beyond the list

  static TableAsset<EggSpawnTimesData> Load() { return TableAsset<EggSpawnTimesData>("EggSpawnTimesData"); }
  static float GetHatchTime(AnimalTypes type, int spawnId);
};
BOOST_DESCRIBE_STRUCT(EggSpawnTimesData, (), (hatchTimes, specialEggs))
