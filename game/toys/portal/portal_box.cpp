/*
 * Drives a chest with two locks on three animation tracks, one for each lock and one for the whole
 * box. A closed box shakes by itself after a random cooldown, or on a tap; UnlockLock starts a
 * routine that waits its turn, walks a creature over, floats the key and opens one track. After
 * both locks the Main track opens too, and the next tap lifts the box away and raises OnBoxOpen.
 * isPlaying and sight keep these from overlapping: shakes and taps are refused while either is
 * set.
 */
#include "game/toys/portal/portal_box.h"
#include "engine/base/find.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/scenes/room.h"
#include "game/frame/ui/new_item_notification.h"

namespace {

// How each track shakes, opens and is when it is open.
struct BoxAnimations {
  const char *idle, *unlock, *unchained;
};
// Indexed by BoxTrack, so the rows must stay in the order RedLock, GreenLock, Main.
constexpr BoxAnimations ANIMATIONS[] = {
    {"redIdle", "redUnlock", "redUnchained"}, {"greenIdle", "greenUnlock", "greenUnchained"}, {"idle", "unlock", "unchained"}};

constexpr float TAP_SHAKE_TIME = 1, HOP_TIME = 0.4f, HOP_HEIGHT = 1;       // seconds and units, as all here
constexpr float RISE_TIME = 0.6f, RISE_HEIGHT = 8;
constexpr float KEY_SHOWN_TIME = 3, KEY_OFFSET = -15;        // in the badge
constexpr float KEY_GROW_TIME = 1, KEY_FLOAT_TIME = 1, KEY_FLOAT_HEIGHT = 0.5f, KEY_SHRINK_TIME = 0.6f;
constexpr float KEY_SWELL_TIME = 2, KEY_SWELLING = 0.15f;    // while it floats
constexpr float LEFT_OF_BOX = 2, BEFORE_BOX = 1.8f;          // where the creature stands that opens a lock
constexpr float CAMERA_LEAD = 0.5f;            // it is there before the creature
constexpr float HURRY = 4;                     // times its usual steps: its feet keep up
constexpr float KEPT_FREE = 5;                 // left of the box; and all to its right
constexpr float WALL_DISTANCE = 2;
constexpr Vec2 ASIDE_Z{-2, 1.85f};

/// Who is in a toy, in a bed, in the air or in a hand stays.
constexpr AnimalState MOVE_STATES[] = {
    AnimalState::Dizzy,   AnimalState::Eating,        AnimalState::GetBackUp,   AnimalState::None,    AnimalState::PhysicsTakeOver,
    AnimalState::Pooping, AnimalState::Running,       AnimalState::ShowAffection, AnimalState::StopForFood, AnimalState::Waiting,
    AnimalState::Walking, AnimalState::Talking,       AnimalState::WaitingForFood};

}  // namespace

void PortalBox::Created() {
  // FloatKey starts each key from these values, since the previous one ends shrunk to 0 and at
  // whatever height it was stopped.
  originalKeyY = keyPopup->Object()->LocalPosition().y;
  originalKeyScale = keyPopup->Object()->LocalScale();
}

void PortalBox::Init(bool isFirstOpen, bool isSecondOpen) {
  isOpen = {isFirstOpen, isSecondOpen, isFirstOpen && isSecondOpen};
  initialY = Position().y;
  Object()->SetActive(true);
  keyPopup->Object()->SetActive(false);
  for (BoxTrack track : {RedLock, GreenLock, Main}) Freeze(track);
  if (IsBothUnlocked()) boxSkeleton->Animations().Set(Main, ANIMATIONS[Main].unchained, true);
}

// ---- It rattles ----

void PortalBox::FrameStep() {
  if (isPlaying || sight || IsBothUnlocked()) return;
  idleAnimCooldown -= Clock::DeltaTime();
  if (idleAnimCooldown > 0) return;
  PlayIdles(0);
  StartRoutine(Rattle());
}

