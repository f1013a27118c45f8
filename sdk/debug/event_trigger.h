#pragma once
#include "engine/scene/action.h"

// For scenes to use, though none does yet.

/// Makes authored calls when it is switched on and off.
class EventTrigger : public Component {
 public:
  void Enabled() override { EnabledEvent.Run(); }
  void Disabled() override { DisabledEvent.Run(); }

  Action EnabledEvent, DisabledEvent;

  BOOST_DESCRIBE_CLASS(EventTrigger, (Component), (EnabledEvent, DisabledEvent), (), ())
};
