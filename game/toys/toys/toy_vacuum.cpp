/*
 * Drives a body around the room along a shuffled tour of points and collects the dirt and trash it
 * touches. PhysicsStep steers: it sets the velocity, records the distance to the target and goes
 * on to the next point when this one is reached, takes too long or is blocked. PlacedIn has to run
 * before Init, which without points leaves the toy standing and silent. A ride uses the same speed
 * field: getting on and off sets it to 0, taps raise it, and Calm takes back the dust and pitch
 * they added.
 */
#include "game/toys/toys/toy_vacuum.h"
#include "engine/base/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/second_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

namespace {

// Shares of the way to its target in 50 steps; so it goes faster over longer ways.
constexpr float REGULAR_SPEED = 8, MAX_SPEED = 16, SPEED_INCREASE_STEP = 4;
constexpr float STEP = Clock::PHYSICS_STEP_TIME;
constexpr float MAX_TRAVEL_TIME = 7;
constexpr size_t PROGRESS_STEPS = 24;

constexpr float INITIAL_DUST_INTENSITY = 0.15f, DUST_INTENSITY_STEP = 0.25f;     // shares of the most
constexpr float PITCH_STEP = 0.15f, PITCH_TIME = 0.5f;
constexpr float DISEMBARK_X = 2;
constexpr float FADE_TIME = 0.5f;              // of dirt
constexpr const char* COLLECTABLE_TAG = "VacuumCollectable";

}  // namespace

void ToyVacuum::PlacedIn(Room& room) { destinationPoints = room.Places("vacuumPath"); }

void ToyVacuum::Init() {
  ToyBase::Init();
  if (destinationPoints.empty()) return;
  soundSource.Start(SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::VacuumCleanerActive,
                                                            {.spatial = true, .x = Position().x, .loop = true, .evenDuringTransition = true}));
  PreparePath();
  SetSpeed(REGULAR_SPEED);
}

void ToyVacuum::Disabled() {
  ToyBase::Disabled();
  soundSource.Stop();
}

// ---- The tour ----

/// All points in a new order; those beyond the room's end are taken as far within it.
void ToyVacuum::PreparePath() {
  path.clear();
  for (const Ref<SceneObject>& point : destinationPoints) {
    Vec3 place = point->Position();
    // With the room's right end at 20, a point at 24 is 4 beyond and goes back by 5 to 8, to
    // between 16 and 19. The factor is above 1, so the point ends up inside.
    const float beyond = Room::current ? place.x - Room::current->RoomWidthRight : 0;
    if (beyond > 0) place.x -= Random::Range(1.25f, 2.0f) * beyond;
    path.push_back(place);
  }
  Random::Shuffle(path);
  targetIndex = 0;
  SetTarget();
}

void ToyVacuum::SetTarget() {
  currentTarget = path[targetIndex];
  // The whole way, not a unit vector: an unhindered leg takes the same time however long it is,
  // and half as long at speed 16 as at 8. SetSpeed follows because the new direction may need the
  // other side's animation.
  moveVelocity = currentTarget - Position();
  SetSpeed(speed);
}

void ToyVacuum::MoveToNextPathPoint() {
  timer = 0;
  // Distances to the old target would spoil the stuck check for the new one.
  distanceToTargetRecord.clear();
  if (++targetIndex < path.size()) SetTarget();
  else PreparePath();
}

void ToyVacuum::SetSpeed(float newSpeed) {
  speed = newSpeed;
  const std::string side = moveVelocity.x < 0 ? "left" : "right";
  const std::string animation = speed <= 0 ? "stand" : speed > REGULAR_SPEED ? side + "_fast" : side;
  vacuum->Animations().Set(0, animation, true);
}

bool ToyVacuum::ClosingInOnTarget(std::span<const float> distances) {
  const size_t quarter = distances.size() / 4;
  if (quarter == 0) return true;
  // With 24 distances a quarter is 6: entry 0 minus entry 5 is held against entry 17 minus entry
  // 23. Falling evenly by 0.1 gives 0.5 and 0.6, so it goes on; standing still gives 0 and 0, and
  // as 0 is not above 0 that counts as stuck.
  const float first = distances.front() - distances[quarter - 1], last = distances[distances.size() - quarter - 1] - distances.back();
  return last > first / 2;
}

