/*
 * Runs a belt in steps that clickCounter counts. With EquipType::Force the creature runs as soon
 * as it is on; with Auto it stands until a tap starts the belt. Taps go through IncreaseSpeed up
 * to step 4, and the next one calls RemoveWithForce. The creature then stays equipped while
 * flightTimer runs down in EquipedUpdate, until LandDizzy frees the belt. Calm resets belt,
 * sounds, smoke and counters on each way out.
 */
#include "game/toys/toys/toy_treadmill.h"
#include "engine/physics/physics.h"
#include "engine/render/particle_system.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"

namespace {

constexpr Vec3 FLING{-9, 6.6f, -2.4f};         // units a second
constexpr float FLIGHT = 0.6f;                 // seconds, after which it is dizzy and the belt free
constexpr float SMOKE_FADE = 1;                // seconds
constexpr Vec3 SMOKE_AT{0, 0.35f, -2};
constexpr float FIRST_PACE = 1.5f, CRAZY_PACE = 2, GALLOP = 1.5f;

}  // namespace

void ToyTreadmill::Init() {
  ToyBase::Init();
  StopToyAnimation();
}

void ToyTreadmill::BeginToyAnimation() {
  belt = Play("ride");
  preLoop.Stop();
  treadmillIdle.Start(SoundController::PlayMainRoomToySound(MainRoomToysSounds::TreadmillRun, {.loop = true}));
}

void ToyTreadmill::StopToyAnimation() {
  belt = {};
  Play("idle");
}

void ToyTreadmill::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  if (equipType != EquipType::Force) return;
  preLoop.Start(SoundController::PlayMainRoomToySound(MainRoomToysSounds::TreadmillPreLoop, {.spatial = true, .x = Position().x}));
}

void ToyTreadmill::EndEquip() {
  ToyBase::EndEquip();
  if (equipType != EquipType::Force) return;
  StartRunning();
  // Takes the counter from 0 to 1, so the first tap on a running creature is already step 2.
  IncreaseSpeed();
}

void ToyTreadmill::StartRunning() {
  clickCounter = 0;
  isMaxSpeed = false;
  BeginToyAnimation();
  animal->PlayAnimation(animal->Animations().walkDirectional.right, true);
}

void ToyTreadmill::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (state != ToyState::Equipped || !animal || flightTimer > 0) return;
  if (equipType == EquipType::Auto) {
    StartRunning();
    // From now on it counts as a runner: later taps do not start it afresh, and it leaves only
    // when the belt comes round.
    equipType = EquipType::Force;
  }
  // Uses the count before this tap: 1.1 at step 1, up to 1.4 for the tap that flings the runner
  // off.
  const float pitch = 1 + float(clickCounter) / 10;
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::TreadmillTurnOn, {.spatial = true, .x = Position().x, .pitch = pitch});
  if (treadmillIdle.Get()) treadmillIdle.Get()->SetPitch(pitch);
  IncreaseSpeed();
}

void ToyTreadmill::IncreaseSpeed() {
  ++clickCounter;
  // Each step grants the full timeInToy again.
  equipedTimer = 0;
  if (isMaxSpeed) return RemoveWithForce();
  const SpineTrackPtr& legs = animal->animList->TrackMovement;
  const AnimalAnimationsData& a = animal->Animations();
  switch (clickCounter) {
    case 1: legs->setTimeScale(FIRST_PACE); break;
    case 2: {
      // With clickLimit 4 this is 1.2 / 4 * 2 + 1.5 = 2.1. A higher limit brings it nearer to 1.5:
      // 10 gives 1.74. The limit must not be 0.
      const float pace = 1.2f / float(clickLimit) * 2 + FIRST_PACE;
      belt.SetTimeScale(pace);
      legs->setTimeScale(pace);
      animal->PlayAnimation(a.toungeOut, true);
      break;
    }
    case 3:
      // Speeds up the ride that is still playing; belt then changes to the queued animation, which
      // needs its own time scale and whose rounds count from 0.
      belt.SetTimeScale(CRAZY_PACE);
      belt = skeleton->Animations().Queue(0, "crazy", true);
      belt.SetTimeScale(CRAZY_PACE);
      legs->setTimeScale(1);
      animal->PlayAnimation(a.galopRun.right, true);
      break;
    case 4:
      if (smoke) smokeObj = smoke.Instantiate(Object(), Position() + SMOKE_AT);
      animal->PlayAnimation(a.galopRun.right, true).SetTimeScale(GALLOP);
      animal->PlayAnimation(a.tongueEyes, true);
      isMaxSpeed = true;
      break;
    default: break;
  }
}

