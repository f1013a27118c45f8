/*
 * Fits the painted parts of several layers into the element's rectangle. The layers' trims are
 * joined into one area, which sets a common scale and centre, so the layers keep their places
 * relative to one another.
 */
#include "game/frame/ui/ui_close_up.h"
#include "engine/base/extent.h"
#include "engine/scene/authored.h"

/// Where in the drawing anything is, y down.
Rect UiCloseUp::Painted() const {
  Extent painted;
  for (const PictureAsset& picture : pictures)
    if (picture) painted.Add(picture->trim);
  return painted.Area();
}

float UiCloseUp::Zoom() const {
  const Rect painted = Painted(), area = Box()->LocalArea();
  return std::min({area.width / painted.width, area.height / painted.height, largest});
}

void UiCloseUp::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  const Rect area = Painted();
  // Must come before Zoom, which divides by this width and height.
  if (area.width <= 0 || area.height <= 0) return;
  const float scale = Zoom();
  const Vec2 middle = Box()->LocalArea().Center(), painted = area.Center();
  for (const PictureAsset& picture : pictures) {
    if (!picture) continue;
    const Vec2 size = picture->size * scale;
    // The drawing counts y downwards and the box upwards, hence the changed sign; the size is
    // taken off because the rectangle starts at its lower edge.
    painter.Stretch(*picture, {middle.x - painted.x * scale, middle.y + painted.y * scale - size.y, size.x, size.y}, world, {color * tint});
  }
}

REGISTER_COMPONENT(UiCloseUp)
