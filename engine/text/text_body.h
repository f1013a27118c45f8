#pragma once
#include "engine/text/glyph_cache.h"
#include "engine/text/rich_text.h"
#include "engine/text/text_layout.h"

// Shared by the two files that set a text and draw it.

/// A text's letters, and the lines they stand in.
struct TextLayout::Body {
  /// A letter, or a picture. Lengths are in ems of the text, so they hold for every size.
  struct Glyph {
    const FontFace* face = nullptr;
    uint32_t id = 0;
    uint32_t byte = 0;
    uint16_t run = 0;
    bool blank = false;                    // takes no room at a line's end
    bool mayBreak = false;                 // a line may end behind it
    bool mustBreak = false;
    float advance = 0, offsetX = 0, offsetY = 0;
    float x = 0;                           // within its line
  };

  struct Line {
    uint32_t start = 0, end = 0;           // glyphs
    float width = 0;                       // without blanks at its end
    float ascent = 0, descent = 0;
    float baseline = 0;                    // from the top of the text, down
  };

  static constexpr float SPRITE_SIZE = 1.15f;        // ems

  std::string text;
  TextStyle style;
  Vec2 area;
  RichText rich;
  std::vector<Glyph> glyphs;
  std::vector<Line> lines;
  float size = 0;                          // letters, after fitting
  float width = 0, height = 0;             // of the lines, in ems
  float ownAscent = 1, ownDescent = 0.2f;
  bool fits = true;

  // As it was drawn last: the letters' pictures, and where, to tell a text at rest from a moving one.
  std::vector<const GlyphImage*> images, outlines;
  uint32_t imagesVersion = 0;
  float imagesPixels = 0, imagesOutline = 0;
  Vec2 lastCorner;
  float lastPixels = 0;
  uint64_t lastFrame = 0;

  void Shape();
  void ShapeRun(const TextRun& run, uint16_t index);
  void ShapePiece(const TextRun& run, uint16_t index, uint32_t start, uint32_t end, const FontFace& face);   // of one face
  void Break(float limit);
  bool FitsAt(float letterSize);
  void Fit();
  float LineLeft(const Line& line) const { return ((area.x > 0 ? area.x / size : width) - line.width) * style.align.x; }
  float Top() const { return area.y > 0 ? area.y / size - (area.y / size - height) * (1 - style.align.y) : height; }

  struct Place {
    float scale = 1;                       // pixels for a unit of the layout's space
    float pixels = 0;                      // to an em of letters, as their pictures are made; 0: too small to be seen
    Vec2 corner;                           // where the layout's space begins, in pixels
    bool atRest = false;                   // letters then stand on whole pixels
  };
  Place PlaceOnScreen(const Painter& painter, const Mat34& world);
  void FindImages(float pixels, float outline, bool atRest, Vec2 corner);
  template <class Action>
  void ForEachGlyph(const Place& place, Action&& action) const;
};
