#pragma once
#include "engine/render/mesh_renderer.h"
#include "engine/skeleton/skeleton_renderer.h"

/// What a mirror shows of a skeleton: the same pose with its sides exchanged, at an object of its own.
class SkeletonReflection : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  Ref<SkeletonRenderer> of;
  Ref<MeshRenderer> mask;                      // that it wears, or none

  BOOST_DESCRIBE_CLASS(SkeletonReflection, (Drawable), (of, mask), (), ())

 private:
  Mat34 Place() const;
};
