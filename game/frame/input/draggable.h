#pragma once
#include "game/frame/input/touchable.h"

/// What the player picks up and carries about: a grown creature.
class Draggable : public Touchable {
 public:
  /// Lets it go where it is. Whatever lies there may take it in, if wanted.
  virtual void OnDragEnd(bool checkIfShouldEquip) = 0;

  BOOST_DESCRIBE_CLASS(Draggable, (Touchable), (), (), ())
};
