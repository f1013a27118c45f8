/*
 * Converts between ticks, calendar dates, Unix time and text, and tells the current time from the
 * system's clock or from one that was set. A tick is 100 nanoseconds, counted from the start of
 * the year 1. `Now` is `UtcNow` moved into local time, and the C library knows the zone's offset
 * at a given moment. `Set` starts the game's own clock, `Advance` moves it and `UseReal` ends it.
 * `UtcNow` reads only the atomic `setClock`; `setStart` and `advanced` are plain, so the calls
 * that change the clock belong on one thread.
 */
#include "engine/base/wall_clock.h"
#include <algorithm>
#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <ctime>
#include "engine/base/find.h"
#include "engine/base/text.h"

namespace {
// The days from 1 January of the year 1, where ticks begin, to 1 January 1970, where Unix time
// begins.
constexpr int64_t DAYS_TO_1970 = 719162;
constexpr int64_t LARGEST = 3155378975999999999;      // the end of the year 9999
constexpr std::string_view YEAR_FIRST[] = {"CN", "JP", "KR", "TW", "HU", "LT", "SE", "CA", "MN", "ZA", "IR"};   // countries that write dates so

// Ticks are never negative in a valid time, so the division always rounds down to the start of the
// day.
std::chrono::year_month_day Calendar(int64_t ticks) {
  return std::chrono::sys_days(std::chrono::days(ticks / TimeSpan::DAY - DAYS_TO_1970));
}

int64_t FromUnix(time_t seconds) { return (int64_t(seconds) + DAYS_TO_1970 * 86400) * TimeSpan::SECOND; }
time_t ToUnix(int64_t ticks) { return time_t(ticks / TimeSpan::SECOND - DAYS_TO_1970 * 86400); }

/// How far the local clock's face is ahead of UTC.
int64_t OffsetAtUtc(int64_t utcTicks) {
  tm parts{};
  time_t seconds = ToUnix(utcTicks);
  localtime_r(&seconds, &parts);
  return int64_t(parts.tm_gmtoff) * TimeSpan::SECOND;
}

// For a time as the local clock shows it, which has to be taken apart before `mktime` can find the
// offset. Where clocks are set back a time occurs twice, and `mktime` settles which one is meant.
int64_t OffsetAtLocal(int64_t localTicks) {
  auto date = Calendar(localTicks);
  int64_t second = localTicks % TimeSpan::DAY / TimeSpan::SECOND;
  tm parts{};
  parts.tm_year = int(date.year()) - 1900;
  parts.tm_mon = int(unsigned(date.month())) - 1;
  parts.tm_mday = int(unsigned(date.day()));
  parts.tm_hour = int(second / 3600);
  parts.tm_min = int(second / 60 % 60);
  parts.tm_sec = int(second % 60);
  // Leaves it to `mktime` to find out whether summer time holds. A 0 would claim winter time and
  // give the wrong offset in summer.
  parts.tm_isdst = -1;
  mktime(&parts);
  return int64_t(parts.tm_gmtoff) * TimeSpan::SECOND;
}

std::string OffsetText(int64_t offset) {
  // Without the sign, so that hours and minutes come out right for zones behind UTC: -210 minutes
  // give "-03:30". Odd seconds are dropped.
  int64_t minutes = std::abs(offset) / TimeSpan::MINUTE;
  return Text(offset < 0 ? '-' : '+', PaddedText(minutes / 60, 2), ':', PaddedText(minutes % 60, 2));
}

const auto programStart = std::chrono::steady_clock::now();

// A clock that was set: its time in UTC, and how far it went since. 0 while the real one runs.
std::atomic<int64_t> setClock = 0;
int64_t setStart = 0;
// In seconds, since `setStart`.
double advanced = 0;
}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
  double ticks = std::round(seconds * SECOND);
  // The limits lie just inside what 64 bits hold, as converting a larger double would be
  // undefined.
  return {int64_t(std::clamp(ticks, -9.2e18, 9.2e18))};
}

constexpr DateTime DateTime::MIN{0}, DateTime::MAX{LARGEST};

std::optional<DateTime> DateTime::From(int year, int month, int day, int hour, int minute, int second, Kind kind) {
  std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
  // `ok` knows the length of each month and the leap years, so 29 February 2023 is refused. The
  // ranges are tested on the plain numbers because chrono's narrow fields can't hold every int.
  if (year < 1 || year > 9999 || month < 1 || month > 12 || day < 1 || day > 31 || !date.ok()) return std::nullopt;
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) return std::nullopt;
  int64_t days = std::chrono::sys_days(date).time_since_epoch().count() + DAYS_TO_1970;
  return DateTime(days * TimeSpan::DAY + (hour * 3600 + minute * 60 + second) * TimeSpan::SECOND, kind);
}

DateTime DateTime::Now() { return UtcNow().ToLocal(); }

DateTime DateTime::UtcNow() {
  // 0 stands for the real clock. Reading the atomic once keeps the test and the result in step.
  if (int64_t ticks = setClock) return DateTime(ticks, Kind::Utc);
  auto now = std::chrono::system_clock::now().time_since_epoch();
  return DateTime(std::chrono::nanoseconds(now).count() / 100 + FromUnix(0), Kind::Utc);
}

int DateTime::Year() const { return int(Calendar(ticks).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(ticks).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(ticks).day())); }

int DateTime::DayOfYear() const {
  auto date = Calendar(ticks);
  // The slashes are chrono's way to write a date, here 1 January of that year. It counts as day 1,
  // hence the 1 added below.
  std::chrono::sys_days start = date.year() / 1 / 1;
  return int((std::chrono::sys_days(date) - start).count()) + 1;
}

