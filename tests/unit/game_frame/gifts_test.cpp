/*
 * Checks how gifts are gathered, saved and removed: coins join in a single box, while toys stay
 * separate and belong to a room. The adding calls can be chained and SaveGifts ends the chain; a
 * reset manager reads everything again.
 */
#include "game/frame/progress/gifts_data_manager.h"
#include "tests/unit/game_frame/saved_game.h"

namespace {

class GiftsTest : public SavedGameTest {
 protected:
  static GiftsDataManager& Gifts() { return GiftsDataManager::Instance(); }
};

TEST_F(GiftsTest, FirstCoinsWaitForTheNextAndThenAllLieInOneBox) {
  Gifts().AddOrIncreaseCoinsGift(30, false).SaveGifts();
  // The first 30 coins are held back without a box. The next call brings them along: 30 + 20 + 300
  // = 350.
  EXPECT_TRUE(Gifts().gifts().empty());
  Gifts().AddOrIncreaseCoinsGift(20, false).AddOrIncreaseCoinsGift(300, false).SaveGifts();
  ASSERT_EQ(Gifts().gifts().size(), 1u);
  EXPECT_EQ(Gifts().gifts()[0]->coinAmount, 350);

  GiftsDataManager::Reset();                               // as after a restart
  ASSERT_EQ(Gifts().gifts().size(), 1u);
  EXPECT_EQ(Gifts().gifts()[0]->coinAmount, 350);
  GiftData copy = *Gifts().gifts()[0];
  // The copy lies elsewhere and still removes the gift, so the place doesn't count in the
  // comparison.
  copy.x = 5;
  Gifts().RemoveGiftAndSave(copy);
  EXPECT_EQ(SavedData::GetJSON("GiftList"), R"({"list":[]})");
}

TEST_F(GiftsTest, CoinsPutAsideAreNotLostWhenTheGameEnds) {
  SavedData::SetJSON("GiftList", R"({"list":[{"x":0,"z":0,"type":0,"coinAmount":40,"giftIndex":0,"scene":0}]})");
  SavedData::SetInt("CollectedRewardCoins", 15);
  EXPECT_EQ(Gifts().gifts().at(0)->coinAmount, 55);
  // The 15 coins put aside have joined the 40 by now; read again, they must not be added twice.
  GiftsDataManager::Reset();
  EXPECT_EQ(Gifts().gifts().at(0)->coinAmount, 55);
  for (int mask = 0; mask < 2; ++mask) Gifts().TryAddMaskBonusCoins(25);       // only the first one brings coins
  // The bonus is remembered over the restart, so the total is 55 + 25 = 80 after three calls.
  GiftsDataManager::Reset();
  Gifts().TryAddMaskBonusCoins(25);
  EXPECT_EQ(Gifts().gifts().at(0)->coinAmount, 80);
}

TEST_F(GiftsTest, OpeningOneLeavesItsLikesInTheOtherRoom) {
  Gifts().AddLevelItemGift(RoomID::Main, 0).AddLevelItemGift(RoomID::Second, 0).AddLevelItemGift(RoomID::Second, 0);
  const GiftPtr opened = Gifts().gifts()[2];
  // The gift itself goes first, though its twin at index 1 is equal; a copy then takes that twin
  // and not the one in the main room.
  Gifts().RemoveGiftAndSave(*opened);
  ASSERT_EQ(Gifts().gifts().size(), 2u);
  EXPECT_NE(Gifts().gifts()[1], opened);
  Gifts().RemoveGiftAndSave(GiftData(*opened));            // a copy
  ASSERT_EQ(Gifts().gifts().size(), 1u);
  EXPECT_EQ(Gifts().gifts()[0]->scene, RoomID::Main);
  Gifts().RemoveGiftAndSave(*opened);                      // only then any
  EXPECT_TRUE(Gifts().gifts().empty());
}

TEST_F(GiftsTest, MainRoomGetsItsToysInTheirOrder) {
  Gifts().AddLevelItemGift(RoomID::Main, 7).AddLevelItemGift(RoomID::Main, 7).AddLevelItemGift(RoomID::Second, 3).SaveGifts();
  std::vector<int> levels;
  for (const GiftPtr& gift : Gifts().gifts()) levels.push_back(gift->giftIndex);
  // The main room ignores the 7 and counts by itself, 0 and then 1, with 2 saved as the next. The
  // second room keeps the 3 it was given.
  EXPECT_EQ(levels, (std::vector{0, 1, 3}));
  EXPECT_EQ(SavedData::GetInt("ToyGiftIndex"), 2);
}

}  // namespace
