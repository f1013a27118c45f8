/*
 * Pins down how numbers, colours and characters become text and back, and how the log reaches its
 * listeners. Parsing takes the whole text or nothing, whereas decoding never gives up and marks
 * the bad bytes. The log tests call it again from inside a listener, which must not run on without
 * end.
 */
#include "engine/base/text.h"
#include <gtest/gtest.h>
#include <clocale>
#include <thread>
#include "engine/base/log.h"
#include "engine/base/math.h"
#include "tests/unit/quiet_log.h"

TEST(Text, WritesNumbers) {
  EXPECT_EQ(Text("a", 1, ' ', 12.0f, ' ', 12.5f, ' ', 0.1, true, uint8_t(7), std::string("x")), "a1 12 12.5 0.1true7x");
  // The nearest double to 2.675 lies slightly below it, so rounding the exact value would give
  // 2.67.
  EXPECT_EQ(NumberText(2.675, 2), "2.68");
  // What rounds to zero loses its minus, while a half is rounded away from zero.
  EXPECT_EQ(NumberText(-0.001, 2), "0.00");
  EXPECT_EQ(NumberText(-0.5, 0), "-1");
  // 301 digits, the point and two decimals, so no small fixed buffer will do.
  EXPECT_EQ(NumberText(1e300, 2).size(), 304u);
  // The width counts digits only; the sign comes on top.
  EXPECT_EQ(PaddedText(-7, 3), "-007");
}

TEST(Text, ReadsWholeNumbersOnly) {
  EXPECT_EQ(ParseInt(" +12\n"), 12);
  EXPECT_EQ(ParseFloat("-1.5e2"), -150);
  // 3000000000 is a proper number but too large for an int, and is refused rather than wrapped.
  for (const char* bad : {"", "12x", "1 2", "1,5", "+-1", "3000000000", "0x10"}) EXPECT_FALSE(ParseInt(bad)) << bad;
  for (const char* bad : {"nan", "inf", "1e999", "1,5", "."}) EXPECT_FALSE(ParseDouble(bad)) << bad;
  EXPECT_EQ(ColorText(*ParseColor("#FF8000")), "#ff8000ff");
  EXPECT_FALSE(ParseColor("#ff80zz"));
}

TEST(Text, TakesApartAndReplaces) {
  EXPECT_EQ(Split(",a,,b", ','), (std::vector<std::string>{"", "a", "", "b"}));
  EXPECT_EQ(Join(Split("a b", ' '), ", "), "a, b");
  // What was put in isn't searched again, or this would never end.
  EXPECT_EQ(Replace("aaa", "a", "aa"), "aaaaaa");
  EXPECT_EQ(Trim(" \t\n"), "");
}

TEST(Text, DecodesCharacters) {
  // One character each of one, two, three and four bytes; the last needs a surrogate pair in
  // UTF-16.
  std::string text = "aé€😀";
  EXPECT_EQ(DecodeUtf8(text), U"aé€😀");
  EXPECT_EQ(EncodeUtf8(U"aé€😀"), text);
  EXPECT_EQ(ToUtf16(text), u"aé€😀");
  EXPECT_EQ(FromUtf16(u"aé€😀"), text);
  // Cut, overlong, a surrogate, beyond the last character: each bad byte is one U+FFFD and the rest is read on.
  EXPECT_EQ(DecodeUtf8("\xE2\x82"), U"\xFFFD\xFFFD");
  EXPECT_EQ(DecodeUtf8("\xC0\x80x"), U"\xFFFD\xFFFDx");
  EXPECT_EQ(DecodeUtf8("\xED\xA0\x80"), U"\xFFFD\xFFFD\xFFFD");
  EXPECT_EQ(DecodeUtf8("\xF4\x90\x80\x80"), U"\xFFFD\xFFFD\xFFFD\xFFFD");
}

// The work after the call keeps it from being a jump, which would leave no frame.
[[gnu::noinline]] int FailHere() {
  LogError("broken");
  return rand();
}

TEST(Log, TellsListenersWithTheTraceOfErrors) {
  QuietLog quiet;
  std::vector<LogEntry> entries;
  int id = AddLogListener([&](const LogEntry& entry) {
    entries.push_back(entry);
    // The limit only keeps a broken log from hanging the test; that fewer than five entries arrive
    // is checked below.
    if (entries.size() < 10) LogInfo("from the listener");        // must not go on for ever
  });
  FailHere();
  EXPECT_EQ(entries[0].message, "broken");
  EXPECT_EQ(entries[0].type, LogType::Error);
  // The trace begins with the function that logged, not with the log's own functions; next comes
  // the test's class, whose name gtest starts with "Log_".
  EXPECT_TRUE(entries[0].stackTrace.starts_with("FailHere()\nLog_")) << entries[0].stackTrace;
  EXPECT_EQ(entries[1].stackTrace, "");
  size_t count = entries.size();
  EXPECT_LT(count, 5u);
  RemoveLogListener(id);
  FailHere();
  EXPECT_EQ(entries.size(), count);
}

TEST(Log, AListenerMayFailItself) {
  QuietLog quiet;
  int told = 0;
  int id = AddLogListener([&](const LogEntry&) {
    ++told;
    // The listener fails on each entry it gets, so a failure reported back to it could go round
    // for ever.
    Guarded("the listener", [] { throw std::runtime_error("it failed"); });
  });
  Guarded("the game", [] { throw std::runtime_error("this failed"); });
  RemoveLogListener(id);
  EXPECT_GE(told, 1);
}
