// Earlier versions kept each value of a creature under a key of its own, most of them with the creature's number behind
// the name. Read once; the old keys stay where they are.
#include "engine/base/text.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/egg_spawn_times_data.h"
#include "game/frame/progress/player_data_manager.h"

AnimalData AnimalDataManager::ConvertOldRecord(AnimalTypes type, AnimalLifeTypes lifeType) {
  int id = SavedData::GetInt(EnumName(type) + "Number");
  auto key = [id](const char* name) { return Text(name, id); };
  DateTime start, end;
  if (PlayerDataManager::Instance().LoadAndFixDate(key("EggStart"), key("Egg"), std::trunc(EggSpawnTimesData::GetHatchTime(type, id)), start, end)) {
    SavedDataHelper::SetDateTime(key("EggStart"), start);
    SavedDataHelper::SetDateTime(key("Egg"), end);
  }
  auto date = [&](const char* name) {
    DateTime found;
    SavedDataHelper::TryGetUnfixedDateTimeByKey(key(name), found);
    return found.ToText();
  };

  AnimalData record(id, type, lifeType);
  auto read = [&](const char* name, auto& value) { FromJson(Json(SavedData::GetString(key(name))), value); };      // what makes no sense stays as it is
  read("babyType", record.BabyLifeType);
  read("babyState", record.BabyState);
  read("babyStatus", record.BabyStatus);
  record.IsEggPlaced = SavedDataHelper::GetBool(key("EggHatching"));
  record.HasAdultAppeared = SavedDataHelper::GetBool(Text("animalId ", id, "_first_time_appear"));
  record.HatchCounter = SavedData::GetInt(key("tapToHatchCounter"));
  record.FeedToGrowCounter = SavedData::GetInt(key("feedToGrowCounter"));
  record.EggStartTime = date("EggStart");
  record.EggHatchTime = date("Egg");
  record.SkipMinutes = SavedData::GetInt(key("EggSkipMinutes"));
  return record;
}
