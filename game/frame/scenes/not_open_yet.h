#pragma once
#include "engine/scene/component.h"

/// Stands in for a mini-game that isn't built yet: a friendly sign, and the way back to the room.
class NotOpenYet : public Component {
 public:
  void GoBack();
  void FirstFrame() override;

  BOOST_DESCRIBE_CLASS(NotOpenYet, (Component), (GoBack), (), ())
};
