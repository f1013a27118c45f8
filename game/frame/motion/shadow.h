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
