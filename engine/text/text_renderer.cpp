/*
 * Shows a text layout in the world, scaled from drawing pixels to units. Drawing and bounds both
 * go through Laid, which hands the current fields to the layout, so a changed field needs no
 * notice; Set returns at once when nothing differs.
 */
#include "engine/text/text_renderer.h"
#include "engine/render/bounds.h"
#include "engine/scene/authored.h"

namespace {

constexpr float PIXELS_PER_UNIT = 100;

}  // namespace

const TextLayout& TextRenderer::Laid() const {
  TextStyle style;
  style.font = font.Shared();
  style.size = letterSize;
  style.smallestSize = smallestSize;
  style.bold = bold;
  style.align = {float(align) / 2, 0.5f};
  style.outline = outlineColor;
  style.outlineWidth = outlineWidth;
  layout.Set(text, style, area);
  return layout;
}

// Centred on the object's height. Without an area, a right-aligned text 200 pixels wide reaches
// from -2 to 0 units.
Rect TextRenderer::LocalArea() const {
  const Vec2 size = Laid().Size();
  const Vec2 whole = {area.x > 0 ? area.x : size.x, area.y > 0 ? area.y : size.y};
  // Without an area the text grows away from the side at which it is aligned.
  const float left = area.x > 0 ? whole.x * -0.5f : whole.x * float(align) * -0.5f;
  return {left / PIXELS_PER_UNIT, whole.y * -0.5f / PIXELS_PER_UNIT, whole.x / PIXELS_PER_UNIT, whole.y / PIXELS_PER_UNIT};
}

Rect TextRenderer::Bounds() const { return BoundsOf(LocalArea(), Object()->World()); }

void TextRenderer::Draw(Painter& painter) {
  const Rect local = LocalArea();
  const float unit = 1 / PIXELS_PER_UNIT;
  Laid().Draw(painter, Object()->World() * Mat34{{unit, 0, 0}, {0, unit, 0}, {0, 0, 1}, {local.x, local.y, 0}}, color);
}

void RegisterText() { ClassRegistry::Add<TextRenderer>(); }
