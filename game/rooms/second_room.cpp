/*
 * Starts the second room and answers what is particular to it: where it is quiet, which special
 * items it loads, which shop opens and when the kitchen gift appears. GameStarted takes the steps
 * of the base room and sets the door, the paintings and the tutorial between them. Saved flags and
 * merge progress decide about the items, and the tutorial's running state decides about the shop
 * button.
 */
#include "game/rooms/second_room.h"
#include "engine/scene/authored.h"
#include "game/creatures/reward_eggs/egg_rewards_controller.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/creatures/trash/dirt_spawner.h"
#include "game/creatures/trash/trash_manager.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/merge_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/games_manager.h"
#include "game/rooms/painting.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_door.h"
#include "game/rooms/room_shop.h"
#include "game/rooms/room_ui_manager.h"
#include "game/rooms/teleport_tutorial.h"
#include "game/toys/gifts/gifts_manager.h"
#include "game/toys/items/items_display_second_room.h"
#include "game/toys/party/birthday_controller.h"
#include "game/toys/toys/toy_easel_seat.h"
#include "sdk/save/saved_data_helper.h"

/// At the first visit the tutorial then shows only one of the creatures that belong here.
void SecondRoom::GameStarted() {
  dirtSpawner->Init();
  for (const Ref<Painting>& painting : paintings) painting->Init();
  // Both hooks are static and capture nothing. They look the room up at each call, so they keep no
  // pointer to a room that has gone.
  ToyEaselSeat::hasDrawings = [] { return RoomBase::instance && RoomBase::instance->IsAnyPaintingUnlocked(); };
  ToyEaselSeat::showDrawingGame = [] { RoomBase::instance->gamesManager->ShowGames(GamesList::Drawing); };
  StartBeforeAnimalSpawn();
  if (SoundController::instance) SoundController::instance->FadeInSFX();
  LoadItems();
  roomDoor->Init();
  SetMaxAnimalCount();
  AnimalBalancer::Instance().OnMovedToNewRoom();
  // Must come before LoadAnimals, because it cuts the list of creatures in the room down to one,
  // and before StartAfterAnimalSpawn, which clears the flag that tells who came through the door.
  // Its routine goes on later, once that creature stands and the screen is open.
  teleportTutorial->TryStartTeleportingTutorial(1);
  LoadAnimals();
  eggRewardsController->Init();
  StartAfterAnimalSpawn();
  TryInitKitchenGift();
  // Comes after StartAfterAnimalSpawn, which may put the camera at the door; a newly finished
  // painting then takes the view instead.
  TryScrollToPaintings();
  SceneTransitionController::instance->HideLoadingScreen(0.5f, false);
}

bool SecondRoom::IsQuiet(float x) const {
  const RestricedArea& kitchen = KitchenArea();
  // The bounds are a left and a right x, both included: with bounds of 4 and 9, x = 9 is quiet and
  // x = 9.5 isn't.
  return kitchen.isActive && x >= kitchen.areaBounds.x && x <= kitchen.areaBounds.y;
}

bool SecondRoom::ShouldLoadSpecialItem(SpecialUnlockableItems item) const {
  // The cast isn't checked at run time, so this room's itemsDisplay has to be an
  // ItemsDisplaySecondRoom.
  const auto* items = static_cast<const ItemsDisplaySecondRoom*>(itemsDisplay.Get());
  switch (item) {
    case SpecialUnlockableItems::Easel:
      return IsAnyPaintingUnlocked() || items->IsMergeGameUnlockableItemUnlocked(SecondRoomUnlockableItemType::SmoothieMaker);
    case SpecialUnlockableItems::Kitchen: return SavedDataHelper::GetBool(SaveKeys::KITCHEN_CLAIMED);
    case SpecialUnlockableItems::MermaidBed:
      // At merge level 1 the bed needs the Octopus; from level 2 on it loads without it.
      return MergeDataManager::Instance().MergeGameLevel() > 1 || items->IsMergeGameUnlockableItemUnlocked(SecondRoomUnlockableItemType::Octopus);
    default: return false;
  }
}

void SecondRoom::OnShopButton() {
  if (teleportTutorial->IsRunning()) teleportTutorial->ShowShop();
  else RoomBase::OnShopButton();
}

void SecondRoom::TryInitKitchenGift() {
  // Called at each start of the room and again when the tutorial ends. On the first visit the
  // early call stops here, and the later one makes the gift.
  if (SavedDataHelper::GetBool(SaveKeys::KITCHEN_CLAIMED) || !PlayerDataManager::Instance().CompletedTeleportingTutorial ||
      SavedDataHelper::GetBool("KitchenAvailable"))
    return;
  const SpecialUnlockableToyData* row = itemsDisplay->GetSpecialItemData(SpecialUnlockableItems::Kitchen);
  if (!row) return;
  // Marks the gift as made, so later calls create no second one. A missing row returns before
  // this, which leaves the next call free to try again.
  SavedDataHelper::SetBool("KitchenAvailable", true);
  giftsManager->CreateGift(GiftboxType::Kitchen, *row, true);
}

REGISTER_COMPONENT(SecondRoom)
