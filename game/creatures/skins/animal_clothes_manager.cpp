/*
 * Ties the clothes of one creature to the player's data and to the slots they cover, so that the
 * base class can load, save and swap them.
 */
#include "game/creatures/skins/animal_clothes_manager.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

WornItems<ClothType> AnimalClothesManager::LoadData() { return PlayerDataManager::Instance().GetAnimalClothing(Animal); }

void AnimalClothesManager::SaveSkinData() { PlayerDataManager::Instance().SetAnimalClothing(Animal, SelectedItems); }

void AnimalClothesManager::RefreshSkinsFromCache(Skin& skin) const {
  for (const auto& [type, name] : SelectedItems) skinsManager->TryAddClothToCustomSkinFromCache(skin, name);
}

void AnimalClothesManager::OnProcessAddNewAndRemoveOldItem(ClothType newType, WornItems<ClothType>& removed) {
  const SlotAttachment* newRow = AttachmentsData().Find(newType);
  // A kind without a row displaces nothing.
  if (!newRow) return;
  for (ClothingSlot slot : newRow->slots) {
    // A match leaves the choice at once, so an item covering two of the slots is moved at the
    // first and not met again at the second.
    auto worn = std::ranges::find_if(SelectedItems, [&](const auto& item) {
      const SlotAttachment* row = AttachmentsData().Find(item.first);
      return row && row->Takes(slot);
    });
    if (worn != SelectedItems.end()) removed.insert(SelectedItems.extract(worn));
  }
}

REGISTER_COMPONENT(AnimalClothesManager)
