#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "game/frame/food/food_type.h"

// For scenes to use, though none does yet.

/// A tab that stands for one recipe.
class KitchenFoodTypeButton : public Component {
 public:
  void SetFoodType(const PictureAsset& icon, FoodType type);
  void Clear() { image->picture = nullptr; }
  Event<FoodType> OnTypeClick;

  void Created() override;

  Ref<UiButton> button;

  BOOST_DESCRIBE_CLASS(KitchenFoodTypeButton, (Component), (button), (), ())

 private:
  Ref<UiImage> image;                          // the button's
  FoodType foodType = FoodType::Burger;
};
