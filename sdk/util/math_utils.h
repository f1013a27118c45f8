#pragma once
#include <string_view>

/// Numbers as any country writes them: 1.5, 1,5, 1.234,5 and 1,234.5.
class MathUtils {
 public:
  static double ParseDouble(std::string_view text, double otherwise);
  static float ParseFloat(std::string_view text, float otherwise);
};
