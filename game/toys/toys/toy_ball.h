#pragma once
#include "game/toys/toy_base.h"

/// A ball that creatures run after, for a while after it was touched.
class ToyBall : public ToyBase {
 public:
  void PlacedIn(Room& room) override;

  BOOST_DESCRIBE_CLASS(ToyBall, (ToyBase), (), (), ())
};
