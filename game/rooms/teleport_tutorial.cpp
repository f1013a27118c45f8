/*
 * Runs the tutorial as one chain of routines: a creature walks in, asks for one or two friends in
 * turn, the rest of the creatures appear, and the controls come back. TryStartTeleportingTutorial
 * chooses the cast and narrows the room to the main creature before the room loads its creatures;
 * Play then waits for it to appear. The shop isn't called back from here: CallFriend offers a
 * creature and watches the roster until it is there. neededAnimalType doubles as the running flag,
 * and the growing list of friends decides where the next one stands.
 */
#include "game/rooms/teleport_tutorial.h"
#include "engine/base/find.h"
#include "engine/scene/authored.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/beds/bed_data_manager.h"
#include "game/creatures/care/food_items_manager.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/rooms/room_door.h"
#include "game/rooms/room_shop.h"
#include "game/rooms/room_ui_manager.h"
#include "game/rooms/second_room.h"

namespace {

constexpr float TUTORIAL_Z_POS = 0, INITIAL_ANIMAL_Z = 5;
constexpr float SECOND_ANIMAL_X_OFFSET = 2, THIRD_ANIMAL_X_OFFSET = -2;        // from the door
constexpr float CAM_ZOOM_TIME = 1.5f, CAM_ZOOM_Y = 2.2f, ZOOM_AMOUNT = 3;
constexpr float CAM_EGG_TIME = 4;              // to the reward, from wall to wall, seconds
constexpr float WALK_IN_TIME = 1.5f, ASK_TIME = 0.5f, LAST_LOOK_TIME = 1;        // seconds, as all here
constexpr float FIRST_CHEER_TIME = 2, SECOND_CHEER_TIME = 1.5f, CHEER_AGAIN = 1, SURPRISE_DELAY = 0.5f;
constexpr float TALK_TIME = 2, BUBBLE_TIME = 99;

// An unchecked cast: these helpers may be used only while the current room is a SecondRoom.
SecondRoom& ThisRoom() { return *static_cast<SecondRoom*>(RoomBase::instance.Get()); }
float DoorX() { return ThisRoom().Door()->Position().x; }

/// Nobody appears out of nothing.
void ShowFlash(const AnimalBehaviour& who) { Template("fx/flash").Instantiate(nullptr, who.Position() + Vec3(0, 1, -0.5f)); }

}  // namespace

// ---- Who comes ----

/// Who has just come through the door, else the player's first creature.
AnimalTypes TeleportTutorial::WalkingInAnimal() {
  const TempDataManager& session = TempDataManager::Instance();
  const AnimalDataManager& records = AnimalDataManager::Instance();
  // StartAfterAnimalSpawn resets this flag, so the choice has to be made before it runs. Without
  // an arrival, a grown StrawberryCat goes first, then the front of the unlocked list; an empty
  // list gives None.
  if (session.UsedAnimalToMoveBetweenRooms) return session.SelectedAnimalForMovingBetweenRooms;
  if (records.AnimalExists(AnimalTypes::StrawberryCat, AnimalLifeTypes::Adult)) return AnimalTypes::StrawberryCat;
  const std::vector<AnimalTypes> grown = records.GetUnlockedAnimals();
  return grown.empty() ? AnimalTypes::None : grown.front();
}

// Returns the lowest type in enum order that isn't busy, so the choice doesn't depend on the order
// of the balancer's list. It is more than a query: it also has the chosen creature woken if it
// lies in bed.
AnimalTypes TeleportTutorial::FindAvailableAnimal(AnimalTypes busy1, AnimalTypes busy2) {
  std::vector<AnimalTypes> sorted = AnimalBalancer::Instance().AvailableAnimals();
  std::sort(sorted.begin(), sorted.end());
  for (AnimalTypes type : sorted) {
    if (type == busy1 || type == busy2) continue;
    BedDataManager::Instance().TryWakeAnimal(type);
    return type;
  }
  return AnimalTypes::None;
}

void TeleportTutorial::TryStartTeleportingTutorial(float delay) {
  if (PlayerDataManager::Instance().CompletedTeleportingTutorial) return;
  const AnimalTypes main = WalkingInAnimal();
  neededAnimalType = FindAvailableAnimal(main, AnimalTypes::None);
  // With nobody to ask for, neededAnimalType is None and the room starts as usual. The tutorial
  // stays uncompleted, so a later visit tries again.
  if (!IsRunning()) return;
  ShowControls(false);
  AnimalBalancer::Instance().ClearAnimalsInRoom();
  AnimalBalancer::Instance().TryToAddToRoomAnimals(main);
  BedDataManager::Instance().TryWakeAnimal(main);
  AnimalDataManager::Instance().SaveAnimalPosition(main, Room::OnFloor(DoorX(), TUTORIAL_Z_POS));
  // Needs neededAnimalType set above, so that the second friend differs from the first. If A, B
  // and C are available and A walks in, B is asked for first and then C; with only A and B, this
  // gives None and Play skips the second call.
  StartRoutine(Play(main, FindAvailableAnimal(main, neededAnimalType), delay));
}

