/*
 * Builds Google Analytics hits and sends them by HTTP. From Init until the app config is loaded,
 * hits are only collected, with marks in place of what isn't known yet. Update then lets Decide
 * choose the final state once, sends the waiting hits if tracking is enabled and clears the list
 * either way. After that, hits go out directly or are dropped.
 */
#include "sdk/analytics/google_analytics.h"
#include <set>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/settings.h"
#include "engine/net/http.h"
#include "sdk/config/ab_testing.h"
#include "sdk/config/app_config.h"
#include "sdk/save/install_sample.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/system_utils.h"
#include "sdk/util/time_utils.h"

namespace {

constexpr const char *GA_TRACK_AMOUNT = "google_analytics_track_amount", *GA_TRACK_ENABLED = "google_analytics_tracking_enabled";
// SendWaiting replaces both marks, so a hit must not go through CallURL before that.
constexpr const char *ID_TO_COME = "*ga_id*", *VERSION_TO_COME = "*app_version*";        // in hits that wait
const std::set<std::string> EXCLUDED_COUNTRIES = {"AT", "IT", "FR"};

void Send(const std::string& parameters) {
  std::string host = Settings::Text("analytics_url");
  // The address ends in "tid=", so the parameters have to begin with the tracking id.
  if (!host.empty()) Http::Get(Text(host, "/collect?v=1&ds=app&tid=", parameters));
}

std::string Resolution() { return Text(Device::ScreenWidth(), "x", Device::ScreenHeight()); }

}  // namespace

void GoogleAnalytics::Init() {
  // Has to come before InstallSample, which is given the same key. Only an install without a draw
  // is switched on here, so one that was switched off stays off.
  if (!SavedData::HasKey(GA_TRACK_AMOUNT)) SavedData::SetInt(GA_TRACK_ENABLED, 1);
  device_track_amount = InstallSample(GA_TRACK_AMOUNT, "google analytics");
  state = STATE_INITIALIZING;
  ga_id = ID_TO_COME;
  url_stack.clear();
  time_from_last_call = 0;
}

void GoogleAnalytics::Update() {
  double time = TimeUtils::capped_unscaled_delta_time();
  time_from_last_call += time;
  if (state != STATE_INITIALIZING) return;
  // The age of a hit in milliseconds: 1.5 seconds of waiting add 1500.
  for (URLStackItem& hit : url_stack) hit.time += time * 1000;
  if (AppConfig::state != AppConfig::STATE_LOADED) return;
  Decide();
  if (state == STATE_ENABLED) SendWaiting();
  url_stack.clear();
}

void GoogleAnalytics::Decide() {
  const AppConfigSettings& settings = AppConfig::settings;
  // Each early return below leaves this state in place, and the track methods then drop their
  // events.
  state = STATE_SKIPPED;
  if (EXCLUDED_COUNTRIES.contains(AppConfig::info.country)) return;
  // Comes before the sample is looked at, but after the excluded countries.
  if (SavedData::first_run) TrackGlobalSession();
  if (SavedData::GetInt(GA_TRACK_ENABLED) <= 0) return;
  // An install drawn at 30 is out with a share of 20, while one drawn at 20 is still in.
  if (device_track_amount > settings.ga_track_amount) {
    SavedData::SetInt(GA_TRACK_ENABLED, 0);              // for good, also when the share grows again
    return;
  }
  LogInfo("Google analytics enabled");
  state = settings.ga_id.empty() ? STATE_DISABLED : STATE_ENABLED;
  if (state == STATE_ENABLED) ga_id = settings.ga_id;
}

void GoogleAnalytics::SendWaiting() {
  // A hit that waited 2.5 seconds ends in "&qt=2500", which tells the server how long ago it
  // happened.
  for (const URLStackItem& hit : url_stack)
    CallURL(Text(Replace(Replace(hit.url, ID_TO_COME, ga_id), VERSION_TO_COME, Device::Version()), "&qt=", int(hit.time)));
}

void GoogleAnalytics::TrackEvent(std::string_view category, std::optional<std::string_view> action, std::optional<std::string_view> label, int value) {
  // While initializing, events are accepted and wait; skipped and disabled drop them.
  if (state != STATE_INITIALIZING && state != STATE_ENABLED) return;
  std::string parameters = "ec=" + Http::Escape(category);
  if (action) parameters += "&ea=" + Http::Escape(*action);
  if (label) parameters += "&el=" + Http::Escape(*label);
  if (value != NO_VALUE) parameters += Text("&ev=", value);
  SendData("event", parameters);
}

void GoogleAnalytics::TrackPageview(std::string_view page) {
  if (state != STATE_INITIALIZING && state != STATE_ENABLED) return;
  SendData("screenview", Text("cd=", Http::Escape(page), "&an=app&av=", state == STATE_ENABLED ? Device::Version() : VERSION_TO_COME));
}

void GoogleAnalytics::SendData(std::string_view type, std::string_view parameters) {
  std::string url = Text(ga_id, "&t=", type, "&cid=", SavedData::player_id, "&", parameters, "&ua=", Http::Escape(GenerateUserAgent()), "&sr=", Resolution(),
                         "&vp=", Resolution());
  if (state == STATE_ENABLED) CallURL(std::move(url));
  else url_stack.push_back({std::move(url)});
}

/// The test is that of the moment of sending: a first hit waits longer than the draw.
void GoogleAnalytics::CallURL(std::string url) {
  if (ABTesting::state == ABTesting::STATE_ENABLED) url += Text("&xid=", ABTesting::test_id, "&xvar=", ABTesting::variant_id);
  Send(url);
  // Only hits that are really sent restart the timer, queued ones don't. FPSTracker reads it to
  // find quiet spells.
  time_from_last_call = 0;
}

/// One hit in the life of an install, also of those that are not in the sample.
void GoogleAnalytics::TrackGlobalSession() {
  const std::string& id = AppConfig::settings.global_ga_id;
  if (id.empty()) return;
  // Goes straight to Send, so it depends on neither the state nor the sample and leaves
  // time_from_last_call as it is.
  Send(Text(id, "&ds=app&t=event&cid=", SavedData::player_id, "&ec=App&ea=Version&el=Engine_", AppConfig::PACKAGE_VERSION,
            "&an=", SystemUtils::GetBundleID(), "&sr=", Resolution()));
}

std::string GoogleAnalytics::GenerateUserAgent() { return Text("Pelmora/1 (Android; ", Device::Model(), ")"); }
