#pragma once
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <variant>
#include <vector>
#include "engine/data/json.h"

/// Analytics libraries of other makers. A phone build puts its bridges in here before the first scene. Elsewhere the
/// stand-ins remain: they say that all is well, note the events in the log and send nothing.

using EventValue = std::variant<std::string, double, int>;       // libraries tell fractions from whole numbers
using EventParameters = std::vector<std::pair<std::string, EventValue>>;

class FirebaseService {
 public:
  virtual ~FirebaseService() = default;
  /// Answers on the main thread, with "Available" or the name of what is wrong.
  virtual void CheckDependencies(std::function<void(const std::string& status)> done);
  virtual void SetCollectionEnabled(bool) {}
  virtual void LogEvent(const std::string& name, const EventParameters& parameters);
  /// Answers on the main thread, or never when there is none.
  virtual void GetAppInstanceId(std::function<void(const std::string& id)>) {}
};

class SingularService {
 public:
  virtual ~SingularService() = default;
  struct Options {
    std::string key, secret;
    int sessionTimeout = 0;            // seconds
    bool limitedDataSharing = true, isUnderThirteen = true;
  };
  virtual void Start(const Options&) {}
  virtual void StopAllTracking() {}
  virtual void ResumeAllTracking() {}
  virtual bool IsAllTrackingStopped() { return false; }
  virtual void SetCustomUserId(const std::string&) {}
  virtual void UnsetCustomUserId() {}
  struct AdRevenue {
    std::string platform, currency;
    double revenue = 0;
    std::string adUnitId, adUnitName, impressionId, network, placement, adType;
  };
  virtual void TrackAdRevenue(const AdRevenue&) {}
  virtual void LogEvent(const std::string& name, const EventParameters& parameters);

  std::function<void(int)> onConversionValue;        // called by the library, on the main thread
};

class EngineAnalyticsService {
 public:
  virtual ~EngineAnalyticsService() = default;
  /// Answers on the main thread with the consents that it needs, or with what went wrong.
  virtual void Start(std::function<void(const std::vector<std::string>& consents, const std::string& problem)> done) { done({}, ""); }
  virtual void SetOptInConsent(const std::string&, bool) {}
  virtual void LogEvent(const std::string& name, const Json& parameters);
};

struct OutsideServices {
  static inline std::unique_ptr<FirebaseService> firebase = std::make_unique<FirebaseService>();
  static inline std::unique_ptr<SingularService> singular = std::make_unique<SingularService>();      // may be none
  static inline std::unique_ptr<EngineAnalyticsService> engine = std::make_unique<EngineAnalyticsService>();
};
