/*
 * Brings back the level toys that the save knows as unlocked and puts them in `itemsMap`.
 * `DisplayItems` sends each such row through `LoadMinigameUnlockableItem`, then lets the base show
 * the rest. Later questions about a toy look in that map, not in the save.
 */
#include "game/toys/items/items_display_second_room.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/frame/scenes/room.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/save/saved_data_helper.h"

namespace {
constexpr float VISIBLE_ROOM_BOUND_RIGHT = 66;       // once the bath stands
}

void ItemsDisplaySecondRoom::DisplayItems() {
  for (int i = 0; i < LevelToyCount(); ++i)
    if (IsUnloadedItemUnlocked(UnlockedItemTypesKeys::MergeUnlockedItem, LevelToyKey(i), false)) LoadMinigameUnlockableItem(i);
  ItemsDisplayBase::DisplayItems();
}

bool ItemsDisplaySecondRoom::LoadMinigameUnlockableItem(int index) {
  int key = LevelToyKey(index);
  // Saved on every load, so a toy that is being restored just writes the same value again.
  SavedDataHelper::SetBool(SaveKey(UnlockedItemTypesKeys::MergeUnlockedItem, key), true);
  itemsMap[key] = LoadItem(LevelToy(index));
  // The bath needs a wider room. As restoring also comes through here, the extension is made anew
  // when the saved bath is displayed.
  if (items->toyData[size_t(index)].toyType == SecondRoomUnlockableItemType::Bath)
    Room::current->CreatePermanentExtension(VISIBLE_ROOM_BOUND_RIGHT);
  return true;
}

void ItemsDisplaySecondRoom::TrackUnlocked(int index) const {
  GoogleAnalytics::TrackEvent(TOY_TRACKING_CATEGORY, "Unlock Second Room Toy", EnumName(items->toyData[size_t(index)].toyType));
}

void ItemsDisplaySecondRoom::TryInitBeds() {
  for (const auto& [type, item] : specialItemsMap)
    if (auto* bed = dynamic_cast<BedBehaviour*>(item.Get())) bed->TryInitBedWithAnimal();
  ItemsDisplayBase::TryInitBeds();
}

bool ItemsDisplaySecondRoom::IsMergeGameUnlockableItemUnlocked(SecondRoomUnlockableItemType type) const {
  // False for a type without an entry, and so also before `DisplayItems` has run.
  return bool(FindOr(itemsMap, int(type)));
}

REGISTER_COMPONENT(ItemsDisplaySecondRoom)
