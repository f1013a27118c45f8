#pragma once
#include "game/toys/toy_base.h"

/// A ball that creatures run after.
class ToyBall : public ToyBase {
 public:
  float interestTimer = 0;                     // seconds for which they chase it; set by a touch

  BOOST_DESCRIBE_CLASS(ToyBall, (ToyBase), (), (), ())
};
