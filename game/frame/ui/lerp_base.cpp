/*
 * Finds spring curves by type and advances the pulse and delay timers that the derived animations
 * share.
 */
#include "game/frame/ui/lerp_base.h"
#include "engine/base/find.h"
#include "engine/data/table.h"
#include "engine/scene/clock.h"

namespace {
struct CurveTable {
  std::map<AnimationCurves, Curve> curves;
};
BOOST_DESCRIBE_STRUCT(CurveTable, (), (curves))
}  // namespace

Curve AnimationCurvesHolder::GetCurveByType(AnimationCurves type) {
  return FindOr(TableAsset<CurveTable>("AnimationCurves")->curves, type);
}

BaseLerp::Pulse BaseLerp::StepPulse() {
  lerpTimer += Clock::DeltaTime() * lerpSpeed;
  // A restarted pulse with the defaults runs from -0.01 to 2, which at speed 5 takes about 0.4
  // seconds.
  if (lerpTimer <= PING_PONG * lerpDuration) return Pulse::Goes;
  RestartPulse();
  ++lerpCounter;
  return HasPulsedEnough() ? Pulse::Ended : Pulse::Turned;
}

bool BaseLerp::DelayIsOver() {
  delayTimer += Clock::DeltaTime();
  return delayTimer >= delayTime;
}
