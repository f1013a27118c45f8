/*
 * Scales an object by its depth at creation and again in every frame, and can nudge it once in
 * depth by a shared counter.
 */
#include "game/frame/motion/scale_by_z.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene_object.h"

namespace {
constexpr float SHRINK_PER_UNIT = 0.025f;
constexpr float OFFSET_STEP = 0.0001f;         // units of depth between two things that would share one
}

void ScaleByZ::Created() { Scale(); }

void ScaleByZ::FirstFrame() {
  if (!incrementOffset) return;
  Object()->SetLocalPosition(Object()->LocalPosition() + Object()->LocalRotation() * Vec3(0, 0, float(offs) * OFFSET_STEP));
  ++offs;
}

void ScaleByZ::FrameStep() { Scale(); }

void ScaleByZ::Scale() {
  // At z = 10 this is 1 - 10 * 0.025 = 0.75 of the multiplier; a negative z enlarges.
  const float scale = scaleMultiplier * (ignoreScaleByZ ? 1 : 1 - Position().z * SHRINK_PER_UNIT);
  if (Object()->LocalScale() != Vec3(scale, scale, scale)) Object()->SetLocalScale(scale);
}

REGISTER_COMPONENT(ScaleByZ)
