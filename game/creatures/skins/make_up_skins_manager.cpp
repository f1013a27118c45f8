/*
 * Feeds the shared item code with the face paint from the player's progress and handles the kinds
 * that rooms don't show. TryInitAnimalFullMakeUp puts those on for a close view and
 * TryRemoveNonMainSceneMakeUpAssets takes them off; both pick them through NotInRooms.
 */
#include "game/creatures/skins/make_up_skins_manager.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

template class ItemSkinsManagerBase<MakeUpType, MakeUpSlotAttachmentData, MakeUpToolData, MakeUpSkinsCacheManager>;
template class ItemSkinsCacheManagerBase<MakeUpType, MakeUpToolData, MakeUpSlotAttachmentData>;

const std::map<AnimalTypes, WornItems<MakeUpType>>& MakeUpSkinsManager::GetItemsData() const {
  return PlayerDataManager::Instance().GetAnimalsFacePaint();
}

WornItems<MakeUpType> MakeUpSkinsManager::NotInRooms(AnimalTypes animal) const {
  // A copy, so that erasing the kinds shown in rooms leaves the player's progress as it is. The
  // filter expects a table row for each worn kind.
  WornItems<MakeUpType> worn = PlayerDataManager::Instance().GetAnimalFacePaint(animal);
  std::erase_if(worn, [this](const auto& item) { return CacheManager().InitializeItemsFilter(AttachmentsData(), item.first); });
  return worn;
}

void MakeUpSkinsManager::TryInitAnimalFullMakeUp(AnimalTypes animal) {
  for (const auto& [type, name] : NotInRooms(animal))
    for (const auto& tool : CacheManager().LoadItemsDataByType(type))
      if (tool->Name() == name) AddItemToAnimalSkin(animal, *tool);
}

void MakeUpSkinsManager::TryRemoveNonMainSceneMakeUpAssets(AnimalTypes animal) {
  bool any = false;
  // `|=` calls the removal for every item, where `||` would stop after the first success. The
  // cache is then cleaned once, and not at all if nothing came off.
  for (const auto& [type, name] : NotInRooms(animal)) any |= TryRemoveItemFromAnimalSkin(animal, type, name, false);
  if (any) CacheManager().CleanUnusedItemSkinsCache();
}

std::shared_ptr<Skin> MakeUpSkinsManager::CreateSkin(const MakeUpToolData& tool) const {
  return CacheManager().CreateItemSkin(AttachmentsData(), tool, Template(tool.Type()));
}

REGISTER_COMPONENT(MakeUpSkinsManager)
