#pragma once
#include <string>
#include "engine/data/table.h"
#include "engine/render/picture.h"
#include "game/frame/progress/animal_types.h"

/// How the player comes by something that the coin shop lists. Only what is for `Shop` has a price there.
BOOST_DEFINE_ENUM_CLASS(PurchaseTypes, NonPurchasable, Shop, Toy, Reward)

/// A row of the coin shop.
struct ItemSpawnData {
  std::string name;
  int price = 0;                             // coins
  PurchaseTypes purchaseType = PurchaseTypes::Shop;
  bool owned = false;                        // from the start
};
BOOST_DESCRIBE_STRUCT(ItemSpawnData, (), (name, price, purchaseType, owned))

/// The row of a creature, at "AnimalSpawnData/" and its type.
struct AnimalSpawnData : ItemSpawnData {
  AnimalTypes animalType = AnimalTypes::None;
  PictureAsset egg, grownUp, lockKeySprite;
};
BOOST_DESCRIBE_STRUCT(AnimalSpawnData, (ItemSpawnData), (animalType, egg, grownUp, lockKeySprite))
