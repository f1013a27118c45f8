/*
 * Checks the dates of the Christmas event, what it keeps over a restart and how its start can be
 * moved for trying it out. Each answer depends on the clock the test has set, and the manager is
 * reset to make it read its saved data again.
 */
#include "game/frame/progress/christmas_event_data_manager.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class ChristmasEventTest : public SavedGameTest {
 protected:
  static ChristmasEventDataManager& Event() { return ChristmasEventDataManager::Instance(); }
  static void SetClock(int year, int month, int day, int hour = 0, int minute = 0) {
    // Local time, because the event begins and ends at the player's own midnight.
    WallClock::Set(*DateTime::From(year, month, day, hour, minute, 0, DateTime::Kind::Local));
  }
  static constexpr float DAY = 24 * 3600;
};

TEST_F(ChristmasEventTest, LastsFromDecemberIntoJanuary) {
  SetClock(2021, 11, 30, 23, 59);
  EXPECT_FALSE(Event().IsChristmasEventEnabled());
  EXPECT_FALSE(Event().IsChristmasEggEnabled());
  SetClock(2021, 12, 1);
  EXPECT_TRUE(Event().IsChristmasEventEnabled());
  EXPECT_TRUE(Event().IsAdventDayAvailable(0));
  EXPECT_FALSE(Event().IsAdventDayAvailable(1));
  // From 1 December it is 23 days to the 24th.
  EXPECT_EQ(Event().GetChristmasEggHatchSeconds(), 23 * DAY);
  SetClock(2022, 1, 8, 23, 59);
  EXPECT_TRUE(Event().IsChristmasEventEnabled());
  SetClock(2022, 1, 9);
  EXPECT_FALSE(Event().IsChristmasEventEnabled());
  // The event is over after 8 January, but the egg stays enabled.
  EXPECT_TRUE(Event().IsChristmasEggEnabled());
}

TEST_F(ChristmasEventTest, KeepsWhatWasOpened) {
  SetClock(2021, 12, 1);
  Event().SetIsAdventCalendarUnlocked(true);
  Event().SetUnlockedChristmasGifts(std::vector<bool>(24, true));
  LazySingles::ResetAll();
  EXPECT_TRUE(Event().IsAdventCalendarUnlocked());
  EXPECT_EQ(Event().UnlockedChristmasGifts().size(), 24u);
  EXPECT_EQ(Event().GetChristmasEggHatchSeconds(), 24 * DAY);
  Event().SetEventAnimalType(AnimalTypes::PapayaRabbit);
  Event().DebugClearGiftsData();
  LazySingles::ResetAll();
  EXPECT_FALSE(Event().IsAdventCalendarUnlocked());
  EXPECT_TRUE(Event().UnlockedChristmasGifts().empty());
}

TEST_F(ChristmasEventTest, CanBeMoved) {
  SetClock(2026, 6, 15);
  // None of these may start an event today; "+6-15" would do so if the sign were let through.
  for (const char* date : {"12-1", "02-30", "00-10", "+6-15", "", "june"}) {
    Event().DebugSetInitialEventDate(date);
    EXPECT_FALSE(Event().IsChristmasEventEnabled()) << date;
  }
  for (const char* date : {"06-15", "0615"}) {
    Event().DebugSetInitialEventDate(date);
    EXPECT_TRUE(Event().IsAdventDayAvailable(0)) << date;
    EXPECT_FALSE(Event().IsAdventDayAvailable(1)) << date;
    // Moves the event away again, so the second spelling has to work by itself.
    Event().DebugSetInitialEventDate("01-01");
  }
  Event().DebugSetInitialEventDate("12-01");         // 169 days on
  // The start is 169 days away, and the event begins only with the last skip. So 250 and -3
  // together count as no more than 100 days: 100 + 68 = 168 is one short, and 1 more reaches it.
  Event().DebugSkipDays(250);
  Event().DebugSkipDays(-3);
  Event().DebugSkipDays(68);
  EXPECT_FALSE(Event().IsChristmasEventEnabled());
  Event().DebugSkipDays(1);
  EXPECT_TRUE(Event().IsChristmasEventEnabled());
}

}  // namespace
