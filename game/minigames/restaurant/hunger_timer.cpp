/*
 * Counts a wait down frame by frame, draws the rest as a bar, and raises an event below a half,
 * below a quarter and at zero. SetTime starts it, TryShow reveals it only while time is left, and
 * a time of zero means idle.
 */
#include "game/minigames/restaurant/hunger_timer.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "engine/scene/tween.h"
#include "game/frame/motion/squash.h"

namespace {
constexpr float GROW_TIME = 0.3f;              // seconds
}

void HungerTimer::SetTime(float seconds) {
  Tweens::Cancel(Object());
  Object()->SetLocalScale(1);
  ReachedHalf = ReachedQuarter = false;
  fill->SetColor(goodColor);
  fill->fillAmount = 1;
  time = totalTime = seconds;
}

void HungerTimer::SetNewTime(float seconds) {
  if (totalTime <= 0) return;
  // With 10 of 20 seconds left, a new total of 12 leaves 6.
  time *= seconds / totalTime;
  totalTime = seconds;
}

void HungerTimer::TryShow() {
  if (time <= 0 || Object()->IsActiveSelf()) return;
  Object()->SetActive(true);
  GrowIn(Object(), GROW_TIME);
}

void HungerTimer::Stop() {
  time = totalTime = 0;
  Tweens::Cancel(Object());
  Object()->SetActive(false);
}

void HungerTimer::FrameStep() {
  if (time <= 0) return;
  time = std::max(0.0f, time - Clock::DeltaTime());
  fill->fillAmount = time / totalTime;
  if (fill->fillAmount < 0.5f) {
    fill->SetColor(Lerp(fill->GetColor(), badColor, Clamp01(Clock::DeltaTime() / (totalTime / 2))));
    if (!std::exchange(ReachedHalf, true)) OnHalfTime.Raise();
  }
  if (fill->fillAmount < 0.25f && !std::exchange(ReachedQuarter, true)) {
    Tweens::Scale(Object(), 1.2f, 0.5f).SetThereAndBack();
    OnQuarterTime.Raise();
  }
  if (time > 0) return;
  Tweens::Cancel(Object());
  // Time is zero by now, so the next frame returns at the top and this comes once per SetTime.
  OnComplete.Raise();
}

REGISTER_COMPONENT(HungerTimer)
