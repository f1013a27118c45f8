/*
 * Stacks ingredients by thicknesses counted from their middles, while fills that find a free place
 * share an open layer until CloseLayer adds that layer's thickness to the height.
 */
#include "game/minigames/restaurant/dish_layout.h"

Vec2 DishLayout::Put(const IngredientData& ingredient) {
  const float thickness = ingredient.visualThickness;
  const bool isFirst = count++ == 0;
  if (ingredient.type == FoodIngredientType::Fill && FindLayer()) {
    layerThickness = std::max(layerThickness, thickness);
    return recipe->horizontalPlacements[layer][inLayer++] + Vec2(0, height + thickness);
  }
  if (inLayer > 0) CloseLayer();
  // The first middle is the origin: things of thickness 2 and then 3, neither a Bottom, get
  // heights 0 and 5, and the stack ends at 8.
  if (!isFirst && ingredient.type != FoodIngredientType::Bottom) height += thickness;
  const Vec2 place(0, height);
  height += thickness;
  return place;
}

/// Goes to the next one that has room. Past the last, fills are stacked as everything else.
bool DishLayout::FindLayer() {
  if (!recipe) return false;
  const auto& layers = recipe->horizontalPlacements;
  while (layer < layers.size() && inLayer >= layers[layer].size()) CloseLayer();
  return layer < layers.size();
}

void DishLayout::CloseLayer() {
  height += layerThickness;
  ++layer;
  inLayer = 0;
  layerThickness = 0;
}
