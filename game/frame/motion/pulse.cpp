/*
 * Makes objects pulse or spin to draw the eye, mostly by tweens that are started once and run by
 * themselves. The button runs on real time, `UIPulsate` works out its size anew in each frame from
 * game time.
 */
#include "game/frame/motion/pulse.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/tween.h"

namespace {

struct ScaleStep {
  float scale, seconds;
};
constexpr ScaleStep BUTTON_PULSE[] = {{0.9f, 0.075f}, {1.1f, 0.15f}, {1, 0.15f}};
// 2.35: with the 0.375 of the three steps, a pulse begins every 2.725 seconds.
constexpr double BUTTON_PAUSE = 2.5 + 0.225 - 0.375;     // seconds from the end of one pulse to the next
constexpr float SPIN_TIME = 40;                          // seconds for a turn

}  // namespace

void PulsateButton::FirstFrame() { StartRoutine(Pulse()); }

Routine PulsateButton::Pulse() {
  // Read once, before the first tween: each step multiplies this size and not the present one, so
  // the button returns exactly to it.
  const Vec3 originalScale = Object()->LocalScale();
  co_await RealSeconds(1);
  while (true) {
    for (const ScaleStep& step : BUTTON_PULSE) {
      Tweens::Scale(Object(), originalScale * step.scale, step.seconds).SetUnscaled();
      co_await RealSeconds(step.seconds);
    }
    co_await RealSeconds(BUTTON_PAUSE);
  }
}

void PulsateAnimation::Created() {
  if (!objectToPulsate) objectToPulsate = Object();
}

void PulsateAnimation::Enabled() {
  if (!objectToPulsate) return;
  // Taken anew at each enabling, before the tween changes it, for `Disabled` to restore.
  startScale = objectToPulsate->LocalScale();
  if (autoRun) Run();
}

void PulsateAnimation::FirstFrame() {
  // With autoRun the tween has already begun in `Enabled`; a second one would work on the same
  // scale.
  if (!autoRun) Run();
}

void PulsateAnimation::Disabled() {
  if (!autoRun || !objectToPulsate) return;
  // Cancelled before the size is put back, or the tween would go on changing it.
  Tweens::Cancel(objectToPulsate.Get());
  objectToPulsate->SetLocalScale(startScale);
}

void PulsateAnimation::Run() {
  if (objectToPulsate) Tweens::Scale(objectToPulsate.Get(), scale, time).SetThereAndBack();
}

// Replaces the authored scale: an amplitude of 0.05 swings between 0.95 and 1.05.
void UIPulsate::FrameStep() { Object()->SetLocalScale(1 + amplitude * float(std::sin(frequency * Clock::Time()))); }

void SpinAnimation::FirstFrame() {
  if (objectToSpin) Tweens::RotateAround(objectToSpin.Get(), {0, 0, -1}, -360, SPIN_TIME).SetRepeat(-1);
}

REGISTER_COMPONENT(PulsateButton, PulsateAnimation, UIPulsate, SpinAnimation)
