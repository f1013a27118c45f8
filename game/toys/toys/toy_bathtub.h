#pragma once
#include "engine/render/drawable.h"
#include "game/toys/toy_base.h"

/// Washes a creature, and steams up the window.
class ToyBathtub : public ToyBase {
 public:
  void PlacedIn(Room& room) override;

  BOOST_DESCRIBE_CLASS(ToyBathtub, (ToyBase), (), (), ())

 protected:
  Ref<SpriteRenderer> windowFog;
};
