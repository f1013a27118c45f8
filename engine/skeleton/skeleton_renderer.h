#pragma once
#include "engine/render/drawable.h"
#include "engine/skeleton/animated_skeleton.h"

/// Shows an animated skeleton at its object. Switched off it keeps its pose and its tracks, and goes on from there later;
/// it stays visible.
class SkeletonRenderer : public Drawable, public AnimatedSkeleton {
 public:
  void Enabled() override;
  void Disabled() override;
  void Draw(Painter& painter) override;
  Rect Bounds() const override;
  Component* Owner() override { return this; }

  bool flipX = false;
  float scale = 1;

  /// From the skeleton's space to the world, and back.
  Mat34 Place() const;

  BOOST_DESCRIBE_CLASS(SkeletonRenderer, (Drawable, AnimatedSkeleton), (flipX, scale), (), ())
};

void RegisterSkeletons();      // their component classes, and their place in the frame
