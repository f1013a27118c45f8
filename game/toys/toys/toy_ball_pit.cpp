/*
 * Fills a pit with loose balls and moves a rider through them. EquipedUpdate runs each frame of
 * the ride and either lets it fly or wade, then places the creature from walkX and midairY. Wade
 * decides when to jump, Fly brings it down, and EndJump kicks the balls and returns to wading.
 * Balls that stray are put back by their own component.
 */
#include "game/toys/toys/toy_ball_pit.h"
#include "engine/base/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr float RETURN_TIME = 3;               // seconds
constexpr float RETURN_DISTANCE = 2;           // units
constexpr float RETURN_HEIGHT = 1, RETURN_WIDTH = 0.3f;
constexpr float KICKED_WITHIN = 1;             // units

constexpr int COLUMNS = 8;                     // of new balls
constexpr Vec2 BALLS_APART{0.4f, 0.6f};        // units
constexpr float UNEVEN = 0.1f;                 // units: exactly over each other they would balance
constexpr float BEHIND = 0.05f;                 // the creature, so that no ball hides its face

constexpr float AFTER_LANDING = 0.5f;          // seconds before the next high jump
constexpr Vec2 HOPS_APART{1, 3};               // seconds

}  // namespace

// ---- A ball ----

void BallPitBall::Created() {
  returnTimer = RETURN_TIME;
  if (picture && !colors.empty()) picture->sprite = Random::Pick(colors);
}

void BallPitBall::FrameStep() {
  if (!pit || Distance(Position(), pit->Position()) <= RETURN_DISTANCE) return;
  // Counts time outside in total: a ball that was out for one second and rolled back has two left
  // the next time. Only a return refills it.
  returnTimer -= Clock::DeltaTime();
  if (returnTimer > 0) return;
  returnTimer = RETURN_TIME;
  const Vec3 middle = pit->Position();
  // Without this it would arrive with the speed it had outside and could shoot out again.
  rb->SetVelocity({});
  SetPosition({middle.x + Random::Range(-RETURN_WIDTH, RETURN_WIDTH), middle.y + RETURN_HEIGHT, Position().z});
}

// ---- The pit ----

void ToyBallPit::Init() {
  ToyBase::Init();
  const Vec3 middle = toySnapPosition->Position();
  SceneObject* parent = Room::current ? Room::current->gameParent.Get() : nullptr;
  for (int i = 0; i < ballCount; ++i) {
    // Centres the row: columns 0 to 7 become -3.5 to 3.5, so the balls lie from -1.4 to 1.4 units
    // before the random shift. Ball 8 starts the second row, at height 1.2 instead of 0.6.
    const float column = float(i % COLUMNS) - (COLUMNS - 1) / 2.0f;
    const Vec2 place(column * BALLS_APART.x + Random::Range(-UNEVEN, UNEVEN), float(1 + i / COLUMNS) * BALLS_APART.y);
    auto* ball = prefabBall.Instantiate<BallPitBall>(parent, middle + Vec3(place, BEHIND));
    if (!ball) return;
    ball->pit = toySnapPosition;
    balls.push_back(ball);
  }
}

void ToyBallPit::OnTouch(const PelTouchPtr& touch) {
  ToyBase::OnTouch(touch);
  if (!animal) return;
  if (!midair) animal->PlayAnimation(animal->Animations().idle, true);
  // A tap in midair is kept: the flag is cleared only at take-off, so the high jump follows after
  // the landing.
  triggerJump = true;
  equipedTimer = 0;
}

void ToyBallPit::Nudge() {
  KickBalls();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallPitWalk, {.volume = 0.8f, .spatial = true, .x = Position().x});
}

void ToyBallPit::BeginEquip(AnimalBehaviour* creature) {
  ToyBase::BeginEquip(creature);
  creature->sphereCollider->radius *= colliderScale;
  // Remembered apart from animal, so that EndRemove shrinks or restores nobody else: a radius of
  // 0.5 becomes 0.4 here and is divided back to 0.5 there.
  scaled = creature;
  LetPass(*creature, true);
}

/// Balls fly when it lands among them; plunging in, it would throw all of them out.
void ToyBallPit::LetPass(const AnimalBehaviour& creature, bool passes) const {
  for (const auto& ball : balls)
    if (ball) Physics::IgnorePair(creature.sphereCollider.Get(), ball->Find<Collider>(), passes);
}

void ToyBallPit::JumpEnded() {
  KickBalls();
  SoundController::PlayAnimalSound(AnimalSounds::AnimalInBallPit, {.volume = 0.8f, .spatial = true, .x = Position().x});
}

