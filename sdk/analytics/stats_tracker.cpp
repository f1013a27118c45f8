/*
 * Completes a tracking address, requests it without looking at the answer and notes it for the
 * developer console.
 */
#include "sdk/analytics/stats_tracker.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/http.h"
#include "sdk/analytics/sdk_debug.h"
#include "sdk/config/app_config.h"
#include "sdk/util/system_utils.h"

void StatsTracker::CallUrl(std::string url) {
  // Calls that come before the configuration is loaded are dropped, not kept for later.
  if (AppConfig::state != AppConfig::STATE_LOADED || !AppConfig::settings.ad_tracker_enabled) return;
  const std::pair<const char*, std::string> values[] = {
      {"&platform=", AppConfig::platform_name}, {"&bundle_id=", SystemUtils::GetBundleID()}, {"&app_version=", Device::Version()}};
  // An address that already holds "&platform=" keeps its own value and gets only the other two.
  for (const auto& [key, value] : values)
    if (url.find(key, 1) == url.npos) url += key + value;
  Http::Get(url);
  SDKDebug::Log(SDKDebug::ServiceName::StatsTracker, Text("StatsTracker CallUrl (url: ", url, ")"));
}
