/*
 * Puts a tool's make-up on the creature as a paintable copy, then keeps it or takes it back.
 * ApplyMakeUpSkin comes first and hands the paint area to its caller. FinishMakeUp then adds the
 * tool's own item to the creature's skin, while GiveUpMakeUp returns to the item named in the
 * saved data. That works only as long as SaveSkinData has not yet stored the new choice.
 */
#include "game/minigames/makeup/animal_make_ups_manager.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/player_data_manager.h"

WornItems<MakeUpType> AnimalMakeUpsManager::LoadData() { return PlayerDataManager::Instance().GetAnimalFacePaint(Animal); }

void AnimalMakeUpsManager::SaveSkinData() { PlayerDataManager::Instance().SetAnimalFacePaint(Animal, SelectedItems); }

std::unique_ptr<MakeUpPaintArea> AnimalMakeUpsManager::ApplyMakeUpSkin(const MakeUpToolData& tool) {
  TryRemoveItem(tool.Type(), false);
  SelectedItems[tool.Type()] = tool.Name();
  const MakeUpSlotAttachment& row = *skinsManager->AttachmentsData().Find(tool.Type());
  auto painting = std::make_unique<MakeUpPaintArea>(row.makeUpApplyMode);
  const std::shared_ptr<Skin> skin = skinsManager->CreateSkin(tool);
  FillSlots(row, *skin, [&](size_t index, const Skin::Entry& entry) {
    const PictureAsset* makeUp = tool.PartPicture(index, row.attachments[index]);
    if (!makeUp) return;
    const std::shared_ptr<const Picture> shown = painting->Add(**makeUp);
    if (!shown) return;
    // The clone carries the picture that is painted on, and takes the place of the original in
    // this skin.
    std::shared_ptr<Attachment> part = entry.attachment->CloneWith(shown);
    part->path.clear();
    skin->Set(entry.slot, entry.name, part);
  });
  AnimalSkinsManager::Instance().SetAttachmentsToCustomizationSkin(Animal, *skin);
  return painting;
}

void AnimalMakeUpsManager::FinishMakeUp(const MakeUpToolData& tool) { skinsManager->AddItemToAnimalSkin(Animal, tool); }

void AnimalMakeUpsManager::GiveUpMakeUp(const MakeUpToolData& tool) {
  TryRemoveItem(tool.Type(), false);
  // Read from the saved data, as SelectedItems named the unfinished tool until the line above.
  const std::string before = FindOr(LoadData(), tool.Type());
  for (const auto& one : MakeUpSkinsCacheManager::Instance().LoadItemsDataByType(tool.Type()))
    if (one->Name() == before) AddItem(*one);
}

REGISTER_COMPONENT(AnimalMakeUpsManager)
