/*
 * Turns an object by a curve or by a smooth approach, and leaves the other states to the size
 * animation it derives from. The angles are kept as degrees, because each approach step continues
 * from them and compares them with the end.
 */
#include "game/frame/ui/lerp_rotation.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"

void LerpRotation::Enabled() {
  if (lerpState == LerpState::LoopToCurve) return LerpScale::Enabled();
  // The base's Enabled would also change the object's size in these states, so only the curve is
  // prepared.
  PrepareCurve();
  startRot = customStartRot;
  endRot = customEndRot;
  if (lerpState == LerpState::CustomScale) Turn(startRot);
}

void LerpRotation::StartCustomlerp(const Vec3& start, const Vec3& end, float delay) {
  startRot = start;
  endRot = end;
  delayTime = delay;
  delayTimer = 0;
  isComplete = false;
  RestartPulse();
  StartLerp();
}

void LerpRotation::EndLerp() {
  LerpScale::EndLerp();
  animationTime = 0;
}

void LerpRotation::Turn(const Vec3& newAngles) {
  angles = newAngles;
  Object()->SetLocalRotation(Quat::FromEuler(angles));
}

void LerpRotation::FrameStep() {
  if (lerpState != LerpState::ScaleToCurve && lerpState != LerpState::CustomScale) return LerpScale::FrameStep();
  if (!DelayIsOver()) return;
  if (lerpState == LerpState::CustomScale) {
    Turn(Approach(angles, endRot));
    if (angles == endRot) EndLerp();
    return;
  }
  animationTime = Clamp01(animationTime + Clock::DeltaTime() * animationSpeed);
  Turn(Lerp(startRot, endRot, selectedCurve.At(animationTime)));
  if (animationTime < 1) return;
  // Ending comes before Complete, so a new turn started by the action isn't set back to Neutral.
  EndLerp();
  Complete();
}

REGISTER_COMPONENT(LerpRotation)
