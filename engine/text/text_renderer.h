#pragma once
#include "engine/render/drawable.h"
#include "engine/text/text_layout.h"

BOOST_DEFINE_ENUM_CLASS(TextAlign, Left, Center, Right)

/// A text in the world, around its object: price tags, counts, names.
class TextRenderer : public Drawable {
 public:
  void Draw(Painter& painter) override;
  Rect Bounds() const override;
  void SetText(std::string value) { text = std::move(value); }

  std::string text;
  FontAsset font;                          // none: the game's own
  float letterSize = 48;                   // drawing pixels: 100 are one unit
  float smallestSize = 0;                  // set: shrinks until it fits `area`
  Vec2 area;                               // drawing pixels; 0: no limit
  bool bold = true;
  TextAlign align = TextAlign::Center;
  float outlineWidth = 0;                  // share of the letter size
  Color outlineColor{0.42f, 0.176f, 0.29f, 1};

  BOOST_DESCRIBE_CLASS(TextRenderer, (Drawable), (text, font, letterSize, smallestSize, area, bold, align, outlineWidth, outlineColor), (), ())

 private:
  const TextLayout& Laid() const;
  Rect LocalArea() const;                  // units
  mutable TextLayout layout;
};

void RegisterText();
