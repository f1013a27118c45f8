/*
 * Writes the player's progress, drops the object that holds it and checks what a new one reads
 * back from SavedData, also from odd, halfway or older values. PlayerDataManager::Reset stands for
 * a restart: the saved values stay and the next Player() call loads them. Tests of bad input write
 * the raw keys first and touch the player only afterwards. The last tests deal with dates whose
 * day and month may have been read the wrong way round.
 */
#include <cstdlib>
#include <limits>
#include "game/frame/progress/player_data_manager.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

using enum AnimalTypes;

class ProgressTest : public SavedGameTest {
 protected:
  // Asks for the instance on every call, because a reference kept across Reset would still mean
  // the old one.
  static PlayerDataManager& Player() { return PlayerDataManager::Instance(); }
};

TEST_F(ProgressTest, NewPlayerHasNothing) {
  EXPECT_EQ(Player().Coins, 0);
  EXPECT_TRUE(Player().GetPictureLock(3));
  EXPECT_TRUE(Player().IsStickerLocked(0));
  // A time that was never saved reads as the smallest date.
  EXPECT_EQ(Player().LastTime.Get(), DateTime::MIN);
  EXPECT_EQ(Player().SmoothieMakerColor(), Color(1, 0, 1, 1));
  EXPECT_EQ(Player().GetTotalStarsCount(), 2) << "those of the jumper and of basketball";
  Player().BumpMinigameLevel();
  EXPECT_EQ(Player().MinigameLevel, 1);
}

TEST_F(ProgressTest, EverythingComesBackAfterARestart) {
  Player().Coins = 120;
  Player().KitchenDoorState = RoomDoorState::Open;
  Player().LastTime = DateTime::Now();
  Player().AvailableStars = std::vector{2, 5};
  Player().SetSmoothieMakerColor({1, 0.5f, 0, 1});
  Player().AddRoomExtension(RoomID::Second, {-3.5f, 8});
  Player().SetAnimalClothing(OrangeFox, {{ClothType::Hat, "Straw"}});
  Player().UnlockCloth(ClothType::Hat, "Straw");
  // Unlocked twice, yet the saved list below names it once.
  Player().UnlockCloth(ClothType::Hat, "Straw");
  Player().SetKitchenFoodLockStatus("soup", true);
  Player().ModifyAndSaveRestaurantData(RestaurantType::Diner, [](RestaurantLevelPlayerData& diner) { diner = {true, {0, 3}}; });
  Player().SetEggRewardAnimalUnlocked(PapayaRabbit);
  Player().SetEggRewardsStickerUnlocked(PapayaRabbit, 4, 5);
  // Of five stickers the last has index 4, so index 5 changes nothing and the count below is 1.
  Player().SetEggRewardsStickerUnlocked(PapayaRabbit, 5, 5);

  // The forms in which others and older versions read them.
  EXPECT_EQ(SavedData::GetString("SmoothieMakerColor"), "RGBA(1.000, 0.500, 0.000, 1.000)");
  EXPECT_EQ(SavedData::GetJSON("UnlockedClothes"), R"({"Hat":["Straw"]})");
  EXPECT_EQ(SavedData::GetJSON("AnimalClothes"), R"({"OrangeFox":{"Hat":"Straw"}})");
  EXPECT_EQ(SavedData::GetJSON("RestaurantLevelDataDiner"), R"({"IsUnlocked":true,"FoodUnlockedLevels":[0,3]})");

  PlayerDataManager::Reset();
  EXPECT_EQ(Player().Coins, 120);
  EXPECT_EQ(Player().KitchenDoorState, RoomDoorState::Open);
  // Equal to the last digit only because the fixture's clock stands still.
  EXPECT_EQ(Player().LastTime.Get(), DateTime::Now());
  EXPECT_EQ(Player().AvailableStars.Get(), (std::vector{2, 5}));
  EXPECT_EQ(Player().SmoothieMakerColor(), Color(1, 0.5f, 0, 1));
  EXPECT_EQ(Player().GetRoomExtension(RoomID::Second).x, -3.5f);
  // A room that was never extended reads as zero.
  EXPECT_EQ(Player().GetRoomExtension(RoomID::Main).y, 0);
  EXPECT_EQ(Player().GetAnimalClothing(OrangeFox).at(ClothType::Hat), "Straw");
  EXPECT_TRUE(Player().IsClothUnlocked(ClothType::Hat, "Straw"));
  EXPECT_TRUE(Player().GetKitchenFoodLockStatus("soup"));
  EXPECT_EQ(Player().RestaurantLevelsData().at(RestaurantType::Diner).FoodUnlockedLevels, (std::vector{0, 3}));
  EXPECT_EQ(Player().GetUnlockedStickersCount(PapayaRabbit), 1);
  EXPECT_TRUE(Player().IsEggRewardsStickerUnlocked(PapayaRabbit, 4));
}

