#pragma once
#include <optional>
#include <string>
#include "engine/base/wall_clock.h"

/// Identity, versions and dates by the rules that all of the kit shares.
class SystemUtils {
 public:
  static constexpr double MAX_DATE_DIFF_SECONDS = 604800;          // a stored date further ahead of now was misread

  /// The given id, or the application's, without the "air." that old ones begin with.
  static std::string GetBundleID(std::string bundle_id = {});
  /// 1.2.3 is 1002003; -1 for what is no version.
  static int ConvertVersionStringToCode(const std::string& version);
  static std::string ConvertVersionCodeToString(int code);         // 1002003 is 1_2_3
  static std::string GetSystemLanguageISOCode();

  /// Reads a date as people and older versions wrote it; `otherwise` when no country would write it so.
  static DateTime DateTimeParse(const std::string& text, const DateTime& otherwise = DateTime::Now());
  /// A date more than a week ahead has its day and month in the wrong order, if that makes it an earlier one.
  static DateTime GetValidatedDate(const DateTime& date, const DateTime& otherwise);

  // A missing number is an empty text, or 0.
  static std::string ConvertDoubleNullableToString(std::optional<double> value);
  static std::string ConvertIntegerNullableToString(std::optional<int> value);
  static double ConvertDoubleNullableToDouble(std::optional<double> value) { return value.value_or(0); }
  static int ConvertIntegerNullableToInteger(std::optional<int> value) { return value.value_or(0); }

 private:
  static inline std::optional<DateOrder> current_culture;          // the one that last read a date
};

class PlatformUtils {
 public:
  /// Configurations, links and reports are those of the Android build.
  static std::string GetCurrentPlatformName(const std::string& = {}) { return "android"; }
};
