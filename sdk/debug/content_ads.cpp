/*
 * Fills two console tabs from the ad layer's shared state, which both read anew in each frame. The
 * first shows how far the start has come until the configuration is loaded and the ad services are
 * enabled; then it makes its rows once and stops waiting. The second begins with a placeholder and
 * writes figures only while both of those states hold.
 */
#include "sdk/debug/content_ads.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/ads/ad_service_data.h"
#include "sdk/ads/ad_services.h"
#include "sdk/config/app_config.h"
#include "sdk/util/log_text.h"

REGISTER_COMPONENT(ContentAds, ContentStats)

// ---- Ad units ----

void ContentAds::FrameStep() {
  // Stands before the test for waiting, so that age and consent stay current after the rows are
  // made.
  UpdateInfo();
  if (!waiting_for_app_config) return;
  switch (AppConfig::state) {
    case AppConfig::STATE_LOADING: return status->SetText("Loading AppConfig...");
    case AppConfig::STATE_FAILED: return status->SetText("Failed to load AppConfig.");
    case AppConfig::STATE_DISABLED: return status->SetText("AppConfig is disabled.");
    case AppConfig::STATE_LOADED: break;
  }
  if (AdServices::state == AdServices::STATE_DISABLED) return status->SetText("Ad services are disabled.");
  if (AdServices::state != AdServices::STATE_ENABLED) return status->SetText("Loading ad services");
  // The status text goes for good, so the flag must fall in the same frame: the lines above would
  // use the text again in the next one.
  status->Object()->Destroy();
  waiting_for_app_config = false;
  GenerateAdServicesData();
}

void ContentAds::GenerateAdServicesData() {
  for (const std::shared_ptr<AdData>& ad : AdServices::unique_ads)
    if (auto* made = row.Instantiate<AdServiceData>(rows.Get())) made->Init(ad);
}

void ContentAds::UpdateInfo() {
  consent_age_info->SetText(Text("Age over kids protection limit: ", YesNo(AdServices::age_over_kids_protection_limit),
                                 "\nConsent to collect data: ", YesNo(AdServices::consent_to_collect_data)));
}

// Only sets the state. Rows already listed stay, since nothing here starts the wait again.
void ContentAds::EnableAds() { AdServices::state = AdServices::STATE_LOADING_CONFIG; }

// ---- Delays and counts ----

namespace {

/// With two decimals at most, and nothing before the point below 1: 12.5, 3, .25.
std::string Delay(double seconds) {
  if (seconds <= 0) return "Ready To Show";
  // Rounds first, then drops a leading zero: 0.254 becomes 25.4, 25 and 0.25, and reads .25, while
  // 12.5 stays as it is.
  std::string text = Text(std::round(seconds * 100) / 100);
  return text.starts_with("0") ? text.substr(1) : text;
}

}  // namespace

void ContentStats::UpdateAdStats() {
  // When either state is lost the labels aren't touched, so the last figures stay in view.
  if (AppConfig::state == AppConfig::STATE_LOADED && AdServices::state == AdServices::STATE_ENABLED) Write(true);
}

void ContentStats::Write(bool isInitialized) {
  const auto line = [=](UiText& label, const char* name, const std::string& value) {
    label.SetText(Text(name, ": ", isInitialized ? value : "AdServices Not Initialized"));
  };
  line(*text_forced_ads_timeout, "Forced Ads Timeout", Delay(AdServices::forced_ads_timeout));
  line(*text_forced_ads_branch_end_timeout, "Forced Ads Branch End Timeout", Delay(AdServices::forced_location_branch_end_timeout));
  line(*text_interstitial_show_counter, "Interstitials Shown", Text(AdServices::interstitials_shown));
  line(*text_interstitial_video_show_counter, "Interstitial Videos Shown", Text(AdServices::interstitial_videos_shown));
  line(*text_rewarded_show_counter, "Rewarded Videos Shown", Text(AdServices::rewarded_videos_shown));
  line(*text_total_ads_shown_counter, "Total Ads Shown", Text(AdServices::total_shown));
}
