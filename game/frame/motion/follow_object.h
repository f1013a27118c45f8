#pragma once
#include "engine/scene/action.h"
#include "engine/scene/scene_object.h"

/// Stays where another object is. Creatures and toys pin each other so.
class FollowObject : public Component {
 public:
  void LateStep() override;

  Ref<SceneObject> ObjectToFollow;             // none: it stays where it is

  BOOST_DESCRIBE_CLASS(FollowObject, (Component), (ObjectToFollow), (), ())
};

/// Never turns, whatever its parents do.
class LockEulerAngles : public Component {
 public:
  void FrameStep() override { Object()->SetRotation({}); }

  BOOST_DESCRIBE_CLASS(LockEulerAngles, (Component), (), (), ())
};

/// Repeats a share of the target's movements.
class MirrorTargetMovement : public Component {
 public:
  void FirstFrame() override;
  void LateStep() override;

  Ref<SceneObject> target;
  float weight = 1;

  BOOST_DESCRIBE_CLASS(MirrorTargetMovement, (Component), (target, weight), (), ())

 private:
  Vec3 lastTargetPosition;
};

BOOST_DEFINE_ENUM_CLASS(GoToType, SMOOTH_DAMP, LERP)

/// Glides to its target and then acts.
class GoToTarget : public Component {
 public:
  /// Switched off until `Enable`.
  void Init(SceneObject* newTarget, float newDelay = 0, bool newTargetToScreenSpace = false);
  void SetTarget(SceneObject* newTarget) { target = newTarget; }
  void Enable() { SetEnabled(true); }
  void Disable() { SetEnabled(false); }
  void Clear();
  void DestroyGO() { Object()->Destroy(); }

  void LateStep() override;

  GoToType goToType = GoToType::SMOOTH_DAMP;
  Ref<SceneObject> target;
  float smoothTime = 0.3f;                     // seconds; for LERP the share of the way in each frame
  float delay = 0;                             // seconds
  float distanceThreshold = 0.01f;             // squared
  bool snapToPosOnComplete = true;
  bool targetToScreenSpace = false;            // the target is in the world, this on an overlay canvas
  Action action;                               // on arrival

  BOOST_DESCRIBE_CLASS(GoToTarget, (Component),
                       (goToType, target, smoothTime, delay, distanceThreshold, snapToPosOnComplete, targetToScreenSpace, action,
                        Enable, Disable, Clear, DestroyGO), (), ())

 private:
  bool completed = false;
  Vec3 velocity;
};
