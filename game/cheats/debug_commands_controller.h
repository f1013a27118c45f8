#pragma once
#include "engine/scene/component.h"

/// Gives the developers' console the game's own commands: coins, won levels, clothes for everybody.
class DebugCommandsController : public Component {
 public:
  void FirstFrame() override;

  bool requireConsoleUnlock = true;              // false: they work in the field that asks for the unlock text, too

  BOOST_DESCRIBE_CLASS(DebugCommandsController, (Component), (requireConsoleUnlock), (), ())
};
