#pragma once
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/skeleton/skeleton_renderer.h"

/// Saves work on an object of a room while it is far outside the camera's view, to the left or to the right.
class SceneObjectOptimiserBase : public Component {
 public:
  /// Half of the view's width beyond its edges still counts as in view.
  static constexpr float VISIBILITY_MULTIPLIER = 0.5f;

  void FirstFrame() override { Reinitialize(); }
  void FrameStep() override;
  /// After another camera became the main one.
  void Reinitialize() { camera = Camera::Main(); }

  BOOST_DESCRIBE_CLASS(SceneObjectOptimiserBase, (Component), (), (), ())

 protected:
  bool inCameraView = true;

 private:
  Ref<Camera> camera;
};

/// Lets the object's skeleton stand still out of view, and go on where it was once it returns.
class SpineObjectOptimiser : public SceneObjectOptimiserBase {
 public:
  void FirstFrame() override;
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(SpineObjectOptimiser, (SceneObjectOptimiserBase), (skeleton), (), ())

 private:
  Ref<SkeletonRenderer> skeleton;              // by default the object's own
};

/// Sends out particles only in view.
class ParticleSystemOptimiser : public SceneObjectOptimiserBase {
 public:
  void FrameStep() override;

  BOOST_DESCRIBE_CLASS(ParticleSystemOptimiser, (SceneObjectOptimiserBase), (), (), (particles))

 private:
  Ref<ParticleSystem> particles;
};
