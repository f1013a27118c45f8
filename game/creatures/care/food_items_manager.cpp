/*
 * Decides which care items are visible and lines them up without gaps. Showing or hiding goes
 * through `Item`, which finds the item by its type, and is followed by `PackSlots`, which hands
 * out the slots anew. The milk bottle follows the newborns in the roster and the food box the
 * number of spawned animals.
 */
#include "game/creatures/care/food_items_manager.h"
#include "engine/scene/authored.h"
#include "game/creatures/care/item_milk_bottle.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/scenes/room.h"

void FoodItemsManager::Created() {
  instance = this;
  for (const Ref<ItemBehaviour>& item : itemBehaviours) item->Init();
}

ItemBehaviour* FoodItemsManager::Item(ItemType type) const {
  for (const Ref<ItemBehaviour>& item : itemBehaviours)
    if (item && item->GetItemType() == type) return item.Get();
  return nullptr;
}

/// Those that are shown stand side by side.
void FoodItemsManager::PackSlots() {
  // Counts only visible items: if the first and third of three are shown, they get slots 0 and 1.
  // Once the slots run out, further items keep the place they had.
  size_t next = 0;
  for (const Ref<ItemBehaviour>& item : itemBehaviours)
    if (item && item->Object()->IsActiveSelf() && next < uiSlots.size()) item->SetSlot(uiSlots[next++].Get());
}

void FoodItemsManager::ShowItem(ItemType type) {
  ItemBehaviour* item = Item(type);
  if (!item || item->Object()->IsActiveSelf()) return;
  item->Show();
  // Packing looks at which items are active, so it has to follow the change.
  PackSlots();
}

void FoodItemsManager::HideItem(ItemType type) {
  ItemBehaviour* item = Item(type);
  if (!item || !item->Object()->IsActiveSelf()) return;
  item->Hide();
  PackSlots();
}

void FoodItemsManager::ShowMilkBottleWithDelay() {
  // The cast gives null both for a missing item and for one of another class.
  auto* bottle = dynamic_cast<ItemMilkBottle*>(Item(ItemType::MilkBottle));
  if (!bottle) return;
  bottle->ShowWithDelay();
  PackSlots();
}

void FoodItemsManager::ActivateMilkBottleUI() {
  if (Roster() && Roster()->HasNewborns()) ShowMilkBottleWithDelay();
  else HideItem(ItemType::MilkBottle);
}

void FoodItemsManager::OfferMilkBottle() {
  if (auto* bottle = dynamic_cast<ItemMilkBottle*>(Item(ItemType::MilkBottle))) bottle->Offer();
}

void FoodItemsManager::ActivateFoodBoxUI(bool force) {
  const bool isNeeded = Roster() && Roster()->SpawnedAnimalCount() > 0;
  // The box reacts to changes in need: going from 0 animals to 2 shows it, from 2 to 3 does
  // nothing, from 3 to 0 hides it. `force` asks for it again while the need lasts, but never shows
  // it in a room without animals.
  if (isNeeded && (!wasFoodBoxNeeded || force)) ShowItem(ItemType::FoodBox);
  if (!isNeeded && wasFoodBoxNeeded) HideItem(ItemType::FoodBox);
  wasFoodBoxNeeded = isNeeded;
}

void FoodItemsManager::CancelInteraction() {
  for (const Ref<ItemBehaviour>& item : itemBehaviours)
    if (item) item->CancelInteraction();
}

void FoodItemsManager::ActivateNoDecorateGroup() { Room::ShowNews(); }

REGISTER_COMPONENT(FoodItemsManager)
