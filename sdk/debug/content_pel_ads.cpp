/*
 * Ties the tab's toggles, fields and buttons to the PelAds plugin. The toggles start from the
 * app's configuration, while the filters and the target campaign are asked of the plugin. The
 * buttons that take input check it, write the outcome, call the plugin if the input is good, and
 * then ask it again, so the lists show what the plugin holds and not what was typed.
 */
#include "sdk/debug/content_pel_ads.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/ads/pelads/pel_ads.h"
#include "sdk/config/app_config.h"
#include "sdk/debug/status_color.h"

REGISTER_COMPONENT(ContentPelAds)

void ContentPelAds::Created() {
  ShowTargetCampaign();
  ShowFilters();
  const AppConfigSettings& config = AppConfig::settings;
  // Showing the configured caps must not count as a switch by hand, which would call the plugin.
  // So they are set silently, and before the listeners are added.
  campaign_capping_toggle->SetOnSilently(config.pel_ads_capping_campaign_capping_enabled);
  creative_capping_toggle->SetOnSilently(config.pel_ads_capping_creative_capping_enabled);
  game_capping_toggle->SetOnSilently(config.pel_ads_capping_game_capping_enabled);
  campaign_capping_toggle->onChanged.Add(this, &ContentPelAds::OnToggleCampaignCapping);
  creative_capping_toggle->onChanged.Add(this, &ContentPelAds::OnToggleCreativeCapping);
  game_capping_toggle->onChanged.Add(this, &ContentPelAds::OnToggleGameCapping);
}

void ContentPelAds::OnToggleCampaignCapping(bool value) { PelAds::Call(PelAdsOperation::SetCampaignCappingState, {value}); }
void ContentPelAds::OnToggleCreativeCapping(bool value) { PelAds::Call(PelAdsOperation::SetCreativeCappingState, {value}); }
void ContentPelAds::OnToggleGameCapping(bool value) { PelAds::Call(PelAdsOperation::SetGameCappingState, {value}); }

// The plugin answers once it has started; by then the tab may be gone.

void ContentPelAds::ShowFilters() {
  // The answer holds a reference to the label and not to the tab, and tests it before use, as it
  // becomes none once the label is destroyed.
  PelAds::GetFilters([label = ad_filters_list_text](const std::vector<std::string>& filters) {
    std::string text;
    for (const std::string& filter : filters) text += filter + "\n";
    if (label) label->SetText(std::move(text));
  });
}

void ContentPelAds::ShowTargetCampaign() {
  PelAds::GetTargetAdCampaign([label = target_campaign_text](const std::string& campaign) { if (label) label->SetText(campaign); });
}

// White space alone is turned down: "  " fails and " a " passes. Only the test trims; the callers
// hand on the text as it was typed. The message tells of the input alone, since it is written
// before the plugin is called.
bool ContentPelAds::ValidateInput(const std::string& input, const char* success, const char* failure) {
  const bool isGood = !Trim(input).empty();
  ShowOutcome(isGood ? success : failure, isGood);
  return isGood;
}

void ContentPelAds::ShowOutcome(const char* message, bool isGood) {
  action_message->SetText(message);
  action_message->color = StatusColor(isGood);
}

void ContentPelAds::OnAddFilter() {
  const std::string& filter = input_ad_filter->Value();
  if (ValidateInput(filter, "Successfully added filter.", "Ad Filter cannot be empty.")) PelAds::AddFilter(filter);
  // Runs after a refused input too, which then just lists the same filters again.
  ShowFilters();
}

void ContentPelAds::OnRemoveFilter() {
  const std::string& filter = input_ad_filter->Value();
  if (ValidateInput(filter, "Successfully removed filter.", "Ad Filter cannot be empty.")) PelAds::RemoveFilter(filter);
  ShowFilters();
}

void ContentPelAds::OnSetTargetCampaign() {
  const std::string& campaign = input_target_campaign->Value();
  if (ValidateInput(campaign, "Successfully set the target campaign.", "Ad Campaign cannot be empty.")) PelAds::SetTargetAdCampaign(campaign);
  ShowTargetCampaign();
}

void ContentPelAds::OnClearTargetCampaign() {
  PelAds::SetTargetAdCampaign("");
  // There is no input to check here, so the outcome is written directly and is always a good one.
  ShowOutcome("Cleared target ad campaign.", true);
  ShowTargetCampaign();
}
