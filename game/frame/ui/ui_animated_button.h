#pragma once
#include "engine/scene/action.h"
#include "engine/ui/pointer.h"
#include "engine/ui/ui_part.h"
#include "game/frame/ui/lerp_base.h"

// For scenes to use, though none does yet.

/// Squashes by a curve while it is pressed, and springs back by the same curve.
class UIAnimatedButton : public Component {
 public:
  void Created() override;
  void LateStep() override;

  bool clicked = false;                        // pressed now
  AnimationCurves curve = AnimationCurves::CustomSpring;
  float animationSpeed = 2;                    // curves a second
  float amplitude = 1;

  BOOST_DESCRIBE_CLASS(UIAnimatedButton, (Component), (curve, animationSpeed, amplitude), (), ())

 private:
  Curve selectedCurve;
  CurveFollower follower;
  float animationTime = 0;                     // 0..1
};

/// Presses the animated button of its parent, or its own, and passes clicks on to the parent's button or toggle.
class UIAnimatedButtonEventTrigger : public UiPart, public PointerPressHandler, public PointerClickHandler {
 public:
  void Created() override;
  void OnPointerDown(const PointerEvent&) override { Press(true, pointerDown); }
  void OnPointerUp(const PointerEvent&) override { Press(false, pointerUp); }
  void OnPointerClick(const PointerEvent&) override;

  Action pointerDown, pointerUp, pointerClick;             // what else happens, before that

  BOOST_DESCRIBE_CLASS(UIAnimatedButtonEventTrigger, (UiPart), (pointerDown, pointerUp, pointerClick), (), ())

 private:
  void Press(bool isPressed, const Action& authored);
  Ref<UIAnimatedButton> animatedButton;
};
