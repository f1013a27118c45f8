/*
 * Draws another renderer's current pose, and the mask if there is one, with the x axis turned
 * round at this object's own place.
 */
#include "engine/skeleton/skeleton_reflection.h"
#include "engine/render/bounds.h"

Mat34 SkeletonReflection::Place() const {
  Mat34 place = Object()->World();
  place.x = place.x * -1;
  return place;
}

void SkeletonReflection::Draw(Painter& painter) {
  if (!of || !of->Object()->IsActive()) return;
  of->Pose().Draw(painter, Place(), color);
  if (!mask || !mask->Object()->IsActive() || !mask->SharedMaterial()) return;
  // The mask's place relative to the skeleton, so that it is mirrored along with it.
  const Mat34 onSkeleton = of->Object()->World().Inverse() * mask->Object()->World();
  painter.Draw(*mask->SharedMaterial()->mainPicture, Place() * onSkeleton, {color});
}

Rect SkeletonReflection::Bounds() const { return of ? BoundsOf(of->Pose().Bounds(), Place()) : Rect(); }
