#include "game/creatures/skins/make_up_skins_manager.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

template class ItemSkinsManagerBase<MakeUpType, MakeUpSlotAttachmentData, MakeUpToolData, MakeUpSkinsCacheManager>;
template class ItemSkinsCacheManagerBase<MakeUpType, MakeUpToolData, MakeUpSlotAttachmentData>;

const std::map<AnimalTypes, WornItems<MakeUpType>>& MakeUpSkinsManager::GetItemsData() const {
  return PlayerDataManager::Instance().GetAnimalsFacePaint();
}

std::shared_ptr<Skin> MakeUpSkinsManager::CreateSkin(const MakeUpToolData& tool) const {
  return CacheManager().CreateItemSkin(AttachmentsData(), tool, Template(tool.Type()));
}

REGISTER_COMPONENT(MakeUpSkinsManager)
