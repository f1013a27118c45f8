/*
 * Turns ids, versions, language names and dates into the forms the kit uses. Dates take the
 * longest path: `DateTimeParse` tries several orders of day, month and year, remembers a
 * successful one for later calls, and hands the result to `GetValidatedDate`, which corrects or
 * replaces what lies too far ahead.
 */
#include "sdk/util/system_utils.h"
#include <map>
#include "engine/base/find.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"

std::string SystemUtils::GetBundleID(std::string bundle_id) {
  if (bundle_id.empty()) bundle_id = Device::BundleId();
  return bundle_id.starts_with("air.") ? bundle_id.substr(4) : bundle_id;
}

// Each part moves the earlier ones up by three digits: 1.2.3 goes through 1 and 1002 to 1002003.
// The number of parts isn't fixed, so 1.2 gives 1002.
int SystemUtils::ConvertVersionStringToCode(const std::string& version) {
  int code = 0;
  for (const std::string& part : Split(version, '.')) {
    std::optional<int> number = ParseInt(part);
    if (!number) {
      LogError("SystemUtils.ConvertVersionStringToCode(string version) - string parameter couldn't be converted into an int");
      return -1;
    }
    if (__builtin_mul_overflow(code, 1000, &code) || __builtin_add_overflow(code, *number, &code)) {
      LogError("SystemUtils.ConvertVersionStringToCode(string version) - CHECKED and CAUGHT: '" + version + "' is too large");
      return -1;
    }
  }
  return code;
}

std::string SystemUtils::ConvertVersionCodeToString(int code) {
  // For 1002003 the middle part is 1002 - 1 * 1000 = 2.
  return Text(code / 1000000, "_", code / 1000 - code / 1000000 * 1000, "_", code % 1000);
}

std::string SystemUtils::GetSystemLanguageISOCode() {
  static const std::map<std::string, const char*> codes = {
      {"Afrikaans", "af"}, {"Arabic", "ar"},    {"Basque", "eu"},     {"Belarusian", "be"}, {"Bulgarian", "bg"},      {"Catalan", "ca"},
      {"Chinese", "zh"},   {"Czech", "cs"},     {"Danish", "da"},     {"Dutch", "nl"},      {"English", "en"},        {"Estonian", "et"},
      {"Faroese", "fo"},   {"Finnish", "fi"},   {"French", "fr"},     {"German", "de"},     {"Greek", "el"},          {"Hebrew", "he"},
      {"Hungarian", "hu"}, {"Icelandic", "is"}, {"Indonesian", "id"}, {"Italian", "it"},    {"Japanese", "ja"},       {"Korean", "ko"},
      {"Latvian", "lv"},   {"Lithuanian", "lt"}, {"Norwegian", "no"}, {"Polish", "pl"},     {"Portuguese", "pt"},     {"Romanian", "ro"},
      {"Russian", "ru"},   {"Serbo-Croatian", "sr"}, {"Slovak", "sk"}, {"Slovenian", "sl"}, {"Spanish", "es"},        {"Swedish", "sv"},
      {"Thai", "th"},      {"Turkish", "tr"},   {"Ukrainian", "uk"},  {"Vietnamese", "vi"}};
  // A language that isn't in the table counts as English.
  return FindOr(codes, Device::Language(), "en");
}

DateTime SystemUtils::DateTimeParse(const std::string& text, const DateTime& otherwise) {
  // The device's order goes first, then the remembered one, then the fixed three. A repeated order
  // only costs another failed attempt.
  std::vector<DateOrder> orders = {WallClock::DeviceOrder()};
  if (current_culture) orders.push_back(*current_culture);
  for (DateOrder order : {DateOrder::MonthDayYear, DateOrder::DayMonthYear, DateOrder::YearMonthDay}) orders.push_back(order);
  for (size_t i = 0; i < orders.size(); ++i) {
    std::optional<DateTime> date = DateTime::ParseWritten(text, orders[i]);
    if (!date) continue;
    // Index 0 is the device's own order, which is tried first anyway, so it doesn't replace the
    // remembered one.
    if (i > 0) current_culture = orders[i];
    // The first order that can read the text decides, even if validation then returns `otherwise`.
    return GetValidatedDate(*date, otherwise);
  }
  LogWarning("DateTime parse failed with error: '" + text + "' is no date");
  return otherwise;
}

DateTime SystemUtils::GetValidatedDate(const DateTime& date, const DateTime& otherwise) {
  DateTime now = DateTime::Now();
  // Only the future is limited; a date in the past passes however old it is.
  auto plausible = [&](const DateTime& d) { return (d - now).TotalSeconds() < MAX_DATE_DIFF_SECONDS; };
  if (plausible(date)) return date;
  // On 2 March, 3 May is too far ahead; swapped it is 5 March and passes. A day above 12 can't
  // become a month, so there is no swapped date.
  std::optional<DateTime> swapped = DateTime::From(date.Year(), date.Day(), date.Month(), date.Hour(), date.Minute(), date.Second(), date.GetKind());
  if (!swapped) {
    LogWarning(Text("GetValidatedDate failed to retrieve alternative date with error: there is no month ", date.Day()));
    return otherwise;
  }
  // If the swapped date is the later one, the minimum is the date that has already failed, and
  // `otherwise` is returned.
  return plausible(std::min(date, *swapped)) ? std::min(date, *swapped) : otherwise;
}

std::string SystemUtils::ConvertDoubleNullableToString(std::optional<double> value) { return value ? Text(*value) : ""; }
std::string SystemUtils::ConvertIntegerNullableToString(std::optional<int> value) { return value ? Text(*value) : ""; }
