#include "engine/base/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/scenes/room.h"

// A walk is a push towards a place on the floor, against the drag of the ground. Whatever stops the creature, a wall, a toy
// or another creature, is noticed by its speed, and it goes elsewhere. So the first push alone must make it faster than
// BLOCKED_SPEED, uphill too: moveForce 10 does for a mass of 1 (see adult.json).

namespace {

constexpr float ARRIVED = 0.3f;                      // units from the destination, on the floor
constexpr float STOPPED_SPEED = 0.01f;               // units a second
constexpr float WALL_DISTANCE = 2;                   // it keeps so far from the room's ends
constexpr float NEAREST = -2, FARTHEST = 1.85f;      // depths where it goes by itself
constexpr float FRONT_END = -5, BACK_END = 3;        // depths where it can get
constexpr float BALL_SIGHT = 4;
constexpr float TOUCHING = 1.5f;                     // units between two who are about to meet
constexpr float GROUND_REACH = 0.02f;
constexpr float SINK_SPEED = 6;                      // units a second

constexpr float SLOPE = 1 / Room::ROOM_PROJECTION_COF;          // of the floor
constexpr float PULL = -Physics::GRAVITY * SLOPE / (1 + SLOPE * SLOPE);        // down the floor, towards the front, for a mass of 1

// Units a second. One that is carried or thrown past nudges it aside, and doesn't knock it off its feet.
constexpr float MOST_WALKING_SPEED = 5, HIGHEST_RISE = 2;

}  // namespace

float AnimalBehaviour::BeginWay(float leastPace, float mostPace) {
  interact_type = InteractionTypes::None;
  start = lastPos = FloorPosition();
  PickDestination();
  const float pace = Random::Range(leastPace, mostPace);
  runForce = pace * moveForce;
  rb->isKinematic = false;
  return pace;
}

void AnimalBehaviour::StartWalk() {
  const float pace = BeginWay(1, 2);
  if (checkForObjectsInPath) PickDestination();
  checkForObjectsInPath = false;
  walkingDistance = Distance(lastPos, destination);
  animList->TrackMovement->setTimeScale(pace * 1.5f);
  FaceDestination(Animations().walkDirectional);
  PlayAnimation(Animations().neutral, true);
}

void AnimalBehaviour::StartDizzyWalk() {
  BeginWay(0.5f, 1);
  timer = Random::Range(0.0f, 1.5f);
  ResetTrack(animList->TrackEmotion);                // the dizzy face belongs to the walk
  FaceDestination(Animations().walkDizzy);
}

void AnimalBehaviour::FaceDestination(const AnimalDirectionalAnimationData& walk) {
  PlayAnimation(destination.x - start.x < 0 ? walk.left : walk.right, true);
}

void AnimalBehaviour::PickDestination() {
  if (SeesBall()) {
    destination = {ball->Position().x, ball->Position().z};
    return;
  }
  const Vec2 bounds = Room::WalkBounds();
  destination = {Random::Range(bounds.x + WALL_DISTANCE, bounds.y - WALL_DISTANCE), Random::Range(NEAREST, FARTHEST)};
}

void AnimalBehaviour::Push() {
  lastPos = FloorPosition();
  const Vec3 velocity = rb->Velocity();
  auto limit = [](float speed) { return std::clamp(speed, -MOST_WALKING_SPEED, MOST_WALKING_SPEED); };
  const Vec3 gentle(limit(velocity.x), std::min(velocity.y, HIGHEST_RISE), limit(velocity.z));
  if (gentle != velocity) rb->SetVelocity(gentle);
  if (!isGrounded) return;
  Vec2 ahead = destination - lastPos;
  const bool isBehindWays = lastPos.y > FARTHEST && destination.y <= FARTHEST;           // as when it has left the castle or the slide
  if (isBehindWays) ahead.x = std::clamp(ahead.x, ahead.y, -ahead.y);                    // forward first, not through the toys beside
  const Vec2 way = WayAround(ahead.Normalized());
  rb->AddForce(Vec3(way.x, 0, way.y) * runForce);
  rb->AddForce(Vec3(0, SLOPE, 1) * (PULL * rb->mass));           // it doesn't slide down the floor
}