void ToyVacuum::PhysicsStep() {
  if (path.empty()) return;
  if (state == ToyState::Empty && speed <= 0) SetSpeed(REGULAR_SPEED);     // its rider vanished on the way
  if (const AudioSource* motor = soundSource.Get()) motor->Object()->SetPosition({Position().x, motor->Position().y, motor->Position().z});
  rb->SetVelocity(moveVelocity * speed * STEP);
  // While someone gets on or off, the speed is 0. Returning here keeps that halt out of the timer
  // and the distances, or it would pass for being stuck.
  if (state == ToyState::Equipping || state == ToyState::Removing) return;
  timer += STEP;
  const float distance = Distance(Position(), currentTarget);
  distanceToTargetRecord.push_back(distance);
  bool isStuck = false;
  if (distanceToTargetRecord.size() == PROGRESS_STEPS) {
    isStuck = !ClosingInOnTarget(distanceToTargetRecord);
    distanceToTargetRecord.clear();
  }
  if (isStuck || timer >= MAX_TRAVEL_TIME || distance < pathPointDistanceThreshold) MoveToNextPathPoint();
}

// ---- Dirt and trash ----

void ToyVacuum::OnZoneEnter(Collider* other) {
  ToyBase::OnZoneEnter(other);
  if (other && other->Tag() == COLLECTABLE_TAG) Collect(*other);
}

/// Trash goes as by a tap, but never unseen: it brings coins. Dirt fades.
void ToyVacuum::Collect(Collider& piece) const {
  if (Touchable* trash = piece.Find<Touchable>()) {
    // Trash out of view keeps its collider enabled, so a later pass can still collect it.
    if (!Room::ObjIsInCameraArea(Object())) return;
    trash->OnTouch(nullptr);
  } else {
    SceneObject* dirt = piece.Object();
    Tweens::Fade(dirt, 0, FADE_TIME, true).OnComplete([dirt] { dirt->Destroy(); });      // else it would still answer taps
  }
  piece.SetEnabled(false);
}

// ---- The ride ----

void ToyVacuum::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  equipedTimer = 0;
  if (animal && state == ToyState::Equipped) TryIncreaseSpeed();
}

void ToyVacuum::TryIncreaseSpeed() {
  // From the calm state two taps count: speed 8, 12, 16, dust 0.15, 0.4, 0.65, pitch 1, 1.15, 1.3.
  // A third changes nothing.
  if (speed >= MAX_SPEED) return;
  SetSpeed(speed + SPEED_INCREASE_STEP);
  DustIntensity() += DUST_INTENSITY_STEP;
  SoundController::PlaySecondRoomToySound(SecondRoomToysSounds::VacuumCleanerON, {.spatial = true, .x = Position().x});
  UpdateSoundPitch(soundPitch + PITCH_STEP);
}

void ToyVacuum::UpdateSoundPitch(float pitch) {
  // A pitch change still under way is dropped, or both would set the pitch. soundPitch holds the
  // goal at once, so quick taps add up in full.
  Tweens::Cancel(Object());
  const float from = std::exchange(soundPitch, pitch);
  Tweens::Value(Object(), from, pitch, PITCH_TIME, [this](float now) {
    if (soundSource.Get()) soundSource.Get()->SetPitch(now);
  });
}

void ToyVacuum::BeginEquip(AnimalBehaviour* creature) {
  equipedTimer = 0;
  Physics::IgnorePair(creature->sphereCollider.Get(), toyCollider.Get());
  SetSpeed(0);
  ToyBase::BeginEquip(creature);
}

void ToyVacuum::UpdateInAir() {
  if (jumpTime >= LAND_TIME && !animationTrack) animationTrack = animal->PlayAnimation(animal->Animations().sit, true);
  AnimateTo(toySnapPosition->Position(), 0, false);
}

void ToyVacuum::EndEquip() {
  ToyBase::EndEquip();
  SetUsualPace();
  animal->PlayAnimation(animal->Animations().sit, true);
  SetSpeed(REGULAR_SPEED);
}

void ToyVacuum::Calm() {
  UpdateSoundPitch(1);
  DustIntensity() = INITIAL_DUST_INTENSITY;
}

void ToyVacuum::TryForceRemove() {
  Calm();
  EndRemove();
}

void ToyVacuum::BeginRemove() {
  Calm();
  SetSpeed(0);
  const Vec3 place = Position();
  // With the right end at 20, from x = 17 the rider gets off at 15, since 19 is above 18; from 15
  // it gets off at 17.
  const bool isAtEnd = Room::current && place.x + DISEMBARK_X > Room::current->RoomWidthRight - DISEMBARK_X;
  beginPos = Room::OnFloor(place.x + (isAtEnd ? -DISEMBARK_X : DISEMBARK_X), place.z);
  ToyBase::BeginRemove();
}

void ToyVacuum::EndRemove() {
  if (animal) Physics::IgnorePair(animal->sphereCollider.Get(), toyCollider.Get(), false);
  SetSpeed(REGULAR_SPEED);
  ToyBase::EndRemove();
}

REGISTER_COMPONENT(ToyVacuum)
