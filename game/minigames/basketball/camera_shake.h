#pragma once
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// Shakes an object while `shakeDuration` lasts.
class CameraShake : public Component {
 public:
  void Enabled() override { originalPos = camTransform->LocalPosition(); }
  void FrameStep() override;

  Ref<SceneObject> camTransform;
  float shakeDuration = 0;                     // seconds left
  float shakeAmount = 0.7f;                    // units at most
  float decreaseFactor = 1;

  BOOST_DESCRIBE_CLASS(CameraShake, (Component), (camTransform, shakeAmount, decreaseFactor), (), ())

 private:
  Vec3 originalPos;
};
