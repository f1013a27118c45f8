/*
 * Holds JSON values, finds members of objects and writes values as text. A Json keeps its content
 * in one variant; the getters convert between kinds where they can and otherwise give a fallback
 * or a shared empty value, so lookups can be chained through what is missing. A JsonObject keeps
 * its members in a vector in the order they were added, with a hash table of their positions
 * beside it once there are more than SMALL. ToText runs a Writer, which calls itself for nested
 * values and leaves names and texts to AppendQuoted.
 */
#include "engine/data/json.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <utility>
#include "engine/base/text.h"

namespace {
constexpr size_t SMALL = 12;               // up to so many members a plain search is faster than a table
constexpr uint32_t FREE = ~0u;

// What a lookup returns when it finds nothing. A lookup in it gives it again, so `a["x"]["y"]`
// needs no check in between.
const Json NOTHING;

// One lasting empty value for each type, so that a getter can return a reference even when the
// Json holds another kind.
template <class T>
const T& Empty() {
  static const T empty;
  return empty;
}

/// A float's shortest text, read as a double: 0.1f becomes 0.1 and not 0.10000000149011612.
double AsWritten(float value) {
  // Whole floats are already exact as doubles and need no way through text.
  if (!std::isfinite(value) || value == std::trunc(value)) return value;
  std::string text;
  AppendText(text, value);
  return *ParseDouble(text);
}

void AppendDouble(std::string& out, double number) {
  if (!std::isfinite(number)) {            // JSON has no such numbers; a null keeps the reader's default
    out += "null";
    return;
  }
  size_t start = out.size();
  AppendText(out, number);
  // A whole number gets ".0", so that 2.0 doesn't come back as an integer. The search begins at
  // `start` because `out` may hold points from earlier values.
  if (out.find_first_of(".e", start) == out.npos) out += ".0";
}

struct Writer {
  std::string out;
  bool pretty;
  int depth = 0;

  void NewLine() {
    out += '\n';
    out.append(size_t(depth) * 2, ' ');
  }

  template <class Elements, class WriteElement>
  void WriteAll(char open, char close, const Elements& elements, WriteElement&& writeElement) {
    out += open;
    ++depth;
    bool first = true;
    for (const auto& element : elements) {
      if (!first) out += ',';
      first = false;
      if (pretty) NewLine();
      writeElement(element);
    }
    --depth;
    // An empty list or object stays together as "[]" or "{}". `depth` is lowered before this, so
    // the closing bracket lines up with the line that opened it.
    if (pretty && !first) NewLine();
    out += close;
  }

  void Write(const Json& json) {
    switch (json.GetType()) {
      case Json::Type::Null: out += "null"; break;
      case Json::Type::Bool: out += json.Bool() ? "true" : "false"; break;
      case Json::Type::Int: AppendText(out, json.Int()); break;
      case Json::Type::Double: AppendDouble(out, json.Double()); break;
      case Json::Type::Text: Json::AppendQuoted(out, json.TextHere()); break;
      case Json::Type::List: WriteAll('[', ']', json.List(), [&](const Json& element) { Write(element); }); break;
      case Json::Type::Object:
        WriteAll('{', '}', json.Object(), [&](const JsonMember& member) {
          Json::AppendQuoted(out, member.name);
          out += pretty ? ": " : ":";
          Write(member.value);
        });
        break;
    }
  }
};
}  // namespace

// ---- Objects ----

JsonObject::JsonObject() = default;
JsonObject::~JsonObject() = default;
JsonObject::JsonObject(JsonObject&& other) noexcept = default;

// When a name is given twice, the last value wins and keeps the first one's place.
JsonObject::JsonObject(std::initializer_list<JsonMember> given) {
  for (const JsonMember& member : given) (*this)[member.name] = member.value;
}

// The table holds positions and not pointers, so a plain copy of it fits the copied members.
JsonObject::JsonObject(const JsonObject& other)
    : members(other.members), places(other.places ? std::make_unique<std::vector<uint32_t>>(*other.places) : nullptr) {}

// `other` is a finished copy before anything changes here, so an object can be assigned to itself
// or from one of its own members.
JsonObject& JsonObject::operator=(JsonObject other) noexcept {
  members.swap(other.members);
  places.swap(other.places);
  return *this;
}

