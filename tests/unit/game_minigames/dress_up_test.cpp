/*
 * Checks which clothes the dress-up game offers and which idle animation it picks. Two functions
 * of the same name answer different questions: the panel's says whether a cloth is listed, the
 * scroll's whether it is open. The other tests go through the shipped clothes and rewards and a
 * small table of weights.
 */
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/minigames/dressup/clothes_panel_controller.h"
#include "game/minigames/dressup/dress_up_animations_controller.h"
#include "tests/unit/room_fixture.h"

namespace {

using DressUp = RoomTest;

ClothData Cloth(ClothUnlockType unlockType) {
  ClothData cloth;
  cloth.itemName = "Crown";
  cloth.type = ClothType::Tiara;
  cloth.unlockType = unlockType;
  return cloth;
}

/// Gifts and special clothes are there from the moment on in which the player gets them.
TEST_F(DressUp, ClothesAreLockedUntilTheyAreWon) {
  PlayerDataManager& player = PlayerDataManager::Instance();
  struct Case { ClothUnlockType type; bool isListed, isOpen; };
  for (const Case& one : {Case{ClothUnlockType::Unlocked, true, true}, {ClothUnlockType::Coins, true, true}, {ClothUnlockType::Ad, true, true},
                          {ClothUnlockType::Gift, true, false}, {ClothUnlockType::Special, false, true}}) {
    EXPECT_EQ(ClothesPanelController::IsClothUnlocked(Cloth(one.type)), one.isListed) << EnumName(one.type);
    EXPECT_EQ(ClothItemScroll::IsClothUnlocked(Cloth(one.type)), one.isOpen) << EnumName(one.type);
  }

  // Nothing was unlocked by name here; that a creature wears the crown is enough to count it as
  // owned.
  player.SetAnimalClothing(AnimalTypes::AppleBear, {{ClothType::Tiara, "Crown"}});       // as an old save has it
  EXPECT_TRUE(ClothItemScroll::IsClothUnlocked(Cloth(ClothUnlockType::Gift)));
  EXPECT_TRUE(player.IsClothUnlocked(ClothType::Tiara, "Crown"));
  EXPECT_TRUE(ClothesPanelController::IsClothUnlocked(Cloth(ClothUnlockType::Special)));
}

/// Their skins are kept by name. What the merge game gives away must be there, and locked until then.
TEST_F(DressUp, ClothesHaveNamesOfTheirOwnAndGiftsExist) {
  // One map serves every type, so a name shared by two types fails as well.
  std::map<std::string, ClothUnlockType> clothes;
  for (ClothType type : EnumValues<ClothType>())
    for (const auto& cloth : ClothSkinsCacheManager::Instance().LoadItemsDataByType(type))
      EXPECT_TRUE(clothes.insert({cloth->Name(), cloth->unlockType}).second) << cloth->Name();
  for (const ClothPackReward& pack : RewardsData::Load()->mergeMinigameClothRewards)
    for (const ClothReward& reward : pack.rewards) EXPECT_EQ(FindOr(clothes, reward.Name), ClothUnlockType::Gift) << reward.Name;
}

TEST_F(DressUp, IdlesArePickedByTheirWeights) {
  const std::vector<IdleAnimationData> rows{{{}, 1}, {{}, 0}, {{}, 1}, {{}, 2}};
  // The weights 1, 0, 1 and 2 cover 0 to 1, nothing, 1 to 2 and 2 to 4. A value on a border
  // belongs to the next row with a weight, and 4, the full sum, still gives the last.
  for (const auto& [at, row] : {std::pair(0.0f, 0), {0.9f, 0}, {1.0f, 2}, {2.0f, 3}, {4.0f, 3}})
    EXPECT_EQ(DressUpAnimationsController::FindWeightedAnimation(rows, at), row) << at;
  EXPECT_EQ(DressUpAnimationsController::FindWeightedAnimation({{{}, 0}}, 0), -1);
}

}  // namespace
