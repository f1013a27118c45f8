/*
 * Drives a board to and fro along a sine while somebody rides it, and brings it back to the middle
 * afterwards. EquipedUpdate first lets Roll set the sideways place, then DoTrick the height and
 * turn, and last puts the rider on the result. cycles counts the ride and gives the place, pace
 * softens start and stop, and trickPhase below 1 marks a trick in the air. Outside the Equipped
 * state FrameStep calls RollHome, which also clears an unfinished trick.
 */
#include "game/toys/toys/toy_skate.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/util/extensions.h"
#include "game/toys/rider_pivot.h"

namespace {
constexpr float CYCLE = 3.2f;                  // seconds, to and fro
constexpr float SOFT_TIME = 0.7f;              // seconds to start and to stop
constexpr float HOME_TIME = 0.35f;             // of rolling back without a rider
constexpr float WHEEL_RADIUS = 0.14f;          // units
constexpr float TRICK_TIME = 0.8f, TRICK_HEIGHT = 1.7f;
constexpr float FALL = 7;                      // units a second, when its rider leaves it in a trick
constexpr float RIDE_SOUND_DELAY = 0.25f;
}  // namespace

void ToySkate::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || !animal) return;
  equipType = EquipType::Force;
  // Drops the whole cycles and keeps the rest, so the count begins anew without a jump of the
  // board: 3.4 becomes 0.4, the same point of the sine.
  cycles -= std::floor(cycles);
  if (tricks.empty()) return;
  if (trickPhase < 1) trickWaits = true;
  else BeginTrick();
}

void ToySkate::EndEquip() {
  ToyBase::EndEquip();
  RiderPivot::Raise(*animal);
  cycles = pace = 0;
  direction = 0;
  animal->PlayAnimation(animal->Animations().toungeOut, true);
}

void ToySkate::EquipedUpdate() {
  inactivityTimer += Clock::DeltaTime();
  if (!animal) return BeginRemove();
  Roll();
  if (trickPhase < 1) DoTrick();
  animal->SetPosition(toySnapPosition->ToWorld({}) + skateboard->Rotation() * Vec3(0, RiderPivot::HEIGHT, 0));
  animal->Object()->SetAngle(toySnapPosition->Angle());
  // Asked after Roll, which has lifted pace from the 0 set in EndEquip; asked before it, the ride
  // would end in its first frame.
  if (pace <= 0) BeginRemove();
}

void ToySkate::Roll() {
  const bool isOver = cycles >= float(equipType == EquipType::Force ? maxCyclesForced : maxCyclesAuto);
  // A trick holds the target at 1 even when the ride is over, so the board doesn't slow down in
  // the air.
  pace = MoveTowards(pace, isOver && trickPhase >= 1 ? 0 : 1, Clock::DeltaTime() / SOFT_TIME);
  cycles += pace * Clock::DeltaTime() / CYCLE;
  const float angle = cycles * 2 * PI;
  MoveBoard(-reach * std::sin(angle));
  // The speed goes with minus the cosine: cycles from 0 to 0.25 go left, on to 0.75 right, then
  // left again.
  ChangeWheelDirection(std::cos(angle) > 0 ? -1 : 1);
}

void ToySkate::MoveBoard(float x) {
  const Vec3 place = skateboard->LocalPosition();
  // Way divided by radius is the turn in radians: 0.14 units to the right turn a wheel by about
  // -57 degrees.
  for (const auto& wheel : wheels) wheel->SetLocalAngle(wheel->LocalAngle() - (x - place.x) / WHEEL_RADIUS * RAD_TO_DEG);
  skateboard->SetLocalPosition({x, place.y, place.z});
  if (shadow) shadow->SetLocalPosition({x, shadow->LocalPosition().y, shadow->LocalPosition().z});
}

void ToySkate::ChangeWheelDirection(int newDirection) {
  if (std::exchange(direction, newDirection) == newDirection || trickPhase < 1) return;          // in the air nothing rolls
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::SkateboardRide, {.spatial = true, .x = Position().x, .delay = RIDE_SOUND_DELAY});
  const AnimalDirectionalAnimationData& stand = animal->Animations().idleDirectional;
  animal->PlayAnimation(newDirection < 0 ? stand.left : stand.right, true);
}

// ---- Tricks ----

void ToySkate::BeginTrick() {
  trickRotation = Random::Pick(tricks);
  trickPhase = 0;
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::SkateboardJump, {.spatial = true, .x = Position().x});
  animal->PlayAnimation(animal->Animations().inTheAir, true);
  animal->PlayAnimation(animal->Animations().surprise, true);
}

void ToySkate::DoTrick() {
  trickPhase = std::min(trickPhase + Clock::DeltaTime() / TRICK_TIME, 1.0f);
  const Vec3 place = skateboard->LocalPosition();
  skateboard->SetLocalPosition({place.x, MathHelper::ParabolaHelper(trickPhase, TRICK_HEIGHT), place.z});
  skateboard->SetLocalAngle(trickPhase < 1 ? trickRotation * trickPhase : 0);
  if (trickPhase >= 1) EndTrick();
}

void ToySkate::EndTrick() {
  if (std::exchange(trickWaits, false)) return BeginTrick();
  // With 0 here the next Roll sees a change of direction, and so plays the riding sound and the
  // standing pose that are skipped in the air.
  direction = 0;                               // it stands anew
  animal->PlayAnimation(animal->Animations().toungeOut, true);
}

// ---- Without a rider ----

void ToySkate::BeginRemove() {
  if (movedAnimal) RiderPivot::Lower(*movedAnimal);
  ToyBase::BeginRemove();
}

void ToySkate::EndRemove() {
  if (movedAnimal) RiderPivot::Lower(*movedAnimal);
  ToyBase::EndRemove();
}

void ToySkate::FrameStep() {
  ToyBase::FrameStep();
  if (state != ToyState::Equipped) RollHome();
}

void ToySkate::RollHome() {
  trickPhase = 1;
  trickWaits = false;
  const Vec3 place = skateboard->LocalPosition();
  if (place == Vec3(0, 0, place.z) && skateboard->LocalAngle() == 0) return;
  MoveBoard(std::abs(place.x) < 0.01f ? 0 : SmoothDamp(place.x, 0, homeVelocity, HOME_TIME, Clock::DeltaTime()));
  const float height = MoveTowards(place.y, 0, FALL * Clock::DeltaTime());
  skateboard->SetLocalPosition({skateboard->LocalPosition().x, height, place.z});
  // The turn shrinks in step with the height: sinking from 1 unit to 0.9 leaves nine tenths of it.
  // DeltaAngle takes the short way, so 270 unwinds as -90. A height above 0 means that place.y
  // isn't 0 in the division.
  skateboard->SetLocalAngle(height > 0 ? DeltaAngle(0, skateboard->LocalAngle()) * height / place.y : 0);
}

REGISTER_COMPONENT(ToySkate)
