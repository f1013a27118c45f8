/*
 * Checks dates as exact text in both directions, their arithmetic at the ends of the range, the
 * reading of dates written in many regional ways, and the clock that can be moved by hand. Local
 * times depend on the process's time zone, so tests with expected offsets hold a Zone while they
 * run. The clock is shared too, and its test gives the real one back.
 */
#include "engine/base/wall_clock.h"
#include <gtest/gtest.h>
#include <cstdlib>
#include <ctime>

using Kind = DateTime::Kind;

struct Zone {
  // Changes the zone of the whole process, and the destructor unsets it instead of bringing back
  // an earlier value. Two at once would therefore disturb each other.
  explicit Zone(const char* name) { setenv("TZ", name, 1); tzset(); }
  ~Zone() { unsetenv("TZ"); tzset(); }
};

TEST(DateTime, SurvivesItsText) {
  Zone zone("Europe/Berlin");
  struct Case { DateTime date; const char* text; };
  // The seven decimals are ticks of 100 ns, so 1230000 of them are 0.123 seconds. UTC ends in Z, a
  // local time in its offset, which in Berlin is one hour in winter and two in summer, and a date
  // of neither kind ends in nothing.
  for (const Case& c : {Case{DateTime::MIN, "0001-01-01T00:00:00.0000000"},
                        Case{DateTime::MAX, "9999-12-31T23:59:59.9999999"},
                        Case{*DateTime::From(2024, 2, 29, 10, 5, 7, Kind::Utc) + TimeSpan{1230000}, "2024-02-29T10:05:07.1230000Z"},
                        Case{*DateTime::From(2026, 12, 24, 10, 0, 0, Kind::Local), "2026-12-24T10:00:00.0000000+01:00"},
                        Case{*DateTime::From(2026, 7, 24, 10, 0, 0, Kind::Local), "2026-07-24T10:00:00.0000000+02:00"}}) {
    EXPECT_EQ(c.date.ToText(), c.text);
    auto read = DateTime::Parse(c.text);
    ASSERT_TRUE(read) << c.text;
    EXPECT_EQ(*read, c.date);
    // Checked apart from the date itself, so that a lost kind is seen in any case.
    EXPECT_EQ(read->GetKind(), c.date.GetKind());
  }
  // In the year 1 the zone's offset had seconds, which the text can't hold.
  DateTime old = DateTime::MIN.As(Kind::Local);
  EXPECT_EQ(DateTime::Parse(old.ToText()), old);
  // Written in another time zone.
  EXPECT_EQ(DateTime::Parse("2026-12-24T10:00:00.0000000-05:00")->ToText(), "2026-12-24T16:00:00.0000000+01:00");
  for (const char* bad : {"", "2026-12-24", "2026-12-24T10:00:00.000000Z", "2026-13-24T10:00:00.0000000", "2026-12-24T10:00:00.0000000z",
                          "2026-12-24T10:00:00.0000000+01:0", "2025-02-29T10:00:00.0000000", "2026-12-24 10:00:00.0000000"}) {
    EXPECT_FALSE(DateTime::Parse(bad)) << bad;
  }
}

TEST(DateTime, CountsWithoutOverflow) {
  DateTime date = *DateTime::From(2026, 12, 24, 10);
  EXPECT_EQ(date.AddSeconds(86400 * 8).ToText(), "2027-01-01T10:00:00.0000000");
  // Thursday is 4, counted from Sunday as 0.
  EXPECT_EQ(date.DayOfWeek(), 4);
  EXPECT_EQ(date.DayOfYear(), 358);
  EXPECT_EQ((DateTime::MIN - DateTime::MAX).TotalDays(), -(DateTime::MAX - DateTime::MIN).TotalDays());
  // Beyond either end the result stays at that end, even where the sum would overflow 64 bits.
  EXPECT_EQ(DateTime::MIN - TimeSpan{INT64_MAX}, DateTime::MIN);
  EXPECT_EQ(date.AddSeconds(1e300), DateTime::MAX);
  EXPECT_EQ(DateTime::From(1970, 1, 1, 0, 0, 1, Kind::Utc)->UnixSeconds(), 1);
}

TEST(DateTime, ReadsOldForms) {
  Zone zone("UTC");
  constexpr auto MDY = DateOrder::MonthDayYear, DMY = DateOrder::DayMonthYear, YMD = DateOrder::YearMonthDay;
  struct Case { const char* text; DateOrder order; const char* date; };
  // The order only decides where the text leaves it open: a year in front or a month's name
  // overrules it. 12 AM is hour 0 and 12 PM is hour 12, a year of 21 means 2021, and 2564 is in
  // the Buddhist calendar, 543 years ahead. A text with a zone becomes local time, so 16:07 at
  // +02:00 is 14:07 here.
  for (const Case& c : {Case{"5/3/2021 4:07:09 PM", MDY, "2021-05-03T16:07:09.0000000"},
                        {"5/3/2021 12:07:09 AM", MDY, "2021-05-03T00:07:09.0000000"},
                        {"5/3/2021 12:07:09 PM", MDY, "2021-05-03T12:07:09.0000000"},
                        {"5/3/2021", DMY, "2021-03-05T00:00:00.0000000"},
                        {"03.05.21 16:07", DMY, "2021-05-03T16:07:00.0000000"},
                        {"3.5.2021 16.07.09", DMY, "2021-05-03T16:07:09.0000000"},
                        {"2021. 05. 03. 16:07:09", DMY, "2021-05-03T16:07:09.0000000"},
                        {"2021/5/3 下午 04:07:09", YMD, "2021-05-03T16:07:09.0000000"},
                        {"3/5/2564 16:07:09", DMY, "2021-05-03T16:07:09.0000000"},
                        {"3/05/2021 4:07:09 p. m.", DMY, "2021-05-03T16:07:09.0000000"},
                        {"May 3, 2021", DMY, "2021-05-03T00:00:00.0000000"},
                        {"Mon, 03 May 2021 16:07:09 GMT", MDY, "2021-05-03T16:07:09.0000000+00:00"},
                        {"2021-05-03T16:07:09.25+02:00", MDY, "2021-05-03T14:07:09.2500000+00:00"},
                        {"13/5/2021", MDY, ""}, {"31/2/2021", DMY, ""}, {"3/5/2021", YMD, ""}, {"egg 1 2 3", MDY, ""},
                        {"", MDY, ""}, {"1 2", MDY, ""}, {"1/2/3/4/5/6/7/8", MDY, ""}, {"99999999999999", MDY, ""}}) {
    auto date = DateTime::ParseWritten(c.text, c.order);
    // An empty date in the list means that the text must be refused, such as a month 13 or the
    // 31st of February.
    EXPECT_EQ(date ? date->ToText() : "", c.date) << c.text;
  }
}

TEST(WallClock, MovesByHandOnceItIsSet) {
  WallClock::Set(*DateTime::From(2026, 12, 24, 10, 0, 0, Kind::Local));
  // A sixtieth of a second isn't a whole number of ticks. Dropping the rest each time would lose
  // about 2.4 ms over these 36000 steps, far more than the tolerance.
  for (int i = 0; i < 36000; ++i) WallClock::Advance(1 / 60.0);
  EXPECT_NEAR((DateTime::Now() - *DateTime::From(2026, 12, 24, 10)).TotalSeconds(), 600, 1e-6);
  // Without this the clock would stay where it was set for whatever runs next in this process.
  WallClock::UseReal();
  EXPECT_NEAR(DateTime::UtcNow().UnixSeconds(), double(time(nullptr)), 2);
}
