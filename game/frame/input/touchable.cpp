#include "game/frame/input/touchable.h"
#include "engine/scene/authored.h"

void Touchable::OnTouch(const PelTouchPtr& touch) {
  activeTouch = touch;
  firstTouchPos = touch->screenPos.XY();
}

void Touchable::OnTouchEnd() {
  activeTouch = nullptr;
  firstTouchPos = {};
}

void Touchable::Paused(bool) {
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
