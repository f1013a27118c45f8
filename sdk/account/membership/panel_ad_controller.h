#pragma once
#include "engine/scene/component.h"

/// Keeps a panel ad on the title for as long as the membership's configuration allows one.
class PanelAdController : public Component {
 public:
  enum State { STATE_DISABLED, STATE_WAITING, STATE_SHOWING };
  void Show();
  void Hide();
  State GetState() const { return state; }

  void FirstFrame() override;
  void FrameStep() override;
  void Destroyed() override;

  BOOST_DESCRIBE_CLASS(PanelAdController, (Component), (Show, Hide), (), (animationOnClose, autoShow, autoClose))

 private:
  static constexpr float CHECK_TIME = 5;         // seconds between two looks whether it may stay

  bool animationOnClose = false, autoShow = true, autoClose = true;
  State state = STATE_DISABLED;
  float checkTimer = CHECK_TIME;
};
