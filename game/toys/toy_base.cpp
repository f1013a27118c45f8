/*
 * Runs a creature's visit to a toy as a state machine that moves one step a frame. A creature that
 * enters the zone is checked, accepted by EquipToy and flown to the seat; it is carried there
 * until its time is up or it is swiped out, and then flown back. The state says which part of the
 * visit runs, and the inherited jumpState says how far the present jump has come. The visit ends
 * through EndRemove, which restores the creature, or through Forget when there is no creature left
 * to restore.
 */
#include "game/toys/toy_base.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/physics/collider_2d.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/interaction_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/hover_feedback_controller.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/cool_down_timer.h"

namespace {

constexpr Vec2 EXIT_DEPTH{-4, 1.5f};           // where creatures may walk
constexpr Vec3 FX_ABOVE_ANIMAL{0, 0.6f, 0};
constexpr float TAKE_OFF_TIME = 0.12f;         // of the squat, where it jumps at once: it is in the air already

}  // namespace

void ToyBase::Init() {
  state = ToyState::Empty;
  jumpState = AnimalJumpState::InAir;
}

// One state is handled per frame: a step that changes the state has its successor run in the next
// frame, not in this one.
void ToyBase::FrameStep() {
  CheckForTouchEnd();
  switch (state) {
    case ToyState::Empty: break;
    case ToyState::Equipping: Equiping(); break;
    case ToyState::Equipped: EquipedUpdate(); break;
    case ToyState::Removing: Removing(); break;
    case ToyState::Removed: RemovedUpdate(); break;
  }
}

void ToyBase::OnTouch(const PelTouchPtr& touch) {
  UnlockableItem::OnTouch(touch);
  // With a rider inside, the touch counts as activity and goes to the rider; hovering is for a toy
  // without one.
  if (animal) {
    inactivityTimer = 0;
    if (toyInteractFXTemplate) toyInteractFXTemplate.Instantiate(nullptr, animal->Position() + FX_ABOVE_ANIMAL);
    if (riderCheers) SoundController::PlayAnimalSpatialSoundOnce(AnimalSounds::AnimalHappy, {.x = animal->Position().x});
  } else if (hoverFeedback) {
    hoverFeedback->HoverUnder(touch);
  }
}

void ToyBase::OnTouchEnd() {
  AnimalToy::OnTouchEnd();
  // Nudge shakes the object of hoverFeedback when there is no skeleton, so that must exist here.
  if (state == ToyState::Empty && hoverFeedback) Nudge();
}

void ToyBase::Nudge() {
  SoundController::PlayInteractionSound(InteractionSounds::BoxRattle, {.spatial = true, .x = Position().x});
  if (skeleton) {
    Play("hit", false);
    // The hit plays once, and the queued idle then loops, so the skeleton doesn't stay in the last
    // pose of the hit.
    skeleton->Animations().Queue(0, "idle", true);
    return;
  }
  Wiggle(hoverFeedback->Object());
}

TrackEntry ToyBase::Play(const char* animation, bool loop, float speed) {
  // Without a skeleton the caller gets an empty entry.
  if (!skeleton) return {};
  TrackEntry entry = skeleton->Animations().Set(0, animation, loop);
  entry.SetTimeScale(speed);
  return entry;
}

void ToyBase::Disabled() {
  // A creature caught in the jump or on the seat when the room ends is put back on the floor, at
  // the place it would have returned to.
  if (movedAnimal && movedAnimal->State() == AnimalState::InToy) movedAnimal->SetPosition(beginPos);
}

void ToyBase::BeginToyAnimation() { LogError(Text(Name(), ": this toy has no animation to begin")); }
void ToyBase::StopToyAnimation() { LogError(Text(Name(), ": this toy has no animation to stop")); }

void ToyBase::TryHideHat() {
  if (animal) animal->HideClothType(ClothType::Hat, true);
}

void ToyBase::TryShowHiddenHat() {
  if (animal) animal->ShowHiddenClothType(ClothType::Hat, true);
}

void ToyBase::DropAnyDraggingAnimals() {
  // The lambda captures nothing, and must not: it is a temporary, gone before the routine resumes
  // in the next frame.
  StartRoutine([]() -> Routine {
    co_await NextFrame();
    InputManager::DropAllDraggingAnimals();
  }());
}

// ---- In ----

