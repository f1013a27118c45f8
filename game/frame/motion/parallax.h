#pragma once
#include "engine/scene/component.h"

/// Follows its target's height by a share, upwards only.
class VerticalParallax : public Component {
 public:
  void Created() override;
  void LateStep() override;

  Ref<SceneObject> target;
  float rate = 0.5f;
  float offsetY = 0;

  BOOST_DESCRIBE_CLASS(VerticalParallax, (Component), (target, rate, offsetY), (), ())

 private:
  float startY = 0;
};

/// Follows its target sideways by a share.
class HorizontalParallax : public Component {
 public:
  void Created() override;
  void LateStep() override;

  Ref<SceneObject> target;
  float rate = 0.5f;

  BOOST_DESCRIBE_CLASS(HorizontalParallax, (Component), (target, rate), (), ())

 private:
  float startX = 0;
};
