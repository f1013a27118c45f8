/*
 * Hands out rectangles in the layers of shared sheets, or a whole sheet for something large. While
 * a shared sheet is open its plan takes whatever comes; CloseSheets then fixes the number of
 * layers, and later requests have to fit into gaps. Places freed while the frame may still show
 * them wait in a list until FrameIsDrawn. This state belongs to one epoch of the card and is
 * dropped when that changes.
 */
#include "engine/render/card_store.h"
#include <utility>
#include "engine/render/card.h"

namespace {

constexpr int SPARE_LAYERS = 2;             // what comes into view next, such as a prize, would else need another sheet

struct SharedSheet {
  uint16_t sheet = 0;
  int made = 0;                            // layers on the card
  bool open = true;                        // may still get some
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

std::optional<CardStore::Place> CardStore::Find(int width, int height, uint16_t sheet) {
  for (SharedSheet& shared : Get().sheets) {
    if (sheet && shared.sheet != sheet) continue;
    if (shared.open) return Place{shared.sheet, true, shared.plan.Take(width, height), width, height};
    if (std::optional<LayerPlan::Place> place = shared.plan.TryTake(width, height)) return Place{shared.sheet, true, *place, width, height};
  }
  return std::nullopt;
}

CardStore::Place CardStore::Add(int width, int height, bool shared) {
  if (!shared) return {Card::AddSheet(width, height), false, {}, width, height};
  Get().sheets.push_back({Card::AddSheet(LayerPlan::WIDTH, LayerPlan::HEIGHT)});
  // The sheet just added is open, so Find gets a place there at the latest and the optional holds
  // one.
  return *Find(width, height);
}

void CardStore::Free(const Place& place, bool mayBeInFrame) {
  Store& store = Get();
  if (mayBeInFrame) return store.leaving.push_back(place);
  if (!place.shared) return Card::RemoveSheet(place.sheet);
  for (SharedSheet& shared : store.sheets)
    if (shared.sheet == place.sheet) shared.plan.Free(place.at, place.width, place.height);
}

void CardStore::FrameIsDrawn() {
  for (const Place& place : std::exchange(Get().leaving, {})) Free(place, false);
  std::erase_if(Get().sheets, [](const SharedSheet& shared) {
    // The first sheet stays even when it is empty, for Reopen to start from.
    const bool goes = &shared != &Get().sheets.front() && !shared.open && shared.plan.IsEmpty();
    if (goes) Card::RemoveSheet(shared.sheet);
    return goes;
  });
}

void CardStore::Reopen() {
  // Places that still wait have to go back to the old plans first; freed later they would hit the
  // fresh ones.
  FrameIsDrawn();
  for (SharedSheet& shared : Get().sheets) shared = {.sheet = shared.sheet, .made = shared.made};
}

void CardStore::CloseSheets() {
  for (SharedSheet& shared : Get().sheets) {
    if (!std::exchange(shared.open, false)) continue;
    const int needed = shared.plan.LayerCount();
    const bool isFirst = &shared == &Get().sheets.front();      // others only last until what is seen has moved together
    // A first sheet that needs 3 layers gets 5, two of them free. When a later scene needs 4, the
    // 5 suffice; when it needs 5, the sheet is set to 7.
    if (shared.made < needed + isFirst) Card::SetLayers(shared.sheet, shared.made = needed + (isFirst ? SPARE_LAYERS : 0));
    shared.plan.AddLayers(shared.made - needed);
  }
}

uint16_t CardStore::Home() {
  const std::vector<SharedSheet>& sheets = Get().sheets;
  if (sheets.size() < 2) return 0;
  return std::max_element(sheets.begin(), sheets.end(), [](const SharedSheet& a, const SharedSheet& b) { return a.made < b.made; })->sheet;
}

int CardStore::LayerCount() {
  int count = 0;
  for (const SharedSheet& shared : Get().sheets) count += shared.plan.LayerCount();
  return count;
}
