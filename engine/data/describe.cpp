/*
 * Turns enumerations, plain values and small geometric types into JSON and back. A reader that
 * can't use its input leaves a message in the `JsonReader` through `Fail` or `Expected` and
 * returns false, which callers pass on. The message names the line and the path to the faulty
 * value. Enumerations go through a table that is sorted once and then searched by number or by
 * name.
 */
#include "engine/data/describe.h"
#include <algorithm>
#include <cmath>
#include <numeric>
#include "engine/base/text.h"

// ---- Messages ----

bool JsonReader::Fail(const Json& json, std::string_view why) {
  // The first message stays, as later ones tend to be consequences of it. The answer is false in
  // either case, so callers can return it directly.
  if (!error.empty()) return false;
  std::string path;
  // Goes from the innermost place outwards, putting each part in front. An index is joined without
  // a dot: "name", then "[2]", then "foods" gives "foods[2].name".
  for (const Place* at = place; at; at = at->outer) {
    std::string part = at->index >= 0 ? Text('[', at->index, ']') : std::string(at->name);
    if (part.empty()) continue;
    path = path.empty() || path[0] == '[' ? part + path : part + "." + path;
  }
  if (json.Line()) error = Text("line ", json.Line(), ": ");
  if (!path.empty()) error += path + ": ";
  error += why;
  return false;
}

bool JsonReader::Expected(const Json& json, std::string_view what) {
  // Indexed by the type's number, so the order must match `Json::Type`. Whole and fractional
  // numbers are separate types with the same wording.
  constexpr const char* KINDS[] = {"nothing", "a truth value", "a number", "a number", "a text", "a list", "an object"};
  // `Fail` would drop the message anyway; this saves building it.
  if (!error.empty()) return false;
  return Fail(json, Text("expected ", what, ", found ", KINDS[int(json.GetType())]));
}

// ---- Enumerations ----

EnumTable::EnumTable(std::span<const Described> all) : byName(all.size()) {
  for (const Described& one : all) entries.push_back({one.value, one.name});
  std::ranges::stable_sort(entries, {}, &Entry::value);
  std::iota(byName.begin(), byName.end(), 0u);
  std::ranges::sort(byName, {}, [&](uint32_t i) -> const std::string& { return entries[i].name; });
  // Dense means that the values run on without gap or repeat, so a place is found by subtraction.
  // Both tests are needed: 1, 1, 3 has the right span for three entries but lacks 2.
  dense = !entries.empty() && entries.back().value - entries.front().value == int64_t(entries.size()) - 1 &&
          std::ranges::adjacent_find(entries, {}, &Entry::value) == entries.end();
}

const std::string* EnumTable::Name(int64_t value) const {
  if (dense) {
    // Unsigned, so that one comparison covers both ends: with 5 as the first value, 3 wraps to a
    // huge place and is refused.
    uint64_t place = uint64_t(value) - uint64_t(entries.front().value);
    return place < entries.size() ? &entries[place].name : nullptr;
  }
  auto found = std::ranges::lower_bound(entries, value, {}, &Entry::value);
  return found != entries.end() && found->value == value ? &found->name : nullptr;
}

const EnumTable::Entry* EnumTable::Find(std::string_view name) const {
  auto nameOf = [&](uint32_t i) -> std::string_view { return entries[i].name; };
  auto found = std::ranges::lower_bound(byName, name, {}, nameOf);
  return found != byName.end() && nameOf(*found) == name ? &entries[*found] : nullptr;
}

bool EnumTable::Read(const Json& json, int64_t& value, JsonReader& reader) const {
  if (json.IsText()) {
    if (const Entry* entry = Find(json.TextHere())) {
      value = entry->value;
      return true;
    }
    // A text that is no name may still be a number, such as "3", and then goes through the same
    // check as a plain number.
    if (!ParseInt64(json.TextHere())) return reader.Fail(json, Text("there is no '", json.TextHere(), "'"));
  } else if (json.GetType() != Json::Type::Int) {
    return reader.Expected(json, "a name or a number");
  }
  value = json.Int();
  // Only numbers with a name pass, so combined flags need an entry of their own. `value` is
  // already overwritten when this fails.
  return Name(value) || reader.Fail(json, Text("there is no number ", value));
}

// ---- Plain values ----

Json JsonForm<bool>::Write(const bool& value) { return value; }
bool JsonForm<bool>::Read(const Json& json, bool& value, JsonReader& reader) {
  // Asks with both defaults: if the answers differ, each was just its default, and there is no
  // truth value here.
  if (json.Bool(false) != json.Bool(true)) return reader.Expected(json, "true or false");
  value = json.Bool();
  return true;
}

