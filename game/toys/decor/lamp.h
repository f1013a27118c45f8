#pragma once
#include <vector>
#include "game/frame/input/touchable.h"

/// A tap switches it off, and the room around it gets dark; another one switches it on again.
class Lamp : public Component {
 public:
  void Toggle();

  void Enabled() override;
  void Disabled() override;

  Ref<SceneObject> darkOverlay;                // shown while it is off
  std::vector<Ref<SceneObject>> glow;          // shown while it is on: at least one
  Ref<TouchableEvent> touchableEvent;

  BOOST_DESCRIBE_CLASS(Lamp, (Component), (darkOverlay, glow, touchableEvent), (), ())
};
