#pragma once
#include "game/frame/input/input_manager.h"

/// A tap on the free floor calls the nearest friend there.
class FloorTaps : public Component {
 public:
  void Enabled() override;
  void Disabled() override;
  void FrameStep() override;

  Ref<InputManager> input;
  Template sign;                               // shows where the finger was

  BOOST_DESCRIBE_CLASS(FloorTaps, (Component), (input, sign), (), ())

 private:
  void CallFriend(const Vec3& finger) const;

  PelTouchPtr touch;
  Vec3 landed;                                 // pixels
};
