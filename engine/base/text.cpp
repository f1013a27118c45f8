/*
 * Turns numbers and colours into text and back, takes texts apart, and converts between UTF-8,
 * UTF-16 and single characters. Number reading goes through `ParseNumber`, which accepts a text as
 * a whole or not at all. The conversions of characters rest on `NextCharacter` for reading and
 * `AppendCharacter` for writing, which put U+FFFD in place of what isn't a character, so bad input
 * never stops them. `Trim` and `TakeArgument` return views into the caller's text, which must
 * outlive them.
 */
#include "engine/base/text.h"
#include <charconv>
#include <cmath>
#include <cstdlib>
#include "engine/base/math.h"

namespace {
constexpr char32_t INVALID = 0xFFFD;

template <class T>
void AppendNumber(std::string& text, T number) {
  // Enough for the longest 64-bit integer and for the shortest form of a double, about 24
  // characters, so the result needs no check for lack of room.
  char buffer[64];
  text.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, number).ptr);
}

#ifdef __cpp_lib_to_chars
using std::from_chars;
#else
// The standard libraries of phones read only whole numbers so.
template <class T>
std::from_chars_result from_chars(const char* start, const char* end, T& number) {
  if constexpr (std::is_integral_v<T>) return std::from_chars(start, end, number);
  // `strtod` reads up to a terminating zero, which a view needn't have.
  const std::string text(start, end);
  char* rest = nullptr;
  // Lets through only what a plain decimal number is made of. Otherwise `strtod` would also take
  // leading blanks, hexadecimal, "inf" and "nan". A text that is turned away leaves `rest` null
  // and counts as invalid.
  if (!text.starts_with('+') && text.find_first_not_of("+-.0123456789eE") == text.npos) number = T(std::strtod(text.c_str(), &rest));
  if (!rest || rest == text.c_str()) return {start, std::errc::invalid_argument};
  return {start + (rest - text.c_str()), std::errc()};
}
#endif

template <class T>
std::optional<T> ParseNumber(std::string_view text) {
  text = Trim(text);
  // `from_chars` knows no leading plus. In "+-5" the plus stays, so that the text is refused
  // rather than read as -5.
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T number{};
  auto [end, problem] = from_chars(text.data(), text.data() + text.size(), number);
  // Something left over, as in "12px", makes the whole text invalid, and so does a number too
  // large for T.
  if (problem != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if constexpr (std::is_floating_point_v<T>) {
    if (!std::isfinite(number)) return std::nullopt;
  }
  return number;
}

// `| 32` turns capital letters into small ones: 'A' is 65 and becomes 97, which is 'a'. Gives -1
// for anything else than a digit.
int HexDigit(char c) { return c >= '0' && c <= '9' ? c - '0' : (c | 32) >= 'a' && (c | 32) <= 'f' ? (c | 32) - 'a' + 10 : -1; }
}  // namespace

void AppendText(std::string& text, std::string_view part) { text += part; }
void AppendText(std::string& text, int64_t number) { AppendNumber(text, number); }
void AppendText(std::string& text, uint64_t number) { AppendNumber(text, number); }
void AppendText(std::string& text, float number) { AppendNumber(text, number); }
void AppendText(std::string& text, double number) { AppendNumber(text, number); }

// Rounds before printing, as `to_chars` takes exact halves to the even digit: 0.125 with two
// decimals would give "0.12", while here 12.5 rounds to 13 and gives "0.13".
std::string NumberText(double number, int decimals) {
  double scale = std::pow(10.0, decimals);
  // Beyond 2^52 there are no decimals to round, and the scaled number could overflow.
  if (std::abs(number) * scale < 4503599627370496.0) number = std::round(number * scale) / scale;
  if (number == 0) number = 0;                      // never "-0.00"
  // The largest double has 309 digits before the point, which leaves room for a sign, the point
  // and up to 89 decimals.
  char buffer[400];
  return std::string(buffer, std::to_chars(buffer, buffer + sizeof buffer, number, std::chars_format::fixed, decimals).ptr);
}

std::string PaddedText(int64_t number, int digits) {
  std::string text = std::to_string(number);
  // 1 for a negative number, else 0: the zeros go in behind the minus, which doesn't count as a
  // digit. PaddedText(-7, 2) is "-07".
  size_t sign = number < 0;
  if (text.size() - sign < size_t(digits)) text.insert(sign, size_t(digits) - (text.size() - sign), '0');
  return text;
}

std::optional<int> ParseInt(std::string_view text) { return ParseNumber<int>(text); }
std::optional<int64_t> ParseInt64(std::string_view text) { return ParseNumber<int64_t>(text); }
std::optional<float> ParseFloat(std::string_view text) { return ParseNumber<float>(text); }
std::optional<double> ParseDouble(std::string_view text) { return ParseNumber<double>(text); }

std::optional<Color> ParseColor(std::string_view text) {
  if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
  float parts[4] = {1, 1, 1, 1};
  for (size_t i = 1; i < text.size(); i += 2) {
    int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
    if (high < 0 || low < 0) return std::nullopt;
    // i runs over 1, 3, 5 and 7, so i / 2 gives the parts 0 to 3. With six digits the fourth keeps
    // its 1, which is opaque.
    parts[i / 2] = float(high * 16 + low) / 255.0f;
  }
  return Color{parts[0], parts[1], parts[2], parts[3]};
}

std::string ColorText(const Color& color) {
  std::string text = "#";
  // `Packed` has r in its lowest byte, so taking bytes from the low end gives r, g, b, a.
  for (uint32_t packed = color.Packed(), i = 0; i < 4; ++i, packed >>= 8) {
    text += "0123456789abcdef"[packed >> 4 & 15];
    text += "0123456789abcdef"[packed & 15];
  }
  return text;
}

