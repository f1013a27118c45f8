/*
 * Keeps one record per bed type in memory, loaded from the save when the manager is built, and
 * writes a bed's whole record back as JSON after a change. The lookups hand out pointers into the
 * `bedData` map, so callers edit live data and must call `SaveBedData` themselves, while the
 * methods that end a sleep save on their own. A seat counts as occupied by its `IsActive` flag,
 * not by the creature named in it.
 */
#include "game/creatures/beds/bed_data_manager.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "sdk/save/saved_data_helper.h"

namespace {

struct BedSeats {
  BedType type;
  int count;
};
/// Beds are searched in this order.
constexpr BedSeats BED_SEATS[] = {{BedType::JungleBed, 1}, {BedType::Hammock, 2},  {BedType::Shell, 1},
                                  {BedType::Pineapple, 1}, {BedType::CrownBed, 1}, {BedType::ElephantBed, 2}};

}  // namespace

BedDataManager::BedDataManager() {
  for (const BedSeats& bed : BED_SEATS) {
    BedData& data = bedData[bed.type] = SavedDataHelper::GetFromJson<BedData>(GetBedDataKey(bed.type));
    // Only a record without seats gets the default count; saved seats are left as they are.
    if (data.Seats.empty()) data.Seats.resize(size_t(bed.count));
  }
}

std::string BedDataManager::GetBedDataKey(BedType type) { return EnumName(type) + "Data"; }

BedData* BedDataManager::GetBedData(BedType type) {
  auto found = bedData.find(type);
  if (found != bedData.end()) return &found->second;
  LogError(Text("there is no bed ", EnumName(type)));
  return nullptr;
}

BedSeatSaveData* BedDataManager::GetSeat(BedType type, int seatIndex) {
  BedData* data = GetBedData(type);
  if (!data || seatIndex < 0) return nullptr;
  // Growing the vector may move its seats, so a seat pointer fetched earlier for this bed must not
  // be used after a call with a higher index.
  if (size_t(seatIndex) >= data->Seats.size()) data->Seats.resize(size_t(seatIndex) + 1);
  return &data->Seats[size_t(seatIndex)];
}

void BedDataManager::SaveBedData(BedType type) {
  if (const BedData* data = GetBedData(type)) SavedDataHelper::SetAsJson(GetBedDataKey(type), *data);
}

bool BedDataManager::TryGetBedStartAndEndTimes(BedType type, int seatIndex, DateTime& start, DateTime& end) {
  const BedSeatSaveData* seat = GetSeat(type, seatIndex);
  if (seat && SavedDataHelper::TryGetUnfixedDateTime(seat->SleepStartTime.value_or(""), start) &&
      SavedDataHelper::TryGetUnfixedDateTime(seat->SleepEndTime.value_or(""), end))
    return true;
  // The first date may already have been written when the second one fails, so both are replaced.
  start = DateTime::MIN;
  end = DateTime::MAX;
  return false;
}

void BedDataManager::SetIfBedSeatIsActive(BedType type, int seatIndex, bool isActive) {
  BedData* data = GetBedData(type);
  // Unlike `GetSeat`, this adds no seat: an index beyond the record changes and saves nothing.
  if (!data || seatIndex < 0 || size_t(seatIndex) >= data->Seats.size()) return;
  data->Seats[size_t(seatIndex)].IsActive = isActive;
  SaveBedData(type);
}

// ---- Sleepers ----

bool BedDataManager::IsAnimalSleepingAnywhere(AnimalTypes animal, BedData*& found, BedType& type) {
  for (const BedSeats& bed : BED_SEATS) {
    for (const BedSeatSaveData& seat : bedData[bed.type].Seats) {
      if (!seat.IsActive || seat.AnimalType != animal) continue;
      found = &bedData[bed.type];
      type = bed.type;
      return true;
    }
  }
  // `type` stays unset here, so callers may read it only after true.
  found = nullptr;
  return false;
}

bool BedDataManager::TryWakeAnimal(AnimalTypes animal) {
  BedData* data;
  BedType type;
  if (!IsAnimalSleepingAnywhere(animal, data, type)) return false;
  // This can't come up empty: the search above has just matched the same condition in the same
  // record.
  auto seat = std::ranges::find_if(data->Seats, [&](const auto& s) { return s.IsActive && s.AnimalType == animal; });
  seat->SleepEndTime = DateTime::Now().ToText();
  seat->IsActive = false;
  SaveBedData(type);
  return true;
}

void BedDataManager::ResetAllBedsEndTimes() {
  for (auto& [type, data] : bedData) {
    for (BedSeatSaveData& seat : data.Seats) {
      seat.SleepEndTime = DateTime::MIN.ToText();
      seat.IsActive = false;
    }
    SaveBedData(type);
  }
}
