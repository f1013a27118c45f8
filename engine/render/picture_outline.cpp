#include "engine/data/picture_file.h"
#include "engine/render/picture.h"

std::vector<Vec2> Picture::Outline() const {
  const Image image = ToImage();
  if (image.IsEmpty()) return {};
  // The corners of the first and last opaque pixel of each row are all that the hull can touch.
  std::vector<Vec2> corners;
  for (int y = 0; y < image.height; ++y) {
    int first = -1, last = -1;
    for (int x = 0; x < image.width; ++x) {
      if (image.At(x, y) < 0x80000000) continue;
      if (first < 0) first = x;
      last = x;
    }
    if (first < 0) continue;
    for (int edge : {y, y + 1}) {
      corners.push_back({float(first), float(edge)});
      corners.push_back({float(last + 1), float(edge)});
    }
  }
  if (corners.empty()) return {};
  const Vec2 scale = {size.x / float(image.width) / pixelsPerUnit, size.y / float(image.height) / pixelsPerUnit};
  for (Vec2& corner : corners)
    corner = {corner.x * scale.x - pivot.x * size.x / pixelsPerUnit, (1 - pivot.y) * size.y / pixelsPerUnit - corner.y * scale.y};

  // Monotone chain: the lower side from left to right, then the upper one back.
  std::sort(corners.begin(), corners.end(), [](Vec2 a, Vec2 b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });
  std::vector<Vec2> hull;
  auto add = [&](Vec2 corner, size_t least) {
    auto turnsLeft = [&](Vec2 a, Vec2 b) { return (b.x - a.x) * (corner.y - a.y) - (b.y - a.y) * (corner.x - a.x) > 1e-6f; };
    while (hull.size() > least && !turnsLeft(hull[hull.size() - 2], hull.back())) hull.pop_back();
    hull.push_back(corner);
  };
  for (Vec2 corner : corners) add(corner, 1);
  const size_t lower = hull.size();
  for (size_t i = corners.size() - 1; i-- > 0;) add(corners[i], lower);
  if (hull.size() > 1) hull.pop_back();
  return hull;
}
