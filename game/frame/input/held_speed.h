#pragma once
#include <utility>
#include "engine/base/math.h"
#include "engine/scene/clock.h"

/// How fast a thing goes that follows a finger, and flies on when it is let go. Its body can't tell: with every physics step
/// of a frame it comes closer to where the finger was, and slows down, the more so the longer the frame lasts.
class HeldSpeed {
 public:
  /// For its body, in each physics step: the farther the finger is, the faster.
  static Vec3 Towards(const Vec3& way) { return Vec3(way.x, way.y) * FOLLOW_SPEED; }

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
  static constexpr float FOLLOW_SPEED = 20;        // units a second for each unit that the finger is away

  Vec3 last, speed;
};
