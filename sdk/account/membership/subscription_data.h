#pragma once
#include <string>
#include <vector>
#include "engine/data/describe.h"

// The membership's configuration: one document that all of the maker's games read. Of most lists only the first entry counts.

/// A game of the catalogue; the one with this game's bundle id says what is on offer here.
struct GameData {
  std::string bundle, store_url, google_api_web_client_id, google_api_account, google_api_project_id, img, promo;
  bool active = false;                                   // the membership exists for it,
  bool android = false, amazon = false, ios = false;     // on these platforms
  bool rew = false, interstitial = false, promo_panel = false;      // kinds of ads
  bool hide_in_promo = false;
};
BOOST_DESCRIBE_STRUCT(GameData, (), (bundle, store_url, google_api_web_client_id, google_api_account, google_api_project_id, img, promo, active, android,
                                     amazon, ios, rew, interstitial, promo_panel, hide_in_promo))

/// The picture of the promo panel.
struct AdvertData {
  std::string image, type, hor_a, ver_a, panel_pos;
  float offset_x = 0, offset_y = 0;
};
BOOST_DESCRIBE_STRUCT(AdvertData, (), (image, type, hor_a, ver_a, panel_pos, offset_x, offset_y))

/// The texts of the membership screens, in the order in which they are made ready.
struct Translations {
  std::string loading_panel_retry_title, loading_panel_retry_description, loading_panel_retry_btn, loading_panel_loading, subscription_title, btn_sign_in,
      subscription_description, btn_learn_more, subscription_info_title, sign_in_title, sign_in_description, singed_as, singed_as_no_user, btn_sign_out,
      btn_show_less, btn_show_more, sign_in_with_google, delete_account_button, delete_account_popup_title, delete_account_popup_description,
      delete_account_popup_btn_cancel, delete_account_popup_btn_delete, delete_account_success, delete_account_failed, parental_gate_title,
      parental_gate_description, parental_gate_submit, user_settings_pseudo_id, user_settings_title, video_ad_title, subscription_video_url,
      included_games_title, terms_title, privacy_policy_and_terms, privacy_policy, terms_of_use, consent_contact_via_email, accept_privacy_policy,
      no_internet_connection_warning, could_not_sign_in_warning;
};
BOOST_DESCRIBE_STRUCT(Translations, (),
                      (loading_panel_retry_title, loading_panel_retry_description, loading_panel_retry_btn, loading_panel_loading, subscription_title,
                       btn_sign_in, subscription_description, btn_learn_more, subscription_info_title, sign_in_title, sign_in_description, singed_as,
                       singed_as_no_user, btn_sign_out, btn_show_less, btn_show_more, sign_in_with_google, delete_account_button,
                       delete_account_popup_title, delete_account_popup_description, delete_account_popup_btn_cancel, delete_account_popup_btn_delete,
                       delete_account_success, delete_account_failed, parental_gate_title, parental_gate_description, parental_gate_submit,
                       user_settings_pseudo_id, user_settings_title, video_ad_title, subscription_video_url, included_games_title, terms_title,
                       privacy_policy_and_terms, privacy_policy, terms_of_use, consent_contact_via_email, accept_privacy_policy,
                       no_internet_connection_warning, could_not_sign_in_warning))

/// Where the account's servers are.
struct FirebaseEndpoints {
  std::string refresh_google_token, sign_in_with_google, sign_in_with_apple, delete_apple_user, sign_in_with_amazon, silent_sign_in,
      set_contact_by_email_consent, get_contact_by_email_consent;
};
BOOST_DESCRIBE_STRUCT(FirebaseEndpoints, (), (refresh_google_token, sign_in_with_google, sign_in_with_apple, delete_apple_user, sign_in_with_amazon,
                                              silent_sign_in, set_contact_by_email_consent, get_contact_by_email_consent))

struct SubscriptionCreative {
  std::string creative;                                  // the picture's address
  std::string impression, click;                         // addresses that are told of it
  std::string referrer;
};
BOOST_DESCRIBE_STRUCT(SubscriptionCreative, (), (creative, impression, click, referrer))

/// Another app of the maker, shown in the carousel by its first creative.
struct AdvertisingApp {
  std::string bundle_id;
  std::vector<SubscriptionCreative> creatives;
  std::string store_link;
};
BOOST_DESCRIBE_STRUCT(AdvertisingApp, (), (bundle_id, creatives, store_link))

struct SubscriptionSettings {
  std::string install_tracker_link;
  bool ui_tracking_enabled = false;
};
BOOST_DESCRIBE_STRUCT(SubscriptionSettings, (), (install_tracker_link, ui_tracking_enabled))

struct SubscriptionData {
  std::string version;                                   // "1.2", up to four numbers
  std::vector<GameData> games;
  std::vector<AdvertData> advert;
  std::vector<Translations> translations;
  std::vector<FirebaseEndpoints> firebase_endpoints;
  std::vector<AdvertisingApp> advertising_apps;
  std::vector<SubscriptionSettings> settings;
};
BOOST_DESCRIBE_STRUCT(SubscriptionData, (), (version, games, advert, translations, firebase_endpoints, advertising_apps, settings))
