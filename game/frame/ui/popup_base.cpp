/*
 * Drives a panel through its states: it springs from nothing to full size, rests, and is switched
 * off on the frame step after a hide. Show does the first step of growth itself, and FrameStep
 * carries on from there.
 */
#include "game/frame/ui/popup_base.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"

void PopupBase::FirstFrame() {
  state = defaultState;
  if (state == PopupState::BeginShow) Show();
  if (state == PopupState::BeginHide) Hide();
}

void PopupBase::Show() {
  state = PopupState::BeginShow;
  // The speed goes back to zero too, or a panel shown again would start with what was left of its
  // last growth.
  scale = velocity = 0;
  Object()->SetActive(true);
  Grow();
}

void PopupBase::Hide() { state = PopupState::BeginHide; }

void PopupBase::Grow() {
  scale = SmoothDamp(scale, 1, velocity, smoothTime, Clock::DeltaTime());
  // SmoothDamp only creeps up on 1. The snap makes the exact comparison below come true and ends
  // the growth.
  if (scale > 0.999f) scale = 1;
  Object()->SetLocalScale(scale);
  if (scale == 1) state = PopupState::Active;
}

void PopupBase::FrameStep() {
  if (state == PopupState::BeginShow) return Grow();
  if (state != PopupState::BeginHide) return;
  state = PopupState::Inactive;
  Object()->SetActive(false);
}

void UIButtonClosePopupOnClick::Created() {
  if (UiButton* button = Find<UiButton>()) button->onClick.Add(this, &UIButtonClosePopupOnClick::Close);
}

void UIButtonClosePopupOnClick::Close() {
  if (popup) popup->Hide();
  SoundController::PlayUISound(UISounds::ButtonExit);
}

REGISTER_COMPONENT(PopupBase, UIButtonClosePopupOnClick)
