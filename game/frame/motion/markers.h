#pragma once
#include "engine/ui/pointer.h"

// For scenes to use, though none does yet.

/// Takes the presses on its interface element, so that nothing behind it gets them.
class TriggerCameraMovement : public Component, public PointerPressHandler {
  BOOST_DESCRIBE_CLASS(TriggerCameraMovement, (Component), (), (), ())
};

/// These two mark objects for scenes that name them; they do nothing.
class AnimationGenerator : public Component {
  BOOST_DESCRIBE_CLASS(AnimationGenerator, (Component), (), (), ())
};
class UnparentOnAwake : public Component {
  BOOST_DESCRIBE_CLASS(UnparentOnAwake, (Component), (), (), ())
};
