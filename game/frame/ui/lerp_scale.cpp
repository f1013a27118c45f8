/*
 * Changes an object's size by pulsing between two sizes, by approaching an end size, or by adding
 * a curve's offset to the present size. The state picks the way in each frame. Timers, curve time
 * and follower carry the progress between frames, and Enabled prepares the curve states before
 * their first step.
 */
#include "game/frame/ui/lerp_scale.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"

namespace {
constexpr float RANDOM_SHARE = 0.2f;
}

void LerpScale::Created() {
  startScale = Object()->LocalScale();
  // A size of 1 with an increase of 0.05 pulses up to 1.05.
  SetEnd();
}

void LerpScale::Enabled() {
  switch (lerpState) {
    case LerpState::CustomScale:
      startScale = customStartScale;
      endScale = customEndScale;
      Object()->SetLocalScale(startScale);
      break;
    case LerpState::ScaleToCurve:
      // The curve only adds to the size, so from 0 the object grows to the curve's value times the
      // amplitude.
      startScale = {};
      Object()->SetLocalScale(0);
      isComplete = false;
      [[fallthrough]];
    case LerpState::LoopToCurve:
      PrepareCurve();
      break;
    default: break;
  }
}

void LerpScale::PrepareCurve() {
  selectedCurve = AnimationCurvesHolder::GetCurveByType(curve);
  delayTimer = animationTime = 0;
  // Disabled sets the size to 1 and so drops what the curve had added. An old offset kept here
  // would be taken off a size that no longer holds it.
  follower.Reset();
}

void LerpScale::Disabled() { Object()->SetLocalScale(1); }

void LerpScale::StartLerp() {
  lerpState = LerpState::Lerp;
  RestartPulse();
}

void LerpScale::StartLerp(float delay) {
  Object()->SetLocalScale(0);
  delayTime = delay;
  delayTimer = 0;
  RestartPulse();
  lerpState = LerpState::Delay;
}

void LerpScale::StartRandomScaleLerp() {
  lerpState = LerpState::Random;
  RestartPulse();
}

void LerpScale::StartCustomLerp(LerpState state, float speed, int count, float increase, float delay) {
  lerpState = state;
  lerpSpeed = speed;
  lerpCount = count;
  scaleIncrease = increase;
  delayTime = delay;
  delayTimer = 0;
  SetEnd();
}

void LerpScale::StartCustomlerp(const Vec3& start, const Vec3& end, float delay) {
  delayTime = delay;
  startScale = start;
  endScale = end;
  lerpState = LerpState::CustomScale;
}

void LerpScale::EndLerp() {
  lerpCounter = 0;
  lerpState = LerpState::Neutral;
  RestartPulse();
}

void LerpScale::FrameStep() {
  switch (lerpState) {
    case LerpState::Neutral: return;
    case LerpState::Delay:
      if (DelayIsOver()) StartRandomScaleLerp();
      return;
    case LerpState::Random: return PulseStep();
    case LerpState::Lerp:
      if (DelayIsOver()) PulseStep();
      return;
    case LerpState::CustomScale:
      if (!DelayIsOver()) return;
      Object()->SetLocalScale(Approach(Object()->LocalScale(), endScale));
      if (Object()->LocalScale() == endScale) EndLerp();
      return;
    case LerpState::ScaleToCurve:
      if (!DelayIsOver()) return;
      StepCurve();
      // The state stays, so the follower goes on closing in on the curve's last value, while the
      // flag in Complete keeps the action from running again.
      if (animationTime >= 1) Complete();
      return;
    case LerpState::LoopToCurve:
      if (!DelayIsOver()) return;
      StepCurve();
      // Only the curve time goes back. The follower keeps its offset, so a curve that ends at
      // another value than it began with is smoothed into the next round.
      if (animationTime >= 1) animationTime = 0;
      return;
  }
}

void LerpScale::Complete() {
  if (isComplete) return;
  // Set before the action runs, so an action that leads back here doesn't run twice.
  isComplete = true;
  onComplete.Run();
}

Vec3 LerpScale::Approach(const Vec3& from, const Vec3& to) const {
  Vec3 velocity{customSpeed, customSpeed, customSpeed};
  Vec3 next = SmoothDamp(from, to, velocity, customSpeed, Clock::DeltaTime());
  // Smoothing may come ever closer without arriving, and the callers stop on an exact match, so
  // within 0.001 the target itself is returned.
  return Distance(next, to) < 1e-3f ? to : next;
}

void LerpScale::PulseStep() {
  Pulse pulse = StepPulse();
  if (pulse == Pulse::Ended) return EndLerp();
  if (pulse == Pulse::Turned && lerpState == LerpState::Random)
    endScale = (startScale + Vec3(1, 1, 1) * scaleIncrease) * Random::Range(-RANDOM_SHARE, RANDOM_SHARE);
  Object()->SetLocalScale(Lerp(startScale, endScale, Blend()));
}

/// Adds to whatever size the object has, and takes back what it added before.
void LerpScale::StepCurve() {
  animationTime = Clamp01(animationTime + Clock::DeltaTime() * animationSpeed);
  float before = follower.Offset();
  // If the follower goes from 0.30 to 0.35, each axis grows by 0.05, and changes made to the size
  // elsewhere are kept.
  float change = follower.Follow(selectedCurve.At(animationTime) * amplitude, Clock::DeltaTime()) - before;
  Object()->SetLocalScale(Object()->LocalScale() + Vec3(1, 1, 1) * change);
}

REGISTER_COMPONENT(LerpScale)
