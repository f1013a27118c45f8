#pragma once
#include <vector>
#include "engine/render/drawable.h"

/// A ship on the horizon that sails to and fro. It changes its speed only while nobody sees it. Its picture heads left.
class ShipMover : public Component {
 public:
  void Created() override;
  void FrameStep() override;

  float minX = 0, maxX = 0;                    // of its course, in its parent
  std::vector<float> switchSpeedAfterTime;     // one of them each time, seconds
  std::vector<float> speeds;                   // one of them each time, units a frame; below 0 it sails left

  BOOST_DESCRIBE_CLASS(ShipMover, (Component), (minX, maxX, switchSpeedAfterTime, speeds), (), ())

 private:
  void SetSpeed(float speed);                  // and its heading

  float timeUntilSwitch = 0;
  float currentSpeed = 0;
  bool canSwapDirection = true;                // out of view
};
