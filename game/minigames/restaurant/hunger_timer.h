#pragma once
#include "engine/ui/ui_image.h"

/// A customer's patience. It runs while it is shown.
class HungerTimer : public Component {
 public:
  void SetTime(float seconds);                 // of a new order
  void SetNewTime(float seconds);              // the bar keeps its share
  void TryShow();
  void Stop();
  void FrameStep() override;

  bool ReachedHalf = false, ReachedQuarter = false;
  Event<> OnHalfTime, OnQuarterTime, OnComplete;

  Ref<UiImage> fill;
  Color goodColor, badColor;

  BOOST_DESCRIBE_CLASS(HungerTimer, (Component), (fill, goodColor, badColor), (), ())

 private:
  float time = 0, totalTime = 0;               // seconds left, and at the start
};