/// Cut short at an end time above 0.
void PortalBox::PlayIdles(float endTime) {
  isPlaying = true;
  for (BoxTrack track : {RedLock, GreenLock, Main}) {
    TrackEntry entry = boxSkeleton->Animations().Set(track, isOpen[track] ? ANIMATIONS[track].unchained : ANIMATIONS[track].idle, false);
    if (endTime > 0) entry.SetAnimationEnd(endTime);
    // The callback returns each track to its still pose; only Main's also clears isPlaying and
    // draws a new cooldown, so Main decides when the box is ready again.
    entry.Completed().Add([this, track] { Freeze(track); });
  }
}

void PortalBox::Freeze(BoxTrack track) {
  // Time scale 0 holds the animation at its start, which serves as the resting pose of a track,
  // locked or open.
  boxSkeleton->Animations().Set(track, isOpen[track] ? ANIMATIONS[track].unchained : ANIMATIONS[track].idle, false).SetTimeScale(0);
  if (track != Main) return;
  isPlaying = false;
  idleAnimCooldown = Random::Range(minTimeBetweenIdle, maxTimeBetweenIdle);
}

Routine PortalBox::Rattle() {
  // Spreads three rattles over the Main animation: if it lasts 6 seconds, third is 2 and they
  // sound at 0, 1.5 and 3.25 seconds.
  const float third = boxSkeleton->Animations().Current(Main).Duration() / 3;
  for (float pause : {0.0f, third - 0.5f, third - 0.25f}) {
    co_await Seconds(pause);
    SoundController::PlayInteractionSound(InteractionSounds::BoxRattle, {.spatial = true, .x = Position().x});
  }
}

// ---- A tap ----

void PortalBox::OnTouch(const PelTouchPtr&) {
  if (isPlaying || sight) return;
  for (InteractionSounds sound : {InteractionSounds::BoxDrop, InteractionSounds::BoxRattle})
    SoundController::PlayInteractionSound(sound, {.spatial = true, .x = Position().x});
  if (IsBothUnlocked()) return Open();
  PlayIdles(TAP_SHAKE_TIME);
  // Measured from initialY, not from the current height, so that repeated taps cannot make the box
  // creep upwards.
  Tweens::MoveY(Object(), initialY + HOP_HEIGHT, HOP_TIME).SetEase(Ease::InOutQuint).SetThereAndBack(2);
  if (newItemNotification->State() != NotificationState::Enabled) ShowMissingKey();
}

void PortalBox::ShowMissingKey() {
  newItemNotification->enabledTime = KEY_SHOWN_TIME;
  newItemNotification->Show(ButtonNotificationType::Key, Key(isOpen[RedLock] ? GreenLock : RedLock), KEY_OFFSET);
}

void PortalBox::Open() {
  isPlaying = true;                            // to its end
  OnOpening.Raise();
  Tweens::MoveY(Object(), initialY + RISE_HEIGHT, RISE_TIME).SetEase(Ease::InBack).OnComplete([this] { OnBoxOpen.Raise(); });
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::PortalBoxUp, {.spatial = true, .x = Position().x});
}

// ---- A creature opens a lock ----

void PortalBox::UnlockLock(bool isFirst, AnimalBehaviour* animal) {
  // Called here and not in the routine, which may have to wait for its turn; the creature acts
  // from now on, until EndActing at the routine's end.
  animal->BeginActing();
  StartRoutine(Unlock(isFirst ? RedLock : GreenLock, animal));
}

/// Two may have grown up shortly after each other: the second one waits for its turn.
Routine PortalBox::Unlock(BoxTrack lock, Ref<AnimalBehaviour> animal) {
  co_await Sight::Turn();
  sight.emplace();
  newItemNotification->Hide(false);
  for (BoxTrack track : {RedLock, GreenLock, Main}) Freeze(track);
  co_await WalkHere(animal);
  // The Ref is tested anew after the waits, because the creature may have gone meanwhile; the lock
  // opens even without it.
  if (animal) {
    animal->PlayAnimation(animal->Animations().airplane, true);
    SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY);
  }
  // Runs beside this routine: the lock opens once the key has grown to full size, while the key
  // goes on floating.
  StartRoutine(FloatKey(lock));
  co_await Seconds(KEY_GROW_TIME);

  SceneObject* particles = (lock == RedLock ? redLockParticles : greenLockParticles).Get();
  particles->SetActive(true);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::ToySwingRight, {.volume = 2});
  // Set before the animation ends, so that a Freeze or shake from here on picks the open pose for
  // this track.
  isOpen[lock] = true;
  AnimationState& animations = boxSkeleton->Animations();
  const TrackEntry opens = animations.Set(lock, ANIMATIONS[lock].unlock, false);
  animations.Queue(lock, ANIMATIONS[lock].unchained, false);
  co_await Seconds(opens.Duration());

  particles->SetActive(false);
  if (IsBothUnlocked()) {
    isOpen[Main] = true;
    SoundController::PlayInteractionSound(InteractionSounds::GiftAppear);
    animations.Set(Main, ANIMATIONS[Main].unlock, false);
    animations.Queue(Main, ANIMATIONS[Main].unchained, true);
  }
  if (animal) animal->EndActing();
  // Gives up the turn, so that a waiting second unlock may begin, and lets taps through again.
  sight.reset();
}

