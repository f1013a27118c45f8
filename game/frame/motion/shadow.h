#pragma once
#include "engine/scene/component.h"

/// Lies on the floor below its target.
class Shadow : public Component {
 public:
  void FrameStep() override;

  Ref<SceneObject> target;
  float offset = 0;                            // units above the floor

  BOOST_DESCRIBE_CLASS(Shadow, (Component), (target, offset), (), ())
};

/// Lies where its target stands on something above the floor: a leaf, a cloud. It fades as the target leaves it.
class StandingShadow : public Component {
 public:
  void LateStep() override;

  Ref<SceneObject> target;

  BOOST_DESCRIBE_CLASS(StandingShadow, (Component), (target), (), ())
};

/// Stands on the floor from the start, at the height that its depth gives.
class PutObjectOnGround : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(PutObjectOnGround, (Component), (), (), ())
};
