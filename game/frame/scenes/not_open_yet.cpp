/*
 * Opens the cover and plays the intro track when its scene starts; `GoBack` covers the screen
 * again and loads the room scene that the temporary data names as the previous one.
 */
#include "game/frame/scenes/not_open_yet.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"

void NotOpenYet::FirstFrame() {
  if (MusicController::instance) MusicController::instance->PlayMusic(Track::Intro);
  SceneTransitionController::instance->HideLoadingScreen(0.5f, true);
}

void NotOpenYet::GoBack() {
  SceneTransitionController* transition = SceneTransitionController::instance.Get();
  // `FadeActive` spans closing and opening, so a second press neither repeats the sound nor queues
  // another change.
  if (transition->FadeActive) return;
  SoundController::PlayUISound(UISounds::ButtonExit);
  if (MusicController::instance) MusicController::instance->StopCurrentTrack();
  transition->CoverThen(this, [transition] { transition->StartSceneLoad(TempDataManager::Instance().PreviousRoomScene()); });
}

REGISTER_COMPONENT(NotOpenYet)
