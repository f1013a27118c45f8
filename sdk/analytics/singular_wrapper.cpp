/*
 * Starts the Singular library once and passes events on to it. Everything goes through Send, which
 * drops events until Init has succeeded. Init itself reports "app_open", and FrameStep adds
 * "first_open" a little later, in the first run of a save only.
 */
#include "sdk/analytics/singular_wrapper.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/analytics/analytics_helper.h"
#include "sdk/save/saved_data.h"

namespace {
constexpr int SESSION_TIMEOUT = 43200;      // seconds
}

void SingularWrapper::Init(const std::string& key, const std::string& secret) {
  if (initialized) return;
  SingularService* service = OutsideServices::singular.get();
  if (!service) return LogError("SingularWrapper:Init: Singular SDK instance is null");
  // Leaves initialized false, so a later call that brings both values can still start the library.
  if (key.empty() || secret.empty()) return service->StopAllTracking();
  // Undoes an earlier stop, such as the one above, before the library starts.
  if (service->IsAllTrackingStopped()) service->ResumeAllTracking();
  service->onConversionValue = [](int value) { LogInfo(Text("Singular updated conversion value to ", value)); };
  service->Start({.key = key, .secret = secret, .sessionTimeout = SESSION_TIMEOUT});
  // Must be set before "app_open", or Send would drop it.
  initialized = true;
  LogInfo("Singular initialized");
  Send("app_open");
}

void SingularWrapper::FrameStep() {
  // Time counts only from a successful Init on. The flag is shared by all instances, so another
  // component can't report the first opening again.
  if (!initialized || first_open_tracked || !SavedData::first_run) return;
  if (first_open_timeout < 0) {
    first_open_tracked = true;
    Send("first_open");
  } else {
    first_open_timeout -= Clock::DeltaTime();
  }
}

void SingularWrapper::Send(const std::string& name, const EventParameters& parameters) {
  if (!initialized) return;
  Guarded("Singular event '" + name + "'", [&] { OutsideServices::singular->LogEvent(name, parameters); });
}

void SingularWrapper::TrackAdImpressionEvent(const std::string& network, const std::string& type, int count) {
  Send("ad_finished", {{"ad_network", network}, {"ad_type", type}, {"finished_count", Text(count)}});
  TrackAdImpressionMilestoneEvents(count);
}

void SingularWrapper::TrackAdImpressionMilestoneEvents(int count) {
  // The number is part of the name: if 10 is a milestone, the event is "ad_finished_10".
  if (AnalyticsHelper::IsMilestone(count)) Send(Text("ad_finished_", count));
}

void SingularWrapper::TrackAdFirst24hImpressions(int daysSinceInstall, int count) {
  if (AnalyticsHelper::IsFirstDayMilestone(daysSinceInstall, count)) Send(Text("ad_finished_24h_", count));
}

REGISTER_COMPONENT(SingularWrapper)
