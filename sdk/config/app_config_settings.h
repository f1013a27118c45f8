#pragma once
#include "sdk/config/app_config_records.h"

/// The switches, delays, keys and addresses of the configuration document, by their names in it. Many belong to services
/// that this game doesn't have; they stay readable for those to come.
struct AppConfigSettings {
  std::vector<AppConfigAdPriorities> ad_priorities;
  AppConfigABTests ab_tests;
  std::string adjust_app_token;
  bool pel_ads_debug_enabled = false;
  int pel_ads_cache_idle_timeout = 0, pel_ads_cache_failed_timeout = 0, pel_ads_cache_handle_timeout = 0,
      pel_ads_connection_speed_limit = 0, pel_ads_connection_timeout = 0;
  std::string pel_ads_speed_test_packet_url;
  int pel_ads_speed_test_packet_size = 0;
  std::string pel_ads_vast_url;
  int pel_ads_cache_static_limit = 0, pel_ads_cache_video_limit = 0, pel_ads_cache_panel_limit = 0;
  bool pel_ads_auto_cache_static_enabled = false, pel_ads_auto_cache_video_enabled = false, pel_ads_auto_cache_panel_enabled = false;
  std::string pel_ads_install_tracking_url;
  bool pel_ads_closable_video_enabled = false;
  int pel_ads_video_interstitial_duration = 0;
  bool pel_ads_capping_campaign_capping_enabled = false, pel_ads_capping_creative_capping_enabled = false,
      pel_ads_capping_game_capping_enabled = false, pel_ads_campaigns_in_a_row_capping_enabled = false,
      pel_ads_capping_creative_in_a_row_capping_enabled = false, pel_ads_capping_game_in_a_row_capping_enabled = false,
      pel_ads_capping_max_campaigns_per_session_capping_enabled = false, pel_ads_capping_max_creatives_per_session_capping_enabled = false,
      pel_ads_capping_max_game_per_session_capping_enabled = false, pel_ads_capping_campaigns_capped_by_ad_type = false,
      pel_ads_capping_creatives_capped_by_ad_type = false, pel_ads_capping_games_by_ad_type = false;
  int pel_ads_capping_limit_campaigns_in_a_row = 0, pel_ads_capping_limit_creatives_in_a_row = 0, pel_ads_capping_limit_games_in_row = 0,
      pel_ads_capping_by_campaign_limit = 0, pel_ads_capping_by_creative_limit = 0, pel_ads_capping_by_game_limit = 0;
  std::string pel_ads_shared_data_suite_name;
  bool pel_ads_singular_enabled = false, ads_enabled = false, ad_tracker_enabled = false;
  std::string ad_tracker_link;
  int branch_lock_with_video_ad_timeout = 0;
  bool branch_tracker_enabled = false;
  int branch_video_ad_count = 0;
  bool chartboost_restrict_data_collection = false, disable_external_ads = false;
  int first_ad_delay = 0, first_banner_delay = 0, forced_video_ad_interval = 0;
  std::string gift_box_item_frequent, gift_box_item_infrequent, gift_box_item_special, gift_box_item_very_rare, kidoz_app_token;
  bool kidoz_enabled = false;
  int kidoz_publisher_id = 0;
  bool more_apps_enabled = false;
  int next_ad_delay = 0, next_banner_delay = 0, ownership = 0;
  bool players_tracker_enabled = false;
  std::string privacy_policy_link;
  bool promo_tracker_enabled = false;
  int rate_dialog_interval = 0, rewarded_video_reward = 0;
  bool show_privacy_policy = false;
  int show_rate_us = 0;
  bool stats_tracker_enabled = false;
  std::string target_age, target_gender;
  bool tracker_enabled = false;
  std::string tracker_link;
  int unlock_all_video_ad_count = 0;
  std::string app_key, flurry_app_key, flurry_id, ga_id;
  double ga_track_amount = 1;
  std::string global_ga_id, push_notifications;
  bool override_privacy_comp = false, override_data_settings = false, override_age_settings = false, rewarded_ads_enabled = false,
      interstitial_ads_enabled = false;
  std::string subscription_data_url, subscription_test_data_url, subscription_landing_page_link;
  bool ad_requests_tracker_enabled = false;
  std::string singular_api_key, singular_api_secret, soomla_app_key;
  bool murvane_enabled = false;
  std::string murvane_url;
  int murvane_max_events = 0;
  bool super_awesome_skipable_ads = false;
  double murvane_init_amount = 0;
  std::string fb_app_id, app_version_live, update_image_live;
  float ad_reward_time = 10;
  int sk_ad_network_controller_type = 0, sk_ad_network_controller_measurement_period = 0;
  float unscaled_delta_time_cap = 5;
  std::string iron_source_analytics_app_key, mintegral_api_key, mintegral_interstitial_placement_id, mintegral_rewarded_placement_id;
};
BOOST_DESCRIBE_STRUCT(AppConfigSettings, (), (ad_priorities, ab_tests, adjust_app_token, pel_ads_debug_enabled, pel_ads_cache_idle_timeout,
                      pel_ads_cache_failed_timeout, pel_ads_cache_handle_timeout, pel_ads_connection_speed_limit,
                      pel_ads_connection_timeout, pel_ads_speed_test_packet_url, pel_ads_speed_test_packet_size, pel_ads_vast_url,
                      pel_ads_cache_static_limit, pel_ads_cache_video_limit, pel_ads_cache_panel_limit, pel_ads_auto_cache_static_enabled,
                      pel_ads_auto_cache_video_enabled, pel_ads_auto_cache_panel_enabled, pel_ads_install_tracking_url,
                      pel_ads_closable_video_enabled, pel_ads_video_interstitial_duration, pel_ads_capping_campaign_capping_enabled,
                      pel_ads_capping_creative_capping_enabled, pel_ads_capping_game_capping_enabled,
                      pel_ads_campaigns_in_a_row_capping_enabled, pel_ads_capping_creative_in_a_row_capping_enabled,
                      pel_ads_capping_game_in_a_row_capping_enabled, pel_ads_capping_max_campaigns_per_session_capping_enabled,
                      pel_ads_capping_max_creatives_per_session_capping_enabled, pel_ads_capping_max_game_per_session_capping_enabled,
                      pel_ads_capping_campaigns_capped_by_ad_type, pel_ads_capping_creatives_capped_by_ad_type,
                      pel_ads_capping_games_by_ad_type, pel_ads_capping_limit_campaigns_in_a_row, pel_ads_capping_limit_creatives_in_a_row,
                      pel_ads_capping_limit_games_in_row, pel_ads_capping_by_campaign_limit, pel_ads_capping_by_creative_limit,
                      pel_ads_capping_by_game_limit, pel_ads_shared_data_suite_name, pel_ads_singular_enabled, ads_enabled,
                      ad_tracker_enabled, ad_tracker_link, branch_lock_with_video_ad_timeout, branch_tracker_enabled, branch_video_ad_count,
                      chartboost_restrict_data_collection, disable_external_ads, first_ad_delay, first_banner_delay,
                      forced_video_ad_interval, gift_box_item_frequent, gift_box_item_infrequent, gift_box_item_special,
                      gift_box_item_very_rare, kidoz_app_token, kidoz_enabled, kidoz_publisher_id, more_apps_enabled, next_ad_delay,
                      next_banner_delay, ownership, players_tracker_enabled, privacy_policy_link, promo_tracker_enabled,
                      rate_dialog_interval, rewarded_video_reward, show_privacy_policy, show_rate_us, stats_tracker_enabled, target_age,
                      target_gender, tracker_enabled, tracker_link, unlock_all_video_ad_count, app_key, flurry_app_key, flurry_id, ga_id,
                      ga_track_amount, global_ga_id, push_notifications, override_privacy_comp, override_data_settings,
                      override_age_settings, rewarded_ads_enabled, interstitial_ads_enabled, subscription_data_url,
                      subscription_test_data_url, subscription_landing_page_link, ad_requests_tracker_enabled, singular_api_key,
                      singular_api_secret, soomla_app_key, murvane_enabled, murvane_url, murvane_max_events, super_awesome_skipable_ads,
                      murvane_init_amount, fb_app_id, app_version_live, update_image_live, ad_reward_time, sk_ad_network_controller_type,
                      sk_ad_network_controller_measurement_period, unscaled_delta_time_cap, iron_source_analytics_app_key,
                      mintegral_api_key, mintegral_interstitial_placement_id, mintegral_rewarded_placement_id))
