/*
 * Finds how many seconds an egg takes: the creature's own time first, then the event's, never
 * below 0, then the list. With 3 entries, spawn id 3 or -1 gives 172800.
 */
#include "game/frame/progress/egg_spawn_times_data.h"
#include "game/frame/progress/christmas_event_data_manager.h"

float EggSpawnTimesData::GetHatchTime(AnimalTypes type, int spawnId) {
  TableAsset<EggSpawnTimesData> times = Load();
  for (const SpecialEggTime& special : times->specialEggs)
    if (special.animalType == type) return special.hatchTime;
  const ChristmasEventDataManager& event = ChristmasEventDataManager::Instance();
  if (event.IsEventAnimal(type)) return std::max(0.0f, event.GetChristmasEggHatchSeconds());
  return spawnId >= 0 && spawnId < int(times->hatchTimes.size()) ? times->hatchTimes[size_t(spawnId)] : LONGEST;
}
