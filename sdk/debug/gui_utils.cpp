/*
 * Draws the label once to each of four sides in the outline colour, then in its own colour in the
 * middle, on top of the others.
 */
#include "sdk/debug/gui_utils.h"

void GUIUtils::OutlinedLabel(Painter& painter, const Rect& area, const std::string& text, TextStyle style, const Color& outline) {
  TextLayout label;
  const auto draw = [&](Vec2 offset) {
    label.Set(text, style, area.Size());
    label.Draw(painter, Mat34::From(Vec3(area.Min() + offset), {}, {1, 1, 1}));
  };
  const Color own = std::exchange(style.color, outline);
  for (Vec2 side : {Vec2(-1, 0), Vec2(1, 0), Vec2(0, 1), Vec2(0, -1)}) draw(side);
  style.color = own;
  draw({});
}
