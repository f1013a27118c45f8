/*
 * Plays the part of an ad network without any outside library: a load succeeds at once, and a show
 * puts up a panel whose buttons report a watched or a broken-off ad. ShowAd just notes the
 * request; Update opens the panel once the place is known or the wait runs out. The button's
 * answer goes through the controller's close callback to the adapter, so a controller must exist
 * before Init.
 */
#include "sdk/ads/networks/test_ads.h"
#include "engine/scene/authored.h"
#include "sdk/ads/ad_services.h"

// ---- The adapter ----

void TestAdsWrapper::Init() {
  TestAdsController::instance->SetCloseCallback([](bool completed) {
    if (AdService* self = AdServices::FindService(SERVICE_TEST_ADS)) self->AdCompleted(completed);
  });
  state = STATE_ENABLED;
}

namespace {
bool IsFullScreen(std::string_view type) {
  return type == AdData::TYPE_INTERSTITIAL || type == AdData::TYPE_INTERSTITIAL_VIDEO || type == AdData::TYPE_VIDEO;
}
}  // namespace

bool TestAdsWrapper::LoadAd(AdData& ad, const AdPreferences*) {
  if (ad.state != AdData::STATE_EMPTY || !IsFullScreen(ad.type)) return false;
  SetAdLoaded(ad.type);
  return true;
}

bool TestAdsWrapper::ShowAd(AdData& ad) {
  AdService::ShowAd(ad);
  if (!IsFullScreen(ad.type)) return false;
  tries_counter = 0;
  state = STATE_SHOWING_AD;
  try_show_ad = true;
  UpdateSessionAdStats(EVENT_SHOW, ad.type);
  return true;
}

void TestAdsWrapper::Update() {
  // A known place shows the panel at the next Update. Otherwise the counter goes from 1 to 5 while
  // waiting, and the sixth Update opens it with "undefined" texts.
  if (!try_show_ad || (!location_showing && ++tries_counter <= TRIES_LIMIT)) return;
  // Cleared first, so that one request opens one panel.
  try_show_ad = false;
  if (location_showing) TestAdsController::instance->ShowAd(location_showing->ad->type, location_showing->keyword);
  else TestAdsController::instance->ShowAd("undefined", "undefined");
}

AppConfigAdNetwork TestAdsWrapper::GetAdnetworkParameters() {
  return {.ad_network_id = SERVICE_TEST_ADS, .keyword = "testads", .title = "Test Ads", .settings = {.enabled = true, .allow_no_comp = true}};
}

// ---- The panel ----

void TestAdsController::Created() {
  // The first controller stays; a later one destroys itself and leaves the instance, with its
  // callback, untouched.
  if (instance) return Destroy();
  instance = this;
}

void TestAdsController::ShowAd(const std::string& ad_type, const std::string& ad_location) {
  testAdsReferences = test_ad_prefab.Instantiate<TestAdsReferences>();
  testAdsReferences->textAdLocationName->SetText(ad_location);
  testAdsReferences->textAdTypeName->SetText(ad_type);
}

void TestAdsController::CloseAd(bool completed) {
  // The panel goes before the callback runs, so a show started from there does not meet the old
  // one.
  if (testAdsReferences) testAdsReferences->Object()->Destroy();
  if (close_callback) close_callback(completed);
}

REGISTER_COMPONENT(TestAdsController, TestAdsReferences, TestAdsEvents)
