#pragma once
#include <memory>
#include "engine/device/touch.h"
#include "engine/render/camera.h"

enum class TouchGesture { None, Swipe };

/// One finger from landing to lifting. Whoever it is handed to keeps it and reads it in its own frame step;
/// the router keeps it current.
class PelTouch {
 public:
  PelTouch(const Touch& touch, Camera* camera);
  PelTouch(Vec2 screenPosition, Camera* camera);

  /// Works out the world point, and once per touch whether it is a swipe.
  void UpdatePos();
  bool HasEnded() const { return touch.HasEnded(); }
  void Cancel();                         // it lifted while nobody routed touches

  Touch touch;                           // as of this frame
  Ref<Camera> camSpace;                  // turns pixels into world points
  Vec3 pos;                              // in the world, depth 0
  Vec3 screenPos;                        // pixels from the bottom left
  Vec3 startPos;                         // in the world, where it landed
  bool active = true;                    // until the router has seen it end
  TouchGesture gesture = TouchGesture::None;
  double startTime = 0;                  // game time
  float swipeDistanceThreshold = 0.2f;   // units
  bool swipeTested = false;
  Vec3 prevPos, currentPos;              // pixels, at the end of the last update and now
  Vec2 swipeDirection;                   // from now back to before, length 1
  float swipeDistance = 0;               // units

 private:
  bool started = false;                  // startPos holds
};

/// Shared by the router and every receiver.
using PelTouchPtr = std::shared_ptr<PelTouch>;
