#pragma once
#include <memory>
#include <string>
#include <vector>
#include "engine/render/picture.h"
#include "engine/scene/template.h"
#include "game/frame/progress/animal_types.h"

BOOST_DEFINE_ENUM_CLASS(ChristmasGiftType, ChristmasTree, Coins, Decoration, Cloth, Egg)

/// What lies behind a door of the advent calendar: a file in content/resources/ChristmasGifts/Data, whose "class" says
/// which of the classes below it is.
struct ChristmasGiftDataBase {
  virtual ~ChristmasGiftDataBase() = default;
  virtual ChristmasGiftType Type() const = 0;

  std::string giftName;
  int dayIndex = 0;                            // 0 is the first of December
  PictureAsset giftIcon;
};
BOOST_DESCRIBE_STRUCT(ChristmasGiftDataBase, (), (giftName, dayIndex, giftIcon))

struct ChristmasCoinsGiftData : ChristmasGiftDataBase {
  ChristmasGiftType Type() const override { return ChristmasGiftType::Coins; }

  int amount = 0;
};
BOOST_DESCRIBE_STRUCT(ChristmasCoinsGiftData, (ChristmasGiftDataBase), (amount))

struct ChristmasClothGiftData : ChristmasGiftDataBase {
  ChristmasGiftType Type() const override { return ChristmasGiftType::Cloth; }

  void CheckNames(const NameFault& fault) const;

  ClothType clothType = ClothType::Hat;
  std::string clothName;
};
BOOST_DESCRIBE_STRUCT(ChristmasClothGiftData, (ChristmasGiftDataBase), (clothType, clothName))

/// The tree itself, or something for the room, the tree or both.
struct ChristmasDecorationGiftData : ChristmasGiftDataBase {
  ChristmasGiftType Type() const override {
    return giftType == ChristmasGiftType::ChristmasTree ? ChristmasGiftType::ChristmasTree : ChristmasGiftType::Decoration;
  }

  Template InRoom() const;                     // there is none for what only hangs on the tree
  Template OnTree() const;
  void CheckNames(const NameFault& fault) const;

  std::string prefabName;                      // of its templates, in ChristmasGifts/Prefabs and its folder TreeDecor
  ChristmasGiftType giftType = ChristmasGiftType::Decoration;
  bool isTreeDecoration = false;               // hangs on the tree
  bool hasCustomBackground = false;            // brings the snow outside
};
BOOST_DESCRIBE_STRUCT(ChristmasDecorationGiftData, (ChristmasGiftDataBase), (prefabName, giftType, isTreeDecoration, hasCustomBackground))

/// The egg that the calendar gives once all its doors are open.
struct ChristmasEggGiftData : ChristmasGiftDataBase {
  ChristmasGiftType Type() const override { return ChristmasGiftType::Egg; }

  AnimalTypes animalType = AnimalTypes::None;
};
BOOST_DESCRIBE_STRUCT(ChristmasEggGiftData, (ChristmasGiftDataBase), (animalType))

using ChristmasGift = std::shared_ptr<const ChristmasGiftDataBase>;
using ChristmasGifts = std::vector<ChristmasGift>;

/// All of a folder below content/resources, by their days. A file that can't be read is logged and left out.
ChristmasGifts LoadChristmasGifts(const std::string& folder);
