#pragma once
#include <algorithm>
#include <memory>
#include <span>
#include <vector>
#include "engine/base/math.h"
#include "engine/render/texture_cells.h"

/// An upright picture, or a plain colour, as it lies on the screen.
struct LargePicture {
  Rect area;                               // in pixels
  Rect shown;                              // of its texture, as shares from what lies lower left; sides may be negative
  std::shared_ptr<const TextureCells> cells;           // none: nothing is known of it
  bool isPlain = false;                    // one colour, without a texture
  bool hides = false;                      // where it is solid it covers all that was drawn before
  size_t firstIndex = 0;                   // of its two triangles, in the frame's
};

/// Finds what can be seen of a frame's large pictures. Much of them is clear, or lies behind another one: skies behind hills,
/// walls behind floors.
///
/// The screen is a grid of tiles. From the picture drawn last to the first, each is asked about every tile: is it clear there,
/// or solid? What isn't clear and not yet hidden is to be drawn: tiles side by side together, and equal rows together. What is
/// solid hides the tile from all pictures before. Small and turned things take no part: they are drawn whole and hide nothing.
class VisibleParts {
 public:
  struct Part {
    size_t picture;
    int left, bottom, right, top;          // tiles
  };
  /// The last picture's first. Those that are seen whole are left out; of those that aren't seen there is one empty part.
  const std::vector<Part>& Find(std::span<const LargePicture> pictures, int width, int height);
  /// Pixels.
  static int TileSize(int height) { return std::max(16, (height + 44) / 45); }

 private:
  void AddRow(size_t picture, int row);

  std::vector<Part> parts;
  std::vector<uint8_t> hidden;             // tiles, row by row
  std::vector<uint64_t> cellsOfColumns;
  std::vector<std::pair<int, int>> runs;   // columns to be drawn of the current row
  size_t rowBefore = 0;                    // the first part of that row
};
