/*
 * Gives ad tests a network they can steer and a kit that starts with a configuration they write.
 * Network, Ad and Place build the pieces of JSON, and StartAds joins them, allows ads in the
 * Settings, connects, starts and waits for the answer, so AdServices has read everything when it
 * returns. From then on AdServices calls the ScriptedNetwork objects, which note what was asked of
 * them. Forget wipes the static state of both, since it would outlive a test.
 */
#pragma once
#include "engine/audio/mixer.h"
#include "engine/base/random.h"
#include "sdk/ads/ad_services.h"
#include "tests/unit/sdk_online/kit_fixture.h"

using Texts = std::vector<std::string>;

/// A network that does what the test wants.
struct ScriptedNetwork : AdService {
  explicit ScriptedNetwork(int id) : AdService(id, SDKDebug::ServiceName::PelAds, "") {}
  void Init() override {
    if (failsToStart) throw std::runtime_error("no key");
    state = STATE_ENABLED;
  }
  bool LoadAd(AdData& ad, const AdPreferences*) override {
    // A unit that is loading or loaded is turned away before it is counted, so loads holds real
    // attempts only.
    if (ad.state != AdData::STATE_EMPTY) return false;
    ++loads;
    // Thrown before the state changes, so the unit stays empty. Without ads it would stay in
    // STATE_LOADING instead.
    if (failsToLoad) throw std::runtime_error("no library");
    ad.SetStartedLoading();
    if (hasAds) ad.SetLoaded();
    return true;
  }
  bool ShowAd(AdData& ad) override {
    AdService::ShowAd(ad);
    // Noted before the show can fail, so shown also lists networks that were tried in vain.
    shown.push_back(ad.key);
    if (failsToShow) throw std::runtime_error("no window");
    if (refuses) return false;
    ad.SetEmpty();
    state = STATE_SHOWING_AD;
    return true;
  }
  void HidePanelAd(bool) override { ++hidden; }
  void LogSDKVersions() override { ++introduced; }

  bool failsToLoad = false, failsToShow = false, refuses = false;
  // Shared by all networks, because a test has to set them before the start makes any object.
  static inline bool failsToStart = false, hasAds = true;
  int loads = 0, hidden = 0, introduced = 0;
  static inline Texts shown;                     // by all networks
};

/// The kit in a build that may show ads, with the configuration's "ads" and "ad_networks" as written by the test.
class AdsTest : public KitTest {
 protected:
  AdsTest() { Forget(); }
  ~AdsTest() override {
    // The kit ends before the state is wiped, while its services still exist.
    End();
    Forget();
    Settings::Set("show_ads", false);
  }
  /// As a new process has it.
  static void Forget() {
    AdServices::state = AdServices::STATE_DISABLED;
    AdServices::active_service = nullptr;
    AdServices::ad_locations.clear();
    AdServices::unique_ads.clear();
    AdServices::ad_services.clear();
    AdServices::ad_services_initialized = AdServices::allow_to_change_privacy_settings = false;
    AdServices::age_over_kids_protection_limit = AdServices::consent_to_collect_data = false;
    AdServices::user_age = 1;
    AdServices::interstitials_shown = AdServices::interstitial_videos_shown = AdServices::rewarded_videos_shown = AdServices::total_shown = 0;
    ScriptedNetwork::failsToStart = false;
    ScriptedNetwork::hasAds = true;
    ScriptedNetwork::shown.clear();
  }

  static std::string Network(int id, const std::string& more = "") {
    // The extra text goes inside the settings and must start with a comma. Ad adds its own at the
    // end of the ad, where a key given again, such as "fill_rate", replaces the first.
    return Text(R"({"ad_network_id":)", id, R"(,"title":"Net )", id, R"(","settings":{"enabled":true)", more, "}}");
  }
  static std::string Ad(int network, const std::string& key, const std::string& type, const std::string& more = "") {
    return Text(R"({"ad_id":1,"fill_rate":1,"enabled":true,"ad_network_id":)", network, R"(,"key":")", key, R"(","type":")", type, "\"", more, "}");
  }
  static std::string Place(std::string_view keyword, const Texts& ads) {
    return Text(R"({"keyword":")", keyword, R"(","location_id":1,"ad":[)", Join(ads, ","), "]}");
  }
  /// Starts the kit, which has read all of it after this.
  void StartAds(const Texts& networks, const Texts& places, const std::string& settings = "", bool isAllowed = true) {
    // Comes before the start, which reads it.
    Settings::Set("show_ads", isAllowed);
    Connect();
    // The comma is left out without further settings, since it would make the JSON invalid.
    one = Text(R"({"info":{},"settings":{"ads_enabled":true,"rewarded_ads_enabled":true,"interstitial_ads_enabled":true)", settings.empty() ? "" : ",", settings,
               R"(},"ad_networks":[)", Join(networks, ","), R"(],"ads":[)", Join(places, ","), "]}");
    Start();
    Answer();
  }
};
