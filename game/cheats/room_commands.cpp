/*
 * Changes what is found in the rooms: waiting times, unlocked toys, the cake, and what of the
 * interface is seen. Commands about progress write the stored data first and then bring the open
 * room in line, by skipping its timers or by loading it anew. Those about the display only touch
 * objects that exist at that moment and store no progress.
 */
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/scene.h"
#include "engine/ui/ui_canvas.h"
#include "game/cheats/commands.h"
#include "game/creatures/beds/bed_behaviour.h"
#include "game/creatures/beds/bed_data_manager.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/item_types.h"
#include "game/frame/progress/merge_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/ui/item_button.h"
#include "game/frame/util/timer.h"
#include "game/rooms/room_base.h"
#include "game/rooms/room_ui_manager.h"
#include "game/toys/items/items_display_base.h"
#include "sdk/debug/fps_log.h"
#include "sdk/save/saved_data_helper.h"

// ---- Time ----

void CompleteHatching(const std::string&) {
  // No command sets this back to false, so it outlasts the call and can also count for eggs that
  // come later.
  TempDataManager::Instance().SkipTimesDebug = true;
  AnimalDataManager::Instance().SkipAllHatching();
  if (!RoomBase::instance) return;
  // Babies already in the room run timers of their own, which the change in the data above doesn't
  // replace. One without a timer is passed over.
  for (const Ref<AnimalBabyBehaviour>& baby : Roster()->BabyAnimals())
    if (baby->timer) baby->timer->Skip();
}

void WakeUp(const std::string&) {
  // The stored end times are reset even if no room is open; the loop below is for the timers that
  // are already running.
  BedDataManager::Instance().ResetAllBedsEndTimes();
  if (!RoomBase::instance) return;
  for (const BedBehaviour* bed : FindComponents<BedBehaviour>())
    for (const Ref<Timer>& timer : bed->timers)
      if (timer) timer->Skip();
}

// ---- Toys ----

namespace {

template <DescribedEnum Item>
int UnlockAll(ItemsDisplayBase::UnlockedItemTypesKeys key) {
  // The save key is made from the enumerator's number. Renumbering the enum would make old saves
  // unlock other toys.
  const auto items = EnumValues<Item>();
  for (const Item item : items) SavedDataHelper::SetBool(ItemsDisplayBase::SaveKey(key, int(item)), true);
  // The count serves the callers as the level to store: for an enum of 12 toys, 12 flags are set
  // and the level becomes 12. Flags and level so agree after the reload.
  return int(items.size());
}

}  // namespace

void UnlockAllJumperItems(const std::string&) {
  // This overwrites the level, also a higher one.
  PlayerDataManager::Instance().MinigameLevel = UnlockAll<UnlockableItemType>(ItemsDisplayBase::UnlockedItemTypesKeys::SortedItemUnlocked);
  ReloadScene(Scenes::MainRoom);
}

void UnlockAllMergeItems(const std::string&) {
  MergeDataManager::Instance().SetMergeGameLevel(UnlockAll<SecondRoomUnlockableItemType>(ItemsDisplayBase::UnlockedItemTypesKeys::MergeUnlockedItem));
  ReloadScene(Scenes::SecondRoom);
}

void AddBirthdayCake(const std::string&) {
  PlayerDataManager::Instance().SetIsBirthdayCakeUnlocked(true);
  if (RoomBase::instance) RoomBase::instance->uiManager->foodItemsManager->TryUnlockCake();
}

// ---- What is seen ----

namespace {

/// "on" is true, "off" false. Anything else gives nothing, and only without a word the log says what is missing.
std::optional<bool> OnOrOff(const std::string& entered) {
  const std::optional<std::string> word = Argument(entered);
  if (!word) LogWarning(Text("No arguments detected for ", entered, " | expected: ", entered, " on/off"));
  else if (EqualIgnoringCase(*word, "on")) return true;
  else if (EqualIgnoringCase(*word, "off")) return false;
  // Reached without a word and with a wrong one, such as "ui maybe". Callers then change nothing.
  return std::nullopt;
}

}  // namespace

void ToggleUI(const std::string& entered) {
  static std::vector<Ref<SceneObject>> hidden;             // "on" shows only what "off" has hidden, no closed popups
  const std::optional<bool> isShown = OnOrOff(entered);
  if (!isShown) return;
  // Canvases that stand in the world are left alone, and so are those of scenes other than the
  // active one. The objects are collected first and switched in a second loop, so the list of all
  // canvases isn't walked while they change.
  if (!*isShown)
    for (const UiCanvas* canvas : UiCanvas::All())
      if (canvas->mode != UiCanvasMode::World && canvas->Object()->GetScene() == SceneLoader::Active()) hidden.push_back(canvas->Object());
  // The list lives on between calls, and its scene may have ended since "off"; such references are
  // empty and are skipped. An object listed twice, after two "ui off", does no harm, as it is only
  // set to the same state again.
  for (const Ref<SceneObject>& canvas : hidden)
    if (canvas) canvas->SetActive(*isShown);
  if (*isShown) hidden.clear();
}

void ToggleAdLocks(const std::string& entered) {
  const std::optional<bool> isShown = OnOrOff(entered);
  if (!isShown) return;
  // Unlike ToggleUI this command keeps no list: it sets the buttons it finds now, and "on" applies
  // to all of those.
  for (ItemButton* button : FindComponents<ItemButton>(true)) button->SetLockButtonVisibility(*isShown);
}

void EnableFPSOverlay(const std::string&) {
  if (FPSLog::instance) FPSLog::instance->EnableConsole();
}
