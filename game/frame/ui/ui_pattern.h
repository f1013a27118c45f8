#pragma once
#include "engine/ui/ui_part.h"

/// Repeats a small picture over its rectangle, and a little beyond: wallpaper for large surfaces. It may drift.
class UiPattern : public UiGraphic {
 public:
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;

  PictureAsset picture;
  Vec2 drift;                                  // units a second

  BOOST_DESCRIBE_CLASS(UiPattern, (UiGraphic), (picture, drift), (), ())
};
