/*
 * Plays an animated skeleton while enabled and draws its pose in the rectangle's space, mirrored
 * by a negative x axis when flipped.
 */
#include "engine/ui/ui_skeleton.h"

void UiSkeleton::Enabled() {
  UiGraphic::Enabled();
  StartPlaying();
}

void UiSkeleton::Disabled() {
  StopPlaying();
  UiGraphic::Disabled();
}

void UiSkeleton::Draw(Painter& painter, const Mat34& world, const Color& tint) {
  Mat34 place = world;
  place.x = place.x * (flipX ? -100 * scale : 100 * scale);
  place.y = place.y * (100 * scale);
  Pose().Draw(painter, place, color * tint);
}
