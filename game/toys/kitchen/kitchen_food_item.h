#pragma once
#include "engine/scene/event.h"
#include "engine/ui/pointer.h"
#include "game/frame/ui/item_button.h"
#include "game/toys/kitchen/kitchen_foods_data.h"

class ToyKitchen;

/// A food that the player drags to the creature in the kitchen. A copy follows the finger; let go elsewhere, the food is
/// back in its place.
class KitchenFoodItem : public ItemButton, public PointerDragHandler, public PointerClickHandler {
 public:
  void SetItemData(const KitchenFoodTypeData& food, UiRect* canvas, ToyKitchen* kitchen);
  void ToggleItemVisibility(bool visible);
  void ClearIcon();
  void ToggleInteraction(bool active);         // off: pale, and it stays where it is
  void EnableItemInput() { clickImage->raycastTarget = true; }
  void DisableItemInput() { clickImage->raycastTarget = false; }
  /// Out of the player's hand: the visit is over.
  void CancelDrag();

  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override;
  void Disabled() override;
  void Destroyed() override;

  const KitchenFoodTypeData& FoodData() const { return foodData; }
  Event<> OnFoodUsed;                          // eaten

  bool reusable = true;                        // it can be eaten again at once
  Ref<UiImage> clickImage;                     // where it is touched
  Ref<UiImage> item;                           // its picture

  BOOST_DESCRIBE_CLASS(KitchenFoodItem, (ItemButton), (reusable, clickImage, item), (), ())

 private:
  void MoveClone(Vec2 finger);
  void LetGo();
  bool CheckForAnimalOverlap();
  bool TryFeedAt(Vec2 pixels);
  void FlyToMouth();
  void RemoveClone();

  KitchenFoodTypeData foodData;
  KitchenFoodTypeData heldFood;                // in the player's hand: another finger may turn the page meanwhile
  Ref<UiRect> parentCanvas;                    // of copies
  Ref<ToyKitchen> toyKitchen;
  Ref<SceneObject> itemClone;                  // under the finger, or on its way into the mouth
  Vec2 dragOffset;                             // of the copy from the finger, pixels
};
