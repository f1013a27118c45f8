/*
 * Starts the main room: the shared room start runs first, and the loading screen is hidden last.
 */
#include "game/frame/rooms/main_room.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/scenes/scene_transition_controller.h"

void MainRoom::FirstFrame() {
  RoomBase::FirstFrame();
  SoundController::instance->FadeInSFX();
  ExtendRoom(true);
  SceneTransitionController::instance->HideLoadingScreen(0.5f, false);
}
