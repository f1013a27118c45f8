#pragma once
#include "engine/ui/pointer.h"
#include "engine/scene/event.h"

/// Where the face is on the screen. Small children rub it with a bare finger: then the tool comes to the finger.
class MakeUpFace : public Component, public PointerPressHandler, public PointerClickHandler, public PointerDragHandler {
 public:
  Event<Vec2> OnRub, OnTap;                    // pixels
  Event<> OnLetGo;

  void OnPointerDown(const PointerEvent& event) override { OnRub.Raise(event.position); }
  void OnPointerClick(const PointerEvent& event) override { OnTap.Raise(event.position); }
  void OnDrag(const PointerEvent& event) override { OnRub.Raise(event.position); }
  void OnPointerUp(const PointerEvent&) override { OnLetGo.Raise(); }

  BOOST_DESCRIBE_CLASS(MakeUpFace, (Component), (), (), ())
};
