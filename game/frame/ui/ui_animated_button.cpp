/*
 * Plays a press animation on an object's scale. The trigger finds its button when it is created
 * and sets that button's `clicked` flag on pointer down and up. Each late step then moves a clock
 * between 0 and 1 by that flag, and the curve read at that time, smoothed by the follower, changes
 * the scale.
 */
#include "game/frame/ui/ui_animated_button.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/ui/ui_button.h"

void UIAnimatedButton::Created() { selectedCurve = AnimationCurvesHolder::GetCurveByType(curve); }

void UIAnimatedButton::LateStep() {
  float step = Clock::DeltaTime() * animationSpeed;
  animationTime = Clamp01(animationTime + (clicked ? step : -step));
  // Release plays the curve from its start again, taken off the end value: as the time falls from
  // 1 to 0, this goes from At(1) - At(0) down to 0.
  float target = clicked ? selectedCurve.At(animationTime) : selectedCurve.At(1) - selectedCurve.At(1 - animationTime);
  float before = follower.Offset();
  float change = follower.Follow(target * amplitude, Clock::DeltaTime()) - before;
  // Only the change since the last step is added, so a scale that others set is kept.
  Object()->SetLocalScale(Object()->LocalScale() + Vec3(1, 1, 1) * change);
}

void UIAnimatedButtonEventTrigger::Created() {
  UiPart::Created();
  SceneObject* parent = Object()->Parent();
  animatedButton = parent ? parent->Find<UIAnimatedButton>() : nullptr;
  if (!animatedButton) animatedButton = Find<UIAnimatedButton>();
}

void UIAnimatedButtonEventTrigger::Press(bool isPressed, const Action& authored) {
  authored.Run();
  if (animatedButton) animatedButton->clicked = isPressed;
}

void UIAnimatedButtonEventTrigger::OnPointerClick(const PointerEvent&) {
  pointerClick.Run();
  SceneObject* parent = Object()->Parent();
  if (!parent) return;
  if (UiButton* button = parent->Find<UiButton>()) button->Click();
  if (UiToggle* toggle = parent->Find<UiToggle>()) toggle->SetOn(!toggle->IsOn());
}

REGISTER_COMPONENT(UIAnimatedButton, UIAnimatedButtonEventTrigger)