void ToyBallPit::KickBalls() {
  const Vec3 middle = toySnapPosition->Position();
  const float force = isLowJump ? ballForce / 2 : ballForce;
  // A random step leaves out different balls at each kick. It must stay at least 1, or the loop
  // would not advance.
  for (size_t i = 0; i < balls.size(); i += size_t(Random::Range(1, 3))) {
    if (!balls[i] || Distance(balls[i]->Position(), middle) >= KICKED_WITHIN) continue;
    balls[i]->rb->AddImpulse(Vec3(Random::Range(-1.0f, 1.0f), Random::Range(0.5f, 1.0f)).Normalized() * force);
  }
}

// Doesn't call the base's version, so it places the creature and advances both timers itself.
void ToyBallPit::EquipedUpdate() {
  if (!animal) return BeginRemove();
  if (midair) Fly();
  else Wade();
  const float distance = animal->DoesMaskExist() ? maskedWalkDistance : normalWalkDistance;
  animal->SetPosition(toySnapPosition->Position() + Vec3(distance * walkX, midair ? midairY : 0));
  hadAnimalLastFrame = true;
  equipedTimer += Clock::DeltaTime();
  inactivityTimer += Clock::DeltaTime();
  // Time that runs out in midair waits for the landing.
  if (equipedTimer >= timeInToy && !midair) BeginRemove();
}

void ToyBallPit::Fly() {
  const float change = Physics::GRAVITY * Clock::DeltaTime();
  // Half the change gives the mean speed of the frame: from 5 with a change of -0.2 it moves at
  // 4.9.
  midairY += (velocity + change / 2) * Clock::DeltaTime();             // as high however long a frame lasts
  velocity += change;
  if (midairY <= 0) EndJump();
}

void ToyBallPit::Wade() {
  if (triggerJump) {
    // Runs only while a tap is waiting, so the creature stands for that moment before it leaps.
    // The delay to the next hop pauses meanwhile.
    jumpDelay -= Clock::DeltaTime();
    if (jumpDelay <= 0) DoJump(jumpVelocity);
    return;
  }
  // First frame of a ride, since ForgetRide clears the flag: starts the walk and draws a fresh
  // delay, not the one left by the last rider.
  if (!hadAnimalLastFrame) {
    PlayWalk();
    lowJumpDelay = Random::Range(HOPS_APART.x, HOPS_APART.y);
  }
  lowJumpDelay -= Clock::DeltaTime();
  if (lowJumpDelay > 0) return Walk();
  DoJump(lowJumpVelocity);
  isLowJump = true;
  lowJumpDelay = Random::Range(HOPS_APART.x, HOPS_APART.y);
}

void ToyBallPit::DoJump(float newVelocity) {
  velocity = newVelocity;
  midairY = 0;
  midair = true;
  triggerJump = false;
  SoundController::PlayAnimalSound(AnimalSounds::AnimalJump, {.volume = 2, .spatial = true, .x = Position().x});
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallPitWalk, {.volume = 0.8f, .spatial = true, .x = Position().x});
  animal->PlayAnimation(animal->Animations().inTheAir, true);
}

void ToyBallPit::EndJump() {
  midairY = 0;
  midair = false;
  jumpDelay = AFTER_LANDING;
  // Before isLowJump is cleared, because KickBalls halves its force by it.
  JumpEnded();
  PlayWalk();
  isLowJump = false;
}

void ToyBallPit::PlayWalk() {
  const AnimalDirectionalAnimationData& walk = animal->Animations().walkDirectional;
  animal->PlayAnimation(walkDir <= 0 ? walk.left : walk.right, true);
}

void ToyBallPit::Walk() {
  walkX += Clock::DeltaTime() * float(walkDir);
  if (std::abs(walkX) < 1) return;
  // Put exactly on the edge before turning. Left at 1.02, a next step of 0.01 would give 1.01,
  // still beyond 1, and it would turn again at once.
  walkX = float(walkDir);
  walkDir = -walkDir;
  PlayWalk();
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallPitWalk, {.volume = 0.8f, .spatial = true, .x = Position().x});
}

// Leaves walkDir as it is, so the next rider starts from the middle in the direction the last one
// was going.
void ToyBallPit::ForgetRide() {
  equipedTimer = walkX = midairY = 0;
  jumpDelay = AFTER_LANDING;
  midair = triggerJump = hadAnimalLastFrame = isLowJump = false;
}

void ToyBallPit::BeginRemove() {
  ToyBase::BeginRemove();
  ForgetRide();
}

void ToyBallPit::EndRemove() {
  ForgetRide();
  // Empty if nobody boarded since the last removal, so the radius is never divided twice.
  if (scaled) {
    scaled->sphereCollider->radius /= colliderScale;
    LetPass(*scaled, false);
  }
  scaled = nullptr;
  ToyBase::EndRemove();
}

REGISTER_COMPONENT(BallPitBall, ToyBallPit)
