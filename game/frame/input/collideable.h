#pragma once
#include "engine/scene/component.h"

class Touchable;

/// On an object with a 2D collider, or on an interface element: says who answers for a finger there.
class Collideable : public Component {
 public:
  Ref<Touchable> touchable;

  BOOST_DESCRIBE_CLASS(Collideable, (Component), (touchable), (), ())
};
