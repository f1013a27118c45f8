/*
 * Starts the Kidoz plugin, loads and shows its interstitials and rewarded videos, and turns its
 * callbacks into the shared ad bookkeeping. Loading and showing merely make the request; what
 * became of it arrives later through the plugin's onEvent, which finds the adapter and hands the
 * event to a table of outcomes. Init has to hook up that callback, or a started load would get no
 * answer here.
 */
#include "sdk/ads/networks/kidoz_wrapper.h"
#include "sdk/ads/ad_services.h"

namespace {
constexpr const char *INTERSTITIAL = AdData::TYPE_INTERSTITIAL, *VIDEO = AdData::TYPE_VIDEO;
}

void KidozWrapper::Init() {
  SDKDebug::InitDebugService(debug_service);
  const std::string &dev_id = KeyOfPlayer(settings.key1, settings.key1_no_comp), &token = KeyOfPlayer(settings.key2, settings.key2_no_comp);
  // Both keys are needed. With either one empty the plugin is neither started nor hooked up, and
  // the state is not set to enabled here.
  if (dev_id.empty() || token.empty()) return;
  KidozPlugin::instance->Init(dev_id, token);
  KidozPlugin::instance->onEvent = [](KidozPlugin::Event event) {
    // The adapter is looked up for each event, so the callback holds no pointer to it, and an
    // event that finds no adapter is dropped.
    if (auto* adapter = static_cast<KidozWrapper*>(AdServices::FindService(SERVICE_KIDOZ))) adapter->OnEvent(event);
  };
  Log("Init");
  state = STATE_ENABLED;
}

bool KidozWrapper::LoadAd(AdData& ad, const AdPreferences*) {
  const bool isVideo = ad.type == VIDEO;
  if (ad.state != AdData::STATE_EMPTY || (!isVideo && ad.type != INTERSTITIAL)) return false;
  return OrFalse("Kidoz LoadAd", [&] {
    Log(isVideo ? "Load video ad" : "Load interstitial ad");
    ad.SetStartedLoading();
    isVideo ? KidozPlugin::instance->LoadRewarded(false) : KidozPlugin::instance->LoadInterstitial(false);
    return true;
  });
}

bool KidozWrapper::ShowAd(AdData& ad) {
  AdService::ShowAd(ad);
  const bool isVideo = ad.type == VIDEO;
  if (!isVideo && ad.type != INTERSTITIAL) return false;
  return OrFalse("Kidoz ShowAd", [&] {
    KidozPlugin& plugin = *KidozPlugin::instance;
    // The comma empties the ad and then yields false, so an ad that the plugin no longer holds can
    // be loaded again.
    if (isVideo ? !plugin.IsRewardedLoaded() : !plugin.IsInterstitialLoaded()) return ad.SetEmpty(), false;
    Log(isVideo ? "Show video ad" : "Show interstitial ad");
    // Emptied before the show, because the rows for opening and closing carry AS_THEY_ARE and not
    // EMPTY, while LoadAd takes nothing but an empty ad.
    ad.SetEmpty();
    isVideo ? plugin.ShowRewarded() : plugin.ShowInterstitial();
    state = STATE_SHOWING_AD;
    return true;
  });
}

void KidozWrapper::OnEvent(KidozPlugin::Event event) {
  using E = NetworkEvent;
  // The rows stand in the order of KidozPlugin::Event, whose number is the index: RewardedClose is
  // 8 and picks "Rewarded video ad closed". A new event needs its row at the same place.
  static constexpr E EVENTS[] = {{"Interstitial ad opened", INTERSTITIAL, E::STARTED_COMPLETE, E::AS_THEY_ARE, EVENT_SHOW},
                                 {"Interstitial ad closed", INTERSTITIAL, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
                                 {"Interstitial ad loaded", INTERSTITIAL, E::NOTHING, E::LOADED, EVENT_LOADED},
                                 {"Interstitial ad failed to load", INTERSTITIAL, E::NOTHING, E::EMPTY},
                                 {"Interstitial ad no fill", INTERSTITIAL, E::NOTHING, E::EMPTY},
                                 {"Rewarded video ad completed", VIDEO, E::REWARDED},
                                 {"Rewarded video ad started", VIDEO, E::STARTED, E::AS_THEY_ARE, EVENT_SHOW},
                                 {"Rewarded video ad opened"},
                                 {"Rewarded video ad closed", VIDEO, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
                                 {"Rewarded video loaded", VIDEO, E::NOTHING, E::LOADED, EVENT_LOADED},
                                 {"Rewarded video failed to loa3", VIDEO, E::NOTHING, E::EMPTY},
                                 {"Rewarded video no fill", VIDEO, E::NOTHING, E::EMPTY}};
  Follow(EVENTS[int(event)]);
}
