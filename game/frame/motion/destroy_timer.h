#pragma once
#include "engine/scene/component.h"

/// Ends its object some time after it was told to.
class DestroyTimer : public Component {
 public:
  void DestroyIn(float seconds);
  void FrameStep() override;

  float time = 0;                              // seconds
  bool begin = false;                          // counts from the start

  BOOST_DESCRIBE_CLASS(DestroyTimer, (Component), (time, begin), (), ())

 private:
  float timer = 0;
};

/// Ends its object after a time.
class DestroySelf : public Component {
 public:
  void FrameStep() override;

  float timer = 1;                             // seconds left; below 0 it stays

  BOOST_DESCRIBE_CLASS(DestroySelf, (Component), (timer), (), ())
};

/// Ends its object when it leaves the screen.
class DestroyIfInvisible : public Component {
 public:
  void LateStep() override;

  BOOST_DESCRIBE_CLASS(DestroyIfInvisible, (Component), (), (), ())

 private:
  bool wasVisible = false;
};
