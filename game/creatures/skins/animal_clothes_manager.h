#pragma once
#include "game/creatures/skins/animal_items_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"

/// The clothes of the creature that is being dressed. A new one takes the place of all that share an area of the body with it.
class AnimalClothesManager : public AnimalItemsManagerBase<ClothType, ClothData, ClothSkinsManager> {
 public:
  const SlotAttachmentsData& AttachmentsData() const { return skinsManager->AttachmentsData(); }
  /// Puts all that is chosen on another skin too.
  void RefreshSkinsFromCache(Skin& skin) const;
  void SaveSkinData() override;

  Ref<ClothSkinsManager> skinsManager;

  BOOST_DESCRIBE_CLASS(AnimalClothesManager, (Component), (skinsManager), (), ())

 protected:
  ClothSkinsManager& SkinsManager() const override { return *skinsManager; }
  WornItems<ClothType> LoadData() override;
  void OnProcessAddNewAndRemoveOldItem(ClothType newType, WornItems<ClothType>& removed) override;
};
