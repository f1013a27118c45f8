#pragma once
#include <deque>
#include <string>
#include <vector>
#include "engine/base/wall_clock.h"
#include "engine/data/describe.h"
#include "engine/scene/event.h"
#include "engine/scene/template.h"

/// What the services of the kit report for the developer console, which may come up later or never.
class SDKDebug {
 public:
  enum class ServiceName {
    PelAds, Chartboost, SuperAwesome, Kidoz, IronSourceMediation, AdMobMediation, ApplovinMAX, StatsTracker, HuaweiAds, Subscription,
    PelTools, HuaweiIAP, EngineMediation, IronSourceAnalytics, DeepLinking, AddApptrMediation, EngineAnalytics, Mintegral, OdeeoPlayOn, Playwire
  };
  BOOST_DESCRIBE_NESTED_ENUM(ServiceName, PelAds, Chartboost, SuperAwesome, Kidoz, IronSourceMediation, AdMobMediation, ApplovinMAX, StatsTracker,
                             HuaweiAds, Subscription, PelTools, HuaweiIAP, EngineMediation, IronSourceAnalytics, DeepLinking, AddApptrMediation,
                             EngineAnalytics, Mintegral, OdeeoPlayOn, Playwire)

  static void InitDebugService(ServiceName service);
  static void Log(ServiceName service, std::string message);
  /// Its switch in the console is on. It stays so over restarts.
  static bool IsServiceInTestMode(ServiceName service);
  /// The console lists what the service reports: it has a switch there, and that is on.
  static bool ShowsReports(ServiceName service);
  static std::string SwitchKey(ServiceName service) { return "SDKDebugging_" + EnumName(service) + "_enabled"; }

  // ---- For the console ----

  static inline Event<const std::string&, const Template&> onTab;                             // a service has a tab of its own: name, content
  static inline Event<const std::string&, const std::string&, bool> onAdCompleted;            // network, type, whether it earned a reward

  struct SDKLog {
    ServiceName service_name = ServiceName::PelAds;
    std::string message;
    DateTime date;                                                       // local
  };
  static constexpr size_t LOG_LIMIT = 1000;                              // the oldest lines go first
  static inline std::deque<SDKLog> logQueue;                             // newest first
  static inline std::vector<ServiceName> activated_debug_services;       // in the order in which they came
  static inline bool console_active = false;                             // the console is open
};
