#pragma once
#include <vector>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/wall_clock.h"
#include "sdk/ads/ad_location.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/config/app_config_records.h"

class AdService;
struct ImpressionData;

/// One ad unit of a network: loaded ahead, shown, loaded again. After each failure in a row the next try waits twice as long.
class AdData {
 public:
  static constexpr int DEFAULT_TIMEOUT_LENGHT = 3;             // seconds, the first wait
  static constexpr double LOAD_TIMEOUT = 10;                   // seconds, then a load has failed
  static constexpr const char *TYPE_INTERSTITIAL = "interstitial", *TYPE_INTERSTITIAL_VIDEO = "interstitial_video", *TYPE_STATIC = "static",
                              *TYPE_VIDEO = "video", *TYPE_BANNER = "banner", *TYPE_MORE_APPS = "more_apps", *TYPE_PANEL = "panel",
                              *TYPE_PLAYABLE = "playable";
  enum State { STATE_EMPTY, STATE_LOADING, STATE_LOADED };

  explicit AdData(const AppConfigAd& entry) : ad_network_id(entry.ad_network_id), key(entry.key), key_no_comp(entry.key_no_comp), type(entry.type) {}
  void SetAdService(AdService& service);                       // which limits the attempts, by type
  void SetStartedLoading();
  void SetLoaded();
  void SetEmpty();                                             // it was shown, or couldn't be loaded
  bool CanLoadAd() const { return max_attempts < 0 || attempt < max_attempts; }
  static int GetTimeoutLenght(int iteration);                  // seconds

  const int ad_network_id;
  const std::string key, key_no_comp, type;
  State state = STATE_EMPTY;
  const AdLocation* ad_location = nullptr;                     // where it shows, or may show
  double preload_timeout = 0;                                  // seconds: until a load has failed, else until the next may start
  double start_load_time = 0;
  AdService* ad_service = nullptr;
  int max_attempts = -1;                                       // failures in a row; -1 is no limit
  int attempt = 0;                                             // -1 after a success: showing it makes that 0
};

struct AdPreferences {
  enum class BannerSize { SMALL, LARGE, SMART } banner_size = BannerSize::SMALL;
  enum class BannerPosition { TOP, BOTTOM } banner_position = BannerPosition::TOP;
};

/// Base of the adapters, one for each ad network. An adapter loads and shows its units when it is told to, and reports by
/// `Follow` what its network's library tells.
class AdService {
 public:
  enum State { STATE_DISABLED, STATE_ENABLED, STATE_SHOWING_AD };
  enum ServiceId {
    SERVICE_CHARTBOOST = 1, SERVICE_INMOBI, SERVICE_SUPER_AWESOME, SERVICE_KIDOZ, SERVICE_AD_MOB, SERVICE_APP_LOVIN, SERVICE_IRONSOURCE, SERVICE_FYBER,
    SERVICE_AERSERV, SERVICE_AD_COLONY, SERVICE_HEYZAP, SERVICE_OGURY, SERVICE_FLYMOB, SERVICE_REVMOB, SERVICE_VUNGLE, SERVICE_ENGINE_ADS,
    SERVICE_PELADS, SERVICE_POPJAM, SERVICE_PLAYABLE, SERVICE_STARTAPP, SERVICE_HUAWEI, SERVICE_ADDAPPTR, SERVICE_MINTEGRAL, SERVICE_ODEEO_PLAYON,
    SERVICE_PLAYWIRE, SERVICE_TEST_ADS = 100
  };
  static constexpr const char *EVENT_REQUEST = "request", *EVENT_LOADED = "load", *EVENT_SHOW = "show", *EVENT_CLICK = "click", *EVENT_FINISHED = "finished";
  static constexpr float AD_FAILED_TIMEOUT_ANDROID = 5;        // seconds

  virtual ~AdService() = default;

  // ---- For the mediation. The first four may throw ----
  virtual void Init() {}                                       // makes it STATE_ENABLED once the network can serve
  /// False at once unless the unit is empty: it is asked in every frame. `preferences` may be null.
  virtual bool LoadAd(AdData& /*ad*/, const AdPreferences* /*preferences*/) { return true; }
  /// True when a show began. It has ended when the adapter isn't STATE_SHOWING_AD any more.
  virtual bool ShowAd(AdData& ad);
  /// Ends a show that doesn't report its end. Phones stop the game's frames while an ad covers it, so these seconds don't run.
  virtual void Update();
  virtual void OnApplicationPause(bool /*paused*/) {}
  virtual void HidePanelAd(bool /*animated*/) {}
  virtual void HideBannerAd() {}
  virtual void LogSDKVersions() {}                             // once it is made
  virtual std::vector<std::string> GetVersions() const { return {}; }          // of the network's library
  void SetData(const AppConfigAdNetwork& data);
  bool CanShowAd() const { return state == STATE_ENABLED; }

  // ---- For the adapters. Without a key all units of the type are meant ----
  void AdStarted() { ad_started = true; }                      // the show has begun
  void AdCompleted(bool completed);                            // the show is over
  void SetAdLoaded(std::string_view type, const std::string* key = nullptr);
  void SetAdEmpty(std::string_view type, const std::string* key = nullptr);
  int GetAdState(std::string_view type, const std::string* key = nullptr) const;       // of the first; -1 without any
  void TrackEvent(const std::string& event_type, const AdLocation* location, const std::string& ad_type, const ImpressionData* impression_data = nullptr) const;
  static void UpdateSessionAdStats(std::string_view event_type, std::string_view ad_type);

  const int service_id;
  State state = STATE_DISABLED;
  std::string title;
  AppConfigAdNetworkSettings settings;
  std::vector<AdData*> ads;
  const AdLocation* location_showing = nullptr;
  const AdData* ad_showing = nullptr;
  bool ad_started = false;                                     // its library has told of a show
  bool ad_completed = false;                                   // how the last show ended
  float ad_failed_timeout = AD_FAILED_TIMEOUT_ANDROID;
  DateTime ad_show_start;

 protected:
  /// What a network tells of its ads, and what follows from it.
  struct NetworkEvent {
    enum Show { NOTHING, STARTED, STARTED_COMPLETE, REWARDED, ENDED, FAILED };
    enum Units { AS_THEY_ARE, LOADED, EMPTY };

    const char* line;                                          // for the log
    const char* type = nullptr;
    Show show = NOTHING;
    Units units = AS_THEY_ARE;                                 // what all of that type become
    const char* tracked = nullptr;
  };

  AdService(int service_id, SDKDebug::ServiceName debug_service, const char* log_prefix)
      : service_id(service_id), debug_service(debug_service), log_prefix(log_prefix) {}
  void Follow(const NetworkEvent& event, std::string_view more = {});
  void Log(std::string_view line) const { SDKDebug::Log(debug_service, Text(log_prefix, line)); }
  /// Players above the age limit of children's apps have keys of their own.
  static const std::string& KeyOfPlayer(const std::string& key, const std::string& key_no_comp);
  /// False when `call` throws, which the log then tells.
  template <class Call>
  static bool OrFalse(const char* what, Call&& call) {
    try {
      return call();
    } catch (const std::exception& failure) {
      LogInfo(Text(what, " exception: ", failure.what()));
      return false;
    }
  }

  bool completed = false;                                      // the running show counts as watched
  const SDKDebug::ServiceName debug_service;

 private:
  const char* log_prefix;
};
