#include "game/frame/scenes/deep_link_handler.h"
#include "engine/base/log.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/room.h"
#include "game/frame/scenes/start_menu_manager.h"

// The name comes from outside, from anyone: only the game's own scenes may open, not those behind a parents' question.
void DeepLinkHandler::OpenScene(const std::string& sceneName) {
  std::string name = sceneName.empty() ? "Pelmora_Loading_Screen" : sceneName;
  LogInfo("Trying to load '" + name + "'");
  std::optional<Scenes> scene = EnumFromName<Scenes>(name);
  if (!scene || scene == Scenes::None || scene == Scenes::LoadingScene) return LogWarning("a link can't open '" + name + "': the game has no such scene");
  // As by a button: what the player leaves saves and fades out in its own way. From a room, the start is the title.
  StartMenuManager* title = FindComponent<StartMenuManager>();
  StartMenuManager::WelcomeNewPlayer();          // who may never have seen the title
  if (Room::current) Room::current->ToScene(scene == Scenes::PelmoraIntro ? Scenes::IntroScene : *scene);
  else if (title && scene != Scenes::PelmoraIntro) title->LeaveFor(*scene);
  else SceneLoader::Load(name);
}

REGISTER_COMPONENT(DeepLinkHandler)
