/*
 * Declares a console tab whose handlers each turn a press or a switch into a call to the ad
 * plugin. The button handlers are named in the class description; those of the toggles aren't, and
 * Created connects them in code.
 */
#pragma once
#include "engine/ui/ui_field.h"

/// The console tab that steers the maker's own ad plugin: its frequency caps, its filters, and one campaign to show.
class ContentPelAds : public Component {
 public:
  void OnToggleCampaignCapping(bool value);
  void OnToggleCreativeCapping(bool value);
  void OnToggleGameCapping(bool value);
  void OnAddFilter();
  void OnRemoveFilter();
  void OnSetTargetCampaign();
  void OnClearTargetCampaign();

  void Created() override;

  Ref<UiToggle> campaign_capping_toggle, creative_capping_toggle, game_capping_toggle;
  Ref<UiField> input_ad_filter, input_target_campaign;
  Ref<UiText> ad_filters_list_text, target_campaign_text, action_message;

  BOOST_DESCRIBE_CLASS(ContentPelAds, (Component),
                       (OnAddFilter, OnRemoveFilter, OnSetTargetCampaign, OnClearTargetCampaign, campaign_capping_toggle, creative_capping_toggle,
                        game_capping_toggle, input_ad_filter, input_target_campaign, ad_filters_list_text, target_campaign_text, action_message), (), ())

 private:
  // True if the input holds more than white space. Writes one of the two messages either way, so
  // the caller only has to act on the result.
  bool ValidateInput(const std::string& input, const char* success, const char* failure);
  void ShowOutcome(const char* message, bool isGood);
  // This and the next only ask: the label changes when the plugin answers, which may be later.
  void ShowFilters();
  void ShowTargetCampaign();
};
