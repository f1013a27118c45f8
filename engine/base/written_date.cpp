// Reads dates as people write them. The text is taken apart into numbers, known words and separators; anything else
// means that it is no date. The order of the numbers then gives them their meaning.
#include <vector>
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"

namespace {
struct Number {
  // The digits as written, leading zeros included. The count tells a year from a day or month, and
  // gives a fraction its scale.
  int value = 0, digits = 0;
};

struct Parts {
  std::vector<Number> numbers;        // day, month and year, then the time
  int month = 0;                      // by name
  bool morning = false, afternoon = false, hasZone = false;
  int64_t zone = 0;
};

bool IsDigit(char c) { return c >= '0' && c <= '9'; }
bool IsLetter(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); }

// Stops after nine digits so that the value fits an int. The rest of a longer run stays in the
// text and becomes a number of its own.
Number TakeNumber(std::string_view& text) {
  Number number;
  for (; !text.empty() && IsDigit(text[0]) && number.digits < 9; text.remove_prefix(1), ++number.digits) {
    number.value = number.value * 10 + (text[0] - '0');
  }
  return number;
}

// Takes the whole run of letters first, so "m" matches only when it stands alone and not as the
// start of "may". The flag assignments also yield the true that is returned.
bool TakeWord(std::string_view& text, Parts& parts) {
  size_t length = 0;
  while (length < text.size() && IsLetter(text[length])) ++length;
  std::string word = ToLower(text.substr(0, length));
  text.remove_prefix(length);
  if (word == "am" || word == "a") return parts.morning = true;
  if (word == "pm" || word == "p") return parts.afternoon = true;
  if (word == "z" || word == "utc" || word == "gmt") return parts.hasZone = true;
  if (word == "t" || word == "m" || word == "at" || word == "of") return true;      // "T" in 2021-05-03T10:00, "p. m."
  if (length < 3) return false;
  std::string_view start = std::string_view(word).substr(0, 3);
  // Three letters decide, so "Sep" and "September" are the same. The place must be a multiple of
  // three: "sep" is found at 24 and gives month 9, while "anf" is found at 1, across two names,
  // and is refused.
  size_t month = std::string_view("janfebmaraprmayjunjulaugsepoctnovdec").find(start);
  if (month != std::string_view::npos && month % 3 == 0) {
    parts.month = int(month / 3) + 1;
    return true;
  }
  // A weekday is accepted and dropped; nobody compares it with the date.
  size_t day = std::string_view("montuewedthufrisatsun").find(start);
  return day != std::string_view::npos && day % 3 == 0;
}

/// Words and signs of other scripts that devices put into dates.
bool TakeOther(std::string_view& text, Parts& parts) {
  struct Mark { std::string_view text; bool afternoon; };
  static constexpr Mark MARKS[] = {
      {"下午", true}, {"午後", true}, {"오후", true}, {"μμ", true}, {"μ.μ.", true}, {"م", true},
      {"上午", false}, {"午前", false}, {"오전", false}, {"πμ", false}, {"π.μ.", false}, {"ص", false}};
  for (const Mark& mark : MARKS) {
    if (!text.starts_with(mark.text)) continue;
    (mark.afternoon ? parts.afternoon : parts.morning) = true;
    text.remove_prefix(mark.text.size());
    return true;
  }
  // These only separate: 2021年5月3日 leaves the numbers 2021, 5, 3, and their order alone gives the
  // meaning.
  for (std::string_view sign : {"年", "月", "日", "년", "월", "일", "г.", "\u00A0", "\u202F", "\u200E", "\u200F"}) {
    if (!text.starts_with(sign)) continue;
    text.remove_prefix(sign.size());
    return true;
  }
  return false;
}

