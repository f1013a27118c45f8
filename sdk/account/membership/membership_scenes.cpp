/*
 * Lays scenes over the game, remembering the last load of each so that a second request during
 * loading is dropped.
 */
#include "sdk/account/membership/membership_scenes.h"
#include <map>
#include "engine/scene/scene.h"

namespace {
std::map<std::string, std::weak_ptr<SceneLoad>> loads;       // the last of each scene
bool IsComing(const std::weak_ptr<SceneLoad>& last) {
  std::shared_ptr<SceneLoad> load = last.lock();
  // A load that is done, failed or already released no longer counts, so a failed scene can be
  // asked for again.
  return load && !load->done && !load->failed;
}
}  // namespace

void MembershipScenes::Open(const std::string& name) {
  if (IsOpen(name) || IsComing(loads[name])) return;
  loads[name] = SceneLoader::Load(name, LoadMode::Additive);
}

bool MembershipScenes::IsOpen(const std::string& name) { return SceneLoader::Find(name); }

bool MembershipScenes::IsAnyComing() {
  return std::ranges::any_of(loads, [](const auto& load) { return IsComing(load.second); });
}

void MembershipScenes::Close(const std::string& name) {
  if (IsOpen(name)) SceneLoader::Unload(name);
}
