#pragma once
#include "engine/ui/ui_part.h"

/// Pictures that lie over one another in the same drawing, such as clothes, seen from so near that they fill the rectangle.
class UiCloseUp : public UiGraphic {
 public:
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  float Zoom() const;                          // units to a pixel of the drawing, as it shows now

  std::vector<PictureAsset> pictures;
  float largest = 2.2f;                        // units to a pixel of the drawing: small things stay small, and sharp

  BOOST_DESCRIBE_CLASS(UiCloseUp, (UiGraphic), (pictures, largest), (), ())

 private:
  Rect Painted() const;
};
