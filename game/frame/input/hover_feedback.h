#pragma once
#include "game/frame/input/pel_touch.h"

class ScaleByZ;

/// Lets an item swell a little while a creature is held over it or a finger rests on it: here it can go in. Stands on the
/// object with the item's 2D collider.
class HoverFeedback : public Component {
 public:
  /// Swells until that finger lifts.
  void HoverUnder(const PelTouchPtr& touch);

  void Created() override;
  void FrameStep() override;

  Ref<ScaleByZ> scaleByZ;                      // through which it swells; by default its object's own
  float scaleStrength = 0.1f;                  // share of its size

  bool CanHover = true;                        // off while the item is busy
  bool Hovering = false;

  BOOST_DESCRIBE_CLASS(HoverFeedback, (Component), (scaleByZ, scaleStrength), (), ())

 private:
  PelTouchPtr hoverTouch;                      // it swells for this one, or none
  float animationTime = 0;                     // 0..1
  float smoothScale = 0, scaleVelocity = 0;
  float startZScale = 1;
};
