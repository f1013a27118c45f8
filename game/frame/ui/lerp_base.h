#pragma once
#include "engine/render/gradient.h"
#include "engine/scene/component.h"

BOOST_DEFINE_ENUM_CLASS(LerpState, Neutral, Lerp, Delay, Random, CustomScale, ScaleToCurve, LoopToCurve)

BOOST_DEFINE_ENUM_CLASS(AnimationCurves, Spring, BoomBox, CustomSpring)

/// The courses that buttons and pictures spring by, from "AnimationCurves".
class AnimationCurvesHolder {
 public:
  static Curve GetCurveByType(AnimationCurves type);
};

/// Follows a curve closely but never jumps: what the curve-driven animations add to a size.
class CurveFollower {
 public:
  void Reset() { *this = {}; }
  float Follow(float target, float deltaTime) { return offset = SmoothDamp(offset, target, velocity, 0.02f, deltaTime); }
  float Offset() const { return offset; }

 private:
  float offset = 0, velocity = 0;
};

/// Base of the components that move one property of their object there and back, so many times, after a delay.
/// `lerpState` is authored, and what they do from the start on.
class BaseLerp : public Component {
 public:
  virtual void StartLerp() = 0;                // from its start, also while it moves
  virtual void EndLerp() = 0;                  // it has moved so many times, or somebody stops it

  static constexpr float PING_PONG = 2;        // there and back, in lengths

  LerpState lerpState = LerpState::Neutral;
  int lerpCount = 1;                           // times; 0: endless
  float lerpSpeed = 5;                         // ways a second
  float lerpDuration = 1;                      // it turns after this many ways there and back
  float defaultTimer = -0.01f;                 // where each time begins
  float delayTime = 0;                         // seconds

  BOOST_DESCRIBE_CLASS(BaseLerp, (Component), (lerpState, lerpCount, lerpSpeed, lerpDuration, defaultTimer, delayTime), (), ())

 protected:
  enum class Pulse { Goes, Turned, Ended };
  Pulse StepPulse();
  bool HasPulsedEnough() const { return lerpCount != 0 && lerpCounter >= lerpCount; }
  float Blend() const { return Clamp01(PingPong(lerpTimer, 1)); }      // 0 at the start, 1 at the end
  bool DelayIsOver();
  void RestartPulse() { lerpTimer = defaultTimer; }

  float lerpTimer = 0, delayTimer = 0;
  int lerpCounter = 0;
};
