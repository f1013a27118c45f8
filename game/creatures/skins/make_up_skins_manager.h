#pragma once
#include "game/creatures/skins/item_skins_manager.h"
#include "game/creatures/skins/make_up_data.h"

extern template class ItemSkinsCacheManagerBase<MakeUpType, MakeUpToolData, MakeUpSlotAttachmentData>;   // compiled in one place

/// The skins of all finished make-up.
class MakeUpSkinsCacheManager : public ItemSkinsCacheManagerBase<MakeUpType, MakeUpToolData, MakeUpSlotAttachmentData>,
                                public LazySingle<MakeUpSkinsCacheManager> {
 public:
  std::string AssetsFolder() const override { return "MakeUp/"; }
  bool AllowToRemoveWithSameName() const override { return true; }
  bool InitializeItemsFilter(const MakeUpSlotAttachmentData& attachments, MakeUpType type) const override {
    return attachments.Find(type)->loadInMainScene;
  }
};

extern template class ItemSkinsManagerBase<MakeUpType, MakeUpSlotAttachmentData, MakeUpToolData, MakeUpSkinsCacheManager>;

/// The make-up of the creatures in a scene.
class MakeUpSkinsManager : public ItemSkinsManagerBase<MakeUpType, MakeUpSlotAttachmentData, MakeUpToolData, MakeUpSkinsCacheManager> {
 public:
  static inline Ref<MakeUpSkinsManager> instance;

  void Created() override {
    instance = this;
    ItemSkinsManagerBase::Created();
  }
  const MakeUpSlotAttachmentData& AttachmentsData() const override { return *makeUpAttachmentData; }
  // Kinds that the rooms don't show are seen where the player is close to the creature. They stay chosen in between.
  void TryInitAnimalFullMakeUp(AnimalTypes animal);
  void TryRemoveNonMainSceneMakeUpAssets(AnimalTypes animal);
  /// One of the tool's make-up that nobody else wears.
  std::shared_ptr<Skin> CreateSkin(const MakeUpToolData& tool) const;

  TableAsset<MakeUpSlotAttachmentData> makeUpAttachmentData{"MakeUpSlotAttachmentData"};
  SkeletonAsset skeletonDataAsset{"creature"};

  BOOST_DESCRIBE_CLASS(MakeUpSkinsManager, (Component), (makeUpAttachmentData, skeletonDataAsset), (), ())

 protected:
  const SkeletonAsset& SkeletonDataAsset() const override { return skeletonDataAsset; }
  MakeUpSkinsCacheManager& CacheManager() const override { return MakeUpSkinsCacheManager::Instance(); }
  const std::map<AnimalTypes, WornItems<MakeUpType>>& GetItemsData() const override;

 private:
  WornItems<MakeUpType> NotInRooms(AnimalTypes animal) const;
};
