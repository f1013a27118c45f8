#pragma once
#include <memory>
#include <vector>
#include "engine/scene/scene_object.h"
#include "game/frame/progress/item_types.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/util/lazy_single.h"

/// A gift that waits to be opened.
struct GiftData {
  float x = 0, z = 0;                          // read back only for kinds without a place of their own
  GiftboxType type = GiftboxType::Coins;
  int coinAmount = 0;                          // of coins
  int giftIndex = 0;                           // of level toys: the level
  RoomID scene = RoomID::Main;
  Ref<SceneObject> go;                         // its box, while there is one

  GiftboxType Type() const { return type; }
  /// Wherever it lies.
  bool Equals(const GiftData& other) const { return type == other.type && coinAmount == other.coinAmount && giftIndex == other.giftIndex; }
};
BOOST_DESCRIBE_STRUCT(GiftData, (), (x, z, type, coinAmount, giftIndex, scene))
using GiftPtr = std::shared_ptr<GiftData>;

/// All gifts that wait in the rooms. Whoever adds some calls `SaveGifts` when done:
///
///     GiftsDataManager::Instance().AddOrIncreaseCoinsGift(50, false).SaveGifts();
class GiftsDataManager : public LazySingle<GiftsDataManager> {
  friend LazySingle;

 public:
  const std::vector<GiftPtr>& gifts() const { return listGifts; }
  GiftPtr CoinsGift() const;
  int LevelGiftIndex() const { return levelGiftIndex; }                // of the next level toy of the main room

  GiftsDataManager& AddGift(GiftPtr gift);
  /// There is one gift of coins at most. The first coins without one are put aside, and come with the next.
  GiftsDataManager& AddOrIncreaseCoinsGift(int coins, GiftPtr& gift, bool& isNew, bool forceShow);
  GiftsDataManager& AddOrIncreaseCoinsGift(int coins, bool forceShow);
  /// In the main room level toys come in their order, whatever the index.
  GiftsDataManager& AddLevelItemGift(RoomID room, int index);
  // Each only once in a player's life; they save by themselves.
  void TryAddMaskBonusCoins(int coins);
  void TryAddFirstVisitCoins(const std::string& visitKey, int coins);        // the key is false once they were given
  /// That very gift; for a copy an equal one, if there is one in the same room.
  void RemoveGiftAndSave(const GiftData& gift);
  void SaveGifts() const;
  Vec2 GetGiftsMinMax() const;                 // of x over the boxes, 0 always included

  static constexpr const char* GiftsDataKey = "GiftList";
  static constexpr const char* LevelItemIndexKey = "ToyGiftIndex";
  static constexpr const char* FirstMaskKey = "FirstMask";
  static constexpr const char* AccumulatedRewardsKey = "CollectedRewardCoins";

 private:
  GiftsDataManager();
  GiftPtr AddCoinsGift(int coins);

  std::vector<GiftPtr> listGifts;              // in the order in which they came
  int levelGiftIndex = 0;
  bool firstMask = true;                       // its bonus is still due
};
