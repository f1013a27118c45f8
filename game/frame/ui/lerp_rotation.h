#pragma once
#include "game/frame/ui/lerp_scale.h"

/// Turns an object from one angle to another by a curve, like the barrel of a cannon that swings back. Pulses and loops are
/// those of the size.
class LerpRotation : public LerpScale {
 public:
  void StartLerp() override { lerpState = LerpState::ScaleToCurve; }
  void StartCustomlerp(const Vec3& start, const Vec3& end, float delay);       // degrees; seconds
  void EndLerp() override;

  void Enabled() override;
  void FrameStep() override;

  Vec3 customStartRot, customEndRot;           // degrees, when it begins with CustomScale

  BOOST_DESCRIBE_CLASS(LerpRotation, (LerpScale), (customStartRot, customEndRot), (), ())

 private:
  void Turn(const Vec3& angles);

  Vec3 startRot, endRot, angles;
};
