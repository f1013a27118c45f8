/*
 * Shrinks the button on a press, calls WhilePointerDown in each frame until the release, then
 * grows it back. Each new scaling cancels the one before, so that two never pull at the same
 * object.
 */
#include "game/frame/ui/hold_button.h"
#include "engine/scene/authored.h"
#include "engine/scene/tween.h"

namespace {
constexpr float HELD_SCALE = 0.7f, SCALE_TIME = 0.35f;     // seconds
}

void HoldButton::ScaleTo(float scale) {
  Tweens::Cancel(Scaled());
  Tweens::Scale(Scaled(), scale, SCALE_TIME).SetEase(Ease::OutBounce);
}

void HoldButton::OnPointerDown(const PointerEvent&) {
  ScaleTo(HELD_SCALE);
  IsPointerDown = true;
}

void HoldButton::OnPointerUp(const PointerEvent&) {
  ScaleTo(1);
  IsPointerDown = false;
}

void HoldButton::Disabled() {
  // Resets the flag without waiting for a release, so the callback doesn't go on once the button
  // is enabled again.
  if (!std::exchange(IsPointerDown, false)) return;
  Tweens::Cancel(Scaled());                  // it comes back at rest
  Scaled()->SetLocalScale(1);
}

void HoldButton::FrameStep() {
  if (IsPointerDown && WhilePointerDown) WhilePointerDown();
}

REGISTER_COMPONENT(HoldButton)
