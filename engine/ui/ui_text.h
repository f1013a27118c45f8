#pragma once
#include <string>
#include "engine/scene/event.h"
#include "engine/text/text_layout.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_part.h"

BOOST_DEFINE_ENUM_CLASS(UiAlign, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
inline Vec2 AlignShare(UiAlign align) { return {float(int(align) % 3) / 2, 1 - float(int(align) / 3) / 2}; }   // of the free space

/// A text within its rectangle, in ink unless it says otherwise; tags as in TextLayout.
class UiText : public UiGraphic, public PointerClickHandler {
 public:
  UiText() { color = outlineColor; }
  ~UiText() override;
  void SetText(std::string value) { text = std::move(value); }
  void Draw(Painter& painter, const Mat34& world, const Color& tint) override;
  Vec2 NaturalSize(float width) const override;
  /// After wrapping at its width.
  float PreferredHeight() const;
  /// The letter size that `bestFit` chose.
  float FittedSize() const;
  /// The id of the link at a point of the screen, or "".
  std::string LinkAt(Vec2 pixels) const;
  Rect CaretAt(size_t byte) const;               // in the object's own space, without width
  size_t ByteAt(Vec2 pixels) const;

  bool TakesClick(const PointerEvent& event) const override;
  void OnPointerClick(const PointerEvent& event) override;
  void Enabled() override;
  void Disabled() override;
  /// Has those rectangles laid out anew whose size follows from a text that changed; once a frame.
  static void NoticeChanges();

  std::string text;
  FontAsset font;                                // none: the game's own
  float fontSize = 48;
  bool bold = false;
  UiAlign align = UiAlign::Center;
  bool wrap = true;
  bool rich = true;
  bool bestFit = false;                          // the largest size up to fontSize at which all of it fits
  float smallestSize = 12;
  float lineSpacing = 1;
  float outlineWidth = 0;                        // share of the letter size
  Color outlineColor{0.42f, 0.176f, 0.29f, 1};
  std::vector<PictureAsset> sprites;             // for <sprite=0>
  Event<const std::string&> onLink;              // a link's id was clicked

  BOOST_DESCRIBE_CLASS(UiText, (UiGraphic), (text, font, fontSize, bold, align, wrap, rich, bestFit, smallestSize, lineSpacing, outlineWidth, outlineColor, sprites), (), ())

 private:
  const TextStyle& Style() const;
  const TextLayout& Laid() const;                // in its rectangle
  mutable TextLayout layout, measure;
  mutable TextStyle style;                       // kept, so that nothing is allocated for it in each frame
  size_t seen = 0;                               // what the text was when it was last noticed
};
