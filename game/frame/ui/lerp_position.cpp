#include "game/frame/ui/lerp_position.h"
#include "engine/base/random.h"

void LerpPositionBase::StartLerp() {
  lerpState = LerpState::Lerp;
  RestartPulse();
}

void LerpPositionBase::StartRandomLerp() {
  randomEndPos = RandomEnd();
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
  return {Random::Range(-half.x, half.x), Random::Range(-half.y, half.y), 0};
}

void LerpPositionBase::FrameStep() {
  if (lerpState == LerpState::Delay && DelayIsOver() && nextLerpState == LerpState::Random) return StartRandomLerp();
  if (lerpState != LerpState::Lerp && lerpState != LerpState::Random) return;
  Pulse pulse = StepPulse();
  if (lerpState == LerpState::Lerp) {
    if (pulse == Pulse::Ended) EndLerp();
    else Place(Lerp(startPos, endPos, Blend()));
    return;
  }
  if (pulse == Pulse::Ended) return;
  if (pulse == Pulse::Turned) randomEndPos = RandomEnd();
  Place(Lerp(startPos, randomEndPos, Blend()));
}

void LerpWorldPosition::Created() { startPos = Object()->LocalPosition(); }

void LerpWorldPosition::EndLerp() {
  LerpPositionBase::EndLerp();
  Place(startPos);
  RestartPulse();
  lerpCounter = 0;
}

void LerpWorldPosition::Place(const Vec3& position) { Object()->SetLocalPosition(position); }
