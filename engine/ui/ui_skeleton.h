#pragma once
#include "engine/skeleton/animated_skeleton.h"
#include "engine/ui/ui_part.h"

/// An animated skeleton on a canvas. It stands on its object's origin, the rectangle's pivot; a drawing's pixel is one
/// unit of the canvas.
class UiSkeleton : public UiGraphic, public AnimatedSkeleton {
 public:
  UiSkeleton() { raycastTarget = false; }
  void Enabled() override;
  void Disabled() override;
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  Component* Owner() override { return this; }

  bool flipX = false;
  float scale = 1;

  BOOST_DESCRIBE_CLASS(UiSkeleton, (UiGraphic, AnimatedSkeleton), (flipX, scale), (), ())
};
