/*
 * Adds up frames and seconds twice, for the run and for the current minute, and chooses between
 * the two whenever a minute is full.
 */
#include "sdk/analytics/fps_tracker.h"
#include <cmath>
#include "engine/base/text.h"
#include "sdk/analytics/google_analytics.h"
#include "sdk/util/time_utils.h"

namespace {
constexpr double IDLE_ANALYTICS = 300;      // seconds without a hit
}

void FPSTracker::Update() {
  if (Clock::UnscaledDeltaTime() <= 0) return;               // a frame of no time says nothing
  const double time = TimeUtils::unscaled_delta_time();
  total_time += time;
  last_minute_time += time;
  ++total_frames;
  ++last_minute_frames;
  // With no minute passed yet the limit is 60 seconds, then 120. After 3600 frames in the first 60
  // seconds, the report is 60.
  if (total_time < (minutes_passed + 1) * 60) return;
  ++minutes_passed;
  auto report = [](const std::string& when, double rate) { GoogleAnalytics::TrackEvent("FPS", when, {}, int(std::nearbyint(rate))); };
  if (minutes_passed == 1 || minutes_passed == 5) report(Text("After ", minutes_passed, " min"), total_frames / total_time);
  else if (GoogleAnalytics::time_from_last_call >= IDLE_ANALYTICS) report(Text("Minute ", minutes_passed), last_minute_frames / last_minute_time);
  last_minute_time = 0;
  last_minute_frames = 0;
}
