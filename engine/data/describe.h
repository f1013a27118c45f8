#pragma once
#include <array>
#include <limits>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/describe.h"
#include "engine/base/math.h"
#include "engine/base/wall_clock.h"
#include "engine/data/json.h"
#include "engine/data/name_check.h"

/// JSON for records, and names for enumeration values, from one description beside the members:
///
///     BOOST_DEFINE_ENUM_CLASS(Size, Small, Large)
///     struct Ball { float bounce = 0.5f; Size size = Size::Small; std::vector<Vec2> path; };
///     BOOST_DESCRIBE_STRUCT(Ball, (), (bounce, size, path))
///
///     Json json = ToJson(ball);               // {"bounce":0.5,"size":0,"path":[[1,2]]}
///     if (!FromJson(json, ball, &error)) …     // line 3: path[1]: expected [x, y], found a text
///
/// Reading keeps the start value of what is missing, null or wrong, and ignores members that it doesn't know.
/// A type of another kind takes part by its own `JsonForm`.

/// How a type is written and read. Specialise it:
///
///     template <> struct JsonForm<Angle> {
///       static Json Write(const Angle& value);
///       static bool Read(const Json& json, Angle& value, JsonReader& reader);     // false after reader.Fail(…)
///     };
template <class T>
struct JsonForm;

/// One reading: remembers where it is, for the message.
class JsonReader {
 public:
  bool unknownIsError = false;           // for authored content, where it is a slip of the pen
  std::string error;                     // the first one: "line 12: prices[3].size: there is no 'Huge'"

  /// Reads a part of the value at hand, which is called `name` or has the place `index`. A null changes nothing.
  template <class T>
  bool Read(const Json& json, T& value, std::string_view name, int index = -1) {
    if (json.IsNull() && !requires { JsonForm<T>::READS_NULL; }) return true;
    Place here{place, name, index};
    place = &here;
    bool good = JsonForm<T>::Read(json, value, *this);
    place = here.outer;
    return good;
  }
  bool Fail(const Json& json, std::string_view why);                 // always false
  bool Expected(const Json& json, std::string_view what);            // "expected …, found a text"; always false

 private:
  struct Place {
    const Place* outer;
    std::string_view name;
    int index;
  };
  const Place* place = nullptr;
};

template <class T>
Json ToJson(const T& value) { return JsonForm<T>::Write(value); }

/// False when something was wrong; all the rest is read nevertheless.
template <class T>
bool FromJson(const Json& json, T& value, std::string* error = nullptr) {
  JsonReader reader;
  bool good = JsonForm<T>::Read(json, value, reader);
  if (error) *error = std::move(reader.error);
  return good;
}

// ---- Enumerations ----

template <class E>
concept DescribedEnum = std::is_enum_v<E> && boost::describe::has_describe_enumerators<E>::value;

/// Names and values of one enumeration.
class EnumTable {
 public:
  struct Entry {
    int64_t value;
    std::string name;
  };
  struct Described {
    int64_t value;
    const char* name;
  };
  explicit EnumTable(std::span<const Described> all);
  const std::string* Name(int64_t value) const;
  const Entry* Find(std::string_view name) const;
  /// A name, or a number that has one.
  bool Read(const Json& json, int64_t& value, JsonReader& reader) const;

  template <DescribedEnum E>
  static const EnumTable& Of() {
    static const EnumTable table = []<template <class...> class L, class... D>(L<D...>) {
      static constexpr std::array<Described, sizeof...(D)> all{Described{int64_t(D::value), D::name}...};
      return EnumTable(all);
    }(boost::describe::describe_enumerators<E>());
    return table;
  }

 private:
  std::vector<Entry> entries;             // by value
  std::vector<uint32_t> byName;
  bool dense = false;                     // values follow each other without a gap
};

