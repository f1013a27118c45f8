#pragma once
#include <cmath>
#include <optional>
#include "engine/base/math.h"
#include "engine/scene/clock.h"

/// How fast a finger swings what it holds, which flies on like that when it is let go. The thing itself can't tell: it may still be
/// on its way to the finger, or only go along with the room. What counts is where on the screen it is wanted.
class HeldSpeed {
 public:
  /// For its body, in each physics step: the farther away it is wanted, the faster.
  static Vec3 Towards(const Vec3& way) { return Vec3(way.x, way.y) * FOLLOW_SPEED; }

  void Begin() { *this = {}; }
  /// Once a frame until the finger lifts: where it is wanted, from the camera.
  void Step(const Vec3& place) {
    if (!last) last = place;
    const Vec3 way = (place - *last) * (1 - std::exp(-FOLLOW_SPEED * Clock::DeltaTime()));
    *last = *last + way;
    if (Clock::DeltaTime() <= 0) return;
    const Vec3 now = Vec3(way.x, way.y) / Clock::DeltaTime();
    speed = now.Length() > speed.Length() ? now : Lerp(speed, now, 1 - std::exp(-Clock::DeltaTime() / LINGERING));
  }
  const Vec3& Get() const { return speed; }        // units a second

 private:
  static constexpr float FOLLOW_SPEED = 20;        // units a second for each unit that it is away
  static constexpr float LINGERING = 0.015f;       // seconds: a finger often rests for a frame before it lifts

  std::optional<Vec3> last;                        // follows the place as softly as the body does
  Vec3 speed;
};
