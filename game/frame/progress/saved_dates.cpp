// Older versions wrote dates in the device's own form, where day and month can be taken for each other. What was not
// read from the strict form is set right here: days and months change places where that makes the likelier date.
#include <cmath>
#include "game/frame/progress/player_data_manager.h"

namespace {

constexpr int MONTHS_TO_DAYS_THRESHOLD = 13;      // a day below it could be a month

DateTime Exchanged(const DateTime& date, bool keepTime) {
  return DateTime::From(date.Year(), date.Day(), date.Month(), keepTime ? date.Hour() : 0, keepTime ? date.Minute() : 0,
                        keepTime ? date.Second() : 0, date.GetKind()).value_or(date);
}

}  // namespace

void PlayerDataManager::LoadLastTime() {
  DateTime date;
  bool isStrict = SavedDataHelper::TryGetUnfixedDateTimeByKey(EnumName(Keys::LastTime), date);
  if (!isStrict) {
    DateTime now = DateTime::Now();
    if (date.Day() < MONTHS_TO_DAYS_THRESHOLD) {
      DateTime exchanged = Exchanged(date, false);
      if (date < exchanged && exchanged < now) date = exchanged;
    }
    date = std::min(date, now);
  }
  LastTime.SetUnsaved(date);
}

bool PlayerDataManager::LoadAndFixDate(const std::string& startKey, const std::string& endKey, double maxSeconds, DateTime& start, DateTime& end) {
  if (!fixedDataKeysInThisSession.insert(startKey).second) {
    start = DateTime::MIN;
    end = DateTime::MAX;
    return false;
  }
  bool endIsStrict = SavedDataHelper::TryGetUnfixedDateTimeByKey(endKey, end);
  bool startIsStrict = SavedDataHelper::TryGetUnfixedDateTimeByKey(startKey, start);
  if (!endIsStrict || !startIsStrict) TryFixDate(end, start, LastTime, int(std::ceil(maxSeconds / 60)));
  return true;
}

void PlayerDataManager::TryFixDate(DateTime& end, DateTime& start, const DateTime& lastTime, int maxMinutes) {
  if (start.Day() >= MONTHS_TO_DAYS_THRESHOLD || end.Day() >= MONTHS_TO_DAYS_THRESHOLD) return;
  DateTime otherEnd = Exchanged(end, true), otherStart = Exchanged(start, true);
  bool isWrong = start > DateTime::Now() || lastTime.Date() < start.Date() || (end - start).TotalMinutes() > maxMinutes ||
                 (otherEnd < end && (otherEnd - otherStart).TotalMinutes() <= maxMinutes);
  if (!isWrong) return;
  end = otherEnd;
  start = otherStart;
}

void PlayerDataManager::LoadAndTryFixPortalCooldownTimes(double maxSeconds) {
  DateTime start, end;
  if (!LoadAndFixDate(EnumName(Keys::PortalCooldownStartTime), EnumName(Keys::PortalCooldownTime), maxSeconds, start, end)) return;
  PortalCooldownTime = end;
  PortalCooldownStartTime = start;
}

void PlayerDataManager::LoadAndTryFixWashingMachineTimes(double maxSeconds) {
  DateTime start, end;
  if (!LoadAndFixDate(EnumName(Keys::WashingMachineStartTime), EnumName(Keys::WashingMachineWorkEnd), maxSeconds, start, end)) return;
  WashingMachineEndTime = end;
  WashingMachineStartTime = start;
}
