#include "engine/device/device.h"
#include "engine/render/camera.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/adult/machine_toy.h"
#include "game/creatures/roster/animal_balancer.h"
#include "game/creatures/talk/mind_bubble.h"
#include "game/frame/audio/animal_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/input_manager.h"
#include "game/frame/motion/squash.h"
#include "game/frame/scenes/room.h"
#include "game/frame/util/cool_down_timer.h"

namespace {

constexpr float HOLD_HEIGHT = 0.5f;                  // the finger holds it so far above its feet
constexpr float MASS_IN_HAND = 0.02f;                 // it nudges others aside, and doesn't bowl them over
constexpr float HAND_SPAN = 4;                       // units between fingers that hold it together
constexpr float PRESS = 0.3f;                        // units: pulled so far into the floor, it slides towards the front

constexpr float TAP_REACH = 0.4f;                    // units that the finger of a tap may stray
constexpr double QUICK_TAP = 0.3;                    // seconds
constexpr float SLIP = 0.2f;                         // inches that it may stray then, also where these are more units
constexpr float TAP_SQUASH = 0.16f;                  // share of its height
constexpr float TAP_HOP = 3;                         // units a second at most: it was on its way to the finger, not thrown
constexpr float LEAST_THROW = 6;                     // units a second: who is carried to the screen's edge more slowly stays in view

// In the hand it leans after the movement and swings out, like a soft toy.
constexpr float LEAN = 2.5f, MOST_LEAN = 22;         // degrees for each unit a second, and at most
constexpr float SWING = 180, SWING_DAMPING = 12;     // of a spring
constexpr float LARGEST_SWING_STEP = 1 / 15.0f;      // seconds: a larger one would make it swing wildly

/// At the screen's edges the room moves below the finger, in a quick tap too.
bool IsTap(const PelTouch& finger, Vec3 way, Vec2 landed) {
  if (way.Length() < TAP_REACH) return true;
  const Camera* camera = finger.camSpace.Get();
  if (!camera || Clock::Time() - finger.startTime > QUICK_TAP) return false;
  return Distance(camera->ToWorld(finger.touch.position), camera->ToWorld(landed)) < TAP_REACH ||
         Distance(finger.touch.position, landed) < SLIP * Device::Dpi();
}

}  // namespace

void AnimalBehaviour::OnTouch(const PelTouchPtr& newTouch) {
  if (IsActing() || (machine && !machine->AnimalCanBeTeleportedOut())) return;
  if (mindBubble->IsShowing() && mindBubble->CanGrowUp()) {
    canGrow = true;
    mindBubble->Hide();
    return;
  }
  switch (state) {
    case AnimalState::InToy:
      touch = newTouch;                              // it may become a swipe
      if (toy && toy->CanTransferAnimalTouchToToy()) toy->OnTouch(newTouch);
      return;
    case AnimalState::Walking:
    case AnimalState::Waiting:
    case AnimalState::GetBackUp:
    case AnimalState::Talking:
    case AnimalState::InPod:
    case AnimalState::MidAir:
    case AnimalState::WaitingForFood:
    case AnimalState::Hungry: break;
    case AnimalState::InBed:
    case AnimalState::Sleeping:
    case AnimalState::Eating:
    case AnimalState::Pooping:
    case AnimalState::Dizzy:
    case AnimalState::ShowAffection: {               // it stays with what it does, but feels the finger
      if (PassTapOn(newTouch) || Tweens::IsRunning(skeletonAnimation->Object())) return;     // or it has just leapt into view
      const AnimalSounds answer = state == AnimalState::Eating || state == AnimalState::ShowAffection ? AnimalSounds::AnimalLaugh : AnimalSounds::AnimalSigh;
      Squash(skeletonAnimation->Object(), TAP_SQUASH);
      SoundController::PlayAnimalSound(answer, {.spatial = true, .x = Position().x});
      return;
    }
    case AnimalState::Dragging:
      if (!PassTapOn(newTouch)) JoinsHand(newTouch);
      return;
    default:
      PassTapOn(newTouch);
      return;
  }
  mindBubble->Hide();                                // whatever it was saying: nothing takes in one that thinks
  coolDownTimer->Reset();
  interact_type = InteractionTypes::None;
  SetState(AnimalState::Dragging);
  Touchable::OnTouch(newTouch);
  touch = newTouch;
  graspedAt = newTouch->startPos;
  toFirstFinger = {};
  heldSpeed.Begin();
  roomSpeed = 0;
  rb->mass = defaultMass * MASS_IN_HAND;
  AnimalBalancer::Instance().UpdateAnimalUse(animalType);
  if (InputManager::instance) InputManager::instance->OnAnimalDragStart(this);
}

