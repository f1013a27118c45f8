#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// A length of time in steps of 100 ns.
struct TimeSpan {
  static constexpr int64_t SECOND = 10'000'000, MINUTE = 60 * SECOND, HOUR = 60 * MINUTE, DAY = 24 * HOUR;

  int64_t ticks = 0;

  static TimeSpan FromSeconds(double seconds);
  constexpr double TotalSeconds() const { return double(ticks) / SECOND; }
  constexpr double TotalMinutes() const { return double(ticks) / MINUTE; }
  constexpr double TotalHours() const { return double(ticks) / HOUR; }
  constexpr double TotalDays() const { return double(ticks) / DAY; }
  constexpr auto operator<=>(const TimeSpan&) const = default;
};

/// The order in which a country writes dates.
enum class DateOrder { MonthDayYear, DayMonthYear, YearMonthDay };

/// A date with time of day, in steps of 100 ns since the start of the year 1, which is also its start value.
/// Comparing and subtracting look at the clock's face only, whatever the kind; the result never overflows.
class DateTime {
 public:
  enum class Kind : uint8_t { Unspecified, Utc, Local };

  constexpr DateTime() = default;
  constexpr explicit DateTime(int64_t ticks, Kind kind = Kind::Unspecified) : ticks(ticks), kind(kind) {}
  /// Nothing when there is no such day or time.
  static std::optional<DateTime> From(int year, int month, int day, int hour = 0, int minute = 0, int second = 0,
                                      Kind kind = Kind::Unspecified);
  static const DateTime MIN, MAX;

  static DateTime Now();        // the wall clock, local
  static DateTime UtcNow();

  int Year() const;
  int Month() const;            // 1 to 12
  int Day() const;              // 1 to 31
  int Hour() const { return int(ticks / TimeSpan::HOUR % 24); }
  int Minute() const { return int(ticks / TimeSpan::MINUTE % 60); }
  int Second() const { return int(ticks / TimeSpan::SECOND % 60); }
  int DayOfYear() const;
  int DayOfWeek() const { return int((ticks / TimeSpan::DAY + 1) % 7); }       // 0 is Sunday
  DateTime Date() const { return DateTime(ticks - ticks % TimeSpan::DAY, kind); }
  TimeSpan TimeOfDay() const { return {ticks % TimeSpan::DAY}; }
  int64_t Ticks() const { return ticks; }
  Kind GetKind() const { return kind; }
  DateTime As(Kind other) const { return DateTime(ticks, other); }             // same face, other kind

  DateTime ToUtc() const;       // an unspecified date is taken as local
  DateTime ToLocal() const;     // an unspecified date is taken as UTC
  double UnixSeconds() const;   // since 1970, with fraction

  DateTime operator+(TimeSpan span) const;                                     // stays between MIN and MAX
  DateTime operator-(TimeSpan span) const { return *this + TimeSpan{-span.ticks}; }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  TimeSpan operator-(const DateTime& other) const { return {ticks - other.ticks}; }
  auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
  bool operator==(const DateTime& other) const { return ticks == other.ticks; }

  /// The form of saved dates: 2026-12-24T10:00:00.0000000 and then "Z" for UTC, "+01:00" for local, nothing else.
  std::string ToText() const;
  /// Reads exactly that form.
  static std::optional<DateTime> Parse(std::string_view text);
  /// Reads dates as people and older versions wrote them: 5/3/2021 4:07:09 PM, 03.05.21 16:07, 2021-05-03.
  /// A date that begins with a four-digit year is read the same in every order.
  static std::optional<DateTime> ParseWritten(std::string_view text, DateOrder order);

 private:
  int64_t ticks = 0;
  Kind kind = Kind::Unspecified;
};

/// The clock behind `DateTime::Now`. Tests and scripts set it; from then on it moves only by `Advance`.
class WallClock {
 public:
  static void Set(const DateTime& now);
  static void Advance(double seconds);     // does nothing while the real clock runs
  static void UseReal();
  /// By the device's language and country.
  static DateOrder DeviceOrder();
};

/// Seconds since the program began, by a clock that is never set back.
double RealSeconds();
