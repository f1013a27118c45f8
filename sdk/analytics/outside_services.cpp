/*
 * Default behaviour of the analytics services: events become lines in the log. Firebase and
 * Singular share Note for their typed parameters, while the engine's service gets Json and prints
 * it as it is.
 */
#include "sdk/analytics/outside_services.h"
#include "engine/base/log.h"
#include "engine/base/text.h"

namespace {

void Note(const char* service, const std::string& name, const EventParameters& parameters) {
  std::string line = Text(service, " event: ", name);
  for (const auto& [key, value] : parameters) {
    line += Text(" ", key, "=");
    // The lambda is generic because a value may be a string, a double or an int.
    std::visit([&](const auto& plain) { line += Text(plain); }, value);
  }
  LogInfo(line);
}

}  // namespace

// Answers before it returns, so whatever the callback uses must be ready before the call.
void FirebaseService::CheckDependencies(std::function<void(const std::string&)> done) { done("Available"); }
void FirebaseService::LogEvent(const std::string& name, const EventParameters& parameters) { Note("Firebase", name, parameters); }
void SingularService::LogEvent(const std::string& name, const EventParameters& parameters) { Note("Singular", name, parameters); }
void EngineAnalyticsService::LogEvent(const std::string& name, const Json& parameters) {
  LogInfo(Text("engine analytics event: ", name, " ", parameters.ToText()));
}
