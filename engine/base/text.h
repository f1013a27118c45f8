#pragma once
#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Color;

/// Texts are UTF-8. Numbers are written and read with a point, whatever the device's language.

// ---- Joining: Text("creature ", 3, " is at ", 1.5f) gives "creature 3 is at 1.5" ----

void AppendText(std::string& text, std::string_view part);
void AppendText(std::string& text, int64_t number);
void AppendText(std::string& text, uint64_t number);
void AppendText(std::string& text, float number);        // the shortest form that reads back the same
void AppendText(std::string& text, double number);
inline void AppendText(std::string& text, char part) { text += part; }
inline void AppendText(std::string& text, std::same_as<bool> auto part) { text += part ? "true" : "false"; }
template <std::integral T> requires(!std::same_as<T, bool> && !std::same_as<T, char>)
void AppendText(std::string& text, T number) {
  if constexpr (std::is_signed_v<T>) AppendText(text, int64_t(number)); else AppendText(text, uint64_t(number));
}

template <class... Parts>
std::string Text(const Parts&... parts) {
  std::string text;
  (AppendText(text, parts), ...);
  return text;
}

/// With exactly so many decimals, halves away from zero: NumberText(2.5, 2) is "2.50".
std::string NumberText(double number, int decimals);
/// With leading zeros: PaddedText(7, 2) is "07".
std::string PaddedText(int64_t number, int digits);

// ---- Reading numbers: the whole text but for blanks around it, or nothing ----

std::optional<int> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);

/// "#rrggbb" or "#rrggbbaa". Whoever calls these includes engine/base/math.h.
std::optional<Color> ParseColor(std::string_view text);
std::string ColorText(const Color& color);                                  // "#rrggbbaa"

// ---- Taking apart and changing ----

std::vector<std::string> Split(std::string_view text, char separator);      // keeps empty parts
std::string Join(const std::vector<std::string>& parts, std::string_view separator);
std::string_view Trim(std::string_view text);                               // white space at both ends
std::string Replace(std::string_view text, std::string_view what, std::string_view with);
std::string ToLower(std::string_view text);                                 // letters a to z only
bool EqualIgnoringCase(std::string_view a, std::string_view b);
bool IsWebAddress(std::string_view text);                                   // http or https
/// Takes the argument off a call, if it has one: "Jump(3)" becomes "Jump", and the answer is "3".
std::string_view TakeArgument(std::string_view& call);

// ---- Characters. What isn't valid UTF-8 reads as U+FFFD ----

/// The character at `at`, which moves on behind it.
char32_t NextCharacter(std::string_view text, size_t& at);
std::u32string DecodeUtf8(std::string_view text);
void AppendCharacter(std::string& text, char32_t character);
std::string EncodeUtf8(std::u32string_view characters);
std::u16string ToUtf16(std::string_view text);
std::string FromUtf16(std::u16string_view text);
