/*
 * Looks up colours and values along sorted keys: Gradient blends linearly between neighbours,
 * Curve joins its points by cubic pieces.
 */
#include "engine/render/gradient.h"

Color Gradient::At(float t) const {
  if (keys.empty()) return Color::WHITE;
  if (t <= keys.front().at) return keys.front().color;
  for (size_t i = 1; i < keys.size(); ++i)
    if (t < keys[i].at) return Lerp(keys[i - 1].color, keys[i].color, InverseLerp(keys[i - 1].at, keys[i].at, t));
  return keys.back().color;
}

float Curve::At(float t, float without) const {
  if (points.empty()) return without;
  if (t <= points.front().x) return points.front().y;
  if (t >= points.back().x) return points.back().y;
  // The tests above leave t strictly inside, so there are at least two points and the search stops
  // at the last one.
  size_t next = 1;
  while (points[next].x <= t) ++next;

  // A cubic piece whose slopes never lead beyond the neighbouring points.
  auto steepness = [&](size_t i) { return (points[i].y - points[i - 1].y) / std::max(points[i].x - points[i - 1].x, 1e-6f); };
  auto slope = [&](size_t i) {
    if (i == 0) return steepness(1);
    if (i + 1 == points.size()) return steepness(i);
    const float before = steepness(i), after = steepness(i + 1);
    // The harmonic mean stays near the flatter side: 1 and 3 give 1.5. At a peak or a level
    // stretch the slope is 0, which prevents overshoot.
    return before * after <= 0 ? 0 : 2 * before * after / (before + after);
  };
  const Vec2 &a = points[next - 1], &b = points[next];
  const float length = b.x - a.x, s = (t - a.x) / length, rest = 1 - s;
  return a.y * rest * rest * (1 + 2 * s) + b.y * s * s * (3 - 2 * s) + length * (slope(next - 1) * s * rest * rest - slope(next) * s * s * rest);
}