Json JsonForm<double>::Write(const double& value) { return value; }
bool JsonForm<double>::Read(const Json& json, double& value, JsonReader& reader) {
  // NAN as the default marks what can't be read as a number, since no ordinary number is NAN.
  double number = json.Double(NAN);
  if (std::isnan(number)) return reader.Expected(json, "a number");
  value = number;
  return true;
}

Json JsonForm<float>::Write(const float& value) { return value; }
bool JsonForm<float>::Read(const Json& json, float& value, JsonReader& reader) {
  double number = 0;
  if (!JsonForm<double>::Read(json, number, reader)) return false;
  value = float(number);
  return true;
}

Json JsonForm<std::string>::Write(const std::string& value) { return value; }
bool JsonForm<std::string>::Read(const Json& json, std::string& value, JsonReader& reader) {
  // Numbers and truth values pass and are taken in their text form.
  if (json.IsList() || json.IsObject() || json.IsNull()) return reader.Expected(json, "a text");
  value = json.Text();
  return true;
}

// Reads the number twice: as a double to notice a fraction, and as an integer because a double is
// exact only up to 2^53. `value` is set before the range is checked, so use it only after true.
bool ReadWhole(const Json& json, int64_t least, int64_t most, int64_t& value, JsonReader& reader) {
  double exact = json.GetType() == Json::Type::Bool ? json.Bool() : json.Double(NAN);
  if (std::isnan(exact)) return reader.Expected(json, "a whole number");
  value = json.Int(INT64_MIN);
  if (exact != std::trunc(exact)) return reader.Fail(json, Text("expected a whole number, found ", exact));
  // 9.2e18 lies just below the limit of int64, about 9.223e18; a larger number might not have
  // survived the conversion to `value`.
  if (std::abs(exact) > 9.2e18 || value < least || value > most) return reader.Fail(json, json.Text() + " is out of range");
  return true;
}

// ---- Things of the room ----

namespace {
bool ReadNumbers(const Json& json, size_t least, std::initializer_list<float*> numbers, std::string_view form, JsonReader& reader) {
  if (!json.IsList() || json.Size() < least || json.Size() > numbers.size()) return reader.Expected(json, form);
  for (const Json& element : json.List()) {
    // Every element is checked before the first write, so a refused list leaves the target as it
    // was.
    if (!element.IsNumber()) return reader.Expected(element, form);
  }
  // Runs over all targets and not just the list's elements: a Vec3 given as [x, y] has its z
  // assigned too and doesn't keep the old one.
  for (size_t i = 0; i < numbers.size(); ++i) *numbers.begin()[i] = json[i].Float();
  return true;
}
}  // namespace

Json JsonForm<Vec2>::Write(const Vec2& v) { return JsonList{v.x, v.y}; }
bool JsonForm<Vec2>::Read(const Json& json, Vec2& v, JsonReader& reader) {
  return ReadNumbers(json, 2, {&v.x, &v.y}, "[x, y]", reader);
}

Json JsonForm<Vec3>::Write(const Vec3& v) { return JsonList{v.x, v.y, v.z}; }
bool JsonForm<Vec3>::Read(const Json& json, Vec3& v, JsonReader& reader) {
  return ReadNumbers(json, 2, {&v.x, &v.y, &v.z}, "[x, y, z]", reader);
}

Json JsonForm<Rect>::Write(const Rect& r) { return JsonList{r.x, r.y, r.width, r.height}; }
bool JsonForm<Rect>::Read(const Json& json, Rect& r, JsonReader& reader) {
  return ReadNumbers(json, 4, {&r.x, &r.y, &r.width, &r.height}, "[x, y, width, height]", reader);
}

Json JsonForm<Color>::Write(const Color& color) { return ColorText(color); }
bool JsonForm<Color>::Read(const Json& json, Color& color, JsonReader& reader) {
  auto found = ParseColor(json.TextHere());
  if (!found) return reader.Fail(json, "expected a colour as \"#rrggbb\" or \"#rrggbbaa\"");
  color = *found;
  return true;
}

Json JsonForm<DateTime>::Write(const DateTime& date) { return date.ToText(); }
// Takes only the strict form that `Write` produces; dates as people write them are refused here.
bool JsonForm<DateTime>::Read(const Json& json, DateTime& date, JsonReader& reader) {
  auto found = DateTime::Parse(json.TextHere());
  if (!found) return reader.Fail(json, "expected a date as 2026-12-24T10:00:00.0000000Z");
  date = *found;
  return true;
}