// Gives the member's position, or `members.size()` when there is none. The search steps from the
// hashed slot to the next until it meets the name or a FREE slot; one is always there, since Index
// keeps the table at most half full.
size_t JsonObject::Place(std::string_view name) const {
  if (!places) {
    for (size_t i = 0; i < members.size(); ++i) {
      if (members[i].name == name) return i;
    }
    return members.size();
  }
  size_t mask = places->size() - 1;
  for (size_t slot = std::hash<std::string_view>()(name) & mask;; slot = (slot + 1) & mask) {
    uint32_t place = (*places)[slot];
    if (place == FREE) return members.size();
    if (members[place].name == name) return place;
  }
}

/// Enters the members from this place on; with a table that got too full, all of them into a larger one.
void JsonObject::Index(size_t from) {
  // Also drops the table when removals bring the count back down to SMALL.
  if (members.size() <= SMALL) {
    places.reset();
    return;
  }
  if (!places || from == 0 || members.size() * 2 > places->size()) {
    // The size stays a power of two, as the mask needs. 13 members get 64 slots; the 33rd makes 66
    // > 64, and 3 * 33 = 99 leads to 128.
    size_t size = 64;
    while (size < members.size() * 3) size *= 2;
    places = std::make_unique<std::vector<uint32_t>>(size, FREE);
    from = 0;
  }
  size_t mask = places->size() - 1;
  for (size_t i = from; i < members.size(); ++i) {
    size_t slot = std::hash<std::string_view>()(members[i].name) & mask;
    while ((*places)[slot] != FREE) slot = (slot + 1) & mask;
    (*places)[slot] = uint32_t(i);
  }
}

const Json* JsonObject::Find(std::string_view name) const {
  size_t place = Place(name);
  return place < members.size() ? &members[place].value : nullptr;
}

// Adds a member when the name is new. The reference holds only until another member is added or
// removed, since the vector may then move its content.
Json& JsonObject::operator[](std::string_view name) {
  size_t place = Place(name);
  if (place == members.size()) {
    members.push_back({std::string(name), {}});
    Index(place);
  }
  return members[place].value;
}

bool JsonObject::Remove(std::string_view name) {
  size_t place = Place(name);
  if (place == members.size()) return false;
  members.erase(members.begin() + ptrdiff_t(place));
  // All members behind the gap moved up by one, so their positions in the table are stale and it
  // is built anew.
  Index(0);
  return true;
}

void JsonObject::Reserve(size_t count) { members.reserve(count); }

// The order of members doesn't count. With equal sizes and unique names, which operator[] sees to,
// looking in one direction is enough.
bool JsonObject::operator==(const JsonObject& other) const {
  if (size() != other.size()) return false;
  for (const auto& [name, value] : members) {
    const Json* match = other.Find(name);
    if (!match || !(*match == value)) return false;
  }
  return true;
}

// ---- Values ----

Json::Json() = default;
Json::Json(const Json& other) = default;
Json::Json(Json&& other) noexcept = default;
Json& Json::operator=(const Json& other) = default;
Json& Json::operator=(Json&& other) noexcept = default;
Json::~Json() = default;
// The kind counts too: the integer 1 and the double 1.0 are not equal.
bool Json::operator==(const Json& other) const { return value == other.value; }

// Each type but Bool is stored as an integer.
Json::Json(Type type, int64_t whole) {
  if (type == Type::Bool) value = whole != 0;
  else value = whole;
}
Json::Json(float value) : value(AsWritten(value)) {}
Json::Json(double value) : value(value) {}
Json::Json(std::string value) : value(std::move(value)) {}
Json::Json(JsonList value) : value(std::move(value)) {}
Json::Json(JsonObject value) : value(std::move(value)) {}

std::string Json::ToText(bool pretty) const {
  Writer writer{{}, pretty};
  writer.Write(*this);
  return std::move(writer.out);
}

static bool HasForeignCharacters(std::string_view text) {
  return std::ranges::any_of(text, [](char c) { return uint8_t(c) >= 0x80; });
}

