#pragma once
#include "game/frame/input/pel_touch.h"

class ScaleByZ;

/// Lets an item swell a little while a creature is held over it or a finger rests on it: here it can go in. Stands on the
/// object with the item's 2D collider.
class HoverFeedback : public Component {
 public:
  void Created() override;
  void FrameStep() override;

  Ref<ScaleByZ> scaleByZ;                      // through which it swells
  float scaleStrength = 0.1f;                  // share of its size

  bool CanHover = true;                        // off while the item is busy
  bool Hovering = false;
  bool hoveringTouch = false;                  // by `hoverTouch`, and ends with it
  PelTouchPtr hoverTouch;

  BOOST_DESCRIBE_CLASS(HoverFeedback, (Component), (scaleByZ, scaleStrength), (), ())

 private:
  float animationTime = 0;                     // 0..1
  float smoothScale = 0, scaleVelocity = 0;
  float startZScale = 1;
};
