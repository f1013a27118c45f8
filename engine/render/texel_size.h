#pragma once
#include "engine/render/painter.h"

/// How much a texture is shrunk, by the areas of all triangles: so neither a part that is squashed nor one that is folded
/// away decides for the others. A template, so that a recorder's own `ToPixels` is built in.
template <class SomePainter>
float TexelsPerPixel(const SomePainter& painter, const Texture& texture, std::span<const Vertex> points, std::span<const uint16_t> triangles) {
  constexpr float UNKNOWN = 2;             // nothing of it can be seen: half of them will do
  auto area = [](Vec2 a, Vec2 b, Vec2 c) { return std::abs((b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y)); };
  float texels = 0, pixels = 0;
  for (size_t i = 0; i + 2 < triangles.size(); i += 3) {
    const Vertex &a = points[triangles[i]], &b = points[triangles[i + 1]], &c = points[triangles[i + 2]];
    const float seen = area(painter.ToPixels(a.position), painter.ToPixels(b.position), painter.ToPixels(c.position));
    if (seen < 1) continue;
    pixels += seen;
    texels += area(a.uv, b.uv, c.uv) * float(texture.Width()) * float(texture.Height());
  }
  return pixels > 0 ? std::sqrt(texels / pixels) : UNKNOWN;
}
