/*
 * Keeps one record and one place for each creature type in memory, and writes them to the saved
 * data as they change. The constructor loads every type, in the current form or converted from the
 * older one. After that most setters go through Change, which finds the record, edits it and saves
 * it. Places lie under keys of their own, apart from the JSON record, and only types with a record
 * have theirs loaded.
 */
#include "game/frame/progress/animal_data_manager.h"
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/util/math_utils.h"

namespace {

constexpr const char* CONVERTED_KEY = "IsAnimalDataConverted";

}  // namespace

AnimalDataManager::AnimalDataManager() {
  const bool isConverted = SavedDataHelper::GetBool(CONVERTED_KEY);
  // A type that already has its new key is read from it even without the flag, so a conversion
  // that was broken off goes on without overwriting what it had saved.
  for (AnimalTypes type : EnumValues<AnimalTypes>()) Load(type, isConverted || SavedData::HasKey(GetAnimalDataKey(type)));
  // Set after the loop, so that the flag stands only once every type has been through it.
  if (!isConverted) SavedDataHelper::SetBool(CONVERTED_KEY, true);
}

void AnimalDataManager::Load(AnimalTypes type, bool isConverted) {
  if (isConverted) {
    AnimalData record = SavedDataHelper::GetFromJson<AnimalData>(GetAnimalDataKey(type));
    // A stage below Egg means no creature: neither record nor place is loaded, and AnimalExists
    // stays false.
    if (record.LifeType < AnimalLifeTypes::Egg) return;
    record.Type = type;                              // whatever a damaged one says
    Put(type, std::move(record));
  } else {
    AnimalLifeTypes lifeType = AnimalLifeTypes::None;
    // The older form keeps just the stage, under the bare name of the type.
    FromJson(Json(SavedData::GetString(EnumName(type))), lifeType);
    if (lifeType < AnimalLifeTypes::Egg) return;
    AddNewAnimalData(type, ConvertOldRecord(type, lifeType));
  }
  LoadPosition(type);
}

void AnimalDataManager::Put(AnimalTypes type, AnimalData record) {
  // The second value is true only for a new key, so a replaced record keeps its place in the order
  // and is not listed twice.
  if (animalsData.insert_or_assign(type, std::move(record)).second) order.push_back(type);
}

void AnimalDataManager::LoadPosition(AnimalTypes type) {
  const std::string& name = EnumName(type);
  // The x key alone decides whether there is a place; a missing z is read as 0.
  if (!SavedData::HasKey(name + "x")) return;
  auto read = [&](const char* axis) { return MathUtils::ParseFloat(SavedData::GetString(name + axis, "0"), 0); };
  animalsPositions[type] = {read("x"), 0, read("z")};
}

std::string AnimalDataManager::GetAnimalDataKey(AnimalTypes type) { return EnumName(type) + "Data"; }

AnimalData* AnimalDataManager::GetAnimalData(AnimalTypes type) {
  auto found = animalsData.find(type);
  // Map entries don't move when others are added, so the pointer outlasts later additions.
  if (found != animalsData.end()) return &found->second;
  LogError("Animal data was not found! AnimalType: " + EnumName(type));
  return nullptr;
}

std::vector<AnimalTypes> AnimalDataManager::GetUnlockedAnimals() const {
  std::vector<AnimalTypes> adults;
  for (AnimalTypes type : order)
    if (GetAnimalLifeType(type) == AnimalLifeTypes::Adult) adults.push_back(type);
  return adults;
}

int AnimalDataManager::GetAnimalsCount(AnimalLifeTypes lifeType) const {
  return int(std::ranges::count_if(animalsData, [&](const auto& entry) { return entry.second.LifeType == lifeType; }));
}

AnimalLifeTypes AnimalDataManager::GetAnimalLifeType(AnimalTypes type) const {
  auto found = animalsData.find(type);
  return found == animalsData.end() ? AnimalLifeTypes::None : found->second.LifeType;
}

// ---- Changes ----

void AnimalDataManager::AddNewAnimalData(AnimalTypes type, AnimalData record) {
  Put(type, std::move(record));
  SaveAnimalData(type);
}

