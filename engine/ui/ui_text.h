#pragma once
#include <memory>
#include <string>
#include "engine/scene/event.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_part.h"

enum class UiAlign { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
BOOST_DESCRIBE_ENUM(UiAlign, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
inline Vec2 AlignShare(UiAlign align) { return {float(int(align) % 3) / 2, 1 - float(int(align) / 3) / 2}; }   // of the free space

/// A text within its rectangle. With `rich`: <b>, <i>, <color=#ff9db4>, <size=50>, <link="id">, <sprite=0>, <mspace=0.6em>.
class UiText : public UiGraphic, public PointerClickHandler {
 public:
  void SetText(std::string value) { text = std::move(value); }
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  Vec2 NaturalSize(float width) const override;
  /// After wrapping at its width.
  float PreferredHeight() const;
  float PreferredWidth() const;                  // on one line
  /// The size that `bestFit` chose, in canvas units.
  float FittedSize() const;
  /// The id of the link at a point of the screen, or "".
  std::string LinkAt(Vec2 pixels) const;
  void OnPointerClick(const PointerEvent& event) override;
  bool Catches(Vec2 local) const override;

  std::string text;
  std::string font;                              // "" for the game's own
  float fontSize = 48;
  bool bold = false;
  UiAlign align = UiAlign::Center;
  bool wrap = true;
  bool rich = true;
  bool bestFit = false;                          // the largest size up to fontSize at which all of it fits
  float smallestSize = 12;
  float lineSpacing = 1;
  Color outlineColor = Color::CLEAR;
  float outlineWidth = 0;
  Event<const std::string&> onLink;              // a link's id was clicked

  UiText();
  ~UiText() override;

  BOOST_DESCRIBE_CLASS(UiText, (UiGraphic), (text, font, fontSize, bold, align, wrap, rich, bestFit, smallestSize, lineSpacing, outlineColor, outlineWidth), (), ())

 private:
  struct Cache;                                  // the finished layout and for what it was made
  Cache& Laid(float width, float height) const;
  mutable std::unique_ptr<Cache> cache;
};
