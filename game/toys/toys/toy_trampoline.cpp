/*
 * Bounces a rider on the spot, one parabola after another. EquipedUpdate moves jumpAnimPhase from
 * 0 to 1, and each landing calls StartJump, which picks height and turn for the next jump or sends
 * the rider off. A touch merely stores a bonusAction, used at the next takeoff. StandUp undoes the
 * rider's changes on both steps of the way out.
 */
#include "game/toys/toys/toy_trampoline.h"
#include "engine/base/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/toys/rider_pivot.h"

namespace {

constexpr Vec3 RAISED{0, RiderPivot::HEIGHT, 0};
constexpr float BONUS_JUMP_HEIGHT = 1;         // units more, after a tap

float DegreesOf(BonusAction action) {
  switch (action) {
    case BonusAction::Rotate180: return 180;
    case BonusAction::Rotate360: return 360;
    case BonusAction::RotateNegative360: return -360;
    case BonusAction::Rotate720: return 720;
    case BonusAction::None: break;
  }
  return 0;
}

}  // namespace

void ToyTrampoline::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  // Several taps during one jump still give one bonus, the last one drawn.
  bonusAction = BonusAction(Random::Range(0, int(BonusAction::None)));
}

void ToyTrampoline::Nudge() {
  Play("hit", false);
  skeleton->Animations().Queue(0, "idle", true);
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::TrampolineHit, {.spatial = true, .x = Position().x});
}

void ToyTrampoline::EndEquip() {
  ToyBase::EndEquip();
  // Comes before the collider is switched on, so that rider and trampoline do not push each other
  // apart. EndRemove lets the two collide again.
  Physics::IgnorePair(animal->sphereCollider.Get(), toyCollider.Get());
  animal->sphereCollider->SetEnabled(true);
  animal->animList->TrackMovement->setTimeScale(2);
  animal->animList->TrackEmotion->setTimeScale(2);
  animal->PlayAnimation(animal->Animations().happy, true);
  RiderPivot::Raise(*animal);
  StartJump();
}

void ToyTrampoline::StartJump() {
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::TrampolineHit, {.spatial = true, .x = Position().x});
  rotate = false;
  currentRotation = 0;
  finalJumpHeight = trampolineJumpHeight;
  // After a half turn the rider is upside down, so the other half follows, whatever was tapped. It
  // turns from -180 to 0; -180 looks the same as the 180 it landed with, so nothing snaps.
  if (prevBonusAction == BonusAction::Rotate180) {
    currentRotation = -180;
    bonusAction = BonusAction::Rotate180;
  }
  if (bonusAction != BonusAction::None) StartBonusJump();
  Play("ride", false);
  animal->PlayAnimation(animal->Animations().squat, false);
  animal->QueueAnimation(animal->Animations().inTheAir, true);
  // A bonus jump sets the counter to 0 and the line below makes it 1. With jumpCount 5, the last
  // bonus jump and four plain ones are finished before the rider leaves.
  if (jumpCounter >= jumpCount) {
    BeginRemove();
    jumpCounter = 0;
  }
  ++jumpCounter;
}

void ToyTrampoline::StartBonusJump() {
  SoundController::PlayAnimalSound(AnimalSounds::AnimalYaaYY, {.spatial = true, .x = animal->Position().x});
  if (bonusFX) bonusFX.Instantiate(nullptr, animal->Position());
  bonusRotation = DegreesOf(bonusAction);
  // The second half stores None, or the half turns would never end.
  prevBonusAction = prevBonusAction == BonusAction::Rotate180 ? BonusAction::None : bonusAction;
  bonusAction = BonusAction::None;
  animal->EnableRotation();
  rotate = true;
  finalJumpHeight += BONUS_JUMP_HEIGHT;
  jumpCounter = 0;
}

void ToyTrampoline::EquipedUpdate() {
  if (!animal) return BeginRemove();
  const Vec3 seat = toySnapPosition->Position();
  jumpAnimPhase += Clock::DeltaTime() * trampolineJumpSpeed;
  // Start and end are the same point, so the rider goes straight up and down. At 1.5 jumps a
  // second a jump takes two thirds of a second.
  animal->SetPosition(MathHelper::Parabola(seat, seat, finalJumpHeight, jumpAnimPhase) + RAISED);
  if (rotate) {
    const Quat target = Quat::FromAngle(jumpAnimPhase * bonusRotation + currentRotation);
    // The blend hides a jump in angle at takeoff. For a full turn at phase 0.25 the target is 90
    // degrees with weight 0.5; from phase 0.5 on the target is met exactly.
    animal->Object()->SetRotation(Quat::Slerp(animal->Object()->Rotation(), target, std::min(jumpAnimPhase * 2, 1.0f)));
  }
  if (jumpAnimPhase < 1) return;
  animal->SetPosition(seat + RAISED);
  jumpAnimPhase = 0;
  // StartJump may begin the removal, so the rider is held here rather than read from animal
  // afterwards. A plain jump starts upright.
  AnimalBehaviour& rider = *animal;
  StartJump();
  if (!rotate) rider.Object()->SetRotation({});
}

/// On its feet again.
void ToyTrampoline::StandUp() {
  jumpAnimPhase = 0;
  bonusAction = prevBonusAction = BonusAction::None;     // neither the swipe's touch nor a half turn's other half is for who comes next
  if (!movedAnimal) return;
  RiderPivot::Lower(*movedAnimal);
  movedAnimal->animList->TrackEmotion->setTimeScale(1);
  movedAnimal->DisableRotation();
}

void ToyTrampoline::BeginRemove() {
  StandUp();
  ToyBase::BeginRemove();
}

void ToyTrampoline::EndRemove() {
  StandUp();
  // Done before the base's EndRemove, while movedAnimal can still be used.
  if (movedAnimal) Physics::IgnorePair(movedAnimal->sphereCollider.Get(), toyCollider.Get(), false);
  ToyBase::EndRemove();
  Play("idle");
}

REGISTER_COMPONENT(ToyTrampoline)
