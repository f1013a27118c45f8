/*
 * Finds room for textures in layers of cells, first fit from the lowest layer and row, with one
 * bit per cell. Free must get the same place and size that were taken, or it clears the wrong
 * bits.
 */
#include "engine/render/layer_plan.h"
#include <algorithm>

namespace {

int CellsFor(int pixels) { return (pixels + LayerPlan::CELL - 1) / LayerPlan::CELL; }
// Shifting a 32-bit value by 32 is undefined, hence the separate case.
uint32_t Bits(int count) { return count >= 32 ? ~0u : (1u << count) - 1; }

}  // namespace

std::optional<LayerPlan::Place> LayerPlan::TryTake(int width, int height) {
  const int w = CellsFor(width), h = CellsFor(height);
  for (int layer = 0; layer < LayerCount(); ++layer)
    for (int y = 0; y + h <= ROWS; ++y) {
      uint32_t taken = 0;
      for (int i = 0; i < h; ++i) taken |= layers[layer][y + i];
      for (int x = 0; x + w <= COLUMNS; ++x) {
        if (taken >> x & Bits(w)) continue;
        for (int i = 0; i < h; ++i) layers[layer][y + i] |= Bits(w) << x;
        return Place{layer, x * CELL, y * CELL};
      }
    }
  return std::nullopt;
}

LayerPlan::Place LayerPlan::Take(int width, int height) {
  if (std::optional<Place> place = TryTake(width, height)) return *place;
  layers.emplace_back();
  // The new layer is empty, so this succeeds for sides that fit a layer; larger ones would
  // dereference an empty optional.
  return *TryTake(width, height);
}

void LayerPlan::Free(const Place& place, int width, int height) {
  const uint32_t bits = Bits(CellsFor(width)) << place.x / CELL;
  for (int i = 0; i < CellsFor(height); ++i) layers[place.layer][place.y / CELL + i] &= ~bits;
}

bool LayerPlan::IsEmpty() const {
  return std::ranges::all_of(layers, [](const Layer& layer) { return layer == Layer(); });
}
