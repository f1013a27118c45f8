#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/data/describe.h"

/// The records of the configuration document, which the maker's servers hold for every game and platform. Their names
/// are those of the document; what it lacks keeps its start value here.

struct AppConfigInfo {
  std::string bundle_id, title, updated, updated_readable, production_app_id, app_version, platform;
  std::string country;                           // two letters, as the server saw it; "XX" without a server
};
BOOST_DESCRIBE_STRUCT(AppConfigInfo, (), (bundle_id, title, updated, updated_readable, production_app_id, app_version, platform, country))

// ---- Ads ----

struct AppConfigAd {
  int campaign_id = 0, ad_id = 0, ad_network_id = 0, fill_rate = 0, priority = 0;
  bool enabled = false;
  std::string key, key_no_comp, type;
};
BOOST_DESCRIBE_STRUCT(AppConfigAd, (), (campaign_id, ad_id, ad_network_id, fill_rate, priority, enabled, key, key_no_comp, type))

struct AppConfigLocation {
  std::string keyword;
  int location_id = 0;
  std::vector<AppConfigAd> ad;
};
BOOST_DESCRIBE_STRUCT(AppConfigLocation, (), (keyword, location_id, ad))

struct AppConfigAdNetworkSettings {
  bool enabled = false;
  std::string key1, key2, key3, key1_no_comp, key2_no_comp, key3_no_comp;
  int test_mode = 0;
  bool allow_no_comp = false;
  int max_interstitial_attempts = -1, max_interstitial_video_attempts = -1, max_rewarded_video_attempts = -1, max_panel_attempts = -1,
      max_banner_attempts = -1;                  // -1 is no limit
};
BOOST_DESCRIBE_STRUCT(AppConfigAdNetworkSettings, (), (enabled, key1, key2, key3, key1_no_comp, key2_no_comp, key3_no_comp, test_mode, allow_no_comp,
                      max_interstitial_attempts, max_interstitial_video_attempts, max_rewarded_video_attempts, max_panel_attempts, max_banner_attempts))

struct AppConfigAdNetwork {
  int ad_network_id = 0;
  std::string keyword, title;
  AppConfigAdNetworkSettings settings;
};
BOOST_DESCRIBE_STRUCT(AppConfigAdNetwork, (), (ad_network_id, keyword, title, settings))

struct AppConfigAdPriorities {
  std::string type, campaign_title;
  int campaign_id = 0, campaign_priority = 0;
  std::vector<int> ad_networks;
};
BOOST_DESCRIBE_STRUCT(AppConfigAdPriorities, (), (type, campaign_title, campaign_id, campaign_priority, ad_networks))

// ---- A/B tests ----

struct AppConfigABTestVariant {
  int variant_id = 0;
  std::string parameters;
};
BOOST_DESCRIBE_STRUCT(AppConfigABTestVariant, (), (variant_id, parameters))

struct AppConfigABTest {
  int test_id = 0;
  double percentage = 0;                                       // its share of all players, 0 to 1
  std::optional<std::string> enabled_countries;                // "ALL" or "DE;FR"; none leaves it to the list for all tests
  std::vector<AppConfigABTestVariant> variants;
};
BOOST_DESCRIBE_STRUCT(AppConfigABTest, (), (test_id, percentage, enabled_countries, variants))

struct AppConfigABTests {
  std::optional<std::string> enabled_countries;                // none is no limit
  std::vector<AppConfigABTest> tests;                          // in the order of the draw
};
BOOST_DESCRIBE_STRUCT(AppConfigABTests, (), (enabled_countries, tests))
