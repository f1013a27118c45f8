/*
 * Keeps shadows on the floor or fading with distance, and sets objects on the floor once, with the
 * height taken from depth by Room::GetYFromZ.
 */
#include "game/frame/motion/shadow.h"
#include "engine/render/drawable.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"
#include "game/frame/scenes/room.h"

namespace {
constexpr float GONE = 0.9f;                   // units between a target and its place
}

void Shadow::FrameStep() {
  if (!target) return;
  const Vec3 at = target->Position();
  Object()->SetPosition({at.x, Room::GetYFromZ(at.z) + offset, at.z + 0.01f});
  Object()->SetRotation({});
}

void StandingShadow::LateStep() {
  const Vec3 apart = target->Position() - Position();
  // Depth doesn't count here: 0.45 units apart in x and y gives 1 - 0.45 / 0.9 = half opacity, and
  // from 0.9 on nothing is seen.
  Find<SpriteRenderer>()->color.a = target->IsActive() ? Clamp01(1 - Vec2(apart.x, apart.y).Length() / GONE) : 0;
}

void PutObjectOnGround::FirstFrame() {
  Vec3 at = Position();
  at.y = Room::GetYFromZ(at.z);
  SetPosition(at);
}

REGISTER_COMPONENT(Shadow, StandingShadow, PutObjectOnGround)
