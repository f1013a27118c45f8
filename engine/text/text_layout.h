#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>
#include "engine/render/painter.h"
#include "engine/text/font.h"

/// How a text looks. Lengths are in the units of the space in which it is laid out: canvas units, or drawing pixels.
struct TextStyle {
  std::shared_ptr<const Font> font;        // none: the game's own
  float size = 48;                         // of the letters: about the distance of two lines
  float smallestSize = 0;                  // set: the text shrinks down to this until it fits its area
  bool bold = false;
  bool wrap = true;                        // breaks lines at the area's width
  bool rich = true;                        // reads tags, see TextLayout
  Vec2 align{0.5f, 0.5f};                  // share of the free space to its left and below
  float lineSpacing = 1;                   // share of the font's own
  Color color = Color::WHITE;
  Color outline{0.42f, 0.176f, 0.29f, 1};  // plum
  float outlineWidth = 0;                  // share of the letter size, around the letters; 0.1 looks good on titles
  Color shadow{0.3f, 0.11f, 0.2f, 1};       // letters of a clear one would show where they overlap
  Vec2 shadowOffset;                       // share of the letter size; none: no shadow
  std::vector<PictureAsset> sprites;       // for <sprite=0>

  bool operator==(const TextStyle&) const = default;
};

/// A text set into lines within an area; sharp at whatever size it is drawn.
///
/// Tags: <b>, <i>, <color=#ff9db4> or a name, <size=60> or <size=120%>, <link="id">, <sprite=0> (also <sprite index=0 tint=1>),
/// <mspace=0.6em> (all letters equally wide), <br>, each but the last two kinds closed by </b> and so on. Unknown tags aren't shown.
/// "\n" breaks a line, U+00A0 holds words together.
class TextLayout {
 public:
  TextLayout();
  TextLayout(TextLayout&&) noexcept;
  TextLayout& operator=(TextLayout&&) noexcept;
  ~TextLayout();

  /// Lays the text out; costs nothing when nothing has changed. A side of 0 has no limit and no free space.
  void Set(std::string_view text, const TextStyle& style, Vec2 area = {});
  /// The area's lower left corner lies at the origin of `world`.
  void Draw(Painter& painter, const Mat34& world, const Color& tint = Color::WHITE) const;

  Vec2 Size() const;                       // of the lines, without free space
  float LetterSize() const;                // after fitting
  int LineCount() const;
  bool Fits() const;
  /// The id of the link at a point of the area, y up from its lower left; empty where there is none.
  const std::string& LinkAt(Vec2 point) const;

  // ---- For fields: characters count as bytes of the text, between 0 and its length ----
  struct Caret {
    Vec2 bottom;                           // of the area's lower left
    float height = 0;
  };
  Caret CaretAt(size_t byte) const;
  size_t ByteAt(Vec2 point) const;

  /// The text with its tags taken out.
  static std::string Plain(std::string_view text);

 private:
  struct Body;
  std::unique_ptr<Body> body;
};
