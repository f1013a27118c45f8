#pragma once
#include <algorithm>
#include <array>
#include <utility>

/// A convex shape that is cut along lines: a triangle or a rectangle, of which each cut leaves one corner more at most.
template <class Corner>
class Polygon {
 public:
  Polygon() = default;
  template <size_t COUNT>
  explicit Polygon(const Corner (&points)[COUNT]) : count(COUNT) { std::copy_n(points, COUNT, corners.begin()); }

  /// Leaves what lies where `distance` isn't negative. `between(a, b, share)` is the corner on the way from one to another.
  template <class Distance, class Between>
  void Cut(Distance distance, Between between) {
    std::array<Corner, MOST> before = corners;
    const size_t countBefore = std::exchange(count, 0);
    for (size_t i = 0; i < countBefore; ++i) {
      const Corner &a = before[i], &b = before[(i + 1) % countBefore];
      const float from = distance(a), to = distance(b);
      if (from >= 0) corners[count++] = a;
      if ((from >= 0) != (to >= 0)) corners[count++] = between(a, b, from / (from - to));
    }
  }

  size_t size() const { return count; }
  const Corner& operator[](size_t i) const { return corners[i]; }
  const Corner* begin() const { return corners.data(); }
  const Corner* end() const { return corners.data() + count; }

 private:
  static constexpr size_t MOST = 8;
  std::array<Corner, MOST> corners;
  size_t count = 0;
};
