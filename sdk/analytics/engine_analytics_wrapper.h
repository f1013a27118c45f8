#pragma once
#include <string>
#include <vector>
#include "engine/data/json.h"

/// Custom events for the engine maker's analytics. Started by its first use; events wait until it is ready.
class EngineAnalyticsWrapper {
 public:
  static void TrackCustomEvent(const std::string& name, JsonObject parameters = {});
  static bool IsReady() { return isReady; }

 private:
  static void Init();
  static void Send(const std::string& name, const Json& parameters);

  static inline bool isStarted = false, isReady = false;
  static inline std::vector<std::pair<std::string, Json>> waiting;
};
