/*
 * Keeps the gifts that wait in the rooms and stores them as one JSON list. The Add methods leave
 * the list unsaved and return the manager, so that a chain can end in SaveGifts; the Try methods
 * and RemoveGiftAndSave do that themselves. Coins with no gift to join may be parked as a plain
 * number in the save, which the next coins or the next start of the game turn into a gift.
 */
#include "game/frame/progress/gifts_data_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/rewards_data.h"
#include "game/frame/util/extensions.h"
#include "sdk/save/saved_data_helper.h"

template struct Table<RewardsData>;

namespace {

struct GiftList {
  std::vector<GiftData> list;
};
BOOST_DESCRIBE_STRUCT(GiftList, (), (list))

}  // namespace

GiftsDataManager::GiftsDataManager() {
  for (const GiftData& gift : SavedDataHelper::GetFromJson<GiftList>(GiftsDataKey).list) listGifts.push_back(std::make_shared<GiftData>(gift));
  // Coins parked in an earlier run wait no longer: 50 parked join a gift of 20 to make 70, or form
  // a gift of 50.
  if (int parked = SavedData::GetInt(AccumulatedRewardsKey); parked > 0) {
    if (GiftPtr gift = CoinsGift()) gift->coinAmount += parked;
    else AddCoinsGift(parked);
    // Both at once, or a quick end of the game would lose them.
    SavedData::SetInt(AccumulatedRewardsKey, 0);
    SaveGifts();
  }
  levelGiftIndex = SavedData::GetInt(LevelItemIndexKey);
  firstMask = SavedData::GetInt(FirstMaskKey, 1) == 1;
}

GiftPtr GiftsDataManager::CoinsGift() const {
  for (const GiftPtr& gift : listGifts)
    if (gift->type == GiftboxType::Coins) return gift;
  return nullptr;
}

GiftPtr GiftsDataManager::AddCoinsGift(int coins) {
  listGifts.push_back(std::make_shared<GiftData>(GiftData{.coinAmount = coins, .scene = AnimalDataManager::currentRoom}));
  return listGifts.back();
}

GiftsDataManager& GiftsDataManager::AddGift(GiftPtr gift) {
  listGifts.push_back(std::move(gift));
  return *this;
}

GiftsDataManager& GiftsDataManager::AddOrIncreaseCoinsGift(int coins, GiftPtr& gift, bool& isNew, bool forceShow) {
  isNew = false;
  gift = CoinsGift();
  if (gift) {
    gift->coinAmount += coins;
    return *this;
  }
  // With no gift yet, the first 30 coins are only parked and gift stays null; 20 more then make a
  // gift of 50. forceShow skips the parking.
  int parked = SavedData::GetInt(AccumulatedRewardsKey);
  if (parked == 0 && !forceShow) {
    SavedData::SetInt(AccumulatedRewardsKey, coins);
    return *this;
  }
  SavedData::SetInt(AccumulatedRewardsKey, 0);
  gift = AddCoinsGift(coins + parked);
  isNew = true;
  return *this;
}

GiftsDataManager& GiftsDataManager::AddOrIncreaseCoinsGift(int coins, bool forceShow) {
  GiftPtr gift;
  bool isNew;
  return AddOrIncreaseCoinsGift(coins, gift, isNew, forceShow);
}

GiftsDataManager& GiftsDataManager::AddLevelItemGift(RoomID room, int index) {
  bool isMain = room == RoomID::Main;
  listGifts.push_back(std::make_shared<GiftData>(
      GiftData{.type = GiftboxType::ItemLevel, .giftIndex = isMain ? levelGiftIndex : index, .scene = room}));
  // The gift takes the old number and the save the next one: at 4, the toy gets 4 and 5 is stored.
  if (isMain) SavedData::SetInt(LevelItemIndexKey, ++levelGiftIndex);
  return *this;
}

void GiftsDataManager::TryAddMaskBonusCoins(int coins) {
  if (!firstMask) return;
  firstMask = false;
  SavedData::SetInt(FirstMaskKey, 0);
  AddOrIncreaseCoinsGift(coins, false).SaveGifts();
}

void GiftsDataManager::TryAddFirstVisitCoins(const std::string& visitKey, int coins) {
  if (!SavedDataHelper::GetBool(visitKey, true)) return;
  SavedDataHelper::SetBool(visitKey, false);
  AddOrIncreaseCoinsGift(coins, false).SaveGifts();
}

void GiftsDataManager::RemoveGiftAndSave(const GiftData& gift) {
  // Ranks the very object 3, an equal gift in the same room 2, an equal one elsewhere 1 and the
  // rest 0; on a tie max_element takes the earliest.
  const auto likeness = [&gift](const GiftPtr& pending) {
    return pending.get() == &gift ? 3 : !pending->Equals(gift) ? 0 : pending->scene == gift.scene ? 2 : 1;
  };
  auto found = std::ranges::max_element(listGifts, {}, likeness);
  if (found == listGifts.end() || likeness(*found) == 0) return;
  // The parameter may refer to the gift erased here, so nothing reads it from here on.
  listGifts.erase(found);
  SaveGifts();
}

void GiftsDataManager::SaveGifts() const {
  GiftList saved;
  for (const GiftPtr& gift : listGifts) saved.list.push_back(*gift);
  SavedDataHelper::SetAsJson(GiftsDataKey, saved);
  SavedData::SaveSoon();
}

Vec2 GiftsDataManager::GetGiftsMinMax() const {
  Vec2 range;
  for (const GiftPtr& gift : listGifts)
    if (gift->go) range = Including(range, gift->go->Position().x);
  return range;
}
