#pragma once
#include "engine/scene/action.h"
#include "game/frame/ui/lerp_base.h"

/// Lets an object pulse, grow to a size, or spring by a curve.
class LerpScale : public BaseLerp {
 public:
  void StartLerp() override;
  void StartLerp(float delay);                 // hidden until then
  void StartRandomScaleLerp();
  void StartCustomLerp(LerpState state = LerpState::Lerp, float speed = 5, int count = 2, float increase = 0.05f, float delay = 0);
  void StartCustomlerp(const Vec3& start, const Vec3& end, float delay);
  void EndLerp() override;                     // the size stays where it is

  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void FrameStep() override;

  float scaleIncrease = 0.05f;                 // by which it grows in a pulse
  Vec3 customStartScale, customEndScale{1, 1, 1};          // when it begins with CustomScale
  float customSpeed = 0.2f;                    // seconds to get there
  AnimationCurves curve = AnimationCurves::Spring;
  float animationSpeed = 2;                    // curves a second
  float amplitude = 1;
  Action onComplete;                           // a curve has ended, once

  BOOST_DESCRIBE_CLASS(LerpScale, (BaseLerp),
                       (scaleIncrease, customStartScale, customEndScale, customSpeed, curve, animationSpeed, amplitude, onComplete), (), ())

 protected:
  void PrepareCurve();
  void Complete();
  Vec3 Approach(const Vec3& from, const Vec3& to) const;   // one step of CustomScale

  bool isComplete = false;
  Curve selectedCurve;
  float animationTime = 0;                     // 0..1

 private:
  void PulseStep();
  void StepCurve();
  void SetEnd() { endScale = startScale + Vec3(1, 1, 1) * scaleIncrease; }

  Vec3 startScale{1, 1, 1}, endScale{1, 1, 1};
  CurveFollower follower;
};