/// The name in the source; for a value without one its number. The text stays valid.
template <DescribedEnum E>
const std::string& EnumName(E value) {
  if (const std::string* name = EnumTable::Of<E>().Name(int64_t(value))) return *name;
  thread_local std::string number;
  return number = std::to_string(int64_t(value));
}

template <DescribedEnum E>
std::optional<E> EnumFromName(std::string_view name) {
  const EnumTable::Entry* entry = EnumTable::Of<E>().Find(name);
  return entry ? std::optional(E(entry->value)) : std::nullopt;
}

/// All values in the order of the description.
template <DescribedEnum E>
const auto& EnumValues() {
  using All = boost::describe::describe_enumerators<E>;
  static constexpr auto values = []<template <class...> class L, class... D>(L<D...>) {
    return std::array<E, sizeof...(D)>{D::value...};
  }(All());
  return values;
}

/// In records enumerations are numbers, as keys of maps they are names; both are read everywhere.
template <DescribedEnum E>
struct JsonForm<E> {
  static Json Write(E value) { return int64_t(value); }
  static bool Read(const Json& json, E& value, JsonReader& reader) {
    int64_t number;
    if (!EnumTable::Of<E>().Read(json, number, reader)) return false;
    value = E(number);
    return true;
  }
};

// ---- Records ----

template <class T>
concept DescribedRecord = std::is_class_v<T> && boost::describe::has_describe_members<std::remove_const_t<T>>::value;

/// Calls `action(name, member)` for each described member, those of the bases first.
template <DescribedRecord T, class Action>
void ForEachMember(T& record, Action&& action) {
  using namespace boost::describe;
  boost::mp11::mp_for_each<describe_members<std::remove_const_t<T>, mod_any_access | mod_inherited>>(
      [&](auto d) { action(std::string_view(d.name), record.*d.pointer); });
}

template <DescribedRecord T> requires(!std::is_const_v<T>)
struct JsonForm<T> {
  static Json Write(const T& record) {
    JsonObject object;
    ForEachMember(record, [&](std::string_view name, const auto& member) { object[name] = ToJson(member); });
    return object;
  }
  static bool Read(const Json& json, T& record, JsonReader& reader) {
    if (!json.IsObject()) return reader.Expected(json, "an object");
    bool good = true;
    size_t known = 0;
    ForEachMember(record, [&](std::string_view name, auto& member) {
      const Json* value = json.Object().Find(name);
      if (!value) return;
      ++known;
      good &= reader.Read(*value, member, name);
    });
    if constexpr (requires(const NameFault& fault) { record.CheckNames(fault); })
      if (NameCheck::isOn) record.CheckNames([&](std::string_view name, const std::string& why) { good &= reader.Fail(json.Has(name) ? json[name] : json, why); });
    if (reader.unknownIsError && known < json.Size()) return FailUnknown(json, record, reader);
    return good;
  }

 private:
  static bool FailUnknown(const Json& json, T& record, JsonReader& reader) {
    for (const JsonMember& given : json.Object()) {
      bool known = false;
      ForEachMember(record, [&](std::string_view name, auto&) { known |= name == given.name; });
      if (!known) return reader.Fail(given.value, "there is no value called '" + given.name + "'");
    }
    return false;
  }
};

// ---- Plain values ----

template <>
struct JsonForm<Json> {
  static constexpr bool READS_NULL = true;
  static Json Write(const Json& value) { return value; }
  static bool Read(const Json& json, Json& value, JsonReader&) { value = json; return true; }
};

#define JSON_FORM(type) \
  template <> \
  struct JsonForm<type> { \
    static Json Write(const type& value); \
    static bool Read(const Json& json, type& value, JsonReader& reader); \
  };
JSON_FORM(bool)
JSON_FORM(float)
JSON_FORM(double)
JSON_FORM(std::string)
JSON_FORM(Vec2)                // [x, y]
JSON_FORM(Vec3)                // [x, y, z] or [x, y]
JSON_FORM(Rect)                // [x, y, width, height]
JSON_FORM(Color)               // "#rrggbbaa"
JSON_FORM(DateTime)            // as DateTime::ToText
#undef JSON_FORM

