#pragma once
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

class Json;
struct JsonMember;
using JsonList = std::vector<Json>;

/// Members by name, in the order in which they came; looking one up is fast at any size.
class JsonObject {
 public:
  JsonObject();
  JsonObject(std::initializer_list<JsonMember> members);
  JsonObject(const JsonObject& other);
  JsonObject(JsonObject&& other) noexcept;
  JsonObject& operator=(JsonObject other) noexcept;
  ~JsonObject();

  const Json* Find(std::string_view name) const;           // null when there is none
  Json& operator[](std::string_view name);                 // adds what is missing
  bool Remove(std::string_view name);
  void Reserve(size_t count);
  size_t size() const;
  bool empty() const { return size() == 0; }
  const JsonMember* begin() const;
  const JsonMember* end() const;
  JsonMember* begin();
  JsonMember* end();
  bool operator==(const JsonObject& other) const;          // in any order

 private:
  size_t Place(std::string_view name) const;
  void Index(size_t from);

  std::vector<JsonMember> members;
  std::unique_ptr<std::vector<uint32_t>> places;           // hash table of places in `members`, for larger objects
};

/// A JSON value. Reading is forgiving: what is missing or of another type gives the default.
///
///     Json settings = Json::Parse(text, &error);
///     for (const auto& [name, value] : settings["prices"].Object()) total += value.Int();
class Json {
 public:
  enum class Type : uint8_t { Null, Bool, Int, Double, Text, List, Object };

  Json();
  Json(std::nullptr_t) : Json() {}
  Json(std::same_as<bool> auto value) : Json(Type::Bool, value) {}
  Json(std::integral auto value) requires(!std::same_as<decltype(value), bool>) : Json(Type::Int, int64_t(value)) {}
  Json(float value);                                       // written as short as a float reads back
  Json(double value);
  Json(std::string value);
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(const char* value) : Json(std::string(value)) {}
  Json(JsonList value);
  Json(JsonObject value);
  // All that goes through the variant is compiled once, in json.cpp: nearly every file reads some JSON.
  Json(const Json& other);
  Json(Json&& other) noexcept;
  Json& operator=(const Json& other);
  Json& operator=(Json&& other) noexcept;
  ~Json();

  /// Null when the text is no JSON; `error` then says why, with line and column. It is empty after a success.
  static Json Parse(std::string_view text, std::string* error = nullptr);
  std::string ToText(bool pretty = false) const;
  /// Adds the text in quotes, escaped as JSON wants it.
  static void AppendQuoted(std::string& out, std::string_view text);

  Type GetType() const { return Type(value.index()); }
  bool IsNull() const { return GetType() == Type::Null; }
  bool IsNumber() const { return GetType() == Type::Int || GetType() == Type::Double; }
  bool IsText() const { return GetType() == Type::Text; }
  bool IsList() const { return GetType() == Type::List; }
  bool IsObject() const { return GetType() == Type::Object; }
  /// The line of the parsed text on which this value stands; 0 for a value made by code.
  int Line() const { return int(line); }

  // Numbers and texts are read as each other where that makes sense: "12" is 12, and 1 is true.
  bool Bool(bool otherwise = false) const;
  int64_t Int(int64_t otherwise = 0) const;
  double Double(double otherwise = 0) const;
  float Float(float otherwise = 0) const { return float(Double(otherwise)); }
  std::string Text(std::string_view otherwise = {}) const;
  /// Without a copy; empty when this is no text.
  const std::string& TextHere() const;
  const JsonList& List() const;                            // empty when this is none
  const JsonObject& Object() const;

  const Json& operator[](std::string_view member) const;   // a null when there is none
  const Json& operator[](size_t index) const;
  size_t Size() const;
  bool Has(std::string_view member) const { return IsObject() && Object().Find(member); }

  // For building: a value of another type becomes an empty list or object first.
  JsonList& MakeList();
  JsonObject& MakeObject();
  void Set(std::string_view member, Json value) { MakeObject()[member] = std::move(value); }
  void Add(Json element) { MakeList().push_back(std::move(element)); }

  bool operator==(const Json& other) const;

 private:
  friend class JsonBuilder;
  Json(Type type, int64_t whole);                          // a truth value or a number
  std::variant<std::monostate, bool, int64_t, double, std::string, JsonList, JsonObject> value;
  uint32_t line = 0;
};

struct JsonMember {
  std::string name;
  Json value;
  bool operator==(const JsonMember&) const = default;
};

inline size_t JsonObject::size() const { return members.size(); }
inline const JsonMember* JsonObject::begin() const { return members.data(); }
inline const JsonMember* JsonObject::end() const { return members.data() + members.size(); }
inline JsonMember* JsonObject::begin() { return members.data(); }
inline JsonMember* JsonObject::end() { return members.data() + members.size(); }
