/*
 * Sends events to Google Analytics and remembers in the saved data which ones went out, so that
 * they stay unique across sessions. The component itself only reports play time, which it reads
 * from the saved data.
 */
#include "sdk/analytics/analytics_wrapper.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/single_instance.h"

namespace {
constexpr int MINUTES_TRACK_INTERVAL = 5;
}

void AnalyticsWrapper::Created() {
  if (!KeepSingle(this, instance)) return;
  // Rounds down to the last full interval, so steps of earlier sessions aren't reported again:
  // 1000 seconds are 16 full minutes and give 15, and the next report comes at 20.
  last_minutes_tracked = int(SavedData::total_play_time / 60 / MINUTES_TRACK_INTERVAL) * MINUTES_TRACK_INTERVAL;
}

void AnalyticsWrapper::FrameStep() {
  if (SavedData::total_play_time / 60 < last_minutes_tracked + MINUTES_TRACK_INTERVAL) return;
  last_minutes_tracked += MINUTES_TRACK_INTERVAL;
  GoogleAnalytics::TrackEvent(Text("Played for ", last_minutes_tracked, " minutes"));
}

bool AnalyticsWrapper::IsEventTracked(const std::string& category, const std::string& action) {
  return SavedData::GetInt(CreateTrackedKey(category, action)) > 0;
}

bool AnalyticsWrapper::TryTrackEventOnce(const std::string& category, const std::string& action, std::optional<std::string_view> label, int value) {
  if (IsEventTracked(category, action)) return false;
  GoogleAnalytics::TrackEvent(category, action, label, value);
  SavedData::SetInt(CreateTrackedKey(category, action), 1);
  return true;
}

void AnalyticsWrapper::TrackEventOnce(const std::string& key, std::optional<std::string_view> action, std::optional<std::string_view> label, int value) {
  // The small "t" keeps these keys apart from those of CreateTrackedKey.
  std::string saved = "tracked " + key;
  if (SavedData::HasKey(saved)) return;
  GoogleAnalytics::TrackEvent("First Time", action, label, value);
  SavedData::SetInt(saved, 1);
}

REGISTER_COMPONENT(AnalyticsWrapper)
