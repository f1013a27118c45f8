/*
 * Reads a stored date: blank text gives the minimum date, exact text is parsed, and the rest is
 * guessed and reported as false.
 */
#include "sdk/save/saved_data_helper.h"
#include "sdk/util/system_utils.h"

bool SavedDataHelper::TryGetUnfixedDateTime(const std::string& text, DateTime& date) {
  if (Trim(text).empty()) {
    date = DateTime::MIN;
    return true;
  }
  if (std::optional<DateTime> exact = DateTime::Parse(text)) {
    date = *exact;
    return true;
  }
  date = SystemUtils::DateTimeParse(text);
  return false;
}
