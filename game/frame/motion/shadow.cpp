#include "game/frame/motion/shadow.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"
#include "game/frame/scenes/room.h"

void Shadow::FrameStep() {
  if (!target) return;
  const Vec3 at = target->Position();
  Object()->SetPosition({at.x, Room::GetYFromZ(at.z) + offset, at.z + 0.01f});
  Object()->SetRotation({});
}

void PutObjectOnGround::FirstFrame() {
  Vec3 at = Position();
  at.y = Room::GetYFromZ(at.z);
  SetPosition(at);
}

REGISTER_COMPONENT(Shadow, PutObjectOnGround)
