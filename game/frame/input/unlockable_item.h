#pragma once
#include "game/frame/input/touchable.h"

class Collideable;
class HoverFeedback;
class Room;

/// Base of the things that a room is furnished with.
class UnlockableItem : public Touchable {
 public:
  void Created() override;                     // finds the two below. Base first
  void Paused(bool) override { ForgetTouch(); }
  void Focused(bool) override { ForgetTouch(); }
  /// The room has loaded the item: ties it to what stands there already. The base does nothing.
  virtual void PlacedIn(Room& /*room*/) {}
  /// Just after it: how the item begins. `ToyBase` has something to do here.
  virtual void Init() {}

  HoverFeedback* Hover() const { return hoverFeedback.Get(); }
  SceneObject* ItemTransform() const { return Object(); }
  /// The touch was lifted elsewhere than over the item's own collider, or too far from where it landed.
  virtual bool HasSwipedOnItem() const;

  // By default the only one below the item, and the one beside that.
  Ref<HoverFeedback> hoverFeedback;            // its object carries the item's 2D collider
  Ref<Collideable> collideable;                // an item without one is never tapped

  BOOST_DESCRIBE_CLASS(UnlockableItem, (Touchable), (hoverFeedback, collideable), (), ())

 protected:
  /// Calls `OnTouchEnd` in the frame in which a tap ends, and forgets a touch that became a swipe. Every frame.
  void CheckForTouchEnd();
};