TEST_F(ProgressTest, MakesSenseOfWhatItCanNotRead) {
  SavedData::SetInt("KitchenDoorState", 77);
  SavedData::SetString("SmoothieMakerColor", "RGBA(1.000, much, 0.000, 1.000)");
  SavedData::SetInt("BirthdayCake", 1);
  SavedData::SetInt("Coins", std::numeric_limits<int>::max());
  // Loaded as it was saved, the largest int would overflow on adding 60, so the count has to be
  // lowered on reading.
  EXPECT_GT(Player().Coins + 60, 60) << "who has too many to count can still earn some";
  // 77 is no door state, so the door falls back to the one a new player has.
  EXPECT_EQ(Player().KitchenDoorState, RoomDoorState::Locked);
  // One unreadable number gives up the whole colour and not just its green part.
  EXPECT_EQ(Player().SmoothieMakerColor(), Color(1, 0, 1, 1));
  EXPECT_TRUE(Player().IsBirthdayCakeUnlocked());
  Player().SetIsBirthdayCakeUnlocked(true);
  EXPECT_FALSE(Player().IsBirthdayCakeUnlocked()) << "parties are switched off";
  // The setter leaves the saved 1 alone, though the getter now answers false.
  EXPECT_EQ(SavedData::GetInt("BirthdayCake"), 1);
}

TEST_F(ProgressTest, ADoorSavedWhileItMovesHasMoved) {
  using enum RoomDoorState;
  // Unlocking is read as UnlockedClosed and Opening as Open, since the movement itself can't go on
  // after a restart; the three resting states stay.
  for (auto [saved, read] : {std::pair{Locked, Locked}, {Unlocking, UnlockedClosed}, {UnlockedClosed, UnlockedClosed}, {Opening, Open}, {Open, Open}}) {
    SavedData::SetInt("KitchenDoorState", int(saved));
    // Without this the player would keep the state loaded in the first round.
    PlayerDataManager::Reset();
    EXPECT_EQ(Player().KitchenDoorState, read);
  }
}

// ---- Dates that older versions wrote in the device's own form; now is 15 June 2026, 12:00 ----

DateTime On(int month, int day, int hour = 0, int minute = 0) { return *DateTime::From(2026, month, day, hour, minute); }

TEST_F(ProgressTest, MendsTheLastTime) {
  setenv("LC_ALL", "en_US", 1);                            // a device that writes the month first, wherever this runs
  struct {
    const char* saved;
    DateTime expected;
  } cases[] = {
      {"2026-03-05T10:00:00.0000000", On(3, 5, 10)},       // the present form is never changed
      {"3/5/2026 10:00:00 AM", On(5, 3)},                  // later, and not in the future
      {"3/20/2026 10:00:00 AM", On(3, 20, 10)},            // there is no month 20
  };
  for (const auto& c : cases) {
    // Month first, "3/5/2026" is 5 March. Read the other way it is 3 May, which is later and still
    // before 15 June, so that wins, with its hour dropped to midnight. "3/20/2026" has only one
    // reading and keeps its 10:00.
    SavedData::SetString("LastTime", c.saved);
    PlayerDataManager::Reset();
    EXPECT_EQ(Player().LastTime.Get(), c.expected) << c.saved << " became " << Player().LastTime.Get().ToText();
  }
}

TEST_F(ProgressTest, ExchangesDayAndMonthOfAPairOnlyWhereThatIsLikelier) {
  struct {
    DateTime start, end, lastTime;
    bool isExchanged;
  } cases[] = {
      {On(5, 3, 10), On(5, 3, 10, 30), On(5, 20), true},   // the other reading is earlier, and as long
      {On(3, 5, 10), On(3, 5, 10, 30), On(3, 5), false},
      {On(9, 1, 10), On(9, 1, 10, 30), On(5, 20), true},   // can't have begun in the future
      {On(3, 5, 10), On(3, 5, 10, 30), On(3, 4), true},    // nor after the last visit
      {On(3, 5, 10), On(3, 7, 10), On(3, 8), true},        // nor last so long
      {On(9, 13, 10), On(9, 13, 11), On(5, 20), false},    // day 13 is no month
  };
  for (const auto& c : cases) {
    // Copies, because the call changes both dates in place; it takes the end before the start.
    DateTime start = c.start, end = c.end;
    PlayerDataManager::TryFixDate(end, start, c.lastTime, 60);
    // On(5, 3) becomes 5 March: both readings last 30 minutes and lie in the past, so the earlier
    // one wins. On(9, 13) stays although it is in the future, as there is nothing to exchange it
    // with.
    EXPECT_EQ(start != c.start, c.isExchanged) << c.start.ToText();
    // Only day and month may trade places; the time of day stays, unlike in LastTime above.
    EXPECT_EQ(start.Hour(), c.start.Hour());
  }
}

TEST_F(ProgressTest, LoadsAPairOfDatesOnceInARun) {
  Player().LoadAndTryFixPortalCooldownTimes(3600);
  Player().PortalCooldownTime = DateTime::Now();
  Player().LoadAndTryFixPortalCooldownTimes(3600);
  // The second load must not touch the value that was set since the first.
  EXPECT_EQ(Player().PortalCooldownTime.Get(), DateTime::Now());
}

}  // namespace
