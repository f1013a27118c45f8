#pragma once
#include "game/frame/input/touchable.h"

class BasketballCannon;

/// What hangs in it can't be picked: a tap only rattles the ring, and the finger at the cannon shows how it is won.
class BasketballHoop : public Touchable {
 public:
  void Rattle();

  void OnTouch(const PelTouchPtr& touch) override;

  Ref<SceneObject> ring;
  Ref<BasketballCannon> cannon;

  BOOST_DESCRIBE_CLASS(BasketballHoop, (Touchable), (ring, cannon), (), ())
};