// Locks or frees the door, the buttons, the coins and the camera together. While they are locked,
// CallFriend brings back the shop button alone.
void TeleportTutorial::ShowControls(bool shown) {
  SecondRoom& room = ThisRoom();
  room.roomDoor->touchCollider->SetEnabled(shown);
  room.uiManager->ToggleAllButtons(shown);
  room.uiManager->coinsBar->Object()->SetActive(shown);
  room.camMovement->SetAllowMovement(shown);
}

// ---- The scene ----

Routine TeleportTutorial::Play(AnimalTypes main, AnimalTypes optionalAnimalType, float delay) {
  // The routine is started before LoadAnimals, so the main creature may not stand in the room yet.
  co_await Until([main] { return Roster()->FindAnimalByType(main) != nullptr; });
  mainAnimal = Roster()->FindAnimalByType(main);
  mainAnimal->BeginActing();
  mainAnimal->SetPosition(Room::OnFloor(DoorX(), INITIAL_ANIMAL_Z));
  Roster()->ToggleBabyAnimals(false);
  for (ItemType item : EnumValues<ItemType>()) FoodItemsManager::instance->HideItem(item);
  co_await Seconds(delay);
  // The delay and the opening of the screen must both have passed, whichever takes longer, or the
  // walk would be missed behind the cover.
  co_await SceneTransitionController::UntilOpen();
  co_await WalkIn();
  co_await CallFriend(neededAnimalType);
  if (optionalAnimalType != AnimalTypes::None) co_await CallFriend(optionalAnimalType);
  co_await SpawnRemainingAnimals();
  EndTutorial();
}

Routine TeleportTutorial::WalkIn() {
  mainAnimal->ResetTrack(mainAnimal->animList->TrackEmotion);          // it isn't glad
  mainAnimal->PlayAnimation(mainAnimal->Animations().walk, true);
  ShowFlash(*mainAnimal);                      // from there it steps through the door
  // The move from z 5 to z 0 and the camera's zoom run side by side, 1.5 seconds each; the wait
  // below lets both play out before the creature turns sad.
  Tweens::Move(mainAnimal->Object(), Room::OnFloor(DoorX(), TUTORIAL_Z_POS), WALK_IN_TIME);
  ThisRoom().camMovement->ZoomCameraTo({DoorX(), CAM_ZOOM_Y, 0}, ZOOM_AMOUNT, CAM_ZOOM_TIME);
  co_await Seconds(WALK_IN_TIME);
  mainAnimal->PlayAnimation(mainAnimal->Animations().idle, true);
  mainAnimal->PlayAnimation(mainAnimal->Animations().sad, true);
}

/// It asks for a friend until the player has brought that one over, and then all are happy.
Routine TeleportTutorial::CallFriend(AnimalTypes type) {
  neededAnimalType = type;
  SoundController::PlayAnimalSound(AnimalSounds::AnimalConversation, {.duration = TALK_TIME});
  mainAnimal->PlayAnimation(mainAnimal->Animations().talk, true);
  mainAnimal->QueueAnimation(mainAnimal->Animations().sad, true);
  // The long time is only an upper limit: the bubble is hidden as soon as the friend has come.
  mainAnimal->mindBubble->ShowAnimalIcon(type, BUBBLE_TIME);
  co_await Seconds(ASK_TIME);
  SecondRoom& room = ThisRoom();
  room.uiManager->ToggleShopButton(true);
  room.shopController->EggNotification()->Hide(true);
  tutorialShop->SetAvailableAnimal(type);
  tutorialShop->ShowShopHint();
  // Ends only when the roster holds the asked creature; closing the shop without calling it over
  // leaves the tutorial waiting here.
  co_await Until([type] { return Roster()->FindAnimalByType(type) != nullptr; });
  room.uiManager->ToggleShopButton(false);
  // Added only after it has spawned, so GetSpawnPosition still saw the shorter list when it was
  // asked for this friend's place.
  friends.push_back(Roster()->FindAnimalByType(type));
  friends.back()->BeginActing();
  mainAnimal->mindBubble->Hide();
  co_await Cheer();
}

