#pragma once
#include "engine/base/math.h"

/// Grows around points and areas.
struct Extent {
  Vec2 low{1e30f, 1e30f}, high{-1e30f, -1e30f};

  void Add(Vec2 point) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  void Add(const Rect& area) {
    Add(area.Min());
    Add(area.Max());
  }
  /// The upright rectangle around them; an empty one without any.
  Rect Area(float margin = 0) const {
    if (low.x > high.x) return {};
    return {low.x - margin, low.y - margin, high.x - low.x + 2 * margin, high.y - low.y + 2 * margin};
  }
};
