#pragma once
#include "engine/base/wall_clock.h"
#include "engine/physics/collider_2d.h"
#include "engine/text/text_renderer.h"
#include "game/frame/input/touchable.h"

/// Counts down over the thing that it belongs to, with a bar, and can be touched.
class Timer : public Touchable {
 public:
  void SetTime(const DateTime& target, const DateTime& start);
  /// True once, when the target is reached. Its owner asks every frame.
  bool IsDone();
  bool OverTargetTime() const { return GetCurrentTimerTime() >= targetTime; }
  /// Now, and so much later as was skipped.
  DateTime GetCurrentTimerTime() const;
  void Skip();                                 // to just after the target
  void SetSkipMinutes(int minutes) { skipMinutes = minutes; }
  void AddToSkipMinutes(int minutes) { skipMinutes += minutes; }
  int SkipMinutes() const { return skipMinutes; }
  const DateTime& StartTime() const { return startTime; }
  const DateTime& TargetTime() const { return targetTime; }

  void Show();
  void HideVisualsOnly();
  void Hide(bool onlyCollider);
  bool IsShowing() const { return isShowing; }
  Event<> OnTouched;
  /// A time that had yet to begin, since the clock was set back, begins now. Whoever saved it saves it anew.
  Event<> OnMoved;

  bool CameraMovementAllowed() const override { return false; }
  void OnTouch(const PelTouchPtr& touch) override;
  void Created() override;
  void FirstFrame() override;
  void FrameStep() override;

  Ref<TextRenderer> timerText;
  Ref<SceneObject> box;                        // its frame
  Ref<SceneObject> bg;                         // may be none
  Ref<SceneObject> progressBar;                // shown and hidden with its parent
  bool isVisualsEnabled = true;                // the bar is used
  bool scaleOnStart = true;

  BOOST_DESCRIBE_CLASS(Timer, (Touchable), (timerText, box, bg, progressBar, isVisualsEnabled, scaleOnStart), (), ())

 private:
  void BeginByNow();
  void ShowText();
  void ShowBar();
  void ShowVisuals(bool shown);

  Ref<Collider2D> timerCollider;
  bool started = false;
  bool isShowing = false;
  float updateTimer = 0;                       // seconds since the text was written
  float totalTimeInSeconds = 0;
  int skipMinutes = 0;
  DateTime startTime, targetTime;              // local
};
