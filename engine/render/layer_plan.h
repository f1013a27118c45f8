#pragma once
#include <array>
#include <cstdint>
#include <vector>

/// Which places of the shared layers are taken. Textures of all sizes lie side by side on layers of 2048 x 2048 pixels,
/// in whole cells of 64 x 64, and leave in any order.
class LayerPlan {
 public:
  static constexpr int SIZE = 2048, CELL = 64;

  struct Place {
    int layer = 0, x = 0, y = 0;           // pixels
  };
  /// Adds a layer when nothing is free; sides must not be larger than a layer.
  Place Take(int width, int height);
  void Free(const Place& place, int width, int height);
  int LayerCount() const { return int(layers.size()); }
  /// Half of the layers would do.
  bool IsSparse() const;

 private:
  static constexpr int CELLS = SIZE / CELL;
  using Layer = std::array<uint32_t, CELLS>;   // a bit for each taken cell, row by row
  std::vector<Layer> layers;
};
