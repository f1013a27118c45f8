#pragma once
#include "engine/scene/template.h"
#include "engine/ui/ui_text.h"

/// The console tab that lists the ad units, once the ad layer has read its configuration.
class ContentAds : public Component {
 public:
  void UpdateInfo();                             // the player's age limit and consent
  void UpdateLastAdInfo(std::string text) { last_ad_info->SetText(std::move(text)); }
  void EnableAds();                              // has the ad layer read its configuration again

  void FrameStep() override;

  Template row;                                  // an AdServiceData
  Ref<SceneObject> rows;
  Ref<UiText> status, last_ad_info, consent_age_info;

  BOOST_DESCRIBE_CLASS(ContentAds, (Component), (EnableAds, row, rows, status, last_ad_info, consent_age_info), (), ())

 private:
  void GenerateAdServicesData();
  bool waiting_for_app_config = true;
};

/// The console tab with the ad layer's delays and counts.
class ContentStats : public Component {
 public:
  void FirstFrame() override { Write(false); }
  void FrameStep() override { UpdateAdStats(); }
  void UpdateAdStats();

  Ref<UiText> text_forced_ads_timeout, text_forced_ads_branch_end_timeout, text_interstitial_show_counter, text_interstitial_video_show_counter,
      text_rewarded_show_counter, text_total_ads_shown_counter;

  BOOST_DESCRIBE_CLASS(ContentStats, (Component),
                       (text_forced_ads_timeout, text_forced_ads_branch_end_timeout, text_interstitial_show_counter, text_interstitial_video_show_counter,
                        text_rewarded_show_counter, text_total_ads_shown_counter), (), ())

 private:
  void Write(bool isInitialized);
};
