#include "engine/render/card_store.h"
#include "engine/render/card.h"

namespace {

struct SharedSheet {
  uint16_t sheet = 0;
  bool open = true;                        // may still get layers
  LayerPlan plan;
};

struct Store {
  uint32_t epoch = 0;                      // the card's
  std::vector<SharedSheet> sheets;
  std::vector<CardStore::Place> leaving;
};

Store& Get() {
  static Store& store = *new Store;
  if (store.epoch != Card::Epoch()) store = {.epoch = Card::Epoch()};
  return store;
}

}  // namespace

bool CardStore::IsShared(int width, int height) {
  return width <= LayerPlan::WIDTH && height <= LayerPlan::HEIGHT && width * height <= LayerPlan::WIDTH * LayerPlan::HEIGHT / 2;
}

std::optional<CardStore::Place> CardStore::Find(int width, int height) {
  for (SharedSheet& shared : Get().sheets) {
    if (shared.open) return Place{shared.sheet, true, shared.plan.Take(width, height), width, height};
    if (std::optional<LayerPlan::Place> place = shared.plan.TryTake(width, height)) return Place{shared.sheet, true, *place, width, height};
  }
  return std::nullopt;
}

CardStore::Place CardStore::Add(int width, int height, bool shared) {
  if (!shared) return {Card::AddSheet(width, height), false, {}, width, height};
  Get().sheets.push_back({Card::AddSheet(LayerPlan::WIDTH, LayerPlan::HEIGHT)});
  return *Find(width, height);
}

void CardStore::Free(const Place& place, bool mayBeInFrame) {
  Store& store = Get();
  if (mayBeInFrame) return store.leaving.push_back(place);
  if (!place.shared) return Card::RemoveSheet(place.sheet);
  for (size_t i = 0; i < store.sheets.size(); ++i) {
    SharedSheet& shared = store.sheets[i];
    if (shared.sheet != place.sheet) continue;
    shared.plan.Free(place.at, place.width, place.height);
    if (!shared.plan.IsEmpty()) return;
    Card::RemoveSheet(shared.sheet);
    store.sheets.erase(store.sheets.begin() + i);
    return;
  }
}

void CardStore::CloseSheets() {
  for (SharedSheet& shared : Get().sheets)
    if (std::exchange(shared.open, false)) Card::SetLayers(shared.sheet, shared.plan.LayerCount());
}

void CardStore::FrameIsDrawn() {
  for (const Place& place : std::exchange(Get().leaving, {})) Free(place, false);
}

int CardStore::LayerCount() {
  int count = 0;
  for (const SharedSheet& shared : Get().sheets) count += shared.plan.LayerCount();
  return count;
}
