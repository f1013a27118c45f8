/*
 * Counts down to a target on the wall clock, so the countdown goes on while the game is closed if
 * its owner hands the saved times back. SetTime starts it; from then on each frame checks the
 * clock, moves the bar, and writes the text once a second. All reading of time goes through
 * GetCurrentTimerTime, which adds the skipped minutes. The owner polls IsDone, and `isShowing`
 * decides whether it can be touched and whether the bar moves.
 */
#include "game/frame/util/timer.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "game/frame/audio/sound_controller.h"
#include "game/frame/audio/ui_sounds.h"
#include "game/frame/motion/squash.h"

namespace {

constexpr float TIMER_UPDATE_INTERVAL = 1;     // seconds
constexpr float START_SCALE = 1.1f, TEXT_SCALE = 0.9f;
constexpr float GROW_TIME = 0.3f;              // seconds
constexpr Vec2 TOUCH_SIZE{1.25f, 0.8f};
constexpr float TAP_ANGLE = 10;                // degrees

}  // namespace

void Timer::Created() {
  // Beside its owner, so that neither that one's scale nor its movements reach it.
  if (SceneObject* owner = Object()->Parent()) Object()->SetParent(owner->Parent());
}

void Timer::FirstFrame() {
  if (scaleOnStart) {
    Object()->SetLocalScale(START_SCALE);
    if (timerText) timerText->Object()->SetLocalScale(timerText->Object()->LocalScale() * TEXT_SCALE);
  }
  timerCollider = Object()->Add<Collider2D>();
  timerCollider->size = TOUCH_SIZE;
  // SetTime or Show may have run before the first frame, so the collider takes over the present
  // state.
  timerCollider->SetEnabled(isShowing);
}

void Timer::FrameStep() {
  if (timerCollider) timerCollider->SetEnabled(isShowing);
  // The clock may be set back at any moment while the timer runs, not just before it starts.
  if (started) BeginByNow();
  updateTimer += Clock::DeltaTime();
  if (updateTimer >= TIMER_UPDATE_INTERVAL) {
    ShowText();
    updateTimer = 0;
  }
  ShowBar();
}

void Timer::SetTime(const DateTime& target, const DateTime& start) {
  startTime = start;
  targetTime = target;
  started = isShowing = true;
  // Stays right when BeginByNow moves both times, because that keeps the span between them.
  totalTimeInSeconds = float((target - start).TotalSeconds());
  BeginByNow();
  ShowText();
  ShowBar();
}

void Timer::BeginByNow() {
  const DateTime now = GetCurrentTimerTime();
  if (startTime <= now) return;
  // Keeps the length: a timer from 12:00 to 12:30 that finds the clock at 11:00 now runs from
  // 11:00 to 11:30. The target has to be moved first, as it needs the old start.
  targetTime = now + (targetTime - startTime);
  startTime = now;
  OnMoved.Raise();
}

DateTime Timer::GetCurrentTimerTime() const { return DateTime::Now().AddSeconds(skipMinutes * 60.0); }

bool Timer::IsDone() {
  if (!started || !OverTargetTime()) return false;
  // Makes the answer true just once for each SetTime, and also ends the check for a clock set
  // back.
  started = false;
  return true;
}

// Counts from the real time, so it replaces earlier skips. Rounding loses half a minute at most
// and the added one makes up for it: 2.4 minutes left give 3, and a target already past gives 1.
void Timer::Skip() { skipMinutes = int(std::nearbyint(std::max(0.0, (targetTime - DateTime::Now()).TotalMinutes()))) + 1; }

void Timer::ShowText() {
  if (!timerText) return;
  // Never below zero, so an overdue timer shows 00:00. Hours appear only from 3600 seconds on: 125
  // gives 02:05, and 3725 gives 01:02:05.
  const int64_t seconds = std::max<int64_t>(0, (targetTime - GetCurrentTimerTime()).ticks / TimeSpan::SECOND);
  const std::string hours = seconds >= 3600 ? PaddedText(seconds / 3600, 2) + ":" : "";
  timerText->SetText(Text("<mspace=0.6em>", hours, PaddedText(seconds / 60 % 60, 2), ":", PaddedText(seconds % 60, 2)));
}

void Timer::ShowBar() {
  // The total is a divisor below, and is 0 until SetTime was called.
  if (!progressBar || !isShowing || !isVisualsEnabled || totalTimeInSeconds <= 0) return;
  progressBar->SetLocalScale({float((GetCurrentTimerTime() - startTime).TotalSeconds()) / totalTimeInSeconds, 1, 1});
}

// ---- What shows ----

void Timer::Show() {
  // Grows in only if it was hidden. SetTime already marks it as showing, so a Show after that
  // doesn't animate.
  if (!isShowing) GrowIn(Object(), GROW_TIME, scaleOnStart ? START_SCALE : 1);
  isShowing = true;
  ShowVisuals(true);
  if (box) box->SetActive(true);
}

// Leaves `isShowing` and the frame alone, so the timer can still be touched.
void Timer::HideVisualsOnly() { ShowVisuals(false); }

void Timer::Hide(bool onlyCollider) {
  isShowing = false;
  // The picture stays, but the bar stands still and the next frame step turns the collider off.
  if (onlyCollider) return;
  ShowVisuals(false);
  if (box) box->SetActive(false);
}

void Timer::ShowVisuals(bool shown) {
  if (bg) bg->SetActive(shown);
  if (timerText) timerText->SetEnabled(shown);
  if (isVisualsEnabled && progressBar && progressBar->Parent()) progressBar->Parent()->SetActive(shown);
}

void Timer::OnTouch(const PelTouchPtr&) {
  Wiggle(Object(), TAP_ANGLE);
  SoundController::PlayUISound(UISounds::Pop);
  OnTouched.Raise();
}

REGISTER_COMPONENT(Timer)
