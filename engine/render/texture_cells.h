#pragma once
#include <array>
#include <cstdint>
#include <utility>
#include "engine/base/math.h"

/// Where a texture is clear and where nothing shines through it, on a grid of 64 x 64 cells.
class TextureCells {
 public:
  static constexpr int COUNT = 64;
  /// Takes in some of the rows, premultiplied, of a picture that is so high.
  void Add(const uint32_t* pixels, int width, int rows, int top, int height);

  struct Area {
    bool isClear = true, isSolid = true;
  };
  /// Of some columns and rows, each from the first to the last.
  Area Of(std::pair<int, int> columns, std::pair<int, int> rows) const;
  /// Of what lies between two places, as shares.
  Area Between(Vec2 a, Vec2 b) const;
  static int CellAt(float share) { return std::clamp(int(share * COUNT), 0, COUNT - 1); }

 private:
  std::array<uint64_t, COUNT> used{}, seenThrough{};       // a bit for each cell, row by row
};
