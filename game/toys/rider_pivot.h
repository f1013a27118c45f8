#pragma once
#include "engine/base/math.h"

class AnimalBehaviour;

/// Lets a rider tumble about its middle instead of its feet: raised, it is HEIGHT above its seat, and its picture hangs
/// that much below it.
struct RiderPivot {
  static constexpr float HEIGHT = 0.6f;        // units

  static void Raise(AnimalBehaviour& rider, const Vec3& up = {0, 1, 0});
  /// Does nothing to one that stands on its feet already.
  static void Lower(AnimalBehaviour& rider, const Vec3& up = {0, 1, 0});
};
