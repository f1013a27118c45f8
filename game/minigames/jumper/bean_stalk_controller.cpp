/*
 * Stacks random stalk pieces upward from currentHeight until the view is filled, then at most one
 * a frame, and drops the lowest once it is far below.
 */
#include "game/minigames/jumper/bean_stalk_controller.h"
#include "engine/base/random.h"
#include "engine/render/camera.h"
#include "engine/scene/authored.h"

void BeanStalkController::FirstFrame() {
  screenHeight = Camera::Main()->orthographicSize;
  while (MustGrow()) SpawnStalk();
}

void BeanStalkController::FrameStep() {
  if (MustGrow()) SpawnStalk();
}

/// Its end is in view, and another piece fits in below the top.
bool BeanStalkController::MustGrow() const {
  // Half a piece of slack absorbs rounding: with height 1 and top 10, a piece still starts at 9,
  // since 10 < 10.5, but none at 10.
  return currentHeight < screenHeight + target->Position().y && currentHeight + height < top + height / 2;
}

void BeanStalkController::SpawnStalk() {
  const StalkPart& model = Random::Pick(prefabs);
  SceneObject* part = model.prefab.Instantiate(Object());
  part->SetLocalPosition({model.xOffset, currentHeight, 0});
  parts.push_back(part);
  currentHeight += height;
  if (parts.front()->Position().y >= target->Position().y - 2 * screenHeight) return;
  parts.front()->Destroy();
  parts.pop_front();
}

void BeanStalkController::Reposition(float distance) {
  // Pieces, end and top drop together; otherwise the next piece would leave a gap.
  for (const Ref<SceneObject>& part : parts) part->SetLocalPosition(part->LocalPosition() - Vec3(0, distance, 0));
  currentHeight -= distance;
  top -= distance;
}

REGISTER_COMPONENT(BeanStalkController)
