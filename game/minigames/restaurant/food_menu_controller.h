#pragma once
#include "engine/scene/template.h"
#include "engine/ui/pointer.h"
#include "game/frame/ui/ui_close_up.h"
#include "game/minigames/restaurant/food_data.h"

/// One ingredient of the menu. A tap sends it to the plate, or it is dragged there.
class FoodItem : public Component, public PointerClickHandler, public PointerDragHandler {
 public:
  void SetIngredient(const Ingredient& data);
  const Ingredient& Data() const { return ingredient; }
  void OnPointerClick(const PointerEvent&) override { OnTapFood.Raise(this); }
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  Event<FoodItem*> OnTapFood;
  Event<FoodItem*, Vec2> OnDropFood;           // and where, pixels

  Ref<UiCloseUp> image;
  float minDragDistance = 60;                  // canvas units; a shorter drag is a tap

  BOOST_DESCRIBE_CLASS(FoodItem, (Component), (image, minDragDistance), (), ())

 private:
  Ingredient ingredient;
  Vec2 beginDragPos;                           // in its own space
  bool isDragged = false;
};

/// The ingredients that a level offers.
class FoodMenuController : public Component {
 public:
  void LoadFoodIngredients(const FoodLevelData& level);
  /// A copy of its picture goes there, and then calls.
  void Fly(FoodItem* item, Vec2 toPixels, std::function<void()> onArrived);
  FoodItem* ItemOf(const Ingredient& ingredient) const;  // null: it isn't on offer
  Event<FoodItem*> OnTapFood;
  Event<FoodItem*, Vec2> OnDropFood;

  std::vector<Ref<FoodItem>> items;
  Ref<UiRect> row;                             // holds the items, as large as all fit
  Template flyingPrefab{"restaurant/flying_food"};

  BOOST_DESCRIBE_CLASS(FoodMenuController, (Component), (items, row, flyingPrefab), (), ())

 private:
  void Arrange(int count);
  UiCloseUp* TakeFromPool();

  Vec2 itemSize;                               // in one row
  std::vector<Ref<UiCloseUp>> itemsPool;       // the copies that fly, or have flown
};
