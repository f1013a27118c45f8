#pragma once
#include "engine/ui/pointer.h"
#include "engine/scene/event.h"
#include "game/frame/input/painting_finger.h"

/// Where the face is on the screen. Small children rub it with a bare finger: then the tool comes to the finger. To one only, or a
/// palm beside it would draw lines across the face.
class MakeUpFace : public Component, public PointerPressHandler, public PointerClickHandler, public PointerDragHandler {
 public:
  Event<Vec2> OnRub, OnTap;                    // pixels
  Event<> OnLetGo;

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override { OnTap.Raise(event.position); }
  void OnDrag(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(MakeUpFace, (Component), (), (), ())

 private:
  PaintingFinger painter;
};
