#pragma once
#include <cstdint>
#include "engine/base/math.h"
#include "engine/render/picture.h"

class FontFace;

/// A letter as pixels on the graphics card.
struct GlyphImage {
  const Texture* texture = nullptr;      // null: nothing to draw, such as a blank
  Rect uv;
  Vec2 corner;                           // its lower left from the pen, pixels
  Vec2 size;                             // pixels
};

/// Keeps letters in the sizes in which they are shown.
class GlyphCache {
 public:
  struct Key {
    const FontFace* face = nullptr;
    uint32_t glyph = 0;
    uint16_t size = 0;                   // quarters of a pixel
    uint16_t outline = 0;                // quarters of a pixel
    uint8_t shift = 0;                   // quarters of a pixel to the right
    bool slanted = false;
    bool operator==(const Key&) const = default;
  };
  /// Stays valid while `Version` is the same.
  static const GlyphImage& Find(const Key& key);
  /// Grows when letters were thrown out to make room. Call it before a text looks for its letters.
  static uint32_t Version();
};
