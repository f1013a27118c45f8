#include "sdk/account/membership/membership_scenes.h"
#include <map>
#include "engine/scene/scene.h"

namespace {
std::map<std::string, std::weak_ptr<SceneLoad>> loads;       // the last of each scene
}

void MembershipScenes::Open(const std::string& name) {
  std::shared_ptr<SceneLoad> last = loads[name].lock();
  if (IsOpen(name) || (last && !last->done && !last->failed)) return;
  loads[name] = SceneLoader::Load(name, LoadMode::Additive);
}

bool MembershipScenes::IsOpen(const std::string& name) { return SceneLoader::Find(name); }

void MembershipScenes::Close(const std::string& name) {
  if (IsOpen(name)) SceneLoader::Unload(name);
}
