#pragma once
#include <string>
#include <vector>
#include "engine/base/wall_clock.h"
#include "game/frame/progress/animal_types.h"
#include "game/frame/util/lazy_single.h"

/// When the Christmas event runs, and what of its calendar has been opened. By the device's clock.
class ChristmasEventDataManager : public LazySingle<ChristmasEventDataManager> {
  friend LazySingle;

 public:
  DateTime CurrentDate() const;
  bool IsChristmasEventEnabled() const;
  bool IsChristmasEggEnabled() const { return CurrentDate() >= initialEventDate; }       // with no end
  bool IsAdventDayAvailable(int index) const;
  /// Until the event's egg hatches; negative once that day has passed.
  float GetChristmasEggHatchSeconds() const;

  AnimalTypes EventAnimalType() const;       // set while the event runs in the main room
  void SetEventAnimalType(AnimalTypes type) { eventAnimal = type; }
  /// Its egg hatches by the calendar, while the event runs.
  bool IsEventAnimal(AnimalTypes type) const { return type == eventAnimal && IsChristmasEventEnabled(); }
  bool IsAdventCalendarUnlocked() const { return isCalendarUnlocked; }
  void SetIsAdventCalendarUnlocked(bool value);
  const std::vector<bool>& UnlockedChristmasGifts() const { return unlockedChristmasGifts; }
  void SetUnlockedChristmasGifts(std::vector<bool> gifts);

  void DebugSkipDays(int daysCount);
  void DebugSetInitialEventDate(const std::string& monthAndDay);     // "12-01"
  void DebugClearGiftsData();

 private:
  ChristmasEventDataManager();

  DateTime initialEventDate;
  bool isCalendarUnlocked = false;
  int skippedDays = 0;
  std::vector<bool> unlockedChristmasGifts;  // one for each day
  AnimalTypes eventAnimal = AnimalTypes::None;
};