bool ToyBase::IsOnItsOwn(const AnimalBehaviour& creature) {
  // A creature that is just getting up isn't in this list, so it may still come in; OnZoneEnter
  // and EquipToy treat that case apart.
  switch (creature.State()) {
    case AnimalState::Talking:
    case AnimalState::InToy:
    case AnimalState::InPod:
    case AnimalState::ShowAffection:
    case AnimalState::InBed:
    case AnimalState::WaitingForFood:
    case AnimalState::Dragging: return false;
    default: return true;
  }
}

void ToyBase::OnZoneEnter(Collider* other) {
  AnimalBehaviour* creature = other ? other->Find<AnimalBehaviour>() : nullptr;
  if (!creature || state != ToyState::Empty || !IsOnItsOwn(*creature)) return;
  // The cooldown is kept per toy and started both on landing and on leaving, so a creature that
  // has just jumped out beside the toy doesn't climb straight back in.
  if (creature->interact_type == InteractionTypes::StrongSwipe || !creature->coolDownTimer->IsCoolDownCompleteForObject(Object())) return;
  jump = creature->State() != AnimalState::GetBackUp;
  EquipToy(creature, true);
}

bool ToyBase::EquipToy(AnimalBehaviour* creature, bool /*selfEquipped*/) {
  if (state != ToyState::Empty || !creature || !creature->CanInteract() || !creature->CanUseObject(Object())) return false;
  animal = creature;
  equipType = EquipType::Auto;
  // Tested before UseToy is called, while the creature's state still tells how it came.
  // OnZoneEnter makes the same choice, but EquipToy can also be called directly.
  if (creature->State() == AnimalState::GetBackUp) {
    equipType = EquipType::Force;
    jump = false;
  }
  creature->UseToy(this);
  BeginEquip(creature);
  return true;
}

void ToyBase::BeginEquip(AnimalBehaviour* creature) {
  movedAnimal = creature;
  animPhase = 0;
  creature->Object()->SetRotation({});
  // While it is kinematic, physics doesn't move it, and the jump alone decides where it is.
  creature->rb->isKinematic = true;
  creature->DisableRagdoll();
  creature->toy = this;

  creature->animList->TrackMovement->setTimeScale(2);
  BeginJump(*creature, jump);
  jumpState = AnimalJumpState::Start;
  beginPos = startPos;
  // The way back ends where creatures may walk: a start at z = 2 is pulled to 1.5, and y is then
  // taken from the new z. Clamping after y was set would leave it above or below the floor.
  beginPos.z = std::clamp(beginPos.z, EXIT_DEPTH.x, EXIT_DEPTH.y);
  beginPos.y = Room::GetYFromZ(beginPos.z);
  state = ToyState::Equipping;

  if (hoverFeedback) {
    hoverFeedback->CanHover = false;
    HoverFeedbackController::StopHover();
  }
  if (dropOtherDraggingAnimalsOnEquip) DropAnyDraggingAnimals();
}

void ToyBase::Equiping() {
  // The reference is empty when the creature has gone in mid-jump; the toy then frees itself
  // instead of waiting for a landing.
  if (!movedAnimal) return Forget();
  switch (jumpState) {
    case AnimalJumpState::Start: SquatBeforeJump(*movedAnimal); break;
    case AnimalJumpState::InAir: UpdateInAir(); break;
    case AnimalJumpState::End:
      animationTrack = {};
      EndEquip();
      break;
    case AnimalJumpState::Neutral: break;
  }
}

void ToyBase::UpdateInAir() {
  if (!toySnapPosition) {
    LogError(Text(Name(), ": its template names no toySnapPosition"));
    return EndRemove();                        // else it would hang in the air for good
  }
  if (!AnimateTo(toySnapPosition->Position(), toySnapPosition->Angle(), playEquipLand)) return;
  JumpEnded();
}

bool ToyBase::AnimateTo(const Vec3& end, float rotation, bool squatsToLand) {
  // A seat turned by 30 degrees gives an angle of 30, or 0 with freezeRotation.
  return Fly(*movedAnimal, {.to = end, .heardAt = Position().x, .height = jumpHeight, .angle = freezeRotation ? 0 : rotation,
                            .smoothTime = smoothTime, .squatsToLand = squatsToLand});
}

void ToyBase::EndEquip() {
  if (shouldDisableCollideableWhileInUse) SetTouchable(false);
  animal->PlayRandomAnimation(animal->animList->ActionClickEmotions);
  animal->QueueAnimation(animal->Animations().neutral, true);
  animal->PlayAnimation(animal->Animations().idle, true);
  state = ToyState::Equipped;
  animal->ShowShadow(false);
  // Started now and again in EndRemove, so the wait counts from the later of the two.
  animal->coolDownTimer->StartTimer(Object());
  if (shouldHideHatWhileInUse) TryHideHat();
  equipedTimer = 0;
  inactivityTimer = 0;
}

