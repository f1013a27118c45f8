#pragma once
#include <string>
#include <vector>
#include "engine/data/table.h"
#include "engine/render/picture.h"

BOOST_DEFINE_ENUM_CLASS(KitchenFoodType, Burger, Hotdog, Taco, Pizza, Pancake, Pasta, Salad, Cake, MainCourse, Eggs, Sushi, Ham, Gummy,
                        Donut, Waffles, Gingerbread, Corn, Fries, IceCream, Vegetables, ChocolateCandy, HeartCandy, Sweets, WrappedCandy,
                        Fruits, Cheese, Pie, Jello, Onion, ChristmasCandy)
BOOST_DEFINE_ENUM_CLASS(KitchenFoodTier, Basic, Average, Special)
BOOST_DEFINE_ENUM_CLASS(KitchenFoodReactionType, None, Hot, Cold, Sour, Tasty)

/// A food of the kitchen. One with the same type and tier is the same to whoever asked for it.
struct KitchenFoodTypeData {
  std::string name;                            // for readers
  PictureAsset itemPicture;                    // in the menu, and under the finger
  PictureAsset mindBubbleSprite;               // when a creature asks for it; none: it never does
  Color mainColor, secondaryColor;             // of the crumbs
  KitchenFoodReactionType reactionType = KitchenFoodReactionType::None;
  KitchenFoodType type = KitchenFoodType::Burger;
  KitchenFoodTier tier = KitchenFoodTier::Basic;

  bool IsSameAs(const KitchenFoodTypeData& other) const { return type == other.type && tier == other.tier; }
};
BOOST_DESCRIBE_STRUCT(KitchenFoodTypeData, (), (name, itemPicture, mindBubbleSprite, mainColor, secondaryColor, reactionType, type, tier))

/// At "Food/KitchenFoods".
struct KitchenFoodsData {
  std::vector<KitchenFoodTypeData> data;       // on the menu's pages
  std::vector<KitchenFoodTypeData> specialFood;      // in the oven and the left cabinet: at least two
};
BOOST_DESCRIBE_STRUCT(KitchenFoodsData, (), (data, specialFood))
