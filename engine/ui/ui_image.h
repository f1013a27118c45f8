#pragma once
#include "engine/ui/ui_part.h"

/// How much of a picture shows by `fillAmount`.
BOOST_DEFINE_ENUM_CLASS(UiFill, None, Left, Right, Bottom, Top, Radial)     // where it starts; Radial: from the top, clockwise

/// Shows a picture, or a plain colour where there is none.
class UiImage : public UiGraphic {
 public:
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  Vec2 NaturalSize(float width) const override;
  /// Its rectangle gets the picture's own size.
  void SetNativeSize();
  /// Where the picture lies, in the object's own space.
  Rect PictureArea() const;

  PictureAsset picture;
  float borderScale = 1;                         // units to a pixel of the fixed edges, for pictures that have some
  bool preserveAspect = false;
  bool flipX = false;
  bool additive = false;
  UiFill fill = UiFill::None;
  float fillAmount = 1;                          // 0..1
  bool clockwise = true;
  Color lowerColor;                              // multiplies the lower edge: a gradient

  BOOST_DESCRIBE_CLASS(UiImage, (UiGraphic), (picture, borderScale, preserveAspect, flipX, additive, fill, fillAmount, clockwise, lowerColor), (), ())
};

/// What lies below shows only inside: the rectangle, or a picture's shape stretched over it.
class UiMask : public UiPart {
 public:
  PictureAsset picture;                          // none: the rectangle, which costs nothing
  float padding = 0;                             // shows so much more around the rectangle

  BOOST_DESCRIBE_CLASS(UiMask, (UiPart), (picture, padding), (), ())
};
