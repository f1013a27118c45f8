#pragma once
#include "engine/audio/audio_source.h"
#include "engine/scene/scene.h"
#include "engine/skeleton/skeleton_renderer.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_text.h"
#include "game/frame/scenes/scenes.h"

/// Plays the sound of the maker's logo.
class IntroSoundController : public Component {
 public:
  void PlayIntroSound();
  void FirstFrame() override { PlayIntroSound(); }

 private:
  Ref<AudioSource> audioPlayer;
  SoundAsset intro;
  float delay = 0;                           // seconds after the scene's start

  BOOST_DESCRIBE_CLASS(IntroSoundController, (Component), (PlayIntroSound), (), (audioPlayer, intro, delay))
};

/// A bar that fills up, with its share as a text.
class ProgressBar : public Component {
 public:
  void Created() override;
  void FrameStep() override;

  float Value = 0;                           // 0..1
  Event<float> OnChange;                     // in every frame until it is done
  Event<> OnDone;                            // once; then both forget their handlers

 private:
  Ref<UiImage> m_fillImage;
  Ref<UiText> m_fillText;
  bool m_isDone = false;

  BOOST_DESCRIBE_CLASS(ProgressBar, (Component), (), (), (m_fillImage, m_fillText))
};

/// Waits until the maker's logo has played, then loads the title behind a progress bar.
class Loader : public Component {
 public:
  void Created() override;
  void FrameStep() override;

  Ref<SceneObject> progressBarHolder;
  Ref<ProgressBar> progressBar;
  Ref<SkeletonRenderer> animator;            // the logo; without one it loads at once
  std::string animName = "owl_full_4";
  Scenes sceneToLoad = Scenes::IntroScene;

  BOOST_DESCRIBE_CLASS(Loader, (Component), (progressBarHolder, progressBar, animator, animName, sceneToLoad), (), ())

 private:
  bool IsLogoPlaying() const;
  void Start();
  Routine Load();

  std::shared_ptr<SceneLoad> asyncOperation;
  float progressValue = 0;                   // where the bar goes
  float timer = 0;                           // seconds since the scene was read
};
