#include "game/frame/scenes/loading_scene_controller.h"
#include "engine/data/asset.h"
#include "engine/scene/scene.h"
#include "game/frame/scenes/scene_transition_controller.h"

void LoadingSceneController::FirstFrame() { StartRoutine(ChangeScenes()); }

Routine LoadingSceneController::ChangeScenes() {
  std::string old = EnumName(SceneTransitionController::SceneToUnload);
  SceneLoader::Unload(old);
  co_await Until([&old] { return !SceneLoader::Find(old); });
  Assets::ReleaseUnused();
  // This object ends with the load, and the routine with it.
  SceneLoader::Load(EnumName(SceneTransitionController::SceneToLoad));
}
