/*
 * Runs the title screen. `FirstFrame` makes sure that there is a cover, opens it if needed, loads
 * the pictures and brings switches and sound in line with the saved settings. After that
 * `FrameStep` lets the start button pulse until the player leaves through `LeaveFor`, which hands
 * the chosen scene to the transition controller.
 */
#include "game/frame/scenes/start_menu_manager.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/progress/christmas_event_data_manager.h"
#include "game/frame/progress/save_keys.h"
#include "game/frame/progress/temp_data_manager.h"
#include "game/frame/scenes/scene_transition_controller.h"
#include "sdk/account/membership/promo.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr float PULSE = 0.1f, PULSE_SPEED = 4;             // share of the size; radians a second
}

void ImageLoader::LoadImages() const { background->picture = PictureAsset("Intro/" + path); }

void ImageLoader::UnloadImage() const {
  // The image lets go of its picture first, so that the release below can find it unused.
  background->picture = {};
  Assets::ReleaseUnused();
}

void TitleLogo::FirstFrame() {
  logo->Animations().Set(0, "appear", false);
  // Queued on the same track, so the looping animation begins when "appear" has played once.
  logo->Animations().Queue(0, logo->animation, true);
}

void StartMenuManager::FirstFrame() {
  // The first scene brings the cover, unless its template is damaged: then scenes change without one.
  const Ref<SceneTransitionController>& transition = SceneTransitionController::instance;
  // `transition` is a reference to the static `instance`, not a copy, so it shows the new
  // controller once that has registered itself.
  if (!transition) SceneObject::Create("SceneTransition")->Add<SceneTransitionController>();
  // It came from a room, or a link called it up while the screen was being covered for another scene.
  if (TempDataManager::Instance().RoomVisitCounter > 0 || transition->FadeActive) transition->HideLoadingScreen(0, true);
  ChristmasEventDataManager::Instance();
  for (const ImageLoader& image : imageLoader) image.LoadImages();

  toggleMusic->onChanged.Add(this, &StartMenuManager::SetMusic);
  toggleSFX->onChanged.Add(this, &StartMenuManager::SetSounds);
  // Set silently, as the handlers are already attached; the two calls below then apply each state
  // exactly once.
  toggleMusic->SetOnSilently(MusicController::IsMusicEnabled());
  toggleSFX->SetOnSilently(SoundController::IsSFXEnabled());
  SetMusic(toggleMusic->IsOn());
  SetSounds(toggleSFX->IsOn());
  MusicController::PlayMusic(Track::Intro);
  // Only now do the switches click: the calls above were not the player's.
  skipSound = false;
  // Lets the title take touches at once; `HideLoadingScreen` alone would block them until the
  // cover is fully open.
  transition->RaycastBlock()->raycastTarget = false;
}

void StartMenuManager::FrameStep() {
  // A pressed button or a running tween keeps its own scale, which the pulse would overwrite in
  // each frame.
  if (startButtonObj->IsPointerDown || Tweens::IsRunning(startButtonObj->Object())) return;
  // Swings between 0.9 and 1.1 of the size, once in about 1.6 seconds (2 pi / 4).
  startButtonObj->Object()->SetLocalScale(1 + PULSE * float(std::sin(PULSE_SPEED * Clock::Time())));
}

void StartMenuManager::PlayClick() const {
  if (!skipSound) SoundController::PlayUISound(UISounds::ButtonClick);
}

void StartMenuManager::SetMusic(bool isOn) {
  PlayClick();
  MusicController::SetMusicEnabled(isOn);
}

void StartMenuManager::SetSounds(bool isOn) {
  PlayClick();
  SoundController::instance->SetSFXEnabled(isOn);
}

void StartMenuManager::LeaveFor(Scenes scene) {
  // `exchange` returns the old value: false for the first press, which goes on, and true for later
  // ones.
  if (std::exchange(isLeaving, true)) return;              // pressed twice
  PlayClick();
  WelcomeNewPlayer();
  SceneTransitionController* transition = SceneTransitionController::instance.Get();
  transition->CoverThen(this, [transition, scene] { transition->StartSceneLoad(scene); });
  // The music stops as the cover begins to close; only the scene load waits for the full cover.
  MusicController::StopCurrentTrack();
  HidePanelAdTemporarily();
  SubscriptionPanel::FadeOut();
}

void StartMenuManager::WelcomeNewPlayer() {
  if (SavedData::GetInt(SaveKeys::TUTORIAL_MODE) == 0) TempDataManager::Instance().TutorialMode = true;
}

void StartMenuManager::HidePanelAdTemporarily() {
  if (panelAd) panelAd->SetActive(false);
}

REGISTER_COMPONENT(StartMenuManager, TitleLogo)
