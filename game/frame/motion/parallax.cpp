/*
 * Shifts objects by a share of their target's local position, added to where they themselves stood
 * when created.
 */
#include "game/frame/motion/parallax.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"

void VerticalParallax::Created() { startY = Object()->LocalPosition().y; }

void VerticalParallax::LateStep() {
  if (!target) return;
  Vec3 at = Object()->LocalPosition();
  const float y = startY + target->LocalPosition().y * rate + offsetY;
  // Keeps the highest point reached: from 0 at rate 0.5 without an offset, a target at 4 lifts it
  // to 2, and it stays there when the target sinks to 2.
  if (at.y >= y) return;
  at.y = y;
  Object()->SetLocalPosition(at);
}

void HorizontalParallax::Created() { startX = Object()->LocalPosition().x; }

void HorizontalParallax::LateStep() {
  if (!target) return;
  Vec3 at = Object()->LocalPosition();
  at.x = startX + target->LocalPosition().x * rate;
  Object()->SetLocalPosition(at);
}

REGISTER_COMPONENT(VerticalParallax, HorizontalParallax)