/// Small hands grasp it with two fingers, of which one lifts earlier. It doesn't leap to the other one.
void AnimalBehaviour::GoOnInHand() {
  if (!touch || !GoesOnInHand()) return;
  const Vec3 way = touch->pos + toFirstFinger - activeTouch->pos;
  if (way.Length() > HAND_SPAN) return;              // that one has stayed behind
  toFirstFinger = way;
  touch = activeTouch;
}

Vec3 AnimalBehaviour::WantedPlace() const {
  const Vec3 finger = touch->camSpace->ToWorld(touch->screenPos.XY()) + toFirstFinger;
  return {finger.x, std::max(finger.y - HOLD_HEIGHT, Room::GetYFromZ(Position().z) - PRESS)};
}

void AnimalBehaviour::FollowFinger() {
  if (touch && touch->camSpace) rb->SetVelocity(HeldSpeed::Towards(WantedPlace() - Position()));
}

void AnimalBehaviour::MeasureThrow() {
  if (touch && touch->active && touch->camSpace) heldSpeed.Step(WantedPlace() - touch->camSpace->Position());
}

void AnimalBehaviour::MoveCameraAtEdges() {
  CameraMovement* camera = InputManager::instance ? InputManager::instance->CamMovement() : nullptr;
  if (!camera || !touch || Clock::DeltaTime() <= 0) return;
  const float before = camera->CameraToMove()->Position().x;
  camera->FollowAtEdges(touch->screenPos.x);
  roomSpeed = (camera->CameraToMove()->Position().x - before) / Clock::DeltaTime();
}

void AnimalBehaviour::Swing() {
  const bool isHeld = state == AnimalState::Dragging;
  if (!isHeld && lean == 0) return;
  const float target = isHeld ? std::clamp((heldSpeed.Get().x + roomSpeed) * LEAN, -MOST_LEAN, MOST_LEAN) : 0;
  const float time = std::min(Clock::DeltaTime(), LARGEST_SWING_STEP);
  leanVelocity += ((target - lean) * SWING - leanVelocity * SWING_DAMPING) * time;
  lean += leanVelocity * time;
  if (!isHeld && std::abs(lean) < 0.2f && std::abs(leanVelocity) < 2) lean = leanVelocity = 0;

  SceneObject* body = skeletonAnimation->Object();   // turns about the place where it is held
  const Vec3 hold(0, HOLD_HEIGHT / std::max(body->Parent()->Scale().y, 0.01f), 0);
  const Quat turn = Quat::FromAngle(lean);
  body->SetLocalRotation(turn);
  body->SetLocalPosition(hold - turn * hold);
}

void AnimalBehaviour::CheckSwipeOutOfToy() {
  if (!touch || touch->gesture != TouchGesture::Swipe || !toy || !toy->AnimalCanBeRemovedManually()) return;
  toy->SwipedOut();
  touch = nullptr;
}

// ---- Letting go ----

void AnimalBehaviour::OnDragEnd(bool checkIfShouldEquip) {
  const PelTouchPtr finger = std::exchange(touch, nullptr);
  EnableRagdoll();
  interact_type = InteractionTypes::Drop;
  const Vec3 heldAt = finger ? finger->pos + toFirstFinger : Vec3();
  const bool isTap = finger && IsTap(*finger, heldAt - graspedAt, firstTouchPos);
  Vec3 thrown = isTap ? Vec3(0, rb->Velocity().y) : heldSpeed.Get();
  if (thrown.x * roomSpeed > 0 && std::abs(thrown.x) < LEAST_THROW) thrown.x = 0;
  rb->SetVelocity(thrown);
  rb->LimitSpeed(isTap ? TAP_HOP : maxThrowVelocity);
  SetState(AnimalState::GetBackUp);
  if (finger) OnAnimalRelease(heldAt, checkIfShouldEquip && !(isTap && PassTapOn(finger)), isTap);
  isTickled = isTap && state == AnimalState::GetBackUp;
  if (InputManager::instance) InputManager::instance->OnAnimalDragEnd(this);
}

/// Something else took it out of the player's hand.
void AnimalBehaviour::ForgetFinger() {
  if (!touch) return;
  touch = nullptr;
  if (InputManager::instance) InputManager::instance->OnAnimalDragEnd(this);
}