// Whatever isn't marked as UTC is taken for local time. `ToLocal` does the reverse and takes
// whatever isn't marked as local for UTC.
DateTime DateTime::ToUtc() const {
  if (kind == Kind::Utc) return *this;
  return (*this - TimeSpan{OffsetAtLocal(ticks)}).As(Kind::Utc);
}

DateTime DateTime::ToLocal() const {
  if (kind == Kind::Local) return *this;
  return (*this + TimeSpan{OffsetAtUtc(ticks)}).As(Kind::Local);
}

double DateTime::UnixSeconds() const { return double(ToUtc().ticks - FromUnix(0)) / TimeSpan::SECOND; }

DateTime DateTime::operator+(TimeSpan span) const {
  int64_t sum;
  // The sum stops at the first or last moment that can be shown. If it overflowed, the sign of
  // `span` tells which end was passed.
  if (__builtin_add_overflow(ticks, span.ticks, &sum)) sum = span.ticks < 0 ? 0 : LARGEST;
  return DateTime(std::clamp(sum, int64_t(0), LARGEST), kind);
}

// Writes the form that `Parse` reads. The seven digits behind the point are single ticks, so
// nothing is lost. UTC ends in "Z", local time in its offset, and any other kind in nothing.
std::string DateTime::ToText() const {
  auto date = Calendar(ticks);
  std::string text = Text(PaddedText(int(date.year()), 4), '-', PaddedText(unsigned(date.month()), 2), '-',
                          PaddedText(unsigned(date.day()), 2), 'T', PaddedText(Hour(), 2), ':', PaddedText(Minute(), 2), ':',
                          PaddedText(Second(), 2), '.', PaddedText(ticks % TimeSpan::SECOND, 7));
  if (kind == Kind::Utc) text += 'Z';
  if (kind == Kind::Local) text += OffsetText(OffsetAtLocal(ticks));
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  constexpr std::string_view FORM = "0000-00-00T00:00:00.0000000";
  constexpr std::string_view ZONE = "+00:00";
  // In `form` a 0 stands for any digit and a plus for either sign; other characters must match as
  // they are. `part` must be at least as long as `form`, so callers compare sizes first.
  auto fits = [](std::string_view part, std::string_view form) {
    for (size_t i = 0; i < form.size(); ++i) {
      bool digit = part[i] >= '0' && part[i] <= '9';
      if (form[i] == '0' ? !digit : part[i] != form[i] && !(form[i] == '+' && part[i] == '-')) return false;
    }
    return true;
  };
  if (text.size() < FORM.size() || !fits(text, FORM)) return std::nullopt;
  // Needs no check of its own: `fits` has already made sure that there are only digits here.
  auto number = [&](size_t start, size_t count) { return *ParseInt(text.substr(start, count)); };
  auto date = From(number(0, 4), number(5, 2), number(8, 2), number(11, 2), number(14, 2), number(17, 2));
  if (!date) return std::nullopt;
  date->ticks += number(20, 7);

  std::string_view zone = text.substr(FORM.size());
  if (zone.empty()) return date;
  if (zone == "Z") return date->As(Kind::Utc);
  if (zone.size() != ZONE.size() || !fits(zone, ZONE)) return std::nullopt;
  // Written in this time zone: the clock's face is exact, also where the zone's offset once had seconds.
  if (zone == OffsetText(OffsetAtLocal(date->ticks))) return date->As(Kind::Local);
  // The form before the zone is 27 characters long, so the sign is at 27, the hours at 28 and the
  // minutes at 31.
  int hours = number(28, 2), minutes = number(31, 2);
  if (hours > 14 || minutes > 59) return std::nullopt;
  int64_t offset = hours * TimeSpan::HOUR + minutes * TimeSpan::MINUTE;
  // A zone ahead of UTC shows a later time, so its offset comes off: 12:00+02:00 is 10:00 in UTC,
  // which then becomes this device's local time.
  return (*date - TimeSpan{zone[0] == '-' ? -offset : offset}).As(Kind::Utc).ToLocal();
}

void WallClock::Set(const DateTime& now) {
  // At least 1, as a 0 in `setClock` would bring back the real clock.
  setStart = std::max(now.ToUtc().Ticks(), int64_t(1));
  advanced = 0;
  setClock = setStart;
}

void WallClock::Advance(double seconds) {
  // The real clock runs by itself, so without a set one there is nothing to move.
  if (!setClock) return;
  advanced += seconds;       // summed apart, so that many small steps don't add up their rounding
  setClock = (DateTime(setStart) + TimeSpan::FromSeconds(advanced)).Ticks();
}

void WallClock::UseReal() { setClock = 0; }

DateOrder WallClock::DeviceOrder() {
  std::string_view name;
  for (const char* variable : {"LC_ALL", "LC_TIME", "LANG"}) {
    const char* value = std::getenv(variable);
    // The first variable that is set and not empty wins, in the order of precedence that POSIX
    // gives them.
    if (value && *value) { name = value; break; }
  }
  name = name.substr(0, name.find_first_of(".@"));
  size_t line = name.find('_');
  // From "de_DE.UTF-8" the encoding is cut off first, then "DE" is left, which means day first. A
  // name without a country, such as "C", gives month first.
  std::string_view country = line == name.npos ? std::string_view() : name.substr(line + 1);
  if (Contains(YEAR_FIRST, country)) return DateOrder::YearMonthDay;
  return country.empty() || country == "US" || country == "PH" ? DateOrder::MonthDayYear : DateOrder::DayMonthYear;
}

// Counts from the start of the program on the steady clock, so neither `WallClock::Set` nor a
// change of the device's time makes it jump.
double RealSeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - programStart).count();
}
