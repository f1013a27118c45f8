#include "engine/render/layer_plan.h"
#include <bit>

namespace {

int CellsFor(int pixels) { return (pixels + LayerPlan::CELL - 1) / LayerPlan::CELL; }
uint32_t Bits(int count) { return count >= 32 ? ~0u : (1u << count) - 1; }

}  // namespace

LayerPlan::Place LayerPlan::Take(int width, int height) {
  const int w = CellsFor(width), h = CellsFor(height);
  for (int layer = 0;; ++layer) {
    if (layer == LayerCount()) layers.emplace_back();
    for (int y = 0; y + h <= CELLS; ++y) {
      uint32_t taken = 0;
      for (int i = 0; i < h; ++i) taken |= layers[layer][y + i];
      for (int x = 0; x + w <= CELLS; ++x) {
        if (taken >> x & Bits(w)) continue;
        for (int i = 0; i < h; ++i) layers[layer][y + i] |= Bits(w) << x;
        return {layer, x * CELL, y * CELL};
      }
    }
  }
}

void LayerPlan::Free(const Place& place, int width, int height) {
  const uint32_t bits = Bits(CellsFor(width)) << place.x / CELL;
  for (int i = 0; i < CellsFor(height); ++i) layers[place.layer][place.y / CELL + i] &= ~bits;
}

bool LayerPlan::IsSparse() const {
  int taken = 0;
  for (const Layer& layer : layers)
    for (uint32_t row : layer) taken += std::popcount(row);
  return layers.size() > 1 && taken * 2 < int(layers.size()) * CELLS * CELLS;
}
