#pragma once
#include "engine/render/painter.h"

/// How much a texture of this size is shrunk, by the areas of all triangles: so neither a part that is squashed nor one that is
/// folded away decides for the others. `pixelAt` tells where a corner lies on the screen.
template <class PixelAt>
float TexelsPerPixel(Vec2 size, std::span<const Vertex> points, std::span<const uint16_t> triangles, PixelAt pixelAt) {
  constexpr float UNKNOWN = 2;             // nothing of it can be seen: half of them will do
  auto area = [](Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)); };
  float shown = 0, pixels = 0;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const uint16_t a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
    const float seen = area(pixelAt(a), pixelAt(b), pixelAt(c));
    if (seen < 1) continue;
    pixels += seen;
    shown += area(points[a].uv, points[b].uv, points[c].uv);
  }
  return pixels > 0 ? std::sqrt(shown * size.x * size.y / pixels) : UNKNOWN;
}