// Whole loops so far: the track time keeps growing while the animation loops, so 5 seconds of a
// 2-second loop are 2 rounds. Without a belt it is 0.
int ToyTreadmill::BeltRounds() const { return belt && belt.Duration() > 0 ? int(belt.TrackTime() / belt.Duration()) : 0; }

/// A standing creature just leaves; a running one when the belt has come round.
void ToyTreadmill::EquipedUpdate() {
  if (!animal) return BeginRemove();
  if (flightTimer > 0) {
    flightTimer -= Clock::DeltaTime();
    if (flightTimer <= 0) LandDizzy();
    return;
  }
  equipedTimer += Clock::DeltaTime();
  // Updated each frame, so that only a round finished in this very frame counts. With a 2-second
  // loop at normal speed and timeInToy 5, the runner leaves at 6 seconds.
  const int roundsBefore = std::exchange(beltRounds, BeltRounds());
  const bool beltCameRound = beltRounds != roundsBefore;
  if (equipedTimer >= timeInToy && (equipType == EquipType::Auto || beltCameRound)) BeginRemove();
}

void ToyTreadmill::Calm() {
  treadmillIdle.Stop();
  preLoop.Stop();
  if (smokeObj) {
    // Stopping the cloud first lets the smoke already in the air thin out before the object goes.
    if (auto* cloud = smokeObj->FindInChildren<ParticleSystem>()) cloud->Stop();
    smokeObj->Destroy(SMOKE_FADE);
    smokeObj = nullptr;
  }
  // Otherwise the creature would keep the belt's pace after leaving.
  if (movedAnimal) movedAnimal->animList->TrackMovement->setTimeScale(1);
  StopToyAnimation();
  clickCounter = 0;
  isMaxSpeed = false;
  equipedTimer = flightTimer = 0;
}

void ToyTreadmill::BeginRemove() {
  Calm();
  ToyBase::BeginRemove();
}

void ToyTreadmill::EndRemove() {
  Calm();
  if (movedAnimal) Physics::IgnorePair(movedAnimal->sphereCollider.Get(), toyCollider.Get(), false);
  ToyBase::EndRemove();
}

void ToyTreadmill::RemoveWithForce() {
  Calm();
  // Must follow Calm, which sets this timer to 0.
  flightTimer = FLIGHT;
  // Lets the creature fly through the treadmill without catching on it; EndRemove restores the
  // collision.
  Physics::IgnorePair(animal->sphereCollider.Get(), toyCollider.Get());
  animal->EnableRagdoll();
  animal->rb->AddVelocity(FLING);
  animal->PlayAnimation(animal->Animations().eyesClose, false);
  animal->PlayAnimation(animal->Animations().inTheAir, true);
  const SoundOptions here{.spatial = true, .x = Position().x};
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::TreadmillBreakdown, here);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalThrown, here);
}

void ToyTreadmill::LandDizzy() {
  // Kept because EndRemove lets go of the creature. Dizzy is set last, so that the removal cannot
  // replace it.
  const Ref<AnimalBehaviour> flung = animal;
  EndRemove();
  if (flung) flung->SetState(AnimalState::Dizzy);
}

void ToyTreadmill::Disabled() {
  ToyBase::Disabled();
  treadmillIdle.Stop();
  preLoop.Stop();
}

REGISTER_COMPONENT(ToyTreadmill)
