/*
 * Turns gift records into boxes in the current room and makes records for new gifts. TryInitGifts
 * walks the waiting records when the room's boxes are placed, finds a spot for each by its type
 * and puts a box there; during play the Create and Show methods do this for one gift and mark its
 * box as new. All these paths end in Place, which links box and record to each other. That link
 * tells ShowCoinsGift and CreateItemLevelGift that a gift has its box already.
 */
#include "game/toys/gifts/gifts_manager.h"
#include <algorithm>
#include "engine/scene/authored.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/gifts/giftbox.h"
#include "game/toys/items/items_display_base.h"

namespace {
constexpr float COINS_X = 0, COINS_X_BESIDE_EGGS = 6.5f, COINS_Z = 1;      // units
}

void GiftsManager::Created() {
  instance = this;
  // GetGiftPrefab relies on this ascending order. Entries with the same amount keep the order they
  // were authored in.
  std::stable_sort(noAdsGiftPrefabs.begin(), noAdsGiftPrefabs.end(),
                   [](const auto& a, const auto& b) { return a.minCoinsAmount < b.minCoinsAmount; });
}

// ---- Where boxes stand ----

Vec3 GiftsManager::GetCoinsGiftPos() {
  const AnimalDataManager& animals = AnimalDataManager::Instance();
  // One egg, newborn or baby is enough to move the coins from x 0 to 6.5.
  bool hasYoung = animals.GetAnimalsCount(AnimalLifeTypes::Egg) + animals.GetAnimalsCount(AnimalLifeTypes::Newborn) +
                      animals.GetAnimalsCount(AnimalLifeTypes::Baby) > 0;
  // An egg behind its lock lies there for days, and has no record yet.
  for (const auto& [type, egg] : PlayerDataManager::Instance().EggRewardAnimalsData()) hasYoung |= egg.IsEggUnlocked && !animals.AnimalExists(type);
  return Room::OnFloor(hasYoung ? COINS_X_BESIDE_EGGS : COINS_X, COINS_Z);
}

Vec3 GiftsManager::GetItemLevelGiftPos(const ToyDataBase& row) const {
  // The row's place is flat: its y is the depth on the floor. A toy at x 3 with giftXOffset 0.5
  // gets its box at x 3.5.
  Vec3 place = Room::OnFloor(row.place.x + row.giftXOffset, row.place.y + row.giftZOffset);
  return isChristmasEventEnabled ? place + row.positionOffset : place;
}

/// False when what the gift brings is there already.
bool GiftsManager::TryGetPlace(const GiftData& gift, const ItemsDisplayBase& display, Vec3& place) const {
  // Stays null when the display has the toy loaded or its row has no template; then the result is
  // false and place is left as it was.
  const ToyDataBase* row = nullptr;
  switch (gift.Type()) {
    case GiftboxType::Coins: place = GetCoinsGiftPos(); return true;
    case GiftboxType::ItemLevel: display.TryGetLockedUnlockableItemData(gift.giftIndex, row); break;
    case GiftboxType::MatchingMachine: display.TryGetLockedAnimalItemData(ToyUnlockedByAnimalType::MatchingMachine, row); break;
    case GiftboxType::Wardrobe: display.TryGetLockedAnimalItemData(ToyUnlockedByAnimalType::WardrobeUnlocked, row); break;
    case GiftboxType::MakeUpMirror: display.TryGetLockedAnimalItemData(ToyUnlockedByAnimalType::MakeUpUnlocked, row); break;
    case GiftboxType::ClothesRack: display.TryGetLockedSpecialItemData(SpecialUnlockableItems::DemaskingMachine, row); break;
    // Other kinds have no row to ask here, so they stand where CreateGift noted in the record.
    default: place = Room::OnFloor(gift.x, gift.z); return true;
  }
  if (row) place = GetItemLevelGiftPos(*row);
  return row != nullptr;
}

// ---- Putting boxes there ----

bool GiftsManager::TryInitGifts(ItemsDisplayBase* display, float& lastGiftX) {
  // Kept in the member, because boxes created later in this room use it for their place too.
  isChristmasEventEnabled = ChristmasEventDataManager::Instance().IsChristmasEventEnabled();
  lastGiftX = 0;
  // A copy, so the loop doesn't depend on the manager's own list while SaveGifts is called inside
  // it.
  const std::vector<GiftPtr> gifts = GiftsDataManager::Instance().gifts();
  const bool isDoorLocked = PlayerDataManager::Instance().KitchenDoorState == RoomDoorState::Locked;
  for (const GiftPtr& gift : gifts) {
    // A link may lead to the second room before its door opens. Coins that wait there come along, or nobody could fetch them.
    if (isDoorLocked && gift->Type() == GiftboxType::Coins && gift->scene != Room::current->roomID) {
      gift->scene = Room::current->roomID;
      GiftsDataManager::Instance().SaveGifts();
    }
    Vec3 place;
    // A gift that is passed over here keeps its record.
    if (gift->scene != Room::current->roomID || !TryGetPlace(*gift, *display, place)) continue;
    // Last in the order of the list, which needn't be the box farthest to the right.
    if (Place(gift, place)) lastGiftX = place.x;
  }
  return !gifts.empty();
}