// Gives one part more than there are separators: "a,,b" has three, and an empty text gives one
// empty part.
std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> parts;
  for (;;) {
    size_t end = text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == text.npos) return parts;
    text.remove_prefix(end + 1);
  }
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string text;
  for (const std::string& part : parts) {
    // Compares addresses, not contents, as a later part may equal the first.
    if (&part != &parts.front()) text += separator;
    text += part;
  }
  return text;
}

std::string_view Trim(std::string_view text) {
  constexpr std::string_view BLANKS = " \t\r\n\f\v";
  size_t start = text.find_first_not_of(BLANKS);
  if (start == text.npos) return {};
  return text.substr(start, text.find_last_not_of(BLANKS) - start + 1);
}

std::string Replace(std::string_view text, std::string_view what, std::string_view with) {
  // An empty text is found at every place, so the loop below would never end.
  if (what.empty()) return std::string(text);
  std::string result;
  // Goes on behind each find, so what was put in isn't searched again: "aaa" with "aa" replaced by
  // "b" is "ba".
  for (size_t end; (end = text.find(what)) != text.npos; text.remove_prefix(end + what.size())) {
    result += text.substr(0, end);
    result += with;
  }
  return result += text;
}

std::string ToLower(std::string_view text) {
  std::string result(text);
  for (char& c : result) {
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  }
  return result;
}

bool EqualIgnoringCase(std::string_view a, std::string_view b) { return a.size() == b.size() && ToLower(a) == ToLower(b); }

bool IsWebAddress(std::string_view text) {
  const std::string start = ToLower(text.substr(0, 8));
  return start.starts_with("http://") || start.starts_with("https://");
}

// Cuts at the first bracket and expects the last at the very end: "Say(a(b))" leaves "Say" and
// gives "a(b)". A text without an argument stays as it is. "Jump" and "Jump()" both give an empty
// answer, but only the second is shortened.
std::string_view TakeArgument(std::string_view& call) {
  const size_t open = call.find('(');
  if (open == call.npos || call.back() != ')') return {};
  const std::string_view argument = call.substr(open + 1, call.size() - open - 2);
  call = call.substr(0, open);
  return argument;
}

// On bad input `at` moves on by one byte only, so that reading resumes with the next and loops
// always advance. Behind the end `byte` gives 0, which is no continuation byte, so a character cut
// short is invalid as well.
char32_t NextCharacter(std::string_view text, size_t& at) {
  auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
  uint32_t first = byte(at++);
  if (first < 0x80) return first;
  int more = first >= 0xC2 && first < 0xE0 ? 1 : first >= 0xE0 && first < 0xF0 ? 2 : first >= 0xF0 && first < 0xF5 ? 3 : 0;
  if (!more) return INVALID;
  // Keeps the first byte's own bits: 5, 4 or 3 of them for 1, 2 or 3 further bytes. For C3 A9 that
  // is 3, then 3 << 6 | 0x29 = 0xE9, "é".
  char32_t character = first & (0x3F >> more);
  for (int i = 0; i < more; ++i) {
    if ((byte(at + i) & 0xC0) != 0x80) return INVALID;
    character = character << 6 | (byte(at + i) & 0x3F);
  }
  // The smallest character that needs so many further bytes. Anything below was written longer
  // than allowed, such as E0 80 80 for 0.
  constexpr char32_t LEAST[] = {0, 0x80, 0x800, 0x10000};
  if (character < LEAST[more] || character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) return INVALID;
  at += more;
  return character;
}

std::u32string DecodeUtf8(std::string_view text) {
  std::u32string characters;
  characters.reserve(text.size());
  for (size_t at = 0; at < text.size();) characters += NextCharacter(text, at);
  return characters;
}

void AppendCharacter(std::string& text, char32_t c) {
  if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = INVALID;
  if (c < 0x80) {
    text += char(c);
    return;
  }
  int more = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  // The shift makes the length mark C0, E0 or F0 for 1, 2 or 3 further bytes, and the character's
  // top bits fill the rest. The loop then writes six bits at a time, highest first.
  text += char((0xFF00 >> (more + 1) & 0xFF) | c >> (6 * more));
  while (more--) text += char(0x80 | (c >> (6 * more) & 0x3F));
}

std::string EncodeUtf8(std::u32string_view characters) {
  std::string text;
  for (char32_t c : characters) AppendCharacter(text, c);
  return text;
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  for (size_t at = 0; at < text.size();) {
    char32_t c = NextCharacter(text, at);
    if (c < 0x10000) {
      units += char16_t(c);
    } else {
      // Beyond 16 bits a character takes two units of ten bits each: U+1F600 less 0x10000 is
      // 0xF600, which gives D83D and DE00.
      units += char16_t(0xD800 + ((c - 0x10000) >> 10));
      units += char16_t(0xDC00 + ((c - 0x10000) & 0x3FF));
    }
  }
  return units;
}

std::string FromUtf16(std::u16string_view units) {
  std::string text;
  for (size_t i = 0; i < units.size(); ++i) {
    char32_t c = units[i];
    // Joins two units only if they form a proper pair. A half on its own goes on to
    // `AppendCharacter`, which writes U+FFFD for it.
    if (c >= 0xD800 && c < 0xDC00 && i + 1 < units.size() && units[i + 1] >= 0xDC00 && units[i + 1] < 0xE000) {
      c = 0x10000 + ((c - 0xD800) << 10) + (units[++i] - 0xDC00);
    }
    AppendCharacter(text, c);
  }
  return text;
}
