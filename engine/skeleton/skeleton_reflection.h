#pragma once
#include <optional>
#include "engine/skeleton/skeleton_renderer.h"

/// What a mirror shows of a skeleton: the same pose with its sides exchanged, at an object of its own.
class SkeletonReflection : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  Ref<SkeletonRenderer> of;
  std::vector<std::string> without;            // slots that can't be seen in it: the face of who turns its back on the mirror

  BOOST_DESCRIBE_CLASS(SkeletonReflection, (Drawable), (of, without), (), ())

 private:
  Mat34 Place() const;
  std::optional<Skeleton> back;                // the pose without them
};
