/*
 * Leads from the room to the DressUp scene. BeginEquip blocks camera and touches and opens the
 * doors; EndEquip closes them and starts DoorsClosed, which frees the room again and changes the
 * scene. isBlocking remembers the block, so FrameStep and Disabled can lift it when that course is
 * broken off. On the first frame TryShowGifts presents a stored clothing gift and the badge is set
 * up.
 */
#include "game/toys/toys/wardrobe_controller.h"
#include "engine/scene/authored.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/room.h"
#include "game/toys/toys/clothes_gift_animation.h"
#include "sdk/save/saved_data_helper.h"

namespace {

constexpr const char* WARDROBE_SAVED_DATA_KEY = "WardrobeFirstTime";         // somebody was in it
constexpr float CLOSING_TIME = 0.55f;          // seconds

void QueueBadge() {
  NotificationDataManager::Instance().AddPendingNotification(NotificationKey(NotificationLocation::Wardrobe), NotificationType::Clothes);
}

}  // namespace

void WardrobeController::FirstFrame() {
  TryShowGifts();
  // Until BeginEquip has set the key, a badge is queued on each first frame.
  if (!SavedDataHelper::GetBool(WARDROBE_SAVED_DATA_KEY)) QueueBadge();
  notification->InitNotification(NotificationKey(NotificationLocation::Wardrobe), NotificationType::Clothes, true);
}

void WardrobeController::TryShowGifts() {
  if (SavedData::GetString(PlayerDataManager::GIFT_CLOTHES).empty() || !Room::current || !Room::current->camMovement) return;
  const auto pack = SavedDataHelper::GetFromJson<ClothPackReward>(PlayerDataManager::GIFT_CLOTHES);
  // Deleted before the screen shows, so the gift is presented once. Without a room or its camera
  // the method has returned above and the gift stays stored.
  SavedData::DeleteKey(PlayerDataManager::GIFT_CLOTHES);
  Room::current->SetCameraX(Position().x, true);
  Room::current->camMovement->MoveCameraTo(Position().x, 1, [self = Ref(this), pack] {
    // The camera's move ends later, and the wardrobe may be gone by then.
    if (!self) return;
    auto* screen = self->giftScreenPrefab.Instantiate<ClothesGiftAnimation>();
    if (!screen) return;
    screen->Init(pack, [self] {
      // The badge is queued even if the wardrobe is gone; just the refresh needs it.
      QueueBadge();
      if (self) self->notification->RefreshNotification();
    });
  }, false);
}

void WardrobeController::OnTouch(const PelTouchPtr& touch) {
  if (state == ToyState::Empty) ToyBase::OnTouch(touch);
}

/// Only the player puts somebody in.
bool WardrobeController::EquipToy(AnimalBehaviour* creature, bool selfEquipped) {
  return !selfEquipped && ToyBase::EquipToy(creature, selfEquipped);
}

void WardrobeController::BeginEquip(AnimalBehaviour* creature) {
  SavedDataHelper::SetBool(WARDROBE_SAVED_DATA_KEY, true);
  notification->TryRemoveNotification();
  SetRoomTouchable(false);
  Play("idleToOpen", false);
  skeleton->Animations().Queue(0, "idleOpen", true);
  ToyBase::BeginEquip(creature);
}

void WardrobeController::EndEquip() {
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::RockingHorseForth, {.spatial = true, .x = Position().x});
  Play("openToClosedBoth", false).SetAnimationEnd(CLOSING_TIME);
  // The routine waits as long as the shortened animation runs, so both have to keep using the same
  // CLOSING_TIME.
  StartRoutine(DoorsClosed(CLOSING_TIME));
  ToyBase::EndEquip();
}

Routine WardrobeController::DoorsClosed(float seconds) {
  co_await Seconds(seconds);
  // Comes before the check: if the creature was taken out meanwhile, the room still has to be
  // freed.
  SetRoomTouchable(true);
  if (state != ToyState::Equipped || !animal || !Room::current) co_return;
  const AnimalTypes type = animal->AnimalType();
  TempDataManager::Instance().SelectedAnimalForActivity = type;
  animal->Object()->SetActive(false);
  if (Roster()) Roster()->SetAnimalToKeepLoaded(type);
  Room::current->ToScene(Scenes::DressUp);
  MusicController::StopCurrentTrack();
}

void WardrobeController::FrameStep() {
  ToyBase::FrameStep();
  // Freeing the room also clears isBlocking, so this runs once for a visit that was broken off.
  if (!isBlocking || state == ToyState::Equipping || state == ToyState::Equipped) return;
  SetRoomTouchable(true);                      // the creature was taken away
  Play("idle");
}

void WardrobeController::Disabled() {
  // Else touches and camera would stay blocked, as a disabled wardrobe may not get to free them.
  if (isBlocking) SetRoomTouchable(true);
  ToyBase::Disabled();
}

void WardrobeController::SetRoomTouchable(bool value) {
  isBlocking = !value;
  if (Room::current && Room::current->camMovement) Room::current->camMovement->SetAllowMovement(value);
  if (InputManager::instance) InputManager::instance->SetCanInteract(value);
}

REGISTER_COMPONENT(WardrobeController)
