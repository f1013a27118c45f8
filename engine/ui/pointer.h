#pragma once
#include "engine/base/math.h"
#include "engine/scene/entity.h"
#include "engine/scene/scene_object.h"

class Raycaster;

/// What a finger meets, front-most first.
struct PointerHit {
  Ref<SceneObject> object;
  Ref<Raycaster> raycaster;
  Vec3 world;                        // the point on it
};

/// What a finger does, told to the handlers below.
struct PointerEvent {
  int finger = 0;
  Vec2 position, delta;              // pixels
  Vec2 pressPosition;                // where it went down
  Vec2 scroll;                       // turns of the wheel
  PointerHit hit;                    // under the finger now
  Ref<SceneObject> pressed;          // what it went down on
  Ref<SceneObject> dragged;          // what handles its drag
  bool isDragging = false;           // it has moved further than the threshold
  bool HasSlippedFar() const;        // no tap strays further
};

/// Components of interface elements, and of world objects with 2D colliders, derive from the handlers that they want:
///
///     class MergeEgg : public Component, public PointerClickHandler { void OnPointerClick(const PointerEvent&) override; };
///
/// An event goes to the front-most object under the finger, or to the nearest of its parents that handles it.
/// World objects need a WorldRaycaster on the camera.
class PointerHoverHandler {          // all parents hear of it too, as a finger on a child is also on them
 public:
  virtual ~PointerHoverHandler() = default;
  virtual void OnPointerEnter(const PointerEvent&) {}
  virtual void OnPointerExit(const PointerEvent&) {}
};
class PointerPressHandler {
 public:
  virtual ~PointerPressHandler() = default;
  virtual void OnPointerDown(const PointerEvent&) {}
  virtual void OnPointerUp(const PointerEvent&) {}       // wherever the finger is by then; also when a parent takes over the drag
};
class PointerClickHandler {          // down on it and up there or just beside, with no drag between; quick taps mean what the first one did
 public:
  virtual ~PointerClickHandler() = default;
  virtual void OnPointerClick(const PointerEvent&) = 0;
  virtual bool TakesClick(const PointerEvent&) const { return true; }      // else a parent may
};
class PointerDragHandler {
 public:
  virtual ~PointerDragHandler() = default;
  virtual void OnDragPossible(const PointerEvent&) {}    // a finger went down that may drag this
  virtual bool TakesDrag(const PointerEvent&) const { return true; }       // else it only slips, and may still click
  virtual bool RunsFast() const { return false; }        // nobody can aim at what is on it: who stops it doesn't click
  virtual void OnDragBegin(const PointerEvent&) {}
  virtual void OnDrag(const PointerEvent&) {}            // in every frame in which it moves
  virtual void OnDragEnd(const PointerEvent&) {}
};
class PointerDropHandler {
 public:
  virtual ~PointerDropHandler() = default;
  virtual void OnDrop(const PointerEvent&) = 0;          // `event.dragged` was let go over it
};
class PointerScrollHandler {
 public:
  virtual ~PointerScrollHandler() = default;
  virtual void OnScroll(const PointerEvent&) = 0;
};

/// Turns the frame's touches into events.
class Pointers {
 public:
  /// Pixels that a finger may move before it drags: round(8 × dpi / 100).
  static int DragThreshold();
  /// What a finger is on, drags or has pressed now; null when it isn't down.
  static const PointerEvent* Find(int finger = 0);
  /// A thing has left the player's hand by itself: fingers that still rest there hold it no more.
  static void EndDrags(const SceneObject* dragged);
  /// A finger lands there soon after a tap on a button that has gone with it: it still means that, and nothing behind it. Ask once for
  /// each, as it counts as another tap of the series. For those who read the touches themselves.
  static bool GoesOnTapping(Vec2 at);

  static void Step();                // in the frame's input phase
  static void Reset();
};
