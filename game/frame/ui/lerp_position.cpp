/*
 * Moves an object between a start and an end by the shared pulse, or towards a freshly drawn point
 * in each random pulse. The base works out the position, and the derived classes supply the bounds
 * and put the object there.
 */
#include "game/frame/ui/lerp_position.h"
#include "engine/base/random.h"
#include "engine/scene/authored.h"

void LerpPositionBase::StartLerp() {
  lerpState = LerpState::Lerp;
  RestartPulse();
}

void LerpPositionBase::StartRandomLerp() {
  randomEndPos = RandomEnd();
  lerpCounter = 0;
  lerpState = LerpState::Random;
  RestartPulse();
}

void LerpPositionBase::StartWithDelay(float delay, LerpState nextState) {
  delayTime = delay;
  delayTimer = 0;
  nextLerpState = nextState;
  lerpState = LerpState::Delay;
}

Vec3 LerpPositionBase::RandomEnd() const {
  Vec2 half = Bounds() / 2;
  // Bounds of 200 by 100 give x from -100 to 100 and y from -50 to 50.
  return {Random::Range(-half.x, half.x), Random::Range(-half.y, half.y), 0};
}

void LerpPositionBase::FrameStep() {
  if (lerpState == LerpState::Delay && DelayIsOver() && nextLerpState == LerpState::Random) return StartRandomLerp();
  if (lerpState == LerpState::Lerp) {
    if (StepPulse() == Pulse::Ended) EndLerp();
    else Place(Lerp(startPos, endPos, Blend()));
  } else if (lerpState == LerpState::Random && !HasPulsedEnough()) {
    if (StepPulse() == Pulse::Turned) randomEndPos = RandomEnd();
    // After the last pulse the state stays Random, but the full count stops further steps until
    // StartRandomLerp clears it.
    if (!HasPulsedEnough()) Place(Lerp(startPos, randomEndPos, Blend()));
  }
}

void LerpWorldPosition::Created() { startPos = Object()->LocalPosition(); }

void LerpWorldPosition::EndLerp() {
  LerpPositionBase::EndLerp();
  Place(startPos);
  RestartPulse();
  lerpCounter = 0;
}

void LerpWorldPosition::Place(const Vec3& position) { Object()->SetLocalPosition(position); }

REGISTER_COMPONENT(LerpPosition, LerpWorldPosition)
