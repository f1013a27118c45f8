#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>
#include "engine/base/wall_clock.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/util/lazy_single.h"

/// The shell stands in the second room, all others in the main room. The names are save keys.
enum class BedType { JungleBed = 1, Hammock = 2, Shell = 3, Pineapple = 4, CrownBed = 7, ElephantBed = 8 };
BOOST_DESCRIBE_ENUM(BedType, JungleBed, Hammock, Shell, Pineapple, CrownBed, ElephantBed)

/// Who sleeps in a seat, and until when. Saved as JSON with these names, in this order.
struct BedSeatSaveData {
  AnimalTypes AnimalType = AnimalTypes::None;                // kept after it has left
  bool IsActive = false;                                     // it lies there
  bool IsSelfEquiped = false;                                // it went to bed by itself
  std::optional<std::string> SleepStartTime, SleepEndTime;   // dates
};
BOOST_DESCRIBE_STRUCT(BedSeatSaveData, (), (AnimalType, IsActive, IsSelfEquiped, SleepStartTime, SleepEndTime))

struct BedData {
  std::vector<BedSeatSaveData> Seats;
};
BOOST_DESCRIBE_STRUCT(BedData, (), (Seats))

/// The saved seats of all beds, those of the other room too.
class BedDataManager : public LazySingle<BedDataManager> {
  friend LazySingle;

 public:
  /// The live data: change it, then call `SaveBedData`. Null, with a line in the log, when there is no such bed.
  BedData* GetBedData(BedType type);
  /// The same for one seat, which is added when an older record lacks it.
  BedSeatSaveData* GetSeat(BedType type, int seatIndex);
  static std::string GetBedDataKey(BedType type);
  void SaveBedData(BedType type);
  /// False when a date can't be read; the sleep then has no end.
  bool TryGetBedStartAndEndTimes(BedType type, int seatIndex, DateTime& start, DateTime& end);
  void SetIfBedSeatIsActive(BedType type, int seatIndex, bool isActive);

  bool IsAnimalSleepingAnywhere(AnimalTypes animal, BedData*& bedData, BedType& bedType);
  bool IsAnimalSleepingAnywhere(AnimalTypes animal) { BedData* data; BedType type; return IsAnimalSleepingAnywhere(animal, data, type); }
  /// Ends its sleep now, wherever it lies: it is wanted elsewhere. False when it doesn't sleep.
  bool TryWakeAnimal(AnimalTypes animal);
  void ResetAllBedsEndTimes();                               // all sleepers have slept enough

 private:
  BedDataManager();

  std::map<BedType, BedData> bedData;
};