Routine TeleportTutorial::Cheer() {
  for (const Ref<AnimalBehaviour>& animal : friends) {
    // The newest friend is last in the list and is happy, while an earlier one is surprised. At
    // the first cheer there is just the newcomer, so nobody is surprised.
    const bool hasJustCome = animal == friends.back();
    animal->PlayAnimation(animal->Animations().idle, true);
    animal->PlayAnimation(hasJustCome ? animal->Animations().happy : animal->Animations().surprise, true);
    if (!hasJustCome) SoundController::PlayAnimalSound(AnimalSounds::AnimalPickup, {.spatial = true, .x = animal->Position().x, .delay = SURPRISE_DELAY});
  }
  mainAnimal->PlayAnimation(mainAnimal->Animations().happy, true);
  for (float delay : {0.0f, CHEER_AGAIN}) SoundController::PlayAnimalSound(AnimalSounds::AnimalHappy, {.delay = delay});
  co_await Seconds(friends.size() == 1 ? FIRST_CHEER_TIME : SECOND_CHEER_TIME);
  for (const Ref<AnimalBehaviour>& animal : friends) animal->QueueAnimation(animal->Animations().neutral, true);
}

// ---- The end ----

Routine TeleportTutorial::SpawnRemainingAnimals() {
  AnimalBalancer& balancer = AnimalBalancer::Instance();
  balancer.SetAnimalsInRoom();
  ThisRoom().clothSkinsController->InitializeAnimalsItemSkins(balancer.AnimalsInRoom());
  ThisRoom().makeUpSkinsManager->InitializeAnimalsItemSkins(balancer.AnimalsInRoom());
  // A copy taken before the spawning, so that the flash below appears only at creatures that
  // weren't in the room already.
  const std::vector<Ref<AnimalBehaviour>> here = Roster()->Animals();
  balancer.SpawnRoomAnimals();
  for (const Ref<AnimalBehaviour>& animal : Roster()->Animals())
    if (!Contains(here, animal)) ShowFlash(*animal);
  // The reward is given only if the player has no record of this creature yet. The camera stays
  // where it is; EndTutorial moves it to the egg after the zoom is undone.
  if (!AnimalDataManager::Instance().AnimalExists(spawnedTypeAtFinish)) Roster()->SpawnNewAnimal(spawnedTypeAtFinish, true, CameraMoveTypesOnSpawn::None);
  co_await Seconds(LAST_LOOK_TIME);
  ThisRoom().camMovement->ResetZoom(CAM_ZOOM_TIME);
  // Control of the camera is given back only after its own movement has ended.
  co_await Until([] { return !ThisRoom().camMovement->IsMovingTransition(); });
}

// Undoes what Play and TryStartTeleportingTutorial switched off: acting, care items, babies and
// controls. Clearing neededAnimalType also sends the shop button back to the ordinary shop.
void TeleportTutorial::EndTutorial() {
  neededAnimalType = AnimalTypes::None;
  Roster()->ReinitializeAnimalSpineOptimisers();
  mainAnimal->EndActing();
  for (const Ref<AnimalBehaviour>& animal : friends) animal->EndActing();
  FoodItemsManager::instance->ActivateFoodBoxUI(true);
  FoodItemsManager::instance->ActivateMilkBottleUI();
  Roster()->ToggleBabyAnimals(true);
  ShowControls(true);
  // Must be set before TryInitKitchenGift, which gives nothing while the tutorial is uncompleted.
  // Leaving the room before this point means that the tutorial starts over at the next visit.
  PlayerDataManager::Instance().CompletedTeleportingTutorial = true;
  ThisRoom().TryInitKitchenGift();
  // Null if the creature has no baby or egg in the roster, and then the camera stays.
  if (const AnimalBabyBehaviour* egg = Roster()->FindBabyAnimalByType(spawnedTypeAtFinish))
    ThisRoom().camMovement->MoveCameraTo(egg->Position().x, CAM_EGG_TIME);
}

// ---- For the shop ----

Vec3 TeleportTutorial::GetSpawnPosition() const {
  // With the door at x = 10, the first friend stands at 12 and the second at 8.
  return Room::OnFloor(DoorX() + (friends.empty() ? SECOND_ANIMAL_X_OFFSET : THIRD_ANIMAL_X_OFFSET), TUTORIAL_Z_POS);
}

void TeleportTutorial::ShowShop() { tutorialShop->ShowShop(); }
void TeleportTutorial::CloseShop() { tutorialShop->Close(); }

REGISTER_COMPONENT(TeleportTutorial)