void ToyBase::SetUsualPace() const {
  animal->animList->TrackEmotion->setTimeScale(1);
  animal->animList->TrackMovement->setTimeScale(1);
}

void ToyBase::ShowOwnFace() const { animal->ResetTrack(animal->animList->TrackEmotion); }

void ToyBase::EquipedUpdate() {
  inactivityTimer += Clock::DeltaTime();
  equipedTimer += Clock::DeltaTime();
  // With timeInToy at 5, it leaves in the first frame in which the sum reaches 5. The timer is
  // reset after BeginRemove, so an override that keeps the creature in is asked again 5 seconds
  // later.
  if (equipedTimer >= timeInToy) {
    BeginRemove();
    equipedTimer = 0;
  }
  if (state == ToyState::Equipped && animal) CarryRider();       // who leaves jumps from where it is
}

void ToyBase::CarryRider() {
  if (toySnapPosition) KeepOnSeat(*animal, *toySnapPosition);
}

// ---- Out ----

void ToyBase::SwipedOut() {
  // Cleared first, because BeginRemove reads it to choose between a squat and an immediate start.
  jump = false;
  BeginRemove();
}

void ToyBase::BeginRemove() {
  if (!movedAnimal) return Forget();
  animPhase = 0;
  movedAnimal->ResetTrack(movedAnimal->animList->TrackEmotion);
  movedAnimal->ResetTrack(movedAnimal->animList->TrackMovement);
  movedAnimal->ShowShadow(true);
  BeginJump(*movedAnimal, true);
  // Without a squat the flight begins in this very frame, and the airborne pose is queued to
  // follow the short take-off. The flag still holds the value from the way in, unless a swipe
  // cleared it: who squatted to get in squats to get out.
  if (!jump) movedAnimal->animController->AddToPlaySequence(movedAnimal->Animations().inTheAir, true, TAKE_OFF_TIME);
  jumpState = jump ? AnimalJumpState::Start : AnimalJumpState::InAir;
  state = ToyState::Removing;
}

void ToyBase::Removing() {
  if (!movedAnimal) return Forget();
  switch (jumpState) {
    case AnimalJumpState::Start: SquatBeforeJump(*movedAnimal); break;
    // The result isn't needed: the landing shows up as jumpState End in a later frame.
    case AnimalJumpState::InAir: AnimateTo(beginPos, 0, true); break;
    case AnimalJumpState::End:
      animationTrack = {};
      EndRemove();
      jumpState = AnimalJumpState::InAir;
      break;
    case AnimalJumpState::Neutral: break;
  }
}

// Can be called in any state, also with no creature inside: the toy's own part is reset first, and
// the rest is skipped.
void ToyBase::EndRemove() {
  jump = false;
  state = ToyState::Removed;
  inactivityTimer = 0;
  Free();

  // Kept in a local, since both references are cleared before the creature is restored.
  AnimalBehaviour* leaving = movedAnimal.Get();
  animal = movedAnimal = nullptr;
  if (!leaving) return;
  leaving->Object()->SetRotation({});
  leaving->toy = nullptr;
  leaving->ShowShadow(true);
  leaving->SetState(AnimalState::Walking);
  leaving->coolDownTimer->StartTimer(Object());
  leaving->EnableRagdoll();
  if (shouldHideHatWhileInUse) leaving->ShowHiddenClothType(ClothType::Hat, true);
  Room::UpdateTeleportStatus(leaving->AnimalType());
}

// EquipToy accepts nobody until this has run, so the toy stays closed for the frame after a
// departure.
void ToyBase::RemovedUpdate() { state = ToyState::Empty; }

/// Others may see and touch it again.
void ToyBase::Free() {
  if (shouldDisableCollideableWhileInUse) SetTouchable(true);
  if (hoverFeedback) hoverFeedback->CanHover = true;
}

void ToyBase::Forget() {
  // Goes straight to Empty, without the Removed frame: nobody is left who could climb back in.
  animal = movedAnimal = nullptr;
  animationTrack = {};
  jump = false;
  state = ToyState::Empty;
  Free();
}

void ToyBase::SetTouchable(bool value) {
  // The shape is looked for from hoverFeedback; without that, or without a shape there, nothing
  // changes. toyCollider isn't touched.
  if (Collider2D* shape = hoverFeedback ? hoverFeedback->Find<Collider2D>() : nullptr) shape->SetEnabled(value);
}
