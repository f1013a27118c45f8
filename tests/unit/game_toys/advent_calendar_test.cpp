/*
 * Checks the rules behind the calendar: how much snow is left at an hour of the day, which doors
 * count as open, and which gifts are loaded in what order. The first two are plain functions of
 * their arguments. The gift tests read JSON below the content folder, a setting shared by the
 * whole program, so the last one has to put it back.
 */
#include <gtest/gtest.h>
#include "engine/data/files.h"
#include "game/toys/christmas/advent_rules.h"
#include "game/toys/christmas/christmas_gift_data.h"
#include "tests/unit/engine_data/temporary_folder.h"
#include "tests/unit/quiet_log.h"

// Snow falls in a straight line over 24 hours, 205 * (1 - 12 / 24) = 102.5 at noon, but not below
// 35: at 23.9 the line alone would give 0.85.
TEST(AdventCalendar, SnowMeltsBeforeTheNextDoorUntilMidnight) {
  EXPECT_FLOAT_EQ(SnowBeforeDoor(0), 205);
  EXPECT_FLOAT_EQ(SnowBeforeDoor(12), 102.5f);
  EXPECT_FLOAT_EQ(SnowBeforeDoor(23.9f), 35);
}

// A saved list may be shorter than the calendar; the missing doors count as shut and the saved
// flags keep their places.
TEST(AdventCalendar, HasAFlagForEachDoorWhateverWasSaved) {
  EXPECT_EQ(OpenedDoors({}, 3), (std::vector<bool>{false, false, false}));
  EXPECT_EQ(OpenedDoors({true}, 3), (std::vector<bool>{true, false, false}));
  EXPECT_EQ(OpenedDoors({true, false, true}, 3), (std::vector<bool>{true, false, true}));
}

/// The calendar has 24 doors, and takes each gift's day for its door.
TEST(AdventCalendar, ShipsAGiftForEachDoorAndOneEgg) {
  QuietLog quiet;                                    // the pictures aren't baked here
  Files::SetContentFolder("content");
  const ChristmasGifts gifts = LoadChristmasGifts("ChristmasGifts/Data");
  ASSERT_EQ(gifts.size(), 25u);
  for (size_t i = 0; i < gifts.size(); ++i) {
    // Index and day agree, so the gifts are sorted, with no day missing or doubled. The egg at 24
    // lies beyond the 24 doors.
    EXPECT_EQ(gifts[i]->dayIndex, int(i));
    EXPECT_EQ(gifts[i]->Type() == ChristmasGiftType::Egg, i == 24) << gifts[i]->giftName;
  }
}

TEST(AdventCalendar, LeavesOutGiftsThatCannotBeRead) {
  QuietLog quiet;
  TemporaryFolder folder;
  const std::string content = folder.path + "/content", gifts = content + "/resources/gifts/";
  Files::Write(gifts + "a.json", R"({"class": "ChristmasCoinsGiftData", "dayIndex": 2, "amount": 5})");
  // The class decides the type, against the giftType written beside it.
  Files::Write(gifts + "b.json", R"({"class": "ChristmasDecorationGiftData", "dayIndex": 1, "giftType": "Coins"})");
  Files::Write(gifts + "c.json", R"({"class": "ChristmasCake", "dayIndex": 0})");
  Files::Write(gifts + "d.json", "{");
  Files::SetContentFolder(content);
  const ChristmasGifts read = LoadChristmasGifts("gifts");
  // Put back before the ASSERT, which would leave the test early.
  Files::SetContentFolder("content");
  ASSERT_EQ(read.size(), 2u);
  EXPECT_EQ(read[0]->Type(), ChristmasGiftType::Decoration) << "whatever else is authored";
  EXPECT_EQ(read[1]->Type(), ChristmasGiftType::Coins);
}
