#pragma once
#include <array>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <vector>
#include "engine/base/math.h"

/// A damaged content file: what is wrong with it, beginning with ":line:column: " where that is known.
struct ContentFault : std::runtime_error {
  using std::runtime_error::runtime_error;
};

/// A picture as it goes into an atlas: trimmed by its alpha, with its place in the drawing that it comes from.
struct BakedPicture {
  std::string path;                 // "toys/ball", or "toys/door#leaf" for a part of a drawing
  int width = 0, height = 0;        // baked pixels; both 0 when nothing was drawn
  std::vector<uint32_t> pixels;     // premultiplied, red in the lowest byte, row by row from the top
  Vec2 size;                        // of the whole drawing, in drawing pixels, like all that follows
  Rect trim;                        // of the baked pixels, y down from the drawing's top left
  Vec2 pivot{0.5f, 0.5f};           // share of the drawing, from its lower left
  std::array<float, 4> border{};    // left, bottom, right, top
};
