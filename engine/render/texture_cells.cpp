/*
 * Sums up a texture as a grid of cells, one bit each, that tell where anything is visible and
 * where something shows through. Areas are answered by joining rows of bits.
 */
#include "engine/render/texture_cells.h"

void TextureCells::Add(const uint32_t* pixels, int width, int rows, int top, int height) {
  for (int row = 0; row < rows; ++row, pixels += width) {
    const int y = (top + row) * COUNT / height;
    for (int x = 0; x < COUNT; ++x) {
      uint32_t any = 0, all = ~0u;
      for (int i = x * width / COUNT, end = (x + 1) * width / COUNT; i < end; ++i) {
        any |= pixels[i];
        all &= pixels[i];
      }
      // Alpha is the top byte: `any` is above 0 if one pixel is visible, `all` below 255 if one
      // isn't opaque. Bits are only added, so bands can share a cell.
      used[y] |= uint64_t(any >> 24 != 0) << x;
      seenThrough[y] |= uint64_t(all >> 24 != 255) << x;
    }
  }
}

TextureCells::Area TextureCells::Between(Vec2 a, Vec2 b) const {
  return Of(std::minmax({CellAt(a.y), CellAt(b.y)})).Of(Columns(std::minmax({CellAt(a.x), CellAt(b.x)})));
}

TextureCells::Rows TextureCells::Of(Range rows) const {
  Rows result;
  for (int y = rows.first; y <= rows.second; ++y) {
    result.used |= used[y];
    result.seenThrough |= seenThrough[y];
  }
  return result;
}
