#pragma once
#include "game/minigames/restaurant/food_data.h"

/// Where the things of a dish lie: each on the one before, or, for the fills of some recipes, side by side in layers.
class DishLayout {
 public:
  /// The recipe must outlive it; none stacks everything.
  explicit DishLayout(const FoodData* recipe = nullptr) : recipe(recipe) {}

  /// Puts it on top; says where its middle lies, units from the plate's.
  Vec2 Put(const IngredientData& ingredient);
  int Count() const { return count; }

 private:
  bool FindLayer();
  void CloseLayer();

  const FoodData* recipe;
  int count = 0;                               // things put
  float height = 0;                            // of the stack below the open layer, units
  size_t layer = 0;                            // of those that lie side by side
  size_t inLayer = 0;                          // things in it
  float layerThickness = 0;                    // of its thickest
};
