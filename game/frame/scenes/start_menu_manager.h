#pragma once
#include "engine/ui/ui_button.h"
#include "engine/ui/ui_image.h"
#include "engine/ui/ui_skeleton.h"
#include "game/frame/scenes/scenes.h"
#include "game/frame/ui/hold_button.h"

/// A picture of the title, in memory only while the title shows.
struct ImageLoader {
  void LoadImages() const;
  void UnloadImage() const;
  void CheckNames(const NameFault& fault) const {
    if (!Picture::Exists("Intro/" + path)) fault("path", "there is no 'Intro/" + path + "'");
  }

  Ref<UiImage> background;
  std::string path;                          // below "Intro/"
};
BOOST_DESCRIBE_STRUCT(ImageLoader, (), (background, path))

/// The game's name: its letters drop in, then it goes on with the authored animation.
class TitleLogo : public Component {
 public:
  void FirstFrame() override;

 private:
  Ref<UiSkeleton> logo;

  BOOST_DESCRIBE_CLASS(TitleLogo, (Component), (), (), (logo))
};

/// The title screen: the way into the game, and the switches for sounds and music.
class StartMenuManager : public Component {
 public:
  void StartGame() { LeaveFor(Scenes::MainRoom); }
  void LeaveFor(Scenes scene);
  /// A new player's first newborn grows up with its first bottle.
  static void WelcomeNewPlayer();
  void HidePanelAdTemporarily();
  void TryShowPanelAd() {}                   // the game has none

  void FirstFrame() override;
  void FrameStep() override;

 private:
  void SetMusic(bool isOn);
  void SetSounds(bool isOn);
  void PlayClick() const;

  std::vector<ImageLoader> imageLoader;
  Ref<SceneObject> panelAd;
  Ref<UiToggle> toggleSFX, toggleMusic;
  Ref<HoldButton> startButtonObj;
  bool skipSound = true;                     // while the switches are set to what was saved
  bool isLeaving = false;

  BOOST_DESCRIBE_CLASS(StartMenuManager, (Component), (StartGame, HidePanelAdTemporarily), (),
                       (imageLoader, panelAd, toggleSFX, toggleMusic, startButtonObj))
};
