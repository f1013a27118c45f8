/*
 * Keeps the touch that a thing is handling, lets a second finger take over from the first, and
 * measures how far the finger has strayed. `OnTouch` stores the touch, and `OnTouchEnd` forgets
 * it. `TouchableEvent` watches it in between and passes each stage on to listeners and content.
 */
#include "game/frame/input/touchable.h"
#include "engine/device/device.h"
#include "engine/scene/authored.h"

namespace {
constexpr float SWIPE_DELTA = 30, COARSE_DPI = 96;         // pixels on a coarse screen
}

void Touchable::OnTouch(const PelTouchPtr& touch) {
  activeTouch = touch;
  otherTouch = nullptr;
  firstTouchPos = touch->screenPos.XY();
}

void Touchable::ForgetTouch() {
  activeTouch = nullptr;
  firstTouchPos = {};
}

bool Touchable::JoinsHand(const PelTouchPtr& touch) {
  if (!activeTouch) return false;
  otherTouch = touch;
  return true;
}

bool Touchable::GoesOnInHand() {
  if (!activeTouch || !activeTouch->HasEnded() || !otherTouch || !otherTouch->active) return false;
  // The start moves by the gap between the fingers, so that the way so far is kept: start 100,
  // first finger at 110, other at 160 give a start of 150, and still 10 strayed.
  firstTouchPos += otherTouch->touch.position - activeTouch->touch.position;
  activeTouch = std::exchange(otherTouch, nullptr);
  return true;
}

/// On the glass of a fine screen as far as on that of a coarse one.
bool Touchable::HasStrayed() const {
  const Vec2 way = activeTouch->touch.position - firstTouchPos;
  // At 192 dpi the limit is 60 pixels; at 72 dpi it stays 30, as the factor doesn't fall below 1.
  return std::max(std::abs(way.x), std::abs(way.y)) > SWIPE_DELTA * std::max(1.0f, Device::Dpi() / COARSE_DPI);
}

void Touchable::Paused(bool) {
  // The flag doesn't matter: once the touch is forgotten, a further call finds none and does
  // nothing.
  if (activeTouch) OnTouchEnd();
}

void Touchable::Focused(bool) {
  if (activeTouch) OnTouchEnd();
}

void TouchableEvent::OnTouch(const PelTouchPtr& touch) {
  Touchable::OnTouch(touch);
  touchStart.Run();
  TouchStartEvent.Raise();
  TouchStartEventObjParam.Raise(Object());
}

void TouchableEvent::FrameStep() {
  if (!activeTouch) return;
  if (activeTouch->HasEnded()) {
    OnTouchEnd();
  } else {
    touchHold.Run();
    TouchHoldEvent.Raise();
  }
}

void TouchableEvent::OnTouchEnd() {
  Touchable::OnTouchEnd();
  touchEnd.Run();
  TouchEndEvent.Raise();
  TouchEndEventObjParam.Raise(Object());
}

REGISTER_COMPONENT(TouchableEvent)
