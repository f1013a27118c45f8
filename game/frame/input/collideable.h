#pragma once
#include "engine/scene/component.h"

class Touchable;

/// On an object with a 2D collider, or on an interface element: says who answers for a finger there. By default the nearest
/// touchable, on the object itself or above it.
class Collideable : public Component {
 public:
  void Created() override;

  Ref<Touchable> touchable;

  BOOST_DESCRIBE_CLASS(Collideable, (Component), (touchable), (), ())
};
