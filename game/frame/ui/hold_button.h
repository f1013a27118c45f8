#pragma once
#include "engine/ui/ui_button.h"

/// A button that shrinks while it is held and does something in every frame meanwhile. What it does on a click is the
/// UiButton's beside it.
class HoldButton : public Component, public PointerPressHandler {
 public:
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void FrameStep() override;
  void Disabled() override;

  bool IsPointerDown = false;
  std::function<void()> WhilePointerDown;
  Ref<SceneObject> customScalingObject;      // shrinks in its place

  BOOST_DESCRIBE_CLASS(HoldButton, (Component), (customScalingObject), (), ())

 private:
  SceneObject* Scaled() { return customScalingObject ? customScalingObject.Get() : Object(); }
  void ScaleTo(float scale);
};
