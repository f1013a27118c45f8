#pragma once
#include <cstdint>

/// Reports the frame rate of the whole run after the first and the fifth minute of play, and that of the last minute
/// whenever analytics have heard nothing for five.
class FPSTracker {
 public:
  void Update();

 private:
  double total_time = 0, last_minute_time = 0;         // seconds
  int64_t total_frames = 0, last_minute_frames = 0, minutes_passed = 0;
};
