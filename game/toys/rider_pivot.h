#pragma once

class AnimalBehaviour;

/// Lets a rider tumble about its middle instead of its feet: raised, it is HEIGHT above its seat, and its picture hangs
/// that much below it.
struct RiderPivot {
  static constexpr float HEIGHT = 0.6f;        // units

  static void Raise(AnimalBehaviour& rider);
  /// However it is turned just now. Does nothing to one that stands on its feet already.
  static void Lower(AnimalBehaviour& rider);
};
