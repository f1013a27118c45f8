#pragma once
#include <string>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "engine/data/describe.h"
#include "sdk/save/saved_data.h"

/// Truth values, records and dates in the save store: as 1 and 0, as JSON, and in the round-trip form of dates.
/// A key is a text or the name of an enumeration value.
class SavedDataHelper {
 public:
  static bool GetBool(const std::string& key, bool otherwise = false) { return SavedData::GetInt(key, otherwise) > 0; }
  static void SetBool(const std::string& key, bool value) { SavedData::SetInt(key, value); }
  template <DescribedEnum E> static bool GetBool(E key, bool otherwise = false) { return GetBool(EnumName(key), otherwise); }
  template <DescribedEnum E> static void SetBool(E key, bool value) { SetBool(EnumName(key), value); }

  /// A new record when there is none. What can't be read of one is logged and costs nothing else; the text stays as it is
  /// until the next write.
  template <class T> static T GetFromJson(const std::string& key) {
    T record{};
    std::string text = SavedData::GetJSON(key), error;
    if (Trim(text).empty()) return record;
    Json json = Json::Parse(text, &error);
    if (error.empty()) FromJson(json, record, &error);
    if (!error.empty()) LogError(Text("saved record '", key, "' is damaged: ", error));
    return record;
  }
  template <class T> static void SetAsJson(const std::string& key, const T& value) { SavedData::SetJSON(key, ToJson(value).ToText()); }

  static std::string DateToString(const DateTime& date) { return date.ToText(); }
  static void SetDateTime(const std::string& key, const DateTime& date) { SavedData::SetString(key, date.ToText()); }
  /// False when the text is in an older form, read as well as can be: the date then wants to be written anew.
  static bool TryGetUnfixedDateTime(const std::string& text, DateTime& date);
  static bool TryGetUnfixedDateTimeByKey(const std::string& key, DateTime& date) { return TryGetUnfixedDateTime(SavedData::GetString(key), date); }
};
