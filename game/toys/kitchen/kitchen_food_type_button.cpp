/*
 * Finds the image under its button and turns clicks into `OnTypeClick`, passing the food type last
 * given to `SetFoodType`.
 */
#include "game/toys/kitchen/kitchen_food_type_button.h"
#include "engine/scene/authored.h"

void KitchenFoodTypeButton::Created() {
  image = button->Find<UiImage>();
  button->onClick.Add(this, [this] { OnTypeClick.Raise(foodType); });
}

void KitchenFoodTypeButton::SetFoodType(const PictureAsset& icon, FoodType type) {
  image->picture = icon;
  foodType = type;
}

REGISTER_COMPONENT(KitchenFoodTypeButton)
