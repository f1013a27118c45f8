/*
 * Forwards custom events to the engine's analytics. The first event triggers Init, and until the
 * start callback has run, events collect in a waiting list that the callback then sends in their
 * order.
 */
#include "sdk/analytics/engine_analytics_wrapper.h"
#include "engine/base/text.h"
#include "sdk/analytics/outside_services.h"
#include "sdk/analytics/sdk_debug.h"

namespace {
constexpr const char* PRIVACY_LAW = "PIPL";        // asks for the player's own consent, which a child can't give

void Log(const std::string& message) { SDKDebug::Log(SDKDebug::ServiceName::EngineAnalytics, "[EngineAnalytics] " + message); }
}  // namespace

void EngineAnalyticsWrapper::Init() {
  // Set before Start, so that events tracked while the service is still starting don't start it
  // again.
  isStarted = true;
  SDKDebug::InitDebugService(SDKDebug::ServiceName::EngineAnalytics);
  OutsideServices::engine->Start([](const std::vector<std::string>& consents, const std::string& problem) {
    if (problem.empty()) Log("Required Consents:\n" + Join(consents, "\n"));
    else Log(problem);
    for (const std::string& consent : consents)
      if (consent == PRIVACY_LAW) OutsideServices::engine->SetOptInConsent(consent, false);
    Log("SDK Initialized");
    isReady = true;
    // The exchange empties the list before the loop, and isReady is already set, so an event
    // tracked during the loop is sent directly and can't disturb the iteration.
    for (auto& [name, parameters] : std::exchange(waiting, {})) Send(name, parameters);
  });
}

void EngineAnalyticsWrapper::TrackCustomEvent(const std::string& name, JsonObject parameters) {
  if (!isStarted) Init();
  if (name.empty()) return;
  if (isReady) Send(name, std::move(parameters));
  else waiting.emplace_back(name, std::move(parameters));
}

void EngineAnalyticsWrapper::Send(const std::string& name, const Json& parameters) {
  Log(Text("Tracking event: ", name, ", with parameters: \n ", parameters.ToText(true)));
  OutsideServices::engine->LogEvent(name, parameters);
}
