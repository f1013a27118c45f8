/*
 * Fills a rectangle with one vertical blend, or with two that meet at the middle colour, around
 * its object or over the whole view.
 */
#include "engine/render/gradient_quad.h"
#include "engine/render/bounds.h"

Rect GradientQuad::Bounds() const {
  if (fillView) return {-1e6f, -1e6f, 2e6f, 2e6f};
  return BoundsOf({size.x * -0.5f, size.y * -0.5f, size.x, size.y}, Object()->World());
}

void GradientQuad::Draw(Painter& painter) {
  const Rect area = fillView ? painter.View() : Rect{size.x * -0.5f, size.y * -0.5f, size.x, size.y};
  Mat34 world = Object()->World();
  // The view's area takes the place of the object's, so its turn, scale and x and y are dropped; z
  // alone is kept.
  if (fillView) world = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {0, 0, world.origin.z}};

  const Color bottom = bottomColor * color, top = topColor * color;
  if (middle <= 0 || middle >= 1) return painter.Fill(area, world, bottom, top);
  const float low = area.height * middle;
  painter.Fill({area.x, area.y, area.width, low}, world, bottom, middleColor * color);
  painter.Fill({area.x, area.y + low, area.width, area.height - low}, world, middleColor * color, top);
}
