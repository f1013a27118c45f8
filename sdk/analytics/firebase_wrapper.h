/*
 * Keeps all its state static, so any code can send events without holding the component. Nothing
 * goes out, though, until a component was created and its dependency check has come back.
 */
#pragma once
#include <string>
#include "engine/scene/component.h"
#include "sdk/analytics/outside_services.h"

// Only a pointer is passed here, so the declaration is enough and the header needn't include the
// helper.
struct ImpressionData;

/// Events for Firebase. Before its library is ready they are dropped, but for those sent by `LogWhenReady`.
class FirebaseWrapper : public Component {
 public:
  static void TrackEvent(const std::string& category, const std::string& action, const std::string& label, double value);
  static void TrackGenericEvent(const std::string& name);
  // Queued rather than sent directly, so a recovery that happens before the library is ready is
  // not lost.
  static void TrackRecovery(const std::string& cause) { LogWhenReady("saved_data_recovered", {{"error_cause", cause}}); }
  static void TrackAdImpressionEvent(const std::string& network, const std::string& type, int count, const ImpressionData* impression);
  static void TrackAdImpressionMilestoneEvents(int count);
  static void TrackAdImpressionDay(int day);
  static void TrackAdFirst24hImpressions(int daysSinceInstall, int count);
  /// Waits for the library.
  static void LogWhenReady(const std::string& name, EventParameters parameters);

  void Created() override;

  static inline Ref<FirebaseWrapper> instance;
  static inline bool firebase_initialized = false;
  // Stands until the check gives its own status.
  static inline std::string dependency_status = "UnavailableOther";

  BOOST_DESCRIBE_CLASS(FirebaseWrapper, (Component), (), (), ())

 private:
  static void Send(const std::string& name, const EventParameters& parameters = {});
  static void OnDependenciesChecked(const std::string& status);

  static inline bool isUnavailable = false;            // for the whole run
  static inline std::vector<std::pair<std::string, EventParameters>> waiting;
};
