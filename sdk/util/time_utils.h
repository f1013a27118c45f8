#pragma once
#include <algorithm>
#include <limits>
#include "engine/scene/clock.h"

/// Frame times that count as play: a long pause doesn't.
class TimeUtils {
 public:
  static constexpr float DEFAULT_UNSCALED_DELTA_TIME_CAP = 5;      // seconds

  /// The clock of the save store, the configuration, the ad layer and the frame-rate tracker.
  static float capped_unscaled_delta_time() { return Clamped(Clock::LARGEST_FRAME_TIME); }
  static float unscaled_delta_time() { return Clamped(unscaled_delta_time_cap); }

  static inline float unscaled_delta_time_cap = DEFAULT_UNSCALED_DELTA_TIME_CAP;   // set by the configuration

 private:
  static float Clamped(float most) {
    return std::max(std::min(Clock::UnscaledDeltaTime(), most), std::numeric_limits<float>::denorm_min());
  }
};
