#pragma once
#include "engine/render/drawable.h"
#include "game/toys/toy_base.h"

/// Washes a creature, and steams up the window.
class ToyBathtub : public ToyBase {
 public:
  Ref<SpriteRenderer> windowFog;               // set by the room

  BOOST_DESCRIBE_CLASS(ToyBathtub, (ToyBase), (), (), ())
};
