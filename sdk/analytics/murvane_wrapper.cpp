/*
 * Turns diagnostic events into GET requests and doesn't wait for the answers. Init copies the
 * address, the limit and the decision whether this install takes part; until then LogEvent drops
 * what it gets. Log and LogError are two entrances to LogEvent, which checks these settings and
 * counts the events of the run.
 */
#include "sdk/analytics/murvane_wrapper.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "sdk/config/app_config.h"
#include "sdk/save/install_sample.h"
#include "sdk/util/system_utils.h"

void MurvaneWrapper::Init() {
  logging_url = AppConfig::settings.murvane_url;
  max_events_per_session = AppConfig::settings.murvane_max_events;
  double sample = InstallSample("murvane_track_amount", "murvane");
  // An install takes part when its sample isn't above the configured amount: with 0.1, a sample of
  // 0.07 is in and 0.3 is out.
  enabled = AppConfig::settings.murvane_enabled && sample <= AppConfig::settings.murvane_init_amount;
}

void MurvaneWrapper::Log(const std::string& category, const std::string& object, const std::string& type, const std::string& message, double value) {
  if (type != LOG_TYPE_AD_LOADED) LogEvent(category, object, type, message, value);
}

void MurvaneWrapper::LogError(const std::string& category, const std::string& object, const std::string& type, const std::string& message) {
  LogEvent(category, object, type, message, 0);
}

void MurvaneWrapper::LogEvent(const std::string& category, const std::string& object, const std::string& type, const std::string& message, double value) {
  // The count isn't reset by Init, so a new configuration only moves the limit. With a limit of 3
  // the fourth event is dropped, and a failed request uses up its place as well.
  if (!enabled || events_logged >= max_events_per_session || logging_url.empty()) return;
  ++events_logged;
  std::string url = Text(logging_url, "?category=", category, "&object=", object, "&type=", type);
  // Zero means "no value" and stays out of the address; LogError relies on this.
  if (value != 0) url += "&value=" + NumberText(value, 2);
  // The log's server knows the platform by this spelling.
  url += Text("&msg=", Http::Escape(message), "&plaform=", Http::Escape(AppConfig::platform_name), "&bundle_id=", Http::Escape(SystemUtils::GetBundleID()),
              "&app_version=", Http::Escape(Device::Version()), "&production_app_id=", Http::Escape(AppConfig::production_app_id));
  Http::Get(url, {.done = [](HttpRequest& request) {
    if (!request.HasSucceeded()) LogInfo(Text("Error while requesting url: ", request.Url(), " with error: ", request.Status(), " ", request.ConnectionError()));
  }});
}

std::string MurvaneWrapper::GetAdNetworkObjectByServiceID(int id) {
  // The position is the id less one, so the order must stay: 1 gives "ads_chartboost", 20
  // "ads_startapp", 0 and 21 "none".
  constexpr const char* NETWORKS[] = {"chartboost", "inmobi", "superawesome", "kidoz", "admob", "applovin", "ironsource", "fyber", "aerserv", "ad_colony",
                                      "heyzap", "ogury", "flymob", "revmob", "vungle", "engine_ads", "pelmora", "popjam", "playable", "startapp"};
  return id >= 1 && id <= int(std::size(NETWORKS)) ? Text("ads_", NETWORKS[id - 1]) : LOG_OBJECT_NONE;
}
