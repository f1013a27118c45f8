/*
 * Runs onClick as soon as the finger lands and shows the button pressed until it lifts. FrameStep
 * leaves out the base version, so the speaker doesn't follow the finger.
 */
#include "game/creatures/care/item_speaker.h"
#include "engine/scene/authored.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/ui/ui_animated_button.h"

void ItemSpeaker::OnTouch(const PelTouchPtr& touch) {
  btn->clicked = true;
  onClick.Run();
  ItemBehaviour::OnTouch(touch);
  SoundController::PlayUISound(UISounds::ButtonClick);
}

void ItemSpeaker::FrameStep() {
  if (activeTouch && !activeTouch->HasEnded()) return;
  btn->clicked = false;
  activeTouch = nullptr;
}

REGISTER_COMPONENT(ItemSpeaker)
