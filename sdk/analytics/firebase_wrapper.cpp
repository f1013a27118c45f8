/*
 * Sends events to Firebase once its dependency check has succeeded. Created starts the check, and
 * OnDependenciesChecked either opens the way and sends what waited or shuts it for good. Most
 * events go straight to Send, which drops them before that point, while LogWhenReady queues them.
 */
#include "sdk/analytics/firebase_wrapper.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/analytics/analytics_helper.h"
#include "sdk/util/single_instance.h"

void FirebaseWrapper::Created() {
  // A surplus instance stops here, so it doesn't start a check of its own.
  if (!KeepSingle(this, instance)) return;
  LogInfo("Initializing Firebase Analytics");
  OutsideServices::firebase->CheckDependencies(&OnDependenciesChecked);
}

void FirebaseWrapper::OnDependenciesChecked(const std::string& status) {
  dependency_status = status;
  isUnavailable = status != "Available";
  if (isUnavailable) {
    // What waited can no longer be sent, and isUnavailable keeps LogWhenReady from filling the
    // list again.
    waiting.clear();
    return LogError("Could not resolve all Firebase dependencies: " + status);
  }
  // The flag has to be true before the loop below, as Send drops everything without it. A repeated
  // "Available" ends here.
  if (std::exchange(firebase_initialized, true)) return;
  OutsideServices::firebase->SetCollectionEnabled(true);
  LogInfo("Firebase Analytics initialized");
  for (auto& [name, parameters] : std::exchange(waiting, {})) Send(name, parameters);
}

void FirebaseWrapper::Send(const std::string& name, const EventParameters& parameters) {
  if (!firebase_initialized) return;
  Guarded("Firebase event '" + name + "'", [&] { OutsideServices::firebase->LogEvent(name, parameters); });
}

void FirebaseWrapper::LogWhenReady(const std::string& name, EventParameters parameters) {
  if (firebase_initialized) Send(name, parameters);
  else if (!isUnavailable) waiting.emplace_back(name, std::move(parameters));
}

void FirebaseWrapper::TrackEvent(const std::string& category, const std::string& action, const std::string& label, double value) {
  Send(category, {{"action", action}, {"label", label}, {"value", value}});
}

void FirebaseWrapper::TrackGenericEvent(const std::string& name) { Send(name); }

void FirebaseWrapper::TrackAdImpressionEvent(const std::string& network, const std::string& type, int count, const ImpressionData* impression) {
  EventParameters parameters = {{"ad_network", network}, {"ad_type", type}, {"finished_count", Text(count)}};
  // The earnings are added only when known. The amount is called "revenue" here, but "value" in
  // the "ad_impression" event of AnalyticsHelper.
  if (impression) {
    EventParameters more = {{"ad_platform", impression->ad_platform}, {"ad_source", impression->ad_source}, {"ad_unit_name", impression->ad_unit_name},
                            {"ad_format", impression->ad_format}, {"currency", "USD"}, {"revenue", impression->value}};
    parameters.insert(parameters.end(), more.begin(), more.end());
  }
  Send("ad_finished", parameters);
  TrackAdImpressionMilestoneEvents(count);
}

void FirebaseWrapper::TrackAdImpressionMilestoneEvents(int count) {
  // The number is part of the event's name: ad 20 sends "ad_finished_20", ad 21 sends nothing.
  if (AnalyticsHelper::IsMilestone(count)) Send(Text("ad_finished_", count));
}

void FirebaseWrapper::TrackAdImpressionDay(int day) { Send("ad_impression_day", {{"day", Text(day)}}); }

void FirebaseWrapper::TrackAdFirst24hImpressions(int daysSinceInstall, int count) {
  if (AnalyticsHelper::IsFirstDayMilestone(daysSinceInstall, count)) Send(Text("ad_finished_24h_", count));
}

REGISTER_COMPONENT(FirebaseWrapper)
