/*
 * Turns a touch on the box into an event: OnTouch raises OnGiftBoxClick at once, and its listeners
 * decide what follows.
 */
#pragma once
#include "engine/scene/event.h"
#include "game/frame/input/touchable.h"

/// The wrapped box before the Christmas tree.
class ToyChristmasGiftbox : public Touchable {
 public:
  bool WaitsForPlayer() const override { return true; }
  void OnTouch(const PelTouchPtr&) override { OnGiftBoxClick.Raise(); }

  Event<> OnGiftBoxClick;

  BOOST_DESCRIBE_CLASS(ToyChristmasGiftbox, (Touchable), (), (), ())
};
