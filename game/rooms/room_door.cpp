/*
 * Runs the door as a state machine: Locked, Unlocking, UnlockedClosed, Opening, Open. Taps and
 * creatures put into it act on the state they find, and the two passing states, Unlocking and
 * Opening, last as long as their animation and ignore both. The saved KitchenDoorState is written
 * when a change begins and skips the passing states, so Init() restores a settled door even if the
 * game ended midway. While locked, the door shows its key in a bubble from time to time. Every way
 * through ends in TryGoToNextScene(), which hands over to the room.
 */
#include "game/rooms/room_door.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/coins/coins_bar.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"
#include "game/frame/progress/animal_data_manager.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/ui/new_item_notification.h"
#include "game/rooms/room_base.h"
#include "game/rooms/room_ui_manager.h"
#include "game/rooms/second_room.h"
#include "sdk/analytics/tracking_manager.h"

namespace {

constexpr Vec2 HINT_SHOW_DELAY{5, 10};                       // seconds, as all times here
constexpr float HINT_PAUSE = 25, HINT_TIME = 4, HINT_SIZE = 40;
constexpr float BADGE_TIME = 3, BADGE_OFFSET = -15;
constexpr float COINS_BAR_DISTANCE = 2;                      // units within which the bar lies over the door
constexpr float OPEN_SOUND_START = 0.25f;                    // into the clip: its quiet beginning is left out
constexpr float IDLE_VOLUME = 0.75f;

}  // namespace

void RoomDoor::PlaySound(MainRoomToysSounds sound) const {
  SoundController::PlayMainRoomToySound(sound, {.spatial = true, .x = Position().x});
}

void RoomDoor::Init() {
  ToyBase::Init();
  // The key's authored size and height are kept because PlayUnlockSequence() starts it from size 0
  // and later animates relative to both.
  originalKeyScale = keyPopup->LocalScale();
  originalKeyY = keyPopup->Position().y;
  SetNewHintDelay();
  State = PlayerDataManager::Instance().KitchenDoorState;
  AnimationState& animations = doorAnimation->Animations();
  switch (State) {
    case RoomDoorState::Locked:
      // A locked door gives no hover response; UnlockDoor() switches it on again.
      hoverFeedback->CanHover = false;
      animations.Set(0, idleLocked, true);
      break;
    case RoomDoorState::UnlockedClosed:
      animations.Set(0, idleUnlocked, true);
      SoundController::PlayMainRoomToySound(
          MainRoomToysSounds::RoomDoorIdleUnlocked,
          {.volume = IDLE_VOLUME, .spatial = true, .x = Position().x, .pitch = 1, .loop = true, .evenDuringTransition = true});
      break;
    case RoomDoorState::Open: animations.Set(0, idleOpened, true); break;
    default: break;
  }
}

// ---- Hints ----

void RoomDoor::SetNewHintDelay() { hintDelay = Random::Range(HINT_SHOW_DELAY.x, HINT_SHOW_DELAY.y); }

void RoomDoor::FrameStep() {
  ToyBase::FrameStep();
  // The timer stands still while the bubble shows. With a delay of 7 and a bubble of 4 seconds,
  // hints start about 11 seconds apart.
  if (State != RoomDoorState::Locked || mindBubble->IsShowing()) return;
  if (hintTimer >= hintDelay) {
    hintTimer = 0;
    ShowHint();
    SetNewHintDelay();
  }
  hintTimer += Clock::DeltaTime();
}

void RoomDoor::ShowHint() {
  if (!mindBubble->IsShowing()) mindBubble->ShowCustomIcon(keySprite, HINT_SIZE, HINT_TIME);
}

void RoomDoor::SetNotificationReference(NewItemNotification* badge) { notification = badge; }

void RoomDoor::StopHint() {
  mindBubble->Hide();
  // Only the limit changes, not the timer: if 6 seconds have already run, 19 remain. The hint
  // after that draws a normal delay again.
  hintDelay = HINT_PAUSE;
}

// ---- Taps and creatures ----

void RoomDoor::OnTouch(const PelTouchPtr& touch) {
  Touchable::OnTouch(touch);
  hoverFeedback->HoverUnder(touch);
}

void RoomDoor::OnTouchEnd() {
  ToyBase::OnTouchEnd();
  switch (State) {
    case RoomDoorState::Locked: ShakeLocked(); break;
    case RoomDoorState::UnlockedClosed: OpenDoor(); break;
    case RoomDoorState::Open:
      // Going by tap means going alone, so a mark left by an earlier trip with a creature is
      // cleared before the scene changes.
      TempDataManager::Instance().UsedAnimalToMoveBetweenRooms = false;
      TryGoToNextScene();
      break;
    default: break;
  }
}

void RoomDoor::ShakeLocked() {
  // A tap during a running shake is dropped whole, with sound, badge and hint, so quick taps can't
  // restart the animation. Before the first shake the entry is empty and the tap passes.
  if (lockedInteractionEntry && !lockedInteractionEntry.IsComplete()) return;
  PlaySound(MainRoomToysSounds::RoomDoorLocked);
  lockedInteractionEntry = doorAnimation->Animations().Set(0, lockedInteractAnim, false);
  doorAnimation->Animations().Queue(0, idleLocked, true);
  // The badge points to the creature that opens the door, so it stays away once an adult of that
  // type exists. It is also not shown again while it is still enabled.
  const bool hasOpener = AnimalDataManager::Instance().AnimalExists(SecondRoom::UNLOCKING_ANIMAL, AnimalLifeTypes::Adult);
  if (notification && !hasOpener && notification->State() != NotificationState::Enabled) {
    notification->Show(ButtonNotificationType::Key, keySprite, BADGE_OFFSET);
    notification->enabledTime = BADGE_TIME;
  }
  ShowHint();
}