bool ReadWhole(const Json& json, int64_t least, int64_t most, int64_t& value, JsonReader& reader);

template <std::integral T>
struct JsonForm<T> {
  static Json Write(T value) { return value; }
  static bool Read(const Json& json, T& value, JsonReader& reader) {
    using Limits = std::numeric_limits<T>;
    constexpr int64_t most = sizeof(T) == 8 ? std::numeric_limits<int64_t>::max() : int64_t(Limits::max());
    int64_t number;
    if (!ReadWhole(json, int64_t(Limits::min()), most, number, reader)) return false;
    value = T(number);
    return true;
  }
};

// ---- Collections. What is read replaces the old content ----

template <class T>
struct JsonForm<std::optional<T>> {
  static constexpr bool READS_NULL = true;
  static Json Write(const std::optional<T>& value) { return value ? ToJson(*value) : Json(); }
  static bool Read(const Json& json, std::optional<T>& value, JsonReader& reader) {
    value.reset();
    if (json.IsNull()) return true;
    T found{};
    if (!JsonForm<T>::Read(json, found, reader)) return false;
    value = std::move(found);
    return true;
  }
};

template <class T>
struct JsonForm<std::vector<T>> {
  static Json Write(const std::vector<T>& values) {
    JsonList list;
    list.reserve(values.size());
    for (const T& value : values) list.push_back(ToJson(value));
    return list;
  }
  static bool Read(const Json& json, std::vector<T>& values, JsonReader& reader) {
    if (!json.IsList()) return reader.Expected(json, "a list");
    values.clear();
    values.reserve(json.Size());
    bool good = true;
    for (const Json& element : json.List()) {
      T value{};
      good &= reader.Read(element, value, {}, int(values.size()));
      values.push_back(std::move(value));
    }
    return good;
  }
};

template <class T, size_t N>
struct JsonForm<std::array<T, N>> {
  static Json Write(const std::array<T, N>& values) { return ToJson(std::vector<T>(values.begin(), values.end())); }
  static bool Read(const Json& json, std::array<T, N>& values, JsonReader& reader) {
    if (!json.IsList() || json.Size() > N) return reader.Expected(json, "a list of up to " + std::to_string(N));
    bool good = true;
    for (size_t i = 0; i < json.Size(); ++i) good &= reader.Read(json.List()[i], values[i], {}, int(i));
    return good;
  }
};

template <class T>
struct JsonForm<std::set<T>> {
  static Json Write(const std::set<T>& values) { return ToJson(std::vector<T>(values.begin(), values.end())); }
  static bool Read(const Json& json, std::set<T>& values, JsonReader& reader) {
    std::vector<T> list;
    bool good = JsonForm<std::vector<T>>::Read(json, list, reader);
    values = std::set<T>(list.begin(), list.end());
    return good;
  }
};

/// An object; the keys are texts, whole numbers or enumeration values.
template <class K, class V>
struct JsonForm<std::map<K, V>> {
  static Json Write(const std::map<K, V>& values) {
    JsonObject object;
    for (const auto& [key, value] : values) {
      if constexpr (DescribedEnum<K>) object[EnumName(key)] = ToJson(value);
      else if constexpr (std::is_integral_v<K>) object[std::to_string(key)] = ToJson(value);
      else object[key] = ToJson(value);
    }
    return object;
  }
  static bool Read(const Json& json, std::map<K, V>& values, JsonReader& reader) {
    if (!json.IsObject()) return reader.Expected(json, "an object");
    values.clear();
    bool good = true;
    for (const auto& [name, element] : json.Object()) {
      K key{};
      V value{};
      if (!reader.Read(Json(name), key, name)) { good = false; continue; }
      good &= reader.Read(element, value, name);
      values[std::move(key)] = std::move(value);
    }
    return good;
  }
};
