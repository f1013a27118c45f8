#pragma once
#include "game/frame/input/unlockable_item.h"

/// The event's tree with its calendar.
class ToyChristmasTree : public UnlockableItem {
 public:
  void PlacedIn(Room& room) override;
  void OnTouch(const PelTouchPtr&) override {}

  BOOST_DESCRIBE_CLASS(ToyChristmasTree, (UnlockableItem), (), (), ())
};
