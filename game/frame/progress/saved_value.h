#pragma once
#include "engine/base/find.h"
#include "sdk/save/saved_data_helper.h"

/// How a type is kept in the save store: numbers and enumerations as whole numbers, truth values as 1 and 0, dates in
/// their round-trip form, everything else as JSON.
class SavedForm {
 public:
  template <class T> static void Write(const std::string& key, const T& value) {
    if constexpr (std::is_same_v<T, std::string>) SavedData::SetString(key, value);
    else if constexpr (std::is_same_v<T, DateTime>) SavedDataHelper::SetDateTime(key, value);
    else if constexpr (std::is_integral_v<T> || std::is_enum_v<T>) SavedData::SetInt(key, int(value));
    else SavedDataHelper::SetAsJson(key, value);
  }
  template <class T> static T Read(const std::string& key, const T& otherwise = {}) {
    if constexpr (std::is_same_v<T, std::string>) return SavedData::GetString(key, otherwise);
    else if constexpr (std::is_same_v<T, bool>) return SavedDataHelper::GetBool(key, otherwise);
    else if constexpr (std::is_enum_v<T>) return Known(T(SavedData::GetInt(key, int(otherwise))), otherwise);
    else if constexpr (std::is_integral_v<T>) return T(SavedData::GetInt(key, int(otherwise)));
    else return SavedDataHelper::GetFromJson<T>(key);
  }

 private:
  /// Nobody could get a door or a machine out of a state that doesn't exist.
  template <class T> static T Known(T saved, T otherwise) { return Contains(EnumValues<T>(), saved) ? saved : otherwise; }
};

/// A value of the player's progress. Reading is free; every assignment is saved at once under the name of its key.
///
///     progress.Coins = progress.Coins + 5;
template <auto KEY, class T>
class SavedValue {
 public:
  operator const T&() const { return value; }
  const T& Get() const { return value; }
  SavedValue& operator=(T next) {
    value = std::move(next);
    Save();
    return *this;
  }
  /// Changes it in place, for maps and lists.
  template <class Change> void Modify(Change&& change) {
    change(value);
    Save();
  }
  void Clear() { *this = T{}; }
  void SetUnsaved(T next) { value = std::move(next); }
  void Load() { value = SavedForm::Read<T>(EnumName(KEY)); }

 private:
  void Save() { SavedForm::Write(EnumName(KEY), value); }
  T value{};
};
