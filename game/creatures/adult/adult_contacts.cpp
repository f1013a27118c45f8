/*
 * Physics contacts and trigger zones become behaviour here: a creature lands, bumps into others,
 * starts a talk, stops when blocked or leaves a zone where it must not stand. The first touch of
 * the floor notes the speed of a fall, and for one that was let go or teleported the lasting
 * contact then makes it land and uses that speed up. A running ignoreCollisionTimer holds back
 * bumps and talks, but not landings.
 */
#include "engine/physics/contact.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/talk/animal_dialog.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"

namespace {

constexpr const char* TAG_FILTER = "Animal";
constexpr const char* COL_NO_STANDING_TAG = "NoStanding";      // a zone where it must not stand
constexpr const char* COL_BOTTOM_TAG = "Bottom";               // the floor
constexpr const char* COL_BOUNDS_TAG = "Bounds";               // the side walls
constexpr float BLOCKED_SPEED = 0.1f;                          // units a second
constexpr float BLOCKED_AT_ONCE = 0.15f;                       // seconds
constexpr float HARDEST_FALL = 10;                             // units a second
constexpr float SHAKEN = 0.6f;                                 // share of the hardest fall after which it pulls a face
constexpr float SQUASH = 0.35f;                                // share of its height, after the hardest fall

bool IsIdle(const AnimalBehaviour& animal) { return animal.State() == AnimalState::Walking || animal.State() == AnimalState::Waiting; }

}  // namespace

void AnimalBehaviour::ContactBegan(const Contact& contact) {
  const std::string& tag = contact.other->Tag();
  if (tag == COL_BOTTOM_TAG) fallSpeed = contact.RelativeSpeed();
  AnimalBehaviour* other = tag == TAG_FILTER ? contact.other->FindInParents<AnimalBehaviour>() : nullptr;
  const bool isFalling = state == AnimalState::Teleported || state == AnimalState::GetBackUp;
  // fellOn changes only while it falls onto a creature, so the cry comes once for each new one:
  // touching A, A, B cries at the first A and at B.
  if (isFalling && other && std::exchange(fellOn, other) != other) {       // sliding off, it touches it again and again
    SoundController::PlayAnimalSound(AnimalSounds::AnimalOuch);
    Room::ShowPoof(Position());
    if (IsIdle(*other)) other->AnimalCollision();
  }
  if (state == AnimalState::MidAir && tag == COL_BOTTOM_TAG) {
    rb->useGravity = true;
    SetState(AnimalState::Walking);
    SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, {.spatial = true, .x = Position().x});
    return;
  }
  if (ignoreCollisionTimer > 0 || state == AnimalState::PhysicsTakeOver) return;
  if (tag == COL_BOUNDS_TAG && state == AnimalState::Walking) return SetState(AnimalState::Walking);
  if (!other || !IsIdle(*other) || !Room::ObjIsInCameraArea(Object()) || !Room::ObjIsInCameraArea(other->Object())) return;
  if (IsIdle(*this)) {
    // The angle is measured from the x axis: 0 is straight to the right, 180 to the left, and a
    // way of (0.6, 0.8, 0) gives about 53 degrees. Rounding may push x just past 1, where acos
    // yields no number, hence the clamp.
    const Vec3 way = (other->Position() - Position()).Normalized();
    BeginCommunication(this, other, std::acos(std::clamp(way.x, -1.0f, 1.0f)) * RAD_TO_DEG);
  } else if (state == AnimalState::Dragging) {
    AnimalCollision();
    other->AnimalCollision();
  }
}

void AnimalBehaviour::ContactStays(const Contact& contact) {
  const bool isFloor = contact.other->Tag() == COL_BOTTOM_TAG;
  if (isFloor && state == AnimalState::Teleported) return Land(AnimalState::Waiting);
  if (isFloor && state == AnimalState::GetBackUp) return Land(AnimalState::Walking);
  if (state != AnimalState::Walking || rb->Velocity().Length() > BLOCKED_SPEED) return;
  // Hemmed in, it stands a while: it would only turn to and fro.
  checkForObjectsInPath = true;
  // A timer of 0.1 is below the limit of 0.15 and makes it wait; at 0.5 it walks anew.
  SetState(timer < BLOCKED_AT_ONCE ? AnimalState::Waiting : AnimalState::Walking);
}

void AnimalBehaviour::Land(AnimalState next) {
  const Vec3 position = Position();                              // a fast fall ends a little below the floor
  SetPosition({position.x, std::max(position.y, Room::GetYFromZ(position.z)), position.z});
  SetState(next);
  SoundController::PlayAnimalSound(AnimalSounds::AnimalDrop, {.spatial = true, .x = Position().x});
  Room::ShowPoof(Position());
  // An impact of 7 gives 0.7, more than SHAKEN: it pulls a face and is squashed by 0.245. One of 5
  // only squashes it, by 0.175. The speed is taken out so that it can't count for a later landing.
  const float hardness = Clamp01(std::exchange(fallSpeed, 0) / HARDEST_FALL);
  if (hardness > SHAKEN && state == next) AnimalCollision();
  Squash(skeletonAnimation->Object(), SQUASH * hardness);
  if (std::exchange(isTickled, false) && state == next) Laugh();
}

void AnimalBehaviour::TriggerEntered(Collider* other) {
  if (other->Tag() == COL_NO_STANDING_TAG) ignoreCollisionTimer = ignoreCollisionTime / 2;
}

// One that waits inside the zone is sent on. The timer is renewed first, so that ContactBegan
// starts no talk there on its way out.
void AnimalBehaviour::TriggerStays(Collider* other) {
  if (state != AnimalState::Waiting || other->Tag() != COL_NO_STANDING_TAG) return;
  ignoreCollisionTimer = ignoreCollisionTime / 2;
  SetState(AnimalState::Walking);
}

void AnimalBehaviour::TriggerExited(Collider* other) {
  if (other->Tag() == COL_NO_STANDING_TAG) ignoreCollisionTimer = 0;
}

void AnimalBehaviour::AnimalCollision() {
  PlayRandomAnimation(animList->ActionOnCollisionEmotions);
  QueueAnimation(Animations().neutral, true);
}

void AnimalBehaviour::BeginCommunication(AnimalBehaviour* animal1, AnimalBehaviour* animal2, float angle) {
  if (!animal1 || !animal2 || Room::IsQuietPlace(animal1->Position().x)) return;
  if (!animal1->CanInteract() || !animal2->CanInteract()) return;
  if (AnimalDialog::MIN_COMMUNICATE_ANGLE <= angle && angle <= AnimalDialog::MAX_COMMUNICATE_ANGLE) {
    animal1->AnimalCollision();
    animal2->AnimalCollision();
    return;
  }
  const auto talk = std::make_shared<AnimalDialog>();
  // Both share the talk, so it lives until the last of them drops it. It is stored before Init, so
  // that whatever Init calls on either creature finds it there.
  animal1->dialog = animal2->dialog = talk;
  talk->Init(animal1, animal2, angle);
}
