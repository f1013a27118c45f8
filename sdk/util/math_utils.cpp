#include "sdk/util/math_utils.h"
#include <cmath>
#include "engine/base/log.h"
#include "engine/base/text.h"

double MathUtils::ParseDouble(std::string_view text, double otherwise) {
  std::string plain(Trim(text));
  size_t point = plain.rfind('.'), comma = plain.rfind(',');
  if (point != plain.npos && comma != plain.npos) {
    // The later of the two separates the decimals, the other one groups thousands.
    std::erase(plain, point > comma ? ',' : '.');
  }
  std::replace(plain.begin(), plain.end(), ',', '.');
  if (std::optional<double> number = ::ParseDouble(plain)) return *number;
  LogWarning(Text("ParseDouble parse failed with error: '", text, "' is no number"));
  return otherwise;
}

float MathUtils::ParseFloat(std::string_view text, float otherwise) {
  float number = float(ParseDouble(text, otherwise));
  return std::isnan(number) ? otherwise : number;
}
