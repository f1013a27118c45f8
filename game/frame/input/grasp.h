#pragma once
#include "engine/device/touch.h"
#include "engine/ui/pointer.h"

/// Small hands grasp a thing with two fingers, of which one lifts earlier. It follows the first of them, and only the last one lets
/// it go.
class Grasp {
 public:
  /// For the beginning and the end of a drag: another finger drags the same thing.
  static bool IsHeld(const PointerEvent& event) { return Other(event); }
  /// For each of its moves: that one leads.
  static bool IsLed(const PointerEvent& event) {
    const PointerEvent* other = Other(event);
    return other && other->finger < event.finger;
  }

 private:
  static const PointerEvent* Other(const PointerEvent& event) {
    for (const Touch& touch : Touches::All()) {
      const PointerEvent* other = Pointers::Find(touch.finger);
      if (other && other->finger != event.finger && other->isDragging && other->dragged == event.dragged) return other;
    }
    return nullptr;
  }
};
