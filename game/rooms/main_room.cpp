/*
 * Sets up the main room and stages its events. GameStarted prepares or unloads the Christmas
 * event, readies trophies and paintings, runs the base start and then arranges what the view
 * should show: paintings, trophies, the door to the second room and the gift of the clothes rack.
 * BringMaskEater and UnlockDoor are routines that await Sight::Turn first and check their
 * conditions only afterwards, because the state may have changed during the wait. Saved flags and
 * the door's state keep a finished show from being repeated.
 */
#include "game/rooms/main_room.h"
#include "engine/data/preferences.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/reward_eggs/egg_rewards_controller.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/input/sight.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_door.h"
#include "game/rooms/room_shop.h"
#include "game/rooms/room_ui_manager.h"
#include "game/rooms/second_room.h"
#include "game/toys/christmas/christmas_event_controller.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_main_room.h"
#include "game/toys/party/birthday_controller.h"
#include "game/toys/progress/trophies.h"
#include "sdk/save/saved_data_helper.h"
#include "sdk/save/shared_keys.h"

namespace {
constexpr float CAMERA_TIME = 2.5f;            // seconds from wall to wall
constexpr float MASK_TIME = 5;                 // seconds in which the player looks at a mask that has just been made
constexpr float NEWCOMER_TIME = 1.8f;          // seconds for who has just grown up, before the door comes into view
}

// ---- The start ----

void MainRoom::GameStarted() {
  if (Preferences::GetInt(SharedKeys::GAME_LAUNCHED) != 1) Preferences::SetInt(SharedKeys::GAME_LAUNCHED, 1);
  if (ChristmasEventDataManager::Instance().IsChristmasEventEnabled()) {
    christmasEventController->Init(eggRewardsController->CollectablesController());
  } else {
    popupsManager->RemovePopup(Popups::AdventCalendar);
    christmasEventController->Unload();
    // Comes last, because assets that the popup or the controller still used would not count as
    // unused.
    Assets::ReleaseUnused();
  }
  trophies->InitTrophies();
  for (const Ref<Painting>& painting : paintings) painting->Init();
  if (SoundController::instance) SoundController::instance->FadeInSFX();

  RoomBase::GameStarted();

  TryScrollToPaintings();
  TryScrollToTrophies();
  // Added before HideLoadingScreen is called, so that the event can't be missed even if it is
  // raised within that call.
  SceneTransitionController::instance->onScreenHidden.Add(this, &MainRoom::TryDoSecondRoomUnlockSequence);
  SceneTransitionController::instance->HideLoadingScreen(0.5f, false);
  CallLater(MASK_TIME, [this] { TryInitClothesRackGift(); });
}

/// The door stands here from the start, but is bound like a thing that was loaded.
void MainRoom::LoadItems() {
  RoomBase::LoadItems();
  if (!roomDoor) return;
  roomDoor->SetNotificationReference(shopNotification.Get());
  OnItemLoaded(roomDoor.Get());
}

void MainRoom::StartAfterAnimalSpawn() {
  uiManager->ToggleGamesButton(SavedDataHelper::GetBool(SaveKeys::GAMES_UNLOCKED));
  RoomBase::StartAfterAnimalSpawn();
}

void MainRoom::OnMiniGamePlay() {
  RoomBase::OnMiniGamePlay();
  // The first game that finds 0 here ends the tutorial mode and saves 1, so later ones return at
  // once.
  if (SavedData::GetInt(SaveKeys::TUTORIAL_MODE) != 0) return;
  TempDataManager::Instance().TutorialMode = false;
  SavedData::SetInt(SaveKeys::TUTORIAL_MODE, 1);
}

// ---- What it is furnished with ----

Vec2 MainRoom::GetRoomWidth(bool includeRoomExtensions) const {
  const Vec2 bounds = RoomBase::GetRoomWidth(includeRoomExtensions);
  Vec2 shelf;
  if (trophies) shelf = trophies->GetMinMax();
  // The shelf can only widen the room: bounds of -20 to 20 and a shelf from -5 to 31.7 give -20 to
  // 31, since trunc cuts towards zero.
  return {std::min(bounds.x, std::trunc(shelf.x)), std::max(bounds.y, std::trunc(shelf.y))};
}

ItemsDisplayMainRoom* MainRoom::Items() const { return dynamic_cast<ItemsDisplayMainRoom*>(itemsDisplay.Get()); }

