/*
 * Supplies what is particular to clothes: the player's data say who wears what, and the
 * restaurants' clothes are handed to the cache manager. Calls for any skin look up the kind's
 * template and pass it on with the slot rows. Both ways of taking clothes off for a while share
 * RemoveWorn and differ only in their test.
 */
#include "game/creatures/skins/cloth_skins_manager.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

template struct Table<ClothesManagerData>;
template class ItemSkinsManagerBase<ClothType, SlotAttachmentsData, ClothData, ClothSkinsCacheManager>;

const std::map<AnimalTypes, WornItems<ClothType>>& ClothSkinsManager::GetItemsData() const {
  return PlayerDataManager::Instance().GetAnimalsClothing();
}

void ClothSkinsManager::OnInitialize() {
  // The cache manager outlives this component, so a later scene finds the clothes there and
  // doesn't collect them again.
  if (!CacheManager().AdditionalClothes().empty()) return;
  std::map<ClothType, ClothSkinsCacheManager::Clothes> clothes;
  auto add = [&](const TableAsset<RestaurantClothesData>& restaurant) {
    if (!restaurant) return;
    // Cooks' and guests' clothes are grouped by kind. A piece that several restaurants use is
    // listed once for each use.
    for (const auto* list : {&restaurant->chefClothes, &restaurant->orderingAnimalClothes})
      for (const TableAsset<ClothData>& cloth : *list) clothes[cloth->Type()].push_back(cloth);
  };
  add(data->masterChefItems);
  for (const auto& restaurant : data->restaurantsClothes) add(restaurant);
  CacheManager().SetAdditionalClothes(std::move(clothes));
}

// ---- On any skin ----

void ClothSkinsManager::TryAddClothToCustomSkinFromCache(Skin& skin, const std::string& name) const {
  CacheManager().TryAddClothToCustomSkinFromCache(skin, name);
}

void ClothSkinsManager::AddClothToCustomSkin(Skin& skin, const ClothData& cloth) const {
  CacheManager().AddClothToCustomSkin(skin, AttachmentsData(), cloth, Template(cloth.Type()));
}

void ClothSkinsManager::RemoveCustomSkinCloth(Skin& skin, const ClothData& cloth) const {
  ClothSkinsCacheManager::RemoveClothFromCustomSkin(skin, Template(cloth.Type()));
}

// ---- Off for a while ----

template <class Match>
ClothSkinsManager::Removed ClothSkinsManager::RemoveWorn(AnimalTypes animal, bool ignoreCache, Match&& match) {
  Removed removed;
  // This is a copy, so the entries found in it hold while items are taken off.
  const WornItems<ClothType> worn = PlayerDataManager::Instance().GetAnimalClothing(animal);
  // Only the rows know which slots a kind takes, so they lead the walk. The result is in their
  // order, and a worn kind without a row stays on.
  for (const SlotAttachment& row : AttachmentsData().clothAttachments) {
    auto cloth = worn.find(row.type);
    if (cloth == worn.end() || !match(row)) continue;
    TryRemoveItemFromAnimalSkin(animal, row.type, cloth->second, ignoreCache);
    removed.push_back(*cloth);
  }
  return removed;
}

ClothSkinsManager::Removed ClothSkinsManager::RemoveAndGetSlotItems(AnimalTypes animal, ClothingSlot slot, bool ignoreCache) {
  // Several kinds can take one slot, so more than one item may come off.
  return RemoveWorn(animal, ignoreCache, [=](const SlotAttachment& row) { return row.Takes(slot); });
}

ClothSkinsManager::Removed ClothSkinsManager::RemoveAndGetSlotItems(AnimalTypes animal, ClothType type, bool ignoreCache) {
  return RemoveWorn(animal, ignoreCache, [=](const SlotAttachment& row) { return row.type == type; });
}

REGISTER_COMPONENT(ClothSkinsManager)
