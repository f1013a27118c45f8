#pragma once
#include "game/creatures/skins/cloth_data.h"
#include "game/creatures/skins/item_skins_cache.h"

extern template class ItemSkinsCacheManagerBase<ClothType, ClothData, SlotAttachmentsData>;   // compiled in one place

/// All clothes: where their data lies, and their skins.
class ClothSkinsCacheManager : public ItemSkinsCacheManagerBase<ClothType, ClothData, SlotAttachmentsData>,
                               public LazySingle<ClothSkinsCacheManager> {
 public:
  using Clothes = std::vector<Item>;
  using Sets = std::vector<TableAsset<ClothSetData>>;

  /// Of cooks and guests in the restaurants. Their pictures are never released.
  const std::map<ClothType, Clothes>& AdditionalClothes() const { return additionalClothes; }
  const std::vector<std::string>& AdditionalClotheNames() const { return additionalNames; }
  void SetAdditionalClothes(std::map<ClothType, Clothes> clothes);

  // ---- What the player can choose from: for each kind its own clothes, then those of the clothes pack, which all have ----
  Clothes LoadRegularClothesByTypes(const std::vector<ClothType>& types) const;
  Sets LoadRegularClothSets() const;
  Sets LoadMoreClothSets() const;                        // for everybody, whatever they are made of

  // ---- The beach pack, which is offered nowhere yet ----
  Clothes LoadBeachClothesByTypes(const std::vector<ClothType>& types) const;
  Sets LoadBeachClothSets() const;

  // ---- Skins that a scene shows on a creature besides what it wears; nothing is counted ----
  void TryAddClothToCustomSkinFromCache(Skin& skin, const std::string& name) const;
  void AddClothToCustomSkin(Skin& skin, const SlotAttachmentsData& attachments, const ClothData& cloth, const Skin* templateSkin) const;
  static void RemoveClothFromCustomSkin(Skin& skin, const Skin* templateSkin);

  std::string AssetsFolder() const override { return "Clothes/"; }
  bool AllowToRemoveWithSameName() const override { return false; }
  Clothes LoadItemsDataByType(ClothType type) const override;

 private:
  std::map<ClothType, Clothes> additionalClothes;
  std::vector<std::string> additionalNames;
};
