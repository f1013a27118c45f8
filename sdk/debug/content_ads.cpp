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

void ContentAds::EnableAds() { AdServices::state = AdServices::STATE_LOADING_CONFIG; }

// ---- Delays and counts ----

namespace {

/// With two decimals at most, and nothing before the point below 1: 12.5, 3, .25.
std::string Delay(double seconds) {
  if (seconds <= 0) return "Ready To Show";
  std::string text = Text(std::round(seconds * 100) / 100);
  return text.starts_with("0") ? text.substr(1) : text;
}

}  // namespace

void ContentStats::FirstFrame() {
  const std::pair<UiText*, const char*> labels[] = {
      {text_forced_ads_timeout.Get(), "Forced Ads Timeout"}, {text_forced_ads_branch_end_timeout.Get(), "Forced Ads Branch End Timeout"},
      {text_interstitial_show_counter.Get(), "Interstitials Shown"}, {text_interstitial_video_show_counter.Get(), "Interstitial Videos Shown"},
      {text_rewarded_show_counter.Get(), "Rewarded Videos Shown"}, {text_total_ads_shown_counter.Get(), "Total Ads Shown"}};
  for (const auto& [label, name] : labels) label->SetText(Text(name, ": AdServices Not Initialized"));
}

void ContentStats::UpdateAdStats() {
  if (AppConfig::state != AppConfig::STATE_LOADED || AdServices::state != AdServices::STATE_ENABLED) return;
  text_forced_ads_timeout->SetText("Forced Ads Timeout: " + Delay(AdServices::forced_ads_timeout));
  text_forced_ads_branch_end_timeout->SetText("Forced Ads Branch End Timeout: " + Delay(AdServices::forced_location_branch_end_timeout));
  text_interstitial_show_counter->SetText(Text("Interstitials Shown: ", AdServices::interstitials_shown));
  text_interstitial_video_show_counter->SetText(Text("Interstitial Videos Shown: ", AdServices::interstitial_videos_shown));
  text_rewarded_show_counter->SetText(Text("Rewarded Videos Shown: ", AdServices::rewarded_videos_shown));
  text_total_ads_shown_counter->SetText(Text("Total Ads Shown: ", AdServices::total_shown));
}
