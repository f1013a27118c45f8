#pragma once
#include "game/toys/toy_base.h"

/// Where creatures paint.
class ToyEasel : public ToyBase {
 public:
  BOOST_DESCRIBE_CLASS(ToyEasel, (ToyBase), (), (), ())
};
