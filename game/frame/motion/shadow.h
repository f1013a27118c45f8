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

/// Stands on the floor from the start, at the height that its depth gives.
class PutObjectOnGround : public Component {
 public:
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(PutObjectOnGround, (Component), (), (), ())
};