/// Two who meet may talk; then they pass each other on the sides on which they are already, and don't press into a heap.
Vec2 AnimalBehaviour::WayAround(Vec2 way) const {
  const Ref<AnimalsManager> roster = Roster();
  if (!roster) return way;
  const Vec2 left{-way.y, way.x};
  for (const Ref<AnimalBehaviour>& other : roster->Animals()) {
    if (!other || other.Get() == this) continue;
    const Vec2 there = other->FloorPosition() - lastPos;
    if (there.Dot(way) > 0 && there.Length() < TOUCHING) return (way + left * (there.Dot(left) > 0 ? -1 : 1)).Normalized();
  }
  return way;
}

void AnimalBehaviour::KeepInRoom() {
  const Vec3 position = Position();
  const float z = std::clamp(position.z, FRONT_END, BACK_END);
  if (z == position.z) return;
  SetPosition({position.x, position.y, z});
  const Vec3 velocity = rb->Velocity();
  rb->SetVelocity({velocity.x, velocity.y, 0});
}

void AnimalBehaviour::CheckArrival() {
  const bool hasArrived = Distance(FloorPosition(), destination) <= ARRIVED;
  const bool hasStopped = hasStepped && rb->Velocity().Length() <= STOPPED_SPEED;
  if (hasArrived || hasStopped) SelectRandomState({AnimalState::Walking, AnimalState::Waiting});
}

void AnimalBehaviour::CheckIfStuck() {
  if (state != AnimalState::Walking) {
    walkingDistance = walkingTime = 0;
    return;
  }
  walkingTime += Clock::DeltaTime();
  if (walkingTime <= walkStuckTimeout) return;
  float distance = Distance(lastPos, destination);
  if (std::abs(walkingDistance - distance) < walkStuckSpeedThreshold) {
    SetState(AnimalState::Waiting);
    distance = 0;
  }
  walkingDistance = distance;
  walkingTime = 0;
}

// ---- The ground ----

void AnimalBehaviour::CheckGround() {
  isGrounded = false;
  if (!sphereCollider) return;
  const float scale = Object()->Scale().x;
  const Vec3 center = Position() + sphereCollider->center * scale - Vec3(0, GROUND_REACH, 0);
  isGrounded = Physics::TouchesSphere(center, sphereCollider->radius * scale, Room::GroundLayers());
  rb->drag = isGrounded ? moveDrag : 0;
}

/// What stands still is held by nothing: one that stopped on another's back would stay up there.
void AnimalBehaviour::SinkToFloor() {
  switch (state) {
    case AnimalState::InToy:
    case AnimalState::InBed:
    case AnimalState::InPod: return;                 // held by others
    default: break;
  }
  const Vec3 position = Position();
  const float floor = Room::GetYFromZ(position.z);
  SetPosition({position.x, MoveTowards(position.y, floor, SINK_SPEED * Clock::DeltaTime()), position.z});
}

// ---- The ball ----

/// One that the player touched lately.
bool AnimalBehaviour::SeesBall() const {
  return ball && ball->interestTimer > 0 && Distance(ball->Position(), Position()) < BALL_SIGHT;
}

void AnimalBehaviour::UpdateBallInterest() {
  const bool isFree = state == AnimalState::Walking || state == AnimalState::Waiting;
  if (!isFree || !SeesBall()) {
    interestedInBall = false;
    return;
  }
  if (!interestedInBall) {
    SetState(AnimalState::Walking);                  // towards the ball, which it sees
    interestedInBall = true;
    return;
  }
  const Vec3 place = ball->Position();
  const float x = Position().x;
  const bool turns = (destination.x - x > 0) != (place.x - x > 0);
  destination = {place.x, place.z};
  if (!turns || state != AnimalState::Walking) return;
  start.x = x;
  FaceDestination(Animations().walkDirectional);
}
