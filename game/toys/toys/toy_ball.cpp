/*
 * Lets a ball be dragged, thrown and tapped, and makes it bounce off creatures. OnTouch takes it
 * out of gravity, FrameStep follows the finger and records its speed, PhysicsStep pulls the body
 * after it, and Release hands it back to physics with that speed. The flag dragging decides which
 * half is at work; contacts are ignored while it is set.
 */
#include "game/toys/toys/toy_ball.h"
#include "engine/base/random.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/creatures/adult/animal_behaviour.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/frame/audio/main_room_toys_sounds.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/input/camera_movement.h"
#include "game/frame/input/collideable.h"
#include "game/frame/input/hover_feedback.h"

namespace {
constexpr float INTEREST_TIME = 5;             // seconds
constexpr float LOUD_HIT = 15;                 // units a second, heard at full volume
constexpr float HOP = 6, ASIDE = 1.5f;         // units a second, after a tap
}  // namespace

void ToyBall::PlacedIn(Room&) {
  if (Roster()) Roster()->AddBallReferences(this);
}

void ToyBall::OnTouch(const PelTouchPtr& touch) {
  if (JoinsHand(touch)) return;
  AnimalToy::OnTouch(touch);
  dragging = true;
  landed = firstTouchPos;
  heldSpeed.Begin();
  interestTimer = INTEREST_TIME;
  rb->useGravity = false;
  sphereCollider->material = {};
}

void ToyBall::FrameStep() {
  if (!dragging) {
    // Runs down only while the ball is free, so the 5 seconds count from the release, not from the
    // touch.
    interestTimer = std::max(interestTimer - Clock::DeltaTime(), 0.0f);
    return;
  }
  GoesOnInHand();
  if (!activeTouch || !activeTouch->active || activeTouch->HasEnded()) return Release();
  // Measured relative to the camera: when the view scrolls under a resting finger, the wanted
  // place moves along with it, and that must not count as a throw.
  if (const Camera* view = activeTouch->camSpace.Get()) heldSpeed.Step(WantedPlace(*view) - view->Position());
  if (CameraMovement::instance) CameraMovement::instance->FollowAtEdges(activeTouch->screenPos.x);
}

/// Where the first finger of the hand would be: it doesn't leap to the other one.
Vec3 ToyBall::WantedPlace(const Camera& view) const { return view.ToWorld(activeTouch->screenPos.XY() + landed - firstTouchPos); }

void ToyBall::Release() {
  // Asked before ForgetTouch, while the touch is still there to judge.
  const bool isTapped = !HasSwipedOnItem();
  ForgetTouch();
  dragging = false;
  rb->SetVelocity(heldSpeed.Get());
  rb->LimitSpeed(maxThrowVelocity);
  rb->useGravity = true;
  sphereCollider->material = pMat;
  if (!isTapped) return;
  // Replaces the throw speed set above, so a tap gives the same hop however the finger trembled.
  rb->SetVelocity({Random::Range(-ASIDE, ASIDE), HOP, 0});
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallHit, {.spatial = true, .x = Position().x});
}

void ToyBall::PhysicsStep() {
  if (!dragging || !activeTouch || !activeTouch->camSpace) return;
  rb->SetVelocity(HeldSpeed::Towards(WantedPlace(*activeTouch->camSpace) - Position()));
}

void ToyBall::ContactBegan(const Contact& contact) {
  if (dragging) return;
  // Volume grows with the speed of the hit: 7.5 units a second gives 0.5.
  SoundController::PlayMainRoomToySound(MainRoomToysSounds::BallHit, {.volume = contact.RelativeSpeed() / LOUD_HIT, .spatial = true, .x = Position().x});
  auto* creature = contact.other->FindInParents<AnimalBehaviour>();
  if (!creature) return;
  creature->AnimalCollision();
  if (creature->interestedInBall) rb->AddImpulse(contact.normal * impulse + Vec3(0, impulse / 2, 0));
}

REGISTER_COMPONENT(ToyBall)
