#pragma once
#include "engine/scene/component.h"

/// Keeps touches from the room while it says so. Listed in the room's InputManager.
class InputBlocker : public Component {
 public:
  virtual bool IsBlocking() const = 0;

  BOOST_DESCRIBE_CLASS(InputBlocker, (Component), (), (), ())
};
