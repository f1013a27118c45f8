/*
 * Picks an egg's hatch time: its special row, then eventSeconds for eventAnimal if set, then the
 * list; ids outside it give LONGEST.
 */
#include "game/frame/progress/egg_times.h"

float EggTimes::GetHatchTime(AnimalTypes type, int spawnId) {
  TableAsset<EggTimes> times = Load();
  for (const SpecialEggTime& special : times->specialEggs)
    if (special.animalType == type) return special.hatchTime;
  if (eventSeconds && type == eventAnimal) return std::max(0.0f, eventSeconds());
  return spawnId >= 0 && spawnId < int(times->hatchTimes.size()) ? times->hatchTimes[size_t(spawnId)] : LONGEST;
}