bool RoomDoor::EquipToy(AnimalBehaviour* creature, bool selfEquipped) {
  // Refusing here keeps creatures out while the door is locked or in the middle of an animation;
  // the base class decides the rest.
  return (State == RoomDoorState::Open || State == RoomDoorState::UnlockedClosed) && ToyBase::EquipToy(creature, selfEquipped);
}

void RoomDoor::BeginEquip(AnimalBehaviour* creature) {
  touchCollider->SetEnabled(false);
  ToyBase::BeginEquip(creature);
}

void RoomDoor::EndEquip() {
  ToyBase::EndEquip();
  // A closed door is opened first, and OpenDoor() itself calls for the scene change, so both
  // branches lead out of the room.
  if (State == RoomDoorState::Open) TryGoToNextScene();
  else OpenDoor();
  TempDataManager& session = TempDataManager::Instance();
  // Unlike a tap, this records that a creature comes along and of which type. Without a creature
  // the flag becomes false and the old type stays.
  session.UsedAnimalToMoveBetweenRooms = animal != nullptr;
  if (animal) session.SelectedAnimalForMovingBetweenRooms = animal->AnimalType();
}

// ---- Unlocking ----

void RoomDoor::StartUnlockSequence() {
  // Checked here as well as in UnlockDoor(), which changes the state: without this line a second
  // call would still play the key's sequence.
  if (State != RoomDoorState::Locked) return;
  UnlockDoor();
  StartRoutine(PlayUnlockSequence());
}

void RoomDoor::UnlockDoor() {
  if (State != RoomDoorState::Locked) return;
  if (notification) notification->Hide(false);
  PlaySound(MainRoomToysSounds::RoomDoorUnlock);
  // Saved before the animation has run, while `State` passes through Unlocking, during which taps
  // do nothing.
  PlayerDataManager::Instance().KitchenDoorState = RoomDoorState::UnlockedClosed;
  State = RoomDoorState::Unlocking;
  hoverFeedback->CanHover = true;
  const TrackEntry unlocking = doorAnimation->Animations().Set(0, unlockAnim, false);
  doorAnimation->Animations().Queue(0, idleUnlocked, true);

  const RoomBase& room = *RoomBase::instance;
  // The bar is hidden only if it would cover the door, but the callback shows it in any case. By
  // then the room may be gone, hence the check for `instance`.
  if (IsUnderCoinsBar()) room.uiManager->TopUIBar()->SetActive(false);
  CallLater(unlocking.Duration(), [this] {
    State = RoomDoorState::UnlockedClosed;
    if (RoomBase::instance) RoomBase::instance->uiManager->TopUIBar()->SetActive(true);
  });
  TrackingManager::TrackKitchenDoorUnlockStats(room.animalsManager->SpawnedAnimalCount(), PlayerDataManager::Instance().MinigameLevel + 2);
}

bool RoomDoor::IsUnderCoinsBar() const {
  const RoomBase& room = *RoomBase::instance;
  const CoinsBar* bar = room.uiManager->coinsBar.Get();
  // Only the horizontal distance from the bar's centre counts. With the door at x 10, a centre at
  // 11.5 is over it and one at 12.5 is not. No bar gives false.
  return bar && std::abs(room.gameCamera->ToWorld(bar->barRect->WorldBounds().Center()).x - Position().x) < COINS_BAR_DISTANCE;
}

Routine RoomDoor::PlayUnlockSequence() {
  keyPopup->SetLocalScale(0);
  keyPopup->SetActive(true);
  Tweens::Scale(keyPopup.Get(), originalKeyScale, 1);
  if (SceneObject* sparkles = sparkleFX.Instantiate(Object(), keyPopup->Position())) sparkles->SetActive(true);
  co_await Seconds(1);

  Tweens::MoveY(keyPopup.Get(), originalKeyY + 0.5f, 1).SetThereAndBack();
  Tweens::Scale(keyPopup.Get(), originalKeyScale + Vec3(0.15f, 0.15f, 0.15f), 2).SetThereAndBack();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::ToySwingRight, {.volume = 2});
  co_await Seconds(1);

  // The scale tween was given 2 seconds but only 1 has passed. It has to be stopped, or it would
  // compete with the shrinking below for the key's size.
  Tweens::Cancel(keyPopup.Get());
  Tweens::Scale(keyPopup.Get(), 0, 0.6f);
}

// ---- Through it ----

void RoomDoor::OpenDoor() {
  // Lets just one call through: during Opening and Open, later calls return here and neither
  // replay the animation nor the sound.
  if (State != RoomDoorState::UnlockedClosed) return;
  State = RoomDoorState::Opening;
  const TrackEntry opening = doorAnimation->Animations().Set(0, openAnim, false);
  doorAnimation->Animations().Queue(0, idleOpened, true);
  CallLater(opening.Duration(), [this] { State = RoomDoorState::Open; });
  AudioSource* creak = SoundController::PlayMainRoomToySound(MainRoomToysSounds::RockingHorseForth, {.spatial = true, .x = Position().x});
  if (creak) creak->SetPlayPosition(OPEN_SOUND_START);
  // The room is asked to leave at once, without waiting for the animation; `State` becomes Open
  // only when that ends, while the save says so already on the next line.
  TryGoToNextScene();
  PlayerDataManager::Instance().KitchenDoorState = RoomDoorState::Open;
}

void RoomDoor::TryGoToNextScene() { RoomBase::instance->ToScene(leadsToScene); }

REGISTER_COMPONENT(RoomDoor)
