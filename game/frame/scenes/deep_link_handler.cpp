#include "game/frame/scenes/deep_link_handler.h"
#include "engine/base/log.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/scenes.h"

// The name comes from outside, from anyone: only the game's own scenes may open, not those behind a parents' question.
void DeepLinkHandler::OpenScene(const std::string& sceneName) {
  std::string name = sceneName.empty() ? "Pelmora_Loading_Screen" : sceneName;
  LogInfo("Trying to load '" + name + "'");
  std::optional<Scenes> scene = EnumFromName<Scenes>(name);
  if (scene && scene != Scenes::None) SceneLoader::Load(name);
  else LogWarning("a link can't open '" + name + "': the game has no such scene");
}

REGISTER_COMPONENT(DeepLinkHandler)
