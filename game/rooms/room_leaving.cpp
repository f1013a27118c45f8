#include "engine/base/wall_clock.h"
#include "engine/scene/clock.h"
#include "game/creatures/roster/animals_manager.h"
#include "game/creatures/skins/cloth_skins_manager.h"
#include "game/creatures/skins/make_up_skins_manager.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/player_data_manager.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "game/frame/ui/popups_manager.h"
#include "game/rooms/room_background_loader.h"
#include "game/rooms/room_base.h"
#include "game/toys/items/items_display_base.h"
#include "sdk/analytics/tracking_manager.h"
#include "sdk/save/saved_data.h"

// A room is left once: whoever asks first says where to. The screen is covered, then the room frees what it holds, and the
// next scene loads.

namespace {

bool IsRoom(Scenes scene) { return scene == Scenes::MainRoom || scene == Scenes::SecondRoom; }

}  // namespace

void RoomBase::ToScene(Scenes scene) {
  if (scene == Scenes::IntroScene) return OnBack();
  if (IsLeaving() || int(scene) <= 0) return;
  playScene = scene;
  PlayerDataManager::Instance().LastTime = DateTime::Now();
  popupsManager->HideAll();
  SceneTransitionController::instance->CoverThen(this, [this] { GoToScene(); });
  // The reports know both rooms by this one name.
  TrackingManager::TrackSceneCoinsAndTime("MainRoom", coinsCollected, float(Clock::UnscaledTime() - startTime));
}

void RoomBase::GoToScene() {
  itemsDisplay->DisableAllItems();
  animalsManager->StopAnimalReplacement();
  animalsManager->RemoveSpecialEggPositions();
  animalsManager->SaveAllAnimalPositions();
  UnloadItemSkins();
  MusicController::StopAndUnloadCelebrationMusic();      // the masks go on with the room's music, but not with its party's
  animalsManager->UnloadAnimalAssets();
  StartRoutine(WaitForBackgroundUnload());
  if (backgroundLoader) backgroundLoader->UnloadAllBackgrounds();
}

/// What the next scene shows of its creatures stays.
void RoomBase::UnloadItemSkins() {
  const std::vector<AnimalTypes>& kept = animalsManager->AnimalsToKeepLoaded();
  switch (playScene) {
    case Scenes::DressUp:
      makeUpSkinsManager->TryUnloadAllAnimalsItemAssets(kept);
      clothSkinsController->TryResetAllAnimalsItemAssetRefs();
      break;
    case Scenes::MakeUp:
      clothSkinsController->TryUnloadAllAnimalsItemAssets(kept);
      makeUpSkinsManager->TryResetAllAnimalsItemAssetRefs();
      break;
    default:
      makeUpSkinsManager->TryUnloadAllAnimalsItemAssets();
      clothSkinsController->TryUnloadAllAnimalsItemAssets();
  }
}

Routine RoomBase::WaitForBackgroundUnload() {
  co_await Until([this] { return !backgroundLoader || backgroundLoader->AssetsUnloaded(); });
  SceneTransitionController::instance->StartSceneLoad(playScene);
  if (!IsRoom(playScene)) OnMiniGamePlay();
}

void RoomBase::OnMiniGamePlay() {
  TempDataManager::Instance().RecentlyVisitedRoom = roomID;
  TempDataManager::Instance().ReturnedFromMinigame = true;
}

// ---- Back to the title ----

void RoomBase::OnBack() {
  if (IsLeaving()) return;
  playScene = Scenes::IntroScene;
  PlayerDataManager::Instance().LastTime = DateTime::Now();
  SoundController::PlayUISound(UISounds::ButtonExit);
  MusicController::StopCurrentTrack();
  popupsManager->HideAll();
  SceneTransitionController::instance->CoverThen(this, [this] { LoadIntro(); });
}

void RoomBase::LoadIntro() {
  animalsManager->SaveAllAnimalPositions();
  UnloadItemSkins();
  animalsManager->UnloadAnimalAssets();
  SavedData::Save();
  SceneTransitionController::instance->StartSceneLoad(Scenes::IntroScene);
}

void RoomBase::SaveAsLeft() {
  PlayerDataManager::Instance().LastTime = DateTime::Now();      // the trash of an absence counts from here
  SavedData::SetInt(EXIT_TIME_KEY, int(GetTime()));
  animalsManager->SaveAllAnimalPositions();
  SavedData::Save();
}

void RoomBase::Quitting() { SaveAsLeft(); }

/// A phone may end the game while it is put aside, without a word. If it doesn't, the player was never away.
void RoomBase::Paused(bool paused) {
  if (paused) {
    exitTimeBefore = SavedData::GetInt(EXIT_TIME_KEY);
    SaveAsLeft();
  } else if (exitTimeBefore) {
    SavedData::SetInt(EXIT_TIME_KEY, exitTimeBefore);
  } else {
    SavedData::DeleteKey(EXIT_TIME_KEY);
  }
}
