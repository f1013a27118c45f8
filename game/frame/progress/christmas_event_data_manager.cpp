/*
 * Answers what the Christmas calendar allows today and saves what has been opened. All date
 * questions compare CurrentDate, the device's time plus skipped days, with initialEventDate. The
 * unlocked flag and the gifts are loaded at construction and saved by their setters; the start
 * date, skipped days and event animal live in memory only, so debug changes to them end with the
 * program.
 */
#include "game/frame/progress/christmas_event_data_manager.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "game/frame/progress/animal_data_manager.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr int EVENT_DAYS = 39;
constexpr int LAST_EVENT_GIFT_INDEX = 23;
constexpr int MOST_SKIPPED_DAYS = 100;       // with one command
constexpr const char* CALENDAR_KEY = "AdventCalendarUnlocked";
constexpr const char* GIFTS_KEY = "ChristmasGifts";

TimeSpan Days(int64_t days) { return {days * TimeSpan::DAY}; }

}  // namespace

ChristmasEventDataManager::ChristmasEventDataManager()
    : initialEventDate(*DateTime::From(2021, 12, 1)),
      isCalendarUnlocked(SavedDataHelper::GetBool(CALENDAR_KEY)),
      unlockedChristmasGifts(SavedDataHelper::GetFromJson<std::vector<bool>>(GIFTS_KEY)) {}

DateTime ChristmasEventDataManager::CurrentDate() const { return DateTime::Now() + Days(skippedDays); }

bool ChristmasEventDataManager::IsChristmasEventEnabled() const {
  // The end is exclusive: 1 December plus 39 days is 9 January, so 8 January is the last full day.
  return initialEventDate <= CurrentDate() && CurrentDate() < initialEventDate + Days(EVENT_DAYS);
}

// Counted from 0: index 0 opens on 1 December and index 23 on 24 December.
bool ChristmasEventDataManager::IsAdventDayAvailable(int index) const { return CurrentDate() >= initialEventDate + Days(index); }

float ChristmasEventDataManager::GetChristmasEggHatchSeconds() const {
  // With no gifts saved yet, the day of the last gift is used. Otherwise the length of the list
  // counts, whether its gifts are opened or not.
  int64_t days = unlockedChristmasGifts.empty() ? LAST_EVENT_GIFT_INDEX : int64_t(unlockedChristmasGifts.size());
  return float((initialEventDate + Days(days) - CurrentDate()).TotalSeconds());
}

AnimalTypes ChristmasEventDataManager::EventAnimalType() const {
  // Outside the event None is a normal answer and is not logged.
  if (eventAnimal == AnimalTypes::None && IsChristmasEventEnabled())
    LogError("Christmas event animal type is NONE! Animal type must be set by ChristmasEgg when ChristmasEventController initializes.");
  return eventAnimal;
}

void ChristmasEventDataManager::SetIsAdventCalendarUnlocked(bool value) {
  isCalendarUnlocked = value;
  SavedDataHelper::SetBool(CALENDAR_KEY, value);
}

void ChristmasEventDataManager::SetUnlockedChristmasGifts(std::vector<bool> gifts) {
  unlockedChristmasGifts = std::move(gifts);
  SavedDataHelper::SetAsJson(GIFTS_KEY, unlockedChristmasGifts);
}

// Calls add up, and a negative count does nothing, so time can't be turned back.
void ChristmasEventDataManager::DebugSkipDays(int daysCount) { skippedDays += std::clamp(daysCount, 0, MOST_SKIPPED_DAYS); }

void ChristmasEventDataManager::DebugSetInitialEventDate(const std::string& monthAndDay) {
  std::string digits = monthAndDay;
  std::erase(digits, '-');
  const bool isWritten = digits.size() == 4 && std::ranges::all_of(digits, [](char c) { return c >= '0' && c <= '9'; });
  // "12-01" becomes 1201, which splits into month 12 and day 1. Other text gives 0, so month and
  // day are 0 and make no date.
  const int number = isWritten ? *ParseInt(digits) : 0;          // month and day
  const std::optional<DateTime> date = DateTime::From(DateTime::Now().Year(), number / 100, number % 100);
  if (date) initialEventDate = *date;
  else LogWarning("Wrong date format: " + monthAndDay + ". Correct format: MM-dd, e.g. 12-01");
}

void ChristmasEventDataManager::DebugClearGiftsData() {
  SetIsAdventCalendarUnlocked(false);
  SetUnlockedChristmasGifts({});
  AnimalDataManager& animals = AnimalDataManager::Instance();
  if (!animals.AnimalExists(eventAnimal)) return;
  AnimalData* record = animals.GetAnimalData(eventAnimal);
  // A stage below Egg counts as no creature when records are next loaded; until then the record
  // itself stays in memory.
  record->LifeType = AnimalLifeTypes::None;
  record->HatchCounter = 0;
  animals.SaveAnimalData(eventAnimal);
}
