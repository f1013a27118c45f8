#pragma once
#include "engine/ui/ui_button.h"
#include "game/frame/ui/popup_controller.h"

class PopupsManager;

/// The settings of a room: sounds and music on or off.
class SettingsPopup : public PopupController {
 public:
  void ShowSettings();                         // the settings button

  void Enabled() override;
  void Disabled() override;

  Ref<PopupsManager> popupsManager;
  Ref<UiToggle> toggleSFX, toggleMusic;

  BOOST_DESCRIBE_CLASS(SettingsPopup, (PopupController), (ShowSettings, popupsManager, toggleSFX, toggleMusic), (), ())

 private:
  void SetSounds(bool isOn);
  void SetMusic(bool isOn);
};
