#pragma once
#include "engine/scene/template.h"
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/toys/items/toy_data_base.h"

class GiftboxBase;
class ItemsDisplayBase;

/// Puts the gift boxes into a room.
class GiftsManager : public Component {
 public:
  static inline Ref<GiftsManager> instance;

  /// A box for coins, from an amount on.
  struct ProgressiveCoinBoxData {
    int minCoinsAmount = 0;
    Template box;
    BOOST_DESCRIBE_CLASS(ProgressiveCoinBoxData, (), (minCoinsAmount, box), (), ())
  };

  /// All that wait in this room. False when no gift waits anywhere; else the x of the last box, 0 without one here.
  bool TryInitGifts(ItemsDisplayBase* display, float& lastGiftX);
  /// False when one of that kind waits already. The caller saves.
  bool TrySpawnGift(GiftboxType type, const ToyDataBase& row);
  void CreateGift(GiftboxType type, const ToyDataBase& row, bool save);
  /// Coins that would wait for others to come along appear at once with `forceShow`.
  void CreateCoinsGift(int coins, bool forceShow = false);
  /// The box of coins that were given without one.
  void ShowCoinsGift();
  void CreateGiftWithDailyReward(bool forceShow = false);
  /// The box of a gift that the caller has added.
  void CreateItemLevelGift(const ToyDataBase& row, int index);
  int HatchReward() const { return rewardsData->eggHatchRewardCoins; }
  static Vec3 GetCoinsGiftPos();

  void Created() override;

  Ref<SceneObject> giftsParent;
  Template giftPrefab{"gifts/gift_box"};
  std::vector<ProgressiveCoinBoxData> noAdsGiftPrefabs;
  TableAsset<RewardsData> rewardsData = RewardsData::Load();

  BOOST_DESCRIBE_CLASS(GiftsManager, (Component), (giftsParent, giftPrefab, noAdsGiftPrefabs, rewardsData), (), ())

 private:
  Vec3 GetItemLevelGiftPos(const ToyDataBase& row) const;
  bool TryGetPlace(const GiftData& gift, const ItemsDisplayBase& display, Vec3& place) const;
  const Template& GetGiftPrefab(const GiftData& gift) const;
  GiftboxBase* Place(const GiftPtr& gift, const Vec3& position);
  void SpawnGiftObject(const GiftPtr& gift, const Vec3& position);

  bool isChristmasEventEnabled = false;        // when the room's boxes were placed
};
