/*
 * Ties two toggles to the sound and music controllers while the popup is enabled. Each opening
 * first copies the current settings into the toggles and then listens; a change goes straight to
 * its controller, followed by a click.
 */
#include "game/frame/ui/settings_popup.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/music_controller.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/ui/popups_manager.h"

void SettingsPopup::ShowSettings() {
  popupsManager->ShowPopup(Popups::Settings);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void SettingsPopup::Enabled() {
  PopupController::Enabled();
  // Set silently, so that opening the popup doesn't count as a change by the player.
  toggleSFX->SetOnSilently(SoundController::IsSFXEnabled());
  toggleMusic->SetOnSilently(MusicController::IsMusicEnabled());
  toggleSFX->onChanged.Add(this, &SettingsPopup::SetSounds);
  toggleMusic->onChanged.Add(this, &SettingsPopup::SetMusic);
}

void SettingsPopup::Disabled() {
  // Undoes what Enabled added, or listeners could pile up with each opening.
  toggleSFX->onChanged.Remove(this, &SettingsPopup::SetSounds);
  toggleMusic->onChanged.Remove(this, &SettingsPopup::SetMusic);
}

void SettingsPopup::SetSounds(bool isOn) {
  if (SoundController::instance) SoundController::instance->SetSFXEnabled(isOn);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void SettingsPopup::SetMusic(bool isOn) {
  MusicController::SetMusicEnabled(isOn);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

REGISTER_COMPONENT(SettingsPopup)