void AnimalDataManager::SaveAnimalData(AnimalTypes type) {
  if (const AnimalData* record = GetAnimalData(type)) SavedDataHelper::SetAsJson(GetAnimalDataKey(type), *record);
}

void AnimalDataManager::Change(AnimalTypes type, const std::function<void(AnimalData&)>& change) {
  AnimalData* record = GetAnimalData(type);
  // Without a record nothing is changed or saved; GetAnimalData has already logged it.
  if (!record) return;
  change(*record);
  SaveAnimalData(type);
}

void AnimalDataManager::SetAnimalLifeType(AnimalTypes type, AnimalLifeTypes lifeType) { Change(type, [&](AnimalData& data) { data.LifeType = lifeType; }); }
void AnimalDataManager::SetIfAdultHasAppeared(AnimalTypes type, bool value) { Change(type, [&](AnimalData& data) { data.HasAdultAppeared = value; }); }
void AnimalDataManager::SetAnimalBabyState(AnimalTypes type, AnimalBabyState state) { Change(type, [&](AnimalData& data) { data.BabyState = state; }); }
void AnimalDataManager::SetTapToHatchCounter(AnimalTypes type, int counter) { Change(type, [&](AnimalData& data) { data.HatchCounter = counter; }); }
void AnimalDataManager::SetEggEndHatchTime(AnimalTypes type, const DateTime& date) { Change(type, [&](AnimalData& data) { data.EggHatchTime = date.ToText(); }); }

bool AnimalDataManager::TryGetAnimalStartAndEndEggTimes(AnimalTypes type, DateTime& start, DateTime& end, int& skipMinutes) {
  const AnimalData* record = GetAnimalData(type);
  skipMinutes = record ? record->SkipMinutes : 0;
  // Both dates must be readable. The first may have been written to start before the second fails,
  // which is why both are set again below.
  if (record && SavedDataHelper::TryGetUnfixedDateTime(record->EggStartTime.value_or(""), start) &&
      SavedDataHelper::TryGetUnfixedDateTime(record->EggHatchTime.value_or(""), end))
    return true;
  // The widest possible span, so a caller that ignores the result sees an egg that is nowhere near
  // hatching.
  start = DateTime::MIN;
  end = DateTime::MAX;
  return false;
}

void AnimalDataManager::SkipAllHatching() {
  // Goes over every record, whatever its stage, and saves each one.
  for (AnimalTypes type : order) SetEggEndHatchTime(type, DateTime::MIN);
}

// ---- Places ----

bool AnimalDataManager::TryGetSavedAnimalPosition(AnimalTypes type, Vec3& position) const {
  auto found = animalsPositions.find(type);
  if (found == animalsPositions.end()) return false;
  position = found->second;
  return true;
}

void AnimalDataManager::SaveAnimalPosition(AnimalTypes type, const Vec3& position) {
  animalsPositions[type] = position;
  // Saved with two decimals, while memory keeps the full value: 1.234 comes back as 1.23 after a
  // restart.
  SavedData::SetString(EnumName(type) + "x", NumberText(position.x, 2));
  SavedData::SetString(EnumName(type) + "z", NumberText(position.z, 2));
  SetAnimalRoomID(type, currentRoom);
}

void AnimalDataManager::SetAnimalRoomID(AnimalTypes type, RoomID room) { SavedData::SetInt(EnumName(type) + "RoomID", int(room)); }
RoomID AnimalDataManager::GetAnimalRoomID(AnimalTypes type) const { return RoomID(SavedData::GetInt(EnumName(type) + "RoomID")); }

void AnimalDataManager::RemoveAnimalPosition(AnimalTypes type) {
  animalsPositions.erase(type);
  for (const char* end : {"x", "z", "RoomID"}) SavedData::DeleteKey(EnumName(type) + end);
}

bool AnimalDataManager::IsAnimalPositionOccupied(float x, std::initializer_list<AnimalLifeTypes> lifeTypes) const {
  // Only x is compared, not depth or room, and the limit itself is free: for x = 2, a creature at
  // 2.5 is in the way and one at 3 is not.
  for (const auto& [type, position] : animalsPositions)
    if (std::abs(position.x - x) < 1 && Contains(lifeTypes, GetAnimalLifeType(type))) return true;
  return false;
}
