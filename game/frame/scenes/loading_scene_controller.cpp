#include "game/frame/scenes/loading_scene_controller.h"
#include "engine/data/asset.h"
#include "engine/scene/authored.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/scene_transition_controller.h"

void LoadingSceneController::FirstFrame() { StartRoutine(ChangeScenes()); }

Routine LoadingSceneController::ChangeScenes() {
  std::string old = EnumName(SceneTransitionController::SceneToUnload);
  SceneLoader::Unload(old);
  co_await Until([&old] { return !SceneLoader::Find(old); });
  Assets::ReleaseUnused();
  // This object ends with the load, and the routine with it. Only a damaged scene is heard of here: the title then stands in.
  std::shared_ptr<SceneLoad> load = SceneLoader::Load(EnumName(SceneTransitionController::SceneToLoad));
  co_await Until([&load] { return load->failed; });
  SceneLoader::Load(EnumName(Scenes::IntroScene));
}

REGISTER_COMPONENT(LoadingSceneController)