bool TakeApart(std::string_view text, Parts& parts) {
  while (!text.empty()) {
    char c = text[0];
    // A sign can begin a zone only once day, month, year, hour and minute are there, a month by
    // name counting as one. Before that, "-" is a separator as in 2021-05-03.
    bool zoneMayCome = parts.numbers.size() + (parts.month != 0) >= 5;
    if ((c == '+' || c == '-') && zoneMayCome && text.size() > 1 && IsDigit(text[1])) {
      text.remove_prefix(1);
      Number hours = TakeNumber(text), minutes;
      // "+0530" arrives as 530: the minutes, 30, must be taken before the hours are cut down to 5.
      if (hours.digits == 4) minutes.value = hours.value % 100, hours.value /= 100;
      if (text.starts_with(':')) text.remove_prefix(1), minutes = TakeNumber(text);
      if (hours.value > 14 || minutes.value > 59) return false;
      parts.hasZone = true;
      parts.zone = (hours.value * 60 + minutes.value) * TimeSpan::MINUTE * (c == '-' ? -1 : 1);
    } else if (IsDigit(c)) {
      parts.numbers.push_back(TakeNumber(text));
    } else if (IsLetter(c)) {
      if (!TakeWord(text, parts)) return false;
    } else if (std::string_view(" /.-:,").find(c) != std::string_view::npos) {
      text.remove_prefix(1);
    } else if (!TakeOther(text, parts)) {
      return false;
    }
  }
  return true;
}

// Two digits below 30 belong to 2000 and later, the others to the 1900s: 21 is 2021, 85 is 1985.
// The Thai range covers 1900 to 2099, so 2564 becomes 2021.
int FullYear(Number year) {
  if (year.digits <= 2) return year.value + (year.value < 30 ? 2000 : 1900);
  return year.value >= 2443 && year.value < 2643 ? year.value - 543 : year.value;     // Thai devices count from 543 BC
}
}  // namespace

std::optional<DateTime> DateTime::ParseWritten(std::string_view text, DateOrder order) {
  Parts parts;
  if (!TakeApart(Trim(text), parts)) return std::nullopt;
  auto& numbers = parts.numbers;
  if (parts.month) {
    bool yearFirst = !numbers.empty() && numbers[0].digits > 2;
    // Puts the named month where a written number would stand. "3 May 2021" and "May 3, 2021" both
    // become 5, 3, 2021; "2021 May 3" becomes 2021, 5, 3.
    numbers.insert(numbers.begin() + (yearFirst ? 1 : 0), {parts.month, 2});
    order = yearFirst ? DateOrder::YearMonthDay : DateOrder::MonthDayYear;
  }
  // Three numbers are a date alone; five, six and seven add hour and minute, then seconds, then a
  // fraction. Four would be an hour without minutes, which is refused.
  if (numbers.size() < 3 || numbers.size() > 7 || numbers.size() == 4) return std::nullopt;
  if (numbers[0].digits > 2) order = DateOrder::YearMonthDay;
  // With the year first, the third number is the day, so "03.05.2021" is refused in this order.
  if (order == DateOrder::YearMonthDay && numbers[2].digits > 2) return std::nullopt;

  Number year = numbers[order == DateOrder::YearMonthDay ? 0 : 2];
  int month = numbers[order == DateOrder::MonthDayYear ? 0 : 1].value;
  int day = numbers[order == DateOrder::YearMonthDay ? 2 : order == DateOrder::MonthDayYear ? 1 : 0].value;
  auto time = [&](size_t i) { return i < numbers.size() ? numbers[i].value : 0; };
  int hour = time(3);
  // 12 PM stays 12 and 12 AM becomes 0; an hour already written as 16 is left alone beside a PM.
  if (parts.afternoon && hour < 12) hour += 12;
  if (parts.morning && hour == 12) hour = 0;
  auto date = From(FullYear(year), month, day, hour, time(4), time(5));
  if (!date) return std::nullopt;
  if (numbers.size() == 7) {                       // a fraction of the last second
    int64_t ticks = numbers[6].value;
    // Scales to seven digits, the steps of 100 ns: ".5" becomes 5,000,000 ticks. Digits past the
    // seventh are cut off.
    for (int digits = numbers[6].digits; digits < 7; ++digits) ticks *= 10;
    for (int digits = numbers[6].digits; digits > 7; --digits) ticks /= 10;
    date = *date + TimeSpan{ticks};
  }
  // The zone is how far the written face is ahead of UTC, so it is taken off first: 10:00 at
  // +01:00 is 09:00 UTC, then made local. Without a zone the face is returned as read.
  return parts.hasZone ? (*date - TimeSpan{parts.zone}).As(Kind::Utc).ToLocal() : date;
}
