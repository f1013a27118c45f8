#pragma once
#include "engine/scene/component.h"

/// Shows, at the first visit of the second room, how to call creatures over.
class TeleportTutorial : public Component {
 public:
  void TryStartTeleportingTutorial(float delay);           // seconds

  BOOST_DESCRIBE_CLASS(TeleportTutorial, (Component), (), (), ())
};
