#pragma once
#include "game/toys/items/unlockable_item.h"

class ChristmasPartyController;
class PopupsManager;

/// The event's tree with its calendar.
class ToyChristmasTree : public UnlockableItem {
 public:
  void SetReferences(PopupsManager* /*popups*/, ChristmasPartyController* /*party*/) {}
  void OnTouch(const PelTouchPtr&) override {}

  BOOST_DESCRIBE_CLASS(ToyChristmasTree, (UnlockableItem), (), (), ())
};
