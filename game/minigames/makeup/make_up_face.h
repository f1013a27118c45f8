#pragma once
#include "engine/ui/pointer.h"
#include "engine/scene/event.h"

/// Where the face is on the screen. Small children rub it with a bare finger: then the tool comes to the finger.
class MakeUpFace : public Component, public PointerPressHandler, public PointerDragHandler {
 public:
  Event<Vec2> OnRub;                           // pixels
  Event<> OnLetGo;

  void OnPointerDown(const PointerEvent& event) override { OnRub.Raise(event.position); }
  void OnDrag(const PointerEvent& event) override { OnRub.Raise(event.position); }
  void OnPointerUp(const PointerEvent&) override { OnLetGo.Raise(); }

  BOOST_DESCRIBE_CLASS(MakeUpFace, (Component), (), (), ())
};
