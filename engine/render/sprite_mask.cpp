/*
 * Joins the draw list while enabled and, when pushed, limits the painter to its picture's shape or
 * to a centred rectangle.
 */
#include "engine/render/sprite_mask.h"
#include "engine/render/draw_list.h"
#include "engine/render/painter.h"

void SpriteMask::Enabled() { DrawList::Add(this); }
void SpriteMask::Disabled() { DrawList::Remove(this); }

void SpriteMask::Push(Painter& painter) const {
  const Mat34& world = Object()->World();
  if (sprite) painter.PushMask(*sprite, world, outside);
  else painter.PushClip({size.x * -0.5f, size.y * -0.5f, size.x, size.y}, world);
}
