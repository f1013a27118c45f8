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
  using Range = std::pair<int, int>;       // first and last
  static uint64_t Columns(Range range) { return (~uint64_t(0) >> (COUNT - 1 - (range.second - range.first))) << range.first; }
  /// Some rows seen as one, a bit for each column.
  struct Rows {
    uint64_t used = 0, seenThrough = 0;
    Area Of(uint64_t columns) const { return {!(used & columns), !(seenThrough & columns)}; }
  };
  Rows Of(Range rows) const;
  /// Of what lies between two places, as shares.
  Area Between(Vec2 a, Vec2 b) const;
  static int CellAt(float share) { return std::clamp(int(share * COUNT), 0, COUNT - 1); }

 private:
  std::array<uint64_t, COUNT> used{}, seenThrough{};       // a bit for each cell, row by row
};
