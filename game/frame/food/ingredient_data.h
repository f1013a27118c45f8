#pragma once
#include "engine/data/table.h"
#include "engine/render/picture.h"

BOOST_DEFINE_ENUM_CLASS(FoodIngredientType, Top, Bottom, Drink, Fill, Base)

/// What food is made of, in the restaurants and in the kitchen. At "Food/Ingredients/DISH/NAME"; that path says which it is.
struct IngredientData {
  FoodIngredientType type = FoodIngredientType::Fill;
  float visualThickness = 0.12f;               // half of its height in a stack, units
  PictureAsset sprite;
  float inGameScale = 1;                       // of that, on the table
  bool isSauce = false;                        // it sounds like one
  Vec2 splashOffset;                           // of the two splashes that it makes as it lands, units to either side; absent: its rim
  Color splashColor1, splashColor2;            // of their drops, by chance between the two
  PictureAsset uiSprite;                       // in menus and bubbles; none: as on the table
  float uiScale = 1;                           // in bubbles
  float uiSpacingX = 0;                        // more room beside it there

  const PictureAsset& UiSprite() const { return uiSprite ? uiSprite : sprite; }
};
BOOST_DESCRIBE_STRUCT(IngredientData, (),
                      (type, visualThickness, sprite, inGameScale, isSauce, splashOffset, splashColor1, splashColor2, uiSprite, uiScale, uiSpacingX))
using Ingredient = TableAsset<IngredientData>;
using Ingredients = std::vector<Ingredient>;
