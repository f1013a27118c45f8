#pragma once
#include <string>
#include "engine/scene/component.h"
#include "sdk/analytics/google_analytics.h"

/// Events that are sent once in the life of an install, and one for every five minutes of play.
class AnalyticsWrapper : public Component {
 public:
  /// False when it went out before, perhaps in an earlier session.
  static bool TryTrackEventOnce(const std::string& category, const std::string& action, std::optional<std::string_view> label = {},
                                int value = GoogleAnalytics::NO_VALUE);
  static bool IsEventTracked(const std::string& category, const std::string& action);
  /// The event "First Time", once for each key.
  static void TrackEventOnce(const std::string& key, std::optional<std::string_view> action = {}, std::optional<std::string_view> label = {},
                             int value = GoogleAnalytics::NO_VALUE);

  void Created() override;
  void FrameStep() override;

  static inline Ref<AnalyticsWrapper> instance;

  BOOST_DESCRIBE_CLASS(AnalyticsWrapper, (Component), (), (), ())

 private:
  static std::string CreateTrackedKey(const std::string& category, const std::string& action) { return "Tracked " + category + action; }

  int last_minutes_tracked = 0;
};
