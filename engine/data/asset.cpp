/*
 * Keeps loaded assets in one map for the whole program, keyed by type and path together, so two
 * types can share a path. The map's own reference counts as one, and an entry may go when no other
 * is left.
 */
#include "engine/data/asset.h"
#include <map>

namespace {
// Made on first use, so it is ready even for a caller that runs during static initialisation.
std::map<std::pair<std::type_index, std::string>, std::shared_ptr<const void>, std::less<>>& Store() {
  static std::map<std::pair<std::type_index, std::string>, std::shared_ptr<const void>, std::less<>> store;
  return store;
}
}  // namespace

std::shared_ptr<const void> Assets::Find(std::type_index type, std::string_view path) {
  auto found = Store().find(std::pair(type, std::string(path)));
  return found == Store().end() ? nullptr : found->second;
}

// An asset already under this key is replaced; its other holders keep the old one.
void Assets::Keep(std::type_index type, std::string_view path, std::shared_ptr<const void> asset) {
  Store()[{type, std::string(path)}] = std::move(asset);
}

int Assets::ReleaseUnused() {
  int released = 0;
  // An asset may hold others, which become free with it: go on until nothing changes.
  for (bool again = true; again;) {
    again = false;
    for (auto at = Store().begin(); at != Store().end();) {
      if (at->second.use_count() > 1) { ++at; continue; }
      // Keeps the asset alive until its entry is gone, so its destructor doesn't run inside
      // `erase`.
      auto last = std::move(at->second);
      at = Store().erase(at);
      ++released;
      again = true;
    }
  }
  return released;
}

void Assets::Release(std::type_index type, std::string_view path) {
  auto found = Store().find(std::pair(type, std::string(path)));
  if (found == Store().end() || found->second.use_count() > 1) return;
  auto last = std::move(found->second);              // its end may change the store
  Store().erase(found);
}

void Assets::Clear() { Store().clear(); }
