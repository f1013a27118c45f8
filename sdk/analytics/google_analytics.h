#pragma once
#include <climits>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Events and screen views for the collection host in the settings ("analytics_url"). What comes before the
/// configuration is there waits with its age; the configuration then decides once whether this install sends at all.
/// Main thread; nothing here waits or answers.
///
///     GoogleAnalytics::TrackEvent("Food-Game", "Unlock Egg", EnumName(type));
class GoogleAnalytics {
 public:
  static constexpr int NO_VALUE = INT_MIN;
  enum State { STATE_DISABLED, STATE_INITIALIZING, STATE_ENABLED, STATE_SKIPPED };

  static void Init();
  static void Update();

  /// An empty action or label is sent as such, a missing one isn't.
  static void TrackEvent(std::string_view category, std::optional<std::string_view> action = {},
                         std::optional<std::string_view> label = {}, int value = NO_VALUE);
  static void TrackPageview(std::string_view page);

  static inline State state = STATE_DISABLED;
  static inline double time_from_last_call = 0;                    // seconds since the last hit went out

 private:
  struct URLStackItem {
    std::string url;
    double time = 0;                                               // its age in milliseconds
  };
  static void Decide();
  static void SendWaiting();
  static void SendData(std::string_view type, std::string_view parameters);
  static void CallURL(std::string url);
  static void TrackGlobalSession();
  static std::string GenerateUserAgent();

  static inline std::string ga_id;
  static inline std::vector<URLStackItem> url_stack;
  static inline double device_track_amount = 0;                    // this install's place among all, 0 to 1
};
