#pragma once
#include "engine/render/drawable.h"

/// A rectangle with a colour at its top, at a middle height and at its bottom: skies, walls, floors.
class GradientQuad : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;

  Vec2 size{1, 1};             // units, around its object
  Color topColor, middleColor, bottomColor;
  float middle = 0.5f;         // where the middle colour lies, from the bottom; 0 or 1 leaves it out
  bool fillView = false;       // as large as what the camera sees, wherever its object is

  BOOST_DESCRIBE_CLASS(GradientQuad, (Drawable), (size, topColor, middleColor, bottomColor, middle, fillView), (), ())
};
