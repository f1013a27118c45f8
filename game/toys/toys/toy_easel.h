#pragma once
#include "game/toys/toy_base.h"

/// Where creatures paint.
class ToyEasel : public ToyBase {
 public:
  void PlacedIn(Room& room) override;

  BOOST_DESCRIBE_CLASS(ToyEasel, (ToyBase), (), (), ())
};