void Json::AppendQuoted(std::string& out, std::string_view text) {
  constexpr char HEX[] = "0123456789abcdef";
  // Owns the repaired text that `text` then points into, so it must live until the end of the
  // function.
  std::string clean;
  if (HasForeignCharacters(text)) text = clean = EncodeUtf8(DecodeUtf8(text));      // a damaged one must not spoil the file for others
  out += '"';
  size_t start = 0;                        // of what needs no escape and is copied as a whole
  for (size_t i = 0; i < text.size(); ++i) {
    uint8_t c = uint8_t(text[i]);
    if (c >= 0x20 && c != '"' && c != '\\') continue;
    out += text.substr(start, i - start);
    out += '\\';
    // For a"b the run "a" goes out, then the backslash, and the quote leaves together with "b" as
    // the next run.
    start = i;                             // these two are copied with what follows them
    if (c == '"' || c == '\\') continue;
    ++start;
    switch (c) {
      case '\n': out += 'n'; break;
      case '\r': out += 'r'; break;
      case '\t': out += 't'; break;
      case '\b': out += 'b'; break;
      case '\f': out += 'f'; break;
      default: out += "u00"; out += HEX[c >> 4]; out += HEX[c & 15];
    }
  }
  out += text.substr(start);
  out += '"';
}

// A text other than these four, such as "yes" or "2", gives `otherwise`, as do null, lists and
// objects.
bool Json::Bool(bool otherwise) const {
  switch (GetType()) {
    case Type::Bool: return std::get<bool>(value);
    case Type::Int: return std::get<int64_t>(value) != 0;
    case Type::Double: return std::get<double>(value) != 0;
    case Type::Text:
      if (EqualIgnoringCase(TextHere(), "true") || TextHere() == "1") return true;
      if (EqualIgnoringCase(TextHere(), "false") || TextHere() == "0") return false;
      return otherwise;
    default: return otherwise;
  }
}

// Integers, and texts that parse as such, are taken directly, because a double can't hold each
// digit of a large one. A fraction is cut towards zero: 2.7 gives 2 and -2.7 gives -2.
int64_t Json::Int(int64_t otherwise) const {
  if (auto number = std::get_if<int64_t>(&value)) return *number;
  if (auto flag = std::get_if<bool>(&value)) return *flag;
  if (IsText()) {
    if (auto number = ParseInt64(TextHere())) return *number;
  }
  double number = Double(std::numeric_limits<double>::quiet_NaN());
  // The limit lies just below 2^63, about 9.223e18, from where on the conversion to int64_t would
  // be undefined.
  return std::abs(number) < 9.2e18 ? int64_t(number) : otherwise;        // false for "not a number" too
}

// A Bool gives `otherwise` here, while Int turns it into 0 or 1. Integers beyond 2^53 may be
// rounded.
double Json::Double(double otherwise) const {
  if (auto number = std::get_if<double>(&value)) return *number;
  if (auto number = std::get_if<int64_t>(&value)) return double(*number);
  return IsText() ? ParseDouble(TextHere()).value_or(otherwise) : otherwise;
}

// Numbers and flags come out as in JSON, so the double 2.0 gives "2.0"; null, lists and objects
// give `otherwise`.
std::string Json::Text(std::string_view otherwise) const {
  switch (GetType()) {
    case Type::Text: return TextHere();
    case Type::Bool: case Type::Int: case Type::Double: return ToText();
    default: return std::string(otherwise);
  }
}

// Converts nothing, unlike Text: a number gives the empty text. The reference points into this
// value and ends with it.
const std::string& Json::TextHere() const {
  auto text = std::get_if<std::string>(&value);
  return text ? *text : Empty<std::string>();
}

const JsonList& Json::List() const {
  auto list = std::get_if<JsonList>(&value);
  return list ? *list : Empty<JsonList>();
}

const JsonObject& Json::Object() const {
  auto object = std::get_if<JsonObject>(&value);
  return object ? *object : Empty<JsonObject>();
}

const Json& Json::operator[](std::string_view member) const {
  const Json* found = Object().Find(member);
  return found ? *found : NOTHING;
}

const Json& Json::operator[](size_t index) const { return index < List().size() ? List()[index] : NOTHING; }
// Anything that is neither an object nor a list has size 0, a text too.
size_t Json::Size() const { return IsObject() ? Object().size() : List().size(); }

// A value of another kind is dropped for an empty list; an existing list stays, so this can be
// called before each addition.
JsonList& Json::MakeList() {
  if (!IsList()) value = JsonList();
  return std::get<JsonList>(value);
}

// Works like MakeList: a list or text held so far is lost, an object is kept with its members.
JsonObject& Json::MakeObject() {
  if (!IsObject()) value = JsonObject();
  return std::get<JsonObject>(value);
}
