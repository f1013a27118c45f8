/*
 * Covers the element's rectangle with tiles in rows from its lower left corner, shifted by the
 * game time when a drift is set.
 */
#include "game/frame/ui/ui_pattern.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"

void UiPattern::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  if (!picture) return;
  const Rect area = Box()->LocalArea();
  const Vec2 tile = picture->size;
  // Starts up to one tile before the edge, so drifting never bares it: edge 0, length 40 and a
  // drift of 10 after 5 seconds give -30.
  auto start = [](float edge, float speed, float length) { return edge - length + Repeat(speed * float(Clock::Time()), length); };
  for (float y = start(area.y, drift.y, tile.y); y < area.Top(); y += tile.y)
    for (float x = start(area.x, drift.x, tile.x); x < area.Right(); x += tile.x)
      painter.Stretch(*picture, {x, y, tile.x, tile.y}, world, {color * tint});
}

REGISTER_COMPONENT(UiPattern)
