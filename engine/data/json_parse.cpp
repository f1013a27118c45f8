/*
 * Turns JSON text into a tree of Json values in one pass. The rapidjson reader pulls characters
 * from Source and calls a JsonBuilder method for each token. The builder stacks the values and
 * folds the topmost ones into their list or object when that ends, so that a single root is left
 * for Json::Parse to return. It also asks the source how far the reading has come, to give each
 * value its line, so both must be made from the same text.
 */
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>
#include <algorithm>
#include "engine/base/text.h"
#include "engine/data/json.h"

namespace {
// The reader calls itself for each level, so nesting costs stack. Level 501 makes `Open` return
// false, which stops the reader.
constexpr size_t DEEPEST = 500;            // levels; a damaged file must not use up the stack

/// The text as rapidjson reads it. It answers a zero behind the end, so a view will do.
class Source {
 public:
  using Ch = char;
  explicit Source(std::string_view text) : start(text.data()), at(start), end(start + text.size()) {}
  // The zero is how rapidjson recognises the end. A zero byte within the text looks the same here,
  // so `Parse` asks `IsAtEnd` afterwards.
  char Peek() const { return at < end ? *at : '\0'; }
  char Take() { return at < end ? *at++ : '\0'; }
  size_t Tell() const { return size_t(at - start); }
  bool IsAtEnd() const { return at == end; }
  char* PutBegin() { return nullptr; }
  void Put(char) {}
  void Flush() {}
  size_t PutEnd(char*) { return 0; }

 private:
  const char *start, *at, *end;
};
}  // namespace

/// Puts together the values in the order in which the reader finds them.
class JsonBuilder {
 public:
  JsonBuilder(std::string_view text, const Source& source) : text(text), source(source) {}

  bool Null() { return Add({}); }
  bool Bool(bool value) { return Add(value); }
  bool Int(int value) { return Add(value); }
  bool Uint(unsigned value) { return Add(value); }
  bool Int64(int64_t value) { return Add(value); }
  // Above INT64_MAX a whole number would turn negative as an int64_t, so 9223372036854775808 is
  // kept as a double.
  bool Uint64(uint64_t value) { return value > uint64_t(INT64_MAX) ? Add(double(value)) : Add(value); }
  bool Double(double value) { return Add(value); }
  bool RawNumber(const char*, unsigned, bool) { return false; }
  bool String(const char* value, unsigned length, bool) { return Add(Clean({value, length})); }
  bool StartObject() { return Open(JsonObject()); }
  bool StartArray() { return Open(JsonList()); }
  bool Key(const char* value, unsigned length, bool) {
    names.push_back(Clean({value, length}));
    return true;
  }
  bool EndObject(unsigned count) { return Close(count, true); }
  bool EndArray(unsigned count) { return Close(count, false); }

  Json Take() { return values.empty() ? Json() : std::move(values.front()); }

 private:
  /// Damaged characters read as U+FFFD.
  static std::string Clean(std::string_view text) {
    bool isPlain = std::ranges::none_of(text, [](char c) { return uint8_t(c) >= 0x80; });
    return isPlain ? std::string(text) : EncodeUtf8(DecodeUtf8(text));
  }

  // Finished values wait on a stack until their list or object ends; it then takes them all in one go.
  bool Add(Json value) {
    size_t now = source.Tell();
    // Counts only the newlines since the last value, so the text is gone through once however many
    // values it has.
    line += uint32_t(std::count(text.data() + counted, text.data() + now, '\n'));
    counted = now;
    value.line = line;
    values.push_back(std::move(value));
    return true;
  }
  bool Open(Json value) {
    depth += 1;
    return depth <= DEEPEST && Add(std::move(value));
  }
  bool Close(size_t count, bool isObject) {
    depth -= 1;
    // At the inner end of [1,[2,3]] the stack holds list, 1, list, 2, 3. With a count of 2,
    // `first` is at the 2 and the holder right below it.
    auto first = values.end() - ptrdiff_t(count);
    Json& holder = first[-1];
    if (isObject) {
      JsonObject& object = holder.MakeObject();
      object.Reserve(count);
      auto name = names.end() - ptrdiff_t(count);
      // A name that comes twice keeps one member, with the later value.
      for (auto value = first; value != values.end(); ++value, ++name) object[*name] = std::move(*value);
      names.resize(names.size() - count);
    } else {
      holder.MakeList().assign(std::make_move_iterator(first), std::make_move_iterator(values.end()));
    }
    values.erase(first, values.end());
    return true;
  }

  std::string_view text;
  const Source& source;
  std::vector<Json> values;
  std::vector<std::string> names;
  size_t depth = 0, counted = 0;
  uint32_t line = 1;
};

Json Json::Parse(std::string_view text, std::string* error) {
  if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
  Source source(text);
  JsonBuilder builder(text, source);
  rapidjson::Reader reader;
  rapidjson::ParseResult result = reader.Parse<rapidjson::kParseFullPrecisionFlag>(source, builder);
  if (!result.IsError() && !source.IsAtEnd()) {           // a zero in the text looked like its end
    result.Set(rapidjson::kParseErrorDocumentRootNotSingular, source.Tell());
  }
  if (!result.IsError()) {
    if (error) error->clear();
    return builder.Take();
  }
  if (error) {
    std::string_view before = text.substr(0, result.Offset());
    size_t line = size_t(std::count(before.begin(), before.end(), '\n')) + 1;
    size_t lineStart = before.rfind('\n') + 1;            // 0 when there is none before
    const char* why = result.Code() == rapidjson::kParseErrorTermination ? "Too many levels inside each other."
                                                                          : rapidjson::GetParseError_En(result.Code());
    *error = ::Text("line ", line, ", column ", before.size() - lineStart + 1, ": ", why);
  }
  return {};
}
