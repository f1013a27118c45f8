/*
 * Ties the generic item manager to clothes through overrides. The authored record gives the slot
 * rows, the rig and the restaurants' clothes; the cache manager, one for the whole run, keeps the
 * skins.
 */
#pragma once
#include "game/creatures/skins/cloth_skins_cache_manager.h"
#include "game/creatures/skins/item_skins_manager.h"

extern template class ItemSkinsManagerBase<ClothType, SlotAttachmentsData, ClothData, ClothSkinsCacheManager>;

/// The clothes of the creatures in a scene.
class ClothSkinsManager : public ItemSkinsManagerBase<ClothType, SlotAttachmentsData, ClothData, ClothSkinsCacheManager> {
 public:
  static inline Ref<ClothSkinsManager> instance;

  void Created() override {
    // Set before the base class's Created, so that what runs from there can already use
    // `instance`. A manager created later takes this one's place.
    instance = this;
    ItemSkinsManagerBase::Created();
  }
  using Removed = std::vector<std::pair<ClothType, std::string>>;

  // Both the record and its attachments table must be there, as neither is checked.
  const SlotAttachmentsData& AttachmentsData() const override { return *data->attachmentsData; }
  const RestaurantClothesData& MasterChefItems() const { return *data->masterChefItems; }

  // ---- On any skin, besides what creatures wear ----
  void TryAddClothToCustomSkinFromCache(Skin& skin, const std::string& name) const;
  void AddClothToCustomSkin(Skin& skin, const ClothData& cloth) const;
  // Only the kind of `cloth` matters here: it picks the template whose parts come off.
  void RemoveCustomSkinCloth(Skin& skin, const ClothData& cloth) const;

  /// Takes off what it wears there, and says what that was. The player's progress isn't changed.
  Removed RemoveAndGetSlotItems(AnimalTypes animal, ClothingSlot slot, bool ignoreCache);
  Removed RemoveAndGetSlotItems(AnimalTypes animal, ClothType type, bool ignoreCache);

  TableAsset<ClothesManagerData> data{"ClothesManagerData"};

  BOOST_DESCRIBE_CLASS(ClothSkinsManager, (Component), (data), (), ())

 protected:
  const SkeletonAsset& SkeletonDataAsset() const override { return data->animalSpineData; }
  ClothSkinsCacheManager& CacheManager() const override { return ClothSkinsCacheManager::Instance(); }
  const std::map<AnimalTypes, WornItems<ClothType>>& GetItemsData() const override;
  // Empty until OnInitialize has handed the restaurants' clothes to the cache manager.
  std::vector<std::string> GetItemsToIgnoreUnload() const override { return CacheManager().AdditionalClotheNames(); }
  void OnInitialize() override;

 private:
  // Defined in the .cpp beside its callers, so it can't be used from other sources.
  template <class Match> Removed RemoveWorn(AnimalTypes animal, bool ignoreCache, Match&& match);
};
