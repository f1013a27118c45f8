#pragma once
#include <vector>
#include "engine/scene/component.h"

// For scenes to use, though none does yet.

/// Lets the parts of a picture pulse and flash, each after a while of its own.
class AnimatedImage : public Component {
 public:
  void FirstFrame() override;

  std::vector<Ref<SceneObject>> objList;
  float minDelay = 0, maxDelay = 1;            // seconds

  BOOST_DESCRIBE_CLASS(AnimatedImage, (Component), (objList, minDelay, maxDelay), (), ())
};