bool MainRoom::ShouldLoadSpecialItem(SpecialUnlockableItems item) const {
  switch (item) {
    case SpecialUnlockableItems::PortalToy: {                // not before its box has come down
      const ItemsDisplayMainRoom* items = Items();
      return items && items->IsPortalAvailable() && !items->portalBox;
    }
    // It has to be saved as won and not stand in the room yet, so that it isn't loaded twice.
    case SpecialUnlockableItems::DemaskingMachine: return SavedDataHelper::GetBool(item) && !itemsDisplay->DemaskingMachine;
    default: return false;
  }
}

void MainRoom::AnimalHasGrown(SceneObject* adult) {
  RoomBase::AnimalHasGrown(adult);
  // Runs for whoever has grown up: if that doesn't open the door, UnlockDoor finds out by itself
  // and ends without moving the view.
  CallLater(NEWCOMER_TIME, [this] { TryDoSecondRoomUnlockSequence(); });
  if (ItemsDisplayMainRoom* items = Items()) items->TrySpawnPortalBox(adult->Find<AnimalBehaviour>());
}

void MainRoom::TryInitClothesRackGift() { StartRoutine(BringMaskEater()); }

Routine MainRoom::BringMaskEater() {
  co_await Sight::Turn();
  // A named object, so that it lives until the routine ends, whichever co_return is taken; a
  // temporary would be gone at once.
  const Sight box;
  if (SavedDataHelper::GetBool(SaveKeys::CLOTHES_RACK_CLAIMED) || SavedDataHelper::GetBool("ClothesRackUnlocked")) co_return;
  const SpecialUnlockableToyData* row = itemsDisplay->GetSpecialItemData(SpecialUnlockableItems::DemaskingMachine);
  const auto& animals = animalsManager->Animals();
  // Ends without saving anything when no creature here has a mask, so the next start of the room
  // tries again.
  if (!row || std::ranges::none_of(animals, [](const Ref<AnimalBehaviour>& animal) { return animal && animal->DoesMaskExist(); })) co_return;
  co_await Sight::GoTo(row->place.x, CAMERA_TIME);
  // Saved only once the view has arrived: if the routine is broken off on the way, the gift is
  // still due next time.
  SavedDataHelper::SetBool("ClothesRackUnlocked", true);
  giftsManager->CreateGift(GiftboxType::ClothesRack, *row, true);
}

/// Next time, if the player looks at won clothes or an egg instead.
void MainRoom::TryScrollToTrophies() {
  // Levels count from 1 and the list from 0: level 3 shows index 2, while level 0 gives -1 and
  // nothing is shown.
  const int last = trophies->trophieLevel - 1;
  if (SavedData::GetInt(SaveKeys::SCROLL_TO_TROPHIES) != 1 || last < 0 || last >= int(trophies->trophies.size())) return;
  // Cleared before the show, because the callback may set it back to 1; in the other order that
  // request to try again could be lost.
  SavedData::SetInt(SaveKeys::SCROLL_TO_TROPHIES, 0);
  ShowWithStars(trophies->trophies[size_t(last)].Get(), [] { SavedData::SetInt(SaveKeys::SCROLL_TO_TROPHIES, 1); });
}

// ---- The way to the second room ----

bool MainRoom::RoomDoorVisible() const { return roomDoor && roomDoor->Position().x > -RoomWidthLeft; }

void MainRoom::TryDoSecondRoomUnlockSequence() { StartRoutine(UnlockDoor()); }

Routine MainRoom::UnlockDoor() {
  co_await Sight::Turn();
  const Sight door;
  // The routine is started both after the loading screen and each time a creature grows up, so a
  // door in any state but Locked ends it here.
  if (!RoomDoorVisible() || PlayerDataManager::Instance().KitchenDoorState != RoomDoorState::Locked) co_return;
  if (!AnimalDataManager::Instance().AnimalExists(SecondRoom::UNLOCKING_ANIMAL, AnimalLifeTypes::Adult)) co_return;
  roomDoor->StopHint();
  co_await Sight::GoTo(roomDoor->Position().x, CAMERA_TIME);
  roomDoor->StartUnlockSequence();
  // Holds the routine, and with it the Sight, while the door is Unlocking. It relies on
  // StartUnlockSequence to set that state, as any other ends the wait.
  co_await Until([this] { return roomDoor->State != RoomDoorState::Unlocking; });
}

REGISTER_COMPONENT(MainRoom)
