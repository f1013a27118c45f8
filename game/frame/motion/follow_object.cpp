/*
 * Moves objects after others in the late step: pinned to them, by a weighted share of their
 * movement, or in a glide that begins after a delay and ends with an action. An object without a
 * target stays where it is.
 */
#include "game/frame/motion/follow_object.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void FollowObject::LateStep() {
  if (ObjectToFollow) SetPosition(ObjectToFollow->Position());
}

void MirrorTargetMovement::FirstFrame() {
  if (target) lastTargetPosition = target->Position();
}

void MirrorTargetMovement::LateStep() {
  if (!target) return;
  const Vec3 now = target->Position();
  if (now == lastTargetPosition) return;
  // Adds differences, so the distance between the two at the start doesn't matter: a target that
  // moves by 2 moves this by 1 at weight 0.5.
  SetPosition(Position() + (now - lastTargetPosition) * weight);
  lastTargetPosition = now;
}

void GoToTarget::Init(SceneObject* newTarget, float newDelay, bool newTargetToScreenSpace) {
  target = newTarget;
  delay = newDelay;
  targetToScreenSpace = newTargetToScreenSpace;
  completed = false;
  Disable();
}

void GoToTarget::Clear() {
  target = nullptr;
  completed = false;
  Disable();
}

void GoToTarget::LateStep() {
  if (!target) return;
  if (delay > 0) {
    delay -= Clock::DeltaTime();
    return;
  }
  // Once there it no longer follows, even if the target moves on, until `Init` or `Clear` resets
  // this.
  if (completed) return;

  Vec3 goal = target->Position();
  if (Camera* camera = targetToScreenSpace ? Camera::Main() : nullptr) goal = Vec3(camera->ToScreen(goal));
  SetPosition(goToType == GoToType::LERP ? Lerp(Position(), goal, smoothTime)
                                         : SmoothDamp(Position(), goal, velocity, smoothTime, Clock::DeltaTime()));
  // Compares squares, which saves a root: the default of 0.01 means closer than 0.1.
  if ((goal - Position()).LengthSquared() >= distanceThreshold) return;
  // Set before the action runs: an action that calls `Init` for the next target would otherwise
  // have its reset overwritten.
  completed = true;
  if (snapToPosOnComplete) SetPosition(goal);
  action.Run();
}

REGISTER_COMPONENT(FollowObject, MirrorTargetMovement, GoToTarget, LockEulerAngles)
