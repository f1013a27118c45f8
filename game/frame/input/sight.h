#pragma once
#include "engine/scene/routine.h"

/// Something new that the room shows by itself, such as a lock that opens. It has the view as long as this lives; the next one waits:
///
///     co_await Sight::Turn();
///     const Sight door;
///     co_await Sight::GoTo(roomDoor->Position().x, CAMERA_TIME);
class Sight {
 public:
  Sight() { ++shown; }
  ~Sight() { --shown; }
  Sight(const Sight&) = delete;

  /// Waits while something else has the view, a popup or the cover hides it, or the player is busy, and a moment longer.
  static Routine Turn();
  /// Moves the camera as `CameraMovement` does, and waits until it is there and no popup hides it.
  static Routine GoTo(float x, float time, bool clamp = true);

 private:
  static bool IsTaken();

  static inline int shown = 0;
};
