#include "engine/skeleton/skeleton_renderer.h"
#include "engine/render/bounds.h"
#include "engine/scene/authored.h"
#include "engine/scene/stage.h"
#include "engine/skeleton/bone_follower.h"
#include "engine/skeleton/skeleton_reflection.h"

void SkeletonRenderer::Enabled() {
  Drawable::Enabled();
  StartPlaying();
}

void SkeletonRenderer::Disabled() {
  StopPlaying();
  if (!Object()->IsActive()) Drawable::Disabled();   // else it stays on the screen and only stands still
}

Mat34 SkeletonRenderer::Place() const {
  Mat34 place = Object()->World();
  place.x = place.x * (flipX ? -scale : scale);
  place.y = place.y * scale;
  return place;
}

void SkeletonRenderer::Draw(Painter& painter) {
  if (Object()->IsActive()) Pose().Draw(painter, Place(), color);
}

Rect SkeletonRenderer::Bounds() const {
  // The pose isn't needed for it, so that nothing is worked out for what is out of view.
  return BoundsOf(const_cast<SkeletonRenderer*>(this)->Unposed().Bounds(), Place());
}

void RegisterSkeletons() {
  ClassRegistry::Add<SkeletonRenderer, SkeletonReflection, BoneFollower, BonePuller>();
  Stage::AddPhase(Phase::Animate, AnimatedSkeleton::StepAll);
}
