#pragma once
#include "game/frame/input/unlockable_item.h"

class ToyEaselSeat;

/// A canvas, and a stool before it.
class ToyEasel : public UnlockableItem {
 public:
  void Init() override;
  void PlacedIn(Room& room) override;

  Ref<ToyEaselSeat> seat;

  BOOST_DESCRIBE_CLASS(ToyEasel, (UnlockableItem), (seat), (), ())
};
