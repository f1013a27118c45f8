#pragma once
#include <array>
#include <cstdint>
#include <optional>
#include <vector>

/// Which places of a shared sheet's layers are taken. Textures of all sizes lie side by side, in whole cells of 64 x 64,
/// and leave in any order.
class LayerPlan {
 public:
  static constexpr int WIDTH = 2048, HEIGHT = 1088, CELL = 64;      // 1024 and a margin fit

  struct Place {
    int layer = 0, x = 0, y = 0;           // pixels
  };
  /// Adds a layer when nothing is free; sides must not be larger than a layer.
  Place Take(int width, int height);
  /// Only on the layers that there are.
  std::optional<Place> TryTake(int width, int height);
  void Free(const Place& place, int width, int height);
  void AddLayers(int count) { layers.resize(layers.size() + size_t(count)); }
  int LayerCount() const { return int(layers.size()); }
  bool IsEmpty() const;

 private:
  static constexpr int ROWS = HEIGHT / CELL, COLUMNS = WIDTH / CELL;
  using Layer = std::array<uint32_t, ROWS>;    // a bit for each taken cell, row by row
  std::vector<Layer> layers;
};