Routine PortalBox::WalkHere(Ref<AnimalBehaviour> animal) {
  if (!animal) co_return;                      // gone while it waited for its turn
  const Vec3 target = Room::OnFloor(Position().x - LEFT_OF_BOX, Position().z - BEFORE_BOX);
  // At 5 units a second a way of 10 takes 2 seconds, and the camera gets there in 1.5; a way
  // shorter than 0.5 seconds gives the camera 0, not a negative time.
  const float time = Distance(target, animal->Position()) / cameraMoveSpeed;
  ClearTheWay(animal.Get());
  const AnimalDirectionalAnimationData& walk = animal->Animations().walkDirectional;
  animal->PlayAnimation(animal->Position().x > target.x ? walk.left : walk.right, true).SetTimeScale(HURRY);
  Tweens::Move(animal->Object(), target, time);
  Room::current->camMovement->MoveCameraTo(target.x, std::max(time - CAMERA_LEAD, 0.0f));
  co_await Seconds(time);
}

void PortalBox::ClearTheWay(const AnimalBehaviour* comes) const {
  const float from = Position().x - KEPT_FREE;
  for (const Ref<AnimalBehaviour>& other : Roster()->Animals()) {
    if (!other || other == comes || other->LifeType() != AnimalLifeTypes::Adult || !Contains(MOVE_STATES, other->State())) continue;
    if (other->Position().x <= from) continue;
    Room::ShowPoof(other->Position());
    // With a RoomWidthLeft of 20 and the box at x 10, they land between -18 and 5: clear of the
    // left wall and outside the strip kept free.
    other->SetPosition(Room::OnFloor(Random::Range(WALL_DISTANCE - Room::current->RoomWidthLeft, from), Random::Range(ASIDE_Z.x, ASIDE_Z.y)));
    other->SetState(AnimalState::Waiting);
  }
}

Routine PortalBox::FloatKey(BoxTrack lock) {
  SceneObject* key = keyPopup->Object();
  // Tweens of an earlier key may still be running and would pull at the position and size set
  // below.
  Tweens::Cancel(key);
  keyPopup->sprite = Key(lock);
  key->SetLocalPosition({key->LocalPosition().x, originalKeyY, key->LocalPosition().z});
  key->SetLocalScale(0);
  key->SetActive(true);
  keyFxPrefab.Instantiate(Object(), key->Position());
  Tweens::Scale(key, originalKeyScale, KEY_GROW_TIME);
  Tweens::Scale(key, originalKeyScale + Vec3(1, 1, 1) * KEY_SWELLING, KEY_SWELL_TIME).SetDelay(KEY_GROW_TIME).SetThereAndBack();
  Tweens::MoveLocalY(key, originalKeyY + KEY_FLOAT_HEIGHT, KEY_FLOAT_TIME).SetDelay(KEY_GROW_TIME).SetThereAndBack();
  // Floating lasts one second, so the swelling of 2 seconds is cut off halfway; both tweens must
  // be cancelled, as they would otherwise go on beside the shrinking.
  co_await Seconds(KEY_GROW_TIME + KEY_FLOAT_TIME);
  Tweens::Cancel(key);
  Tweens::Scale(key, 0, KEY_SHRINK_TIME).OnComplete([key] { key->SetActive(false); });
}

REGISTER_COMPONENT(PortalBox)
