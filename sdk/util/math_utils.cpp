/*
 * Brings decimal commas and points into one form before parsing. Text that is still no number is
 * logged and gives the caller's fallback.
 */
#include "sdk/util/math_utils.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace {

double ParseWritten(const char* operation, std::string_view text, double otherwise) {
  std::string plain(Trim(text));
  // 1.234,5 loses its point, then its comma becomes one: 1234.5. A lone separator counts as the
  // decimal one, so 1,234 is read as 1.234.
  size_t point = plain.rfind('.'), comma = plain.rfind(',');
  if (point != plain.npos && comma != plain.npos) {
    // The later of the two separates the decimals, the other one groups thousands.
    std::erase(plain, point > comma ? ',' : '.');
  }
  std::replace(plain.begin(), plain.end(), ',', '.');
  if (std::optional<double> number = ParseDouble(plain)) return *number;
  LogWarning(Text(operation, " parse failed with error: '", text, "' is no number"));
  return otherwise;
}

}  // namespace

double MathUtils::ParseDouble(std::string_view text, double otherwise) { return ParseWritten("ParseDouble", text, otherwise); }
float MathUtils::ParseFloat(std::string_view text, float otherwise) { return float(ParseWritten("ParseFloat", text, otherwise)); }