/// For coins the largest box that the amount reaches.
const Template& GiftsManager::GetGiftPrefab(const GiftData& gift) const {
  if (gift.Type() != GiftboxType::Coins || noAdsGiftPrefabs.empty()) return giftPrefab;
  // With boxes from 0, 100 and 500 coins, 250 coins run past the first, settle on the second and
  // skip the third. An amount below all of them still gets the smallest box.
  const ProgressiveCoinBoxData* best = &noAdsGiftPrefabs.front();
  for (const ProgressiveCoinBoxData& box : noAdsGiftPrefabs)
    if (box.minCoinsAmount <= gift.coinAmount) best = &box;
  return best->box;
}

GiftboxBase* GiftsManager::Place(const GiftPtr& gift, const Vec3& position) {
  GiftboxBase* box = GetGiftPrefab(*gift).Instantiate<GiftboxBase>(giftsParent.Get(), position);
  // Without a box the record stays unlinked, so it still counts as not shown.
  if (!box) return nullptr;
  box->giftData = gift;
  box->type = gift->Type();
  gift->go = box->Object();
  return box;
}

void GiftsManager::SpawnGiftObject(const GiftPtr& gift, const Vec3& position) {
  // Boxes from TryInitGifts don't get this mark, as they were waiting before.
  if (GiftboxBase* box = Place(gift, position)) box->isNew = true;
  Room::current->ExtendRoom(false);
}

bool GiftsManager::TrySpawnGift(GiftboxType type, const ToyDataBase& row) {
  const std::vector<GiftPtr>& gifts = GiftsDataManager::Instance().gifts();
  // Level gifts may wait side by side, each with its own index. Of another kind one is enough,
  // whichever room it waits in.
  if (type != GiftboxType::ItemLevel && std::ranges::any_of(gifts, [type](const GiftPtr& gift) { return gift->Type() == type; }))
    return false;
  // Left unsaved so that a caller with several rows can save once after the last.
  CreateGift(type, row, false);
  return true;
}

void GiftsManager::CreateGift(GiftboxType type, const ToyDataBase& row, bool save) {
  GiftsDataManager& data = GiftsDataManager::Instance();
  Vec3 place = GetItemLevelGiftPos(row);
  auto gift = std::make_shared<GiftData>(
      GiftData{.x = place.x, .z = place.z, .type = type, .giftIndex = std::max(data.LevelGiftIndex() - 1, 0), .scene = Room::current->roomID});
  data.AddGift(gift);
  SpawnGiftObject(gift, place);
  if (save) data.SaveGifts();
}

void GiftsManager::CreateCoinsGift(int coins, bool forceShow) {
  GiftPtr gift;
  bool isNew;
  GiftsDataManager::Instance().AddOrIncreaseCoinsGift(coins, gift, isNew, forceShow).SaveGifts();
  // Coins that were added to a waiting gift need no second box; the amount is saved either way.
  if (isNew) SpawnGiftObject(gift, GetCoinsGiftPos());
}

void GiftsManager::ShowCoinsGift() {
  const GiftPtr gift = GiftsDataManager::Instance().CoinsGift();
  // Does nothing when there are no coins, when their box stands already or when they wait in
  // another room.
  if (gift && !gift->go && gift->scene == Room::current->roomID) SpawnGiftObject(gift, GetCoinsGiftPos());
}

void GiftsManager::CreateGiftWithDailyReward(bool forceShow) { CreateCoinsGift(rewardsData->dailyGiftCoins, forceShow); }

void GiftsManager::CreateItemLevelGift(const ToyDataBase& row, int index) {
  // The waiting gift itself, so that its box isn't put up twice.
  GiftData wanted{.type = GiftboxType::ItemLevel, .giftIndex = index, .scene = Room::current->roomID};
  GiftPtr gift;
  for (const GiftPtr& pending : GiftsDataManager::Instance().gifts()) {
    if (!pending->Equals(wanted)) continue;
    if (pending->go) return;                   // a link has led to the jumper before anybody had grown up
    gift = pending;
  }
  // Without a waiting match the box carries a record of its own, which isn't added to the list
  // here.
  if (!gift) gift = std::make_shared<GiftData>(wanted);
  SpawnGiftObject(gift, GetItemLevelGiftPos(row));
}

REGISTER_COMPONENT(GiftsManager)
