#include "game/toys/items/items_display_main_room.h"
#include "engine/scene/authored.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/util/extensions.h"
#include "game/toys/machines/demasking_machine.h"
#include "game/toys/portal/collectable_stars_controller.h"
#include "game/toys/portal/portal_controller.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/save/saved_data_helper.h"

void ItemsDisplayMainRoom::Init() { TempDataManager::Instance().JumperToysCount = LevelToyCount(); }

void ItemsDisplayMainRoom::DisplayItems() {
  for (int i = 0; i < LevelToyCount(); ++i)
    if (IsUnloadedItemUnlocked(UnlockedItemTypesKeys::SortedItemUnlocked, i, true)) LoadMinigameUnlockableItem(i);
  ItemsDisplayBase::DisplayItems();
}

void ItemsDisplayMainRoom::LoadMinigameUnlockableItem(int index) {
  SavedDataHelper::SetBool(SaveKey(UnlockedItemTypesKeys::SortedItemUnlocked, index), true);
  const JumperUnlockableToyData& row = items->toyData[size_t(index)];
  if (row.toyType == UnlockableItemType::DemaskingMachine && DemaskingMachine) {         // it came as a gift before
    itemsMap[index] = DemaskingMachine.Get();
    return;
  }
  bool makesRoom = row.toyType == UnlockableItemType::Trampoline && customTrampolineTransform &&
                   ChristmasEventDataManager::Instance().IsChristmasEventEnabled();
  itemsMap[index] = LoadItem(row, makesRoom ? customTrampolineTransform.Get() : nullptr);
}

void ItemsDisplayMainRoom::TrackUnlocked(int index) const {
  GoogleAnalytics::TrackEvent(TOY_TRACKING_CATEGORY, "Unlock Main Room Toy", EnumName(items->toyData[size_t(index)].toyType));
}

Vec2 ItemsDisplayMainRoom::GetMinMax() const {
  const Vec2 range = ItemsDisplayBase::GetMinMax();
  if (!PortalController) return range;
  const Vec2 stars = starsController->GetMinMaxStars();
  return Including(Including(range, stars.x), stars.y);
}

bool ItemsDisplayMainRoom::IsPortalAvailable() const { return PlayerDataManager::Instance().PortalState != PortalStates::Unavailable; }

bool ItemsDisplayMainRoom::IsJumperUnlockableItemUnlocked(UnlockableItemType type) const {
  for (int i = 0; i < LevelToyCount(); ++i)
    if (items->toyData[size_t(i)].toyType == type) return bool(FindOr(itemsMap, i));
  return false;
}

REGISTER_COMPONENT(ItemsDisplayMainRoom)
