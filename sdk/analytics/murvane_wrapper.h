#pragma once
#include <string>

/// The maker's diagnostic log: a sampled share of installs reports a few events of each run to the address in the
/// configuration.
class MurvaneWrapper {
 public:
  static constexpr const char *LOG_CATEGORY_NONE = "none", *LOG_CATEGORY_APP_CONFIG = "app_config", *LOG_CATEGORY_ADS = "ads";
  static constexpr const char *LOG_OBJECT_NONE = "none", *LOG_OBJECT_APP_CONFIG = "app_config";
  static constexpr const char *LOG_TYPE_NONE = "none", *LOG_TYPE_ADS_FAILED_INIT = "ads_failed_init", *LOG_TYPE_ADS_FAILED_LOAD = "ads_failed_load",
                              *LOG_TYPE_ADS_FAILED_SHOW = "ads_failed_show", *LOG_TYPE_ADS_REMOVED_SHOW_LOCK = "ads_removed_show_lock",
                              *LOG_TYPE_CONFIG_LOADED = "config_loaded", *LOG_TYPE_AD_SHOWN = "ads_shown", *LOG_TYPE_AD_QUIT = "ads_exit_while_playing",
                              *LOG_TYPE_AD_LOADED = "ads_loaded";

  /// Whenever a configuration is taken into use.
  static void Init();
  /// Loaded ads are too many to be reported.
  static void Log(const std::string& category, const std::string& object, const std::string& type, const std::string& message, double value = 0);
  static void LogError(const std::string& category, const std::string& object, const std::string& type, const std::string& message);
  static void LogEvent(const std::string& category, const std::string& object, const std::string& type, const std::string& message, double value);
  /// "ads_kidoz" for 4; "none" for a number without a network.
  static std::string GetAdNetworkObjectByServiceID(int id);

 private:
  static inline std::string logging_url;
  static inline bool enabled = false;
  static inline int max_events_per_session = 3, events_logged = 0;
};
