#pragma once
#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"

/// Lies on the court below a creature, and spreads as that one rises.
class BasketballAnimalShadow : public Component {
 public:
  void Created() override { initialScale = Object()->LocalScale(); }
  void LateStep() override;

  Ref<SceneObject> transformToFollow;

  BOOST_DESCRIBE_CLASS(BasketballAnimalShadow, (Component), (transformToFollow), (), ())

 private:
  Vec3 initialScale;
};
