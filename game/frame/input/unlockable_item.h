#pragma once
#include "game/frame/input/touchable.h"

class Collideable;
class HoverFeedback;
class Room;

/// Base of the things that a room is furnished with.
class UnlockableItem : public Touchable {
 public:
  /// When the room has loaded the item.
  virtual void Init() {}
  /// Just before: ties it to what stands in the room already.
  virtual void PlacedIn(Room& /*room*/) {}
  void Created() override;

  HoverFeedback* Hover() const { return hoverFeedback.Get(); }
  SceneObject* ItemTransform() const { return Object(); }
  /// The touch was lifted elsewhere than over the item's own collider, or too far from where it landed.
  bool HasSwipedOnItem() const;

  static constexpr float SWIPE_DELTA = 30;     // pixels, in x and in y

  // By default the only one below the item, and the one beside that.
  Ref<HoverFeedback> hoverFeedback;            // its object carries the item's 2D collider
  Ref<Collideable> collideable;                // an item without one is never tapped

  BOOST_DESCRIBE_CLASS(UnlockableItem, (Touchable), (hoverFeedback, collideable), (), ())

 protected:
  /// Calls `OnTouchEnd` in the frame in which a tap ends, and forgets a touch that became a swipe. Every frame.
  void CheckForTouchEnd();
};
