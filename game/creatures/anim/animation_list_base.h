#pragma once
#include "game/frame/motion/spine_animations_controller.h"

/// Base of the lists that name the animations of one kind of skeleton. `Init` makes the controller, keeps it in `actions`
/// and answers it; the list's owner calls it once.
class AnimationListBase : public Component {
 public:
  virtual SpineControllerPtr Init() { return nullptr; }

  SpineControllerPtr actions;

  BOOST_DESCRIBE_CLASS(AnimationListBase, (Component), (), (), ())
};
