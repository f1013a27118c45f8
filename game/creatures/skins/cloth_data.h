#pragma once
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "engine/skeleton/skeleton_data.h"
#include "game/creatures/skins/item_slots.h"

/// Areas of the body. Clothes of kinds that share one take each other's place.
BOOST_DEFINE_ENUM_CLASS(ClothingSlot, Head, Legs, TorsoShirtNoSleeves)

BOOST_DEFINE_ENUM_CLASS(ClothUnlockType, Unlocked, Coins, Ad, Gift, Special)

/// A piece of clothing: content/resources/Clothes/TYPE/NAME.json
struct ClothData {
  const std::string& Name() const { return itemName; }
  ClothType Type() const { return type; }
  const PictureAsset* PartPicture(size_t index, const SpineAttachmentInfo&) const {
    return index < clothParts.size() ? &clothParts[index] : nullptr;
  }
  Vec2 GetIconSize() const { return icon ? icon->size : Vec2(); }

  std::string itemName;
  std::vector<PictureAsset> clothParts;        // in the order of its kind's row in SlotAttachmentsData
  ClothType type = ClothType::Bow;
  // How the dressing room offers it
  int price = 0;
  ClothUnlockType unlockType = ClothUnlockType::Unlocked;
  ClothStyleType style = ClothStyleType::Boy;
  bool isRemoveEntry = false;                  // takes clothes off
  PictureAsset icon;
  float cellHeightInScroll = 0;
  int iconCustomMaxSize = 0;
  float iconOffsetY = 0, buttonOffsetY = 0;
  float notificationY = 60, notificationX = 110;
  int order = 0;
};
BOOST_DESCRIBE_STRUCT(ClothData, (), (itemName, clothParts, type, price, unlockType, style, isRemoveEntry, icon, cellHeightInScroll,
                                       iconCustomMaxSize, iconOffsetY, buttonOffsetY, notificationY, notificationX, order))

/// Clothes that are offered as one: content/resources/Clothes/ClothesSets/NAME.json
struct ClothSetData {
  void InitFromClothData(const ClothData& cloth);        // its looks in the list

  std::string itemName;
  std::vector<TableAsset<ClothData>> setParts;
  ClothStyleType style = ClothStyleType::Boy;
  bool isRemoveEntry = false;
  PictureAsset icon;
  float cellHeightInScroll = 0;
  float notificationY = 60;
  float maxIconSize = 0;
  int order = 0;
};
BOOST_DESCRIBE_STRUCT(ClothSetData, (), (itemName, setParts, style, isRemoveEntry, icon, cellHeightInScroll, notificationY, maxIconSize, order))

/// What clothes of one kind fill and take up.
struct SlotAttachment {
  std::string name;
  std::string spineSkinTemplateName;           // in the creatures' rig
  ClothType type = ClothType::Bow;
  std::vector<ClothingSlot> slots;
  std::vector<SpineAttachmentInfo> attachments;
  bool isUsingSameNames = false;               // parts of the same name fill one slot after the other
  bool removesMask = false;                    // can't be worn with a drawn mask

  bool Takes(ClothingSlot slot) const { return Contains(slots, slot); }
  void CheckNames(const NameFault& fault) const { CheckSlots(*this, fault); }
};
BOOST_DESCRIBE_STRUCT(SlotAttachment, (), (name, spineSkinTemplateName, type, slots, attachments, isUsingSameNames, removesMask))

struct SlotAttachmentsData {
  const SlotAttachment* Find(ClothType type) const { return FindBy(clothAttachments, &SlotAttachment::type, type); }

  std::vector<SlotAttachment> clothAttachments;          // one for each kind
};
BOOST_DESCRIBE_STRUCT(SlotAttachmentsData, (), (clothAttachments))

struct ClothTypeName {
  std::string name;
  ClothType type = ClothType::Bow;

  void CheckNames(const NameFault& fault) const {
    if (!Table<ClothData>::Exists(Text("Clothes/", EnumName(type), "/", name))) fault("name", "there are no such clothes");
  }
};
BOOST_DESCRIBE_STRUCT(ClothTypeName, (), (name, type))

/// Who wears what in a restaurant, and which clothes it brings the player.
struct RestaurantClothesData {
  std::vector<TableAsset<ClothData>> chefClothes, orderingAnimalClothes;
  std::vector<ClothTypeName> bonusUnlockClothNames;
};
BOOST_DESCRIBE_STRUCT(RestaurantClothesData, (), (chefClothes, orderingAnimalClothes, bonusUnlockClothNames))

struct ClothesManagerData {
  TableAsset<SlotAttachmentsData> attachmentsData;
  SkeletonAsset animalSpineData;
  std::vector<TableAsset<RestaurantClothesData>> restaurantsClothes;
  TableAsset<RestaurantClothesData> masterChefItems;
};
BOOST_DESCRIBE_STRUCT(ClothesManagerData, (), (attachmentsData, animalSpineData, restaurantsClothes, masterChefItems))
extern template struct Table<ClothesManagerData>;
