#pragma once
#include <vector>
#include "game/creatures/care/item_behaviour.h"

class ItemMilkBottle;

/// The care items at the edge of the screen: shows those that the creatures in the room need, side by side.
class FoodItemsManager : public Component {
 public:
  static inline Ref<FoodItemsManager> instance;

  void ShowItem(ItemType type);
  void HideItem(ItemType type);
  void ShowMilkBottleWithDelay();
  void ActivateMilkBottleUI();               // while there are newborns
  void OfferMilkBottle();                    // a hungry newborn was touched
  void ActivateFoodBoxUI(bool force);        // while there are adults
  void CancelInteraction();
  void DeactivateNoDecorateGroup() { CancelInteraction(); }    // a popup opens
  void ActivateNoDecorateGroup();            // and closes
  void TryUnlockCake() {}                    // the cake is never offered

  void Created() override;

  std::vector<Ref<ItemBehaviour>> itemBehaviours;      // in the order of their slots
  std::vector<Ref<SceneObject>> uiSlots;

  BOOST_DESCRIBE_CLASS(FoodItemsManager, (Component), (itemBehaviours, uiSlots), (), ())

 private:
  ItemBehaviour* Item(ItemType type) const;
  void PackSlots();

  bool wasFoodBoxNeeded = false;
};
