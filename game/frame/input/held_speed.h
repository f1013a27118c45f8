#pragma once
#include <utility>
#include "engine/base/math.h"
#include "engine/scene/clock.h"

/// How fast a thing goes that follows a finger, to let it fly on as fast. Its body can't tell: with every physics step of a frame
/// it comes closer to where the finger was, and slows down, the more so the longer the frame lasts.
class HeldSpeed {
 public:
  void Begin(const Vec3& position) {
    last = position;
    speed = {};
  }
  /// Once a frame.
  void Step(const Vec3& position) {
    const Vec3 way = position - std::exchange(last, position);
    if (Clock::DeltaTime() > 0) speed = Vec3(way.x, way.y) / Clock::DeltaTime();
  }
  const Vec3& Get() const { return speed; }        // units a second

 private:
  Vec3 last, speed;
};
