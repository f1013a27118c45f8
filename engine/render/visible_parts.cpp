/*
 * Works out, tile by tile, which parts of the large pictures have to be drawn. Find walks the
 * pictures from last to first over one grid of hidden tiles, so each finds there what later ones
 * cover. Every row of tiles becomes runs of columns, from which AddRow makes new parts or
 * lengthens those of the row below.
 */
#include "engine/render/visible_parts.h"
#include <cmath>

namespace {

constexpr float MARGIN = 2;                // pixels around a tile that blur into it
constexpr float HAIR = 0.02f;              // pixels

}  // namespace

// The returned list is a member, refilled by the next call.
const std::vector<VisibleParts::Part>& VisibleParts::Find(std::span<const LargePicture> pictures, int width, int height) {
  const float tile = float(TileSize(height));
  const int columns = int(std::ceil(float(width) / tile)), rows = int(std::ceil(float(height) / tile));
  hidden.assign(size_t(columns) * rows, 0);
  parts.clear();
  for (size_t number = pictures.size(); number-- > 0;) {
    const LargePicture& picture = pictures[number];
    const Rect& area = picture.area;
    // Tile 2 of 24 pixels, on a picture of 480 pixels from 0 that shows its whole texture, takes
    // in pixels 46 to 74 with the margin, thus cells 6 to 9.
    auto cellsAt = [&](int place, float start, float length, float shownFrom, float shown) -> TextureCells::Range {
      auto cell = [&](float pixel) {
        const float share = shownFrom + std::clamp((pixel - start) / length, 0.0f, 1.0f) * shown;
        return TextureCells::CellAt(share);
      };
      // A negative side of `shown` reverses the cells, so they are sorted. The stated return type
      // copies the values; a deduced one would keep references to dead temporaries.
      return std::minmax(cell(float(place) * tile - MARGIN), cell(float(place + 1) * tile + MARGIN));
    };
    // Whether the picture reaches from one side of the tile to the other, or of what the screen shows of it.
    auto fills = [&](int place, float start, float end, int size) {
      return start <= float(place) * tile + HAIR && end >= std::min(float(place + 1) * tile, float(size)) - HAIR;
    };
    const int left = std::max(int(area.x / tile), 0), right = std::min(int(std::ceil(area.Right() / tile)), columns);
    const int bottom = std::max(int(area.y / tile), 0), top = std::min(int(std::ceil(area.Top() / tile)), rows);
    cellsOfColumns.clear();
    for (int column = left; column < right; ++column)
      cellsOfColumns.push_back(TextureCells::Columns(cellsAt(column, area.x, area.width, picture.shown.x, picture.shown.width)));

    // Keeps AddRow from lengthening parts of another picture.
    const size_t first = rowBefore = parts.size();
    bool isWhole = true;
    for (int row = bottom; row < top; ++row) {
      // Without cells a plain colour is solid all over; an unknown texture is neither clear nor
      // solid, so it is drawn but hides nothing.
      TextureCells::Rows look{~uint64_t(0), picture.isPlain ? 0 : ~uint64_t(0)};
      if (picture.cells) look = picture.cells->Of(cellsAt(row, area.y, area.height, picture.shown.y, picture.shown.height));
      const bool fillsRow = fills(row, area.y, area.Top(), height);
      runs.clear();
      for (int column = left; column < right; ++column) {
        const TextureCells::Area cells = look.Of(cellsOfColumns[size_t(column - left)]);
        uint8_t& isHidden = hidden[size_t(row) * columns + column];
        if (isHidden || cells.isClear) {
          isWhole = false;
          continue;
        }
        if (runs.empty() || runs.back().second < column) runs.push_back({column, column});
        runs.back().second = column + 1;
        isHidden = picture.hides && cells.isSolid && fillsRow && fills(column, area.x, area.Right(), width);
      }
      AddRow(number, row);
    }
    // No part means drawn whole, which also results off the screen, where no tile is looked at.
    // The empty part tells an unseen picture from that.
    if (isWhole) parts.resize(first);
    else if (parts.size() == first) parts.push_back({number, 0, 0, 0, 0});
  }
  return parts;
}

void VisibleParts::AddRow(size_t picture, int row) {
  const std::span<Part> before(parts.begin() + ptrdiff_t(rowBefore), parts.end());
  const bool isSame = !runs.empty() && std::equal(runs.begin(), runs.end(), before.begin(), before.end(), [row](const auto& run, const Part& part) {
    return part.top == row && run.first == part.left && run.second == part.right;
  });
  // Columns 2 to 5 in both row 3 and row 4 become one part with bottom 3 and top 5.
  if (isSame) {
    for (Part& part : before) part.top = row + 1;
    return;
  }
  rowBefore = parts.size();
  for (const auto& [from, to] : runs) parts.push_back({picture, from, row, to, row + 1});
}
