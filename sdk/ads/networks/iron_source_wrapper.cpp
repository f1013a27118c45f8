/*
 * Drives the IronSource library for AdServices, which calls LoadAd, ShowAd and Update. The library
 * answers through callbacks that look the adapter up again with Self; OnEvent then turns each
 * event into a table row for Follow. A video's reward can come after its closing, so the end of a
 * closed video is decided in Update and not in the event. An opened ad is tracked by OnImpression
 * or, if that stays silent, by TrackShowLater.
 */
#include "sdk/ads/networks/iron_source_wrapper.h"
#include "sdk/ads/ad_services.h"
#include "sdk/analytics/outside_services.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/log_text.h"

namespace {
constexpr const char *INTERSTITIAL = AdData::TYPE_INTERSTITIAL, *VIDEO = AdData::TYPE_VIDEO, *BANNER = AdData::TYPE_BANNER;
constexpr double IMPRESSION_DELAY = 1;           // seconds after a show begins
}

// Null until AddNetwork has listed the adapter, which happens after Init returns; events that
// arrive before then are dropped by the callbacks.
IronSourceWrapper* IronSourceWrapper::Self() { return static_cast<IronSourceWrapper*>(AdServices::FindService(SERVICE_IRONSOURCE)); }

void IronSourceWrapper::Init() {
  SDKDebug::InitDebugService(debug_service);
  const std::string& app_key = KeyOfPlayer(settings.key1, settings.key1_no_comp);
  // Without a key Init still ends normally, so AddNetwork lists the adapter, but the library isn't
  // started and the state isn't set to enabled.
  if (app_key.empty()) return;
  IronSourcePlugin& plugin = *IronSourcePlugin::instance;
  plugin.onEvent = [](IronSourcePlugin::Event event, const std::string& text) {
    if (IronSourceWrapper* self = Self()) self->OnEvent(event, text);
  };
  plugin.onImpression = [](const IronSourceImpression& impression) {
    if (IronSourceWrapper* self = Self()) self->OnImpression(impression);
  };
  // The library has to know the privacy flags before it starts.
  TellOfPlayer();
  plugin.Init(app_key);
  plugin.ValidateIntegration();
  Log("Initialized with app key: " + Masked(app_key));
  state = STATE_ENABLED;
}

void IronSourceWrapper::TellOfPlayer() {
  IronSourcePlugin& plugin = *IronSourcePlugin::instance;
  // Consent counts only above the age limit. A younger player with consent saved still gives
  // SetConsent(false), is_child_directed "true" and is_deviceid_optout "true".
  const bool isOverAge = AdServices::age_over_kids_protection_limit, hasConsent = isOverAge && AdServices::consent_to_collect_data;
  const char* isChild = isOverAge ? "false" : "true";
  plugin.SetConsent(hasConsent);
  plugin.SetMetaData("do_not_sell", "true");
  plugin.SetMetaData("is_child_directed", isChild);
  plugin.SetMetaData("is_deviceid_optout", hasConsent ? "false" : "true");
  for (const char* key : {"AdColony_COPPA", "AppLovin_AgeRestrictedUser", "AdMob_TFCD", "AdMob_TFUA"}) plugin.SetMetaData(key, isChild);
  plugin.SetMetaData("Pangle_COPPA", isOverAge ? "0" : "1");
  for (const char* key : {"EngineAds_coppa", "Vungle_coppa", "InMobi_AgeRestricted", "Chartboost_Coppa", "META_Mixed_Audience"}) plugin.SetMetaData(key, isChild);
  plugin.SetSegment(int64_t(SavedData::first_launch_timestamp), {{"newUser", SavedData::first_run ? "1" : "0"}});
}

bool IronSourceWrapper::LoadAd(AdData& ad, const AdPreferences* preferences) {
  if (ad.state != AdData::STATE_EMPTY) return false;
  return OrFalse("IronSource LoadAd", [&] {
    IronSourcePlugin& plugin = *IronSourcePlugin::instance;
    // A video the library already holds needs no request, and no event is awaited: the ad is
    // marked loaded at once.
    if (ad.type == VIDEO && plugin.IsRewardedVideoAvailable()) return ad.SetLoaded(), true;
    // A banner can't be placed without preferences, so it is refused until SetAdLoadPreferences
    // has been called.
    if (ad.type != VIDEO && ad.type != INTERSTITIAL && (ad.type != BANNER || !preferences)) return ad.SetEmpty(), false;
    Log(Text("Load ", ad.type, " ad"));
    ad.SetStartedLoading();
    if (ad.type == INTERSTITIAL) {
      plugin.LoadInterstitial();
    } else if (ad.type == VIDEO) {
      plugin.LoadRewardedVideo();
    } else {
      plugin.LoadBanner(preferences->banner_size, preferences->banner_position);
      // Loaded ahead but kept out of sight until ShowAd displays it.
      plugin.HideBanner();
    }
    return true;
  });
}

bool IronSourceWrapper::ShowAd(AdData& ad) {
  AdService::ShowAd(ad);
  return OrFalse("IronSource ShowAd", [&] {
    IronSourcePlugin& plugin = *IronSourcePlugin::instance;
    if (ad.type == BANNER) {
      Log("Show banner ad");
      plugin.DisplayBanner();
      return true;
    }
    const bool isVideo = ad.type == VIDEO;
    if (!isVideo && ad.type != INTERSTITIAL) return false;
    // What was loaded may no longer be available; the ad is then emptied, and the false makes
    // AdServices try its next candidate.
    if (isVideo ? !plugin.IsRewardedVideoAvailable() : !plugin.IsInterstitialReady()) return ad.SetEmpty(), false;
    last_shown_ad_type = ad.type;
    impression_success_event_called = false;
    // An interstitial counts as completed from the start, a video doesn't until something later
    // says so.
    completed = !isVideo;
    Log(isVideo ? "Show video ad" : "Show interstitial ad");
    isVideo ? plugin.ShowRewardedVideo() : plugin.ShowInterstitial();
    state = STATE_SHOWING_AD;
    return true;
  });
}

void IronSourceWrapper::HideBannerAd() {
  Log("Hide banner ad");
  IronSourcePlugin::instance->HideBanner();
}

void IronSourceWrapper::Update() {
  AdService::Update();
  // After a video has closed, each step waits until completed turns true or the limit is passed.
  // The count is compared before it rises, so a limit of 10 would let eleven steps go by and
  // report the end in the twelfth.
  if (!wait_for_reward || (!completed && iteration_count++ <= WAIT_ITERATION_LIMIT)) return;
  wait_for_reward = false;
  Follow({"Event video ad gave reward in update: ", VIDEO, NetworkEvent::ENDED, NetworkEvent::EMPTY, EVENT_FINISHED}, YesNo(completed));
}

void IronSourceWrapper::OnEvent(IronSourcePlugin::Event event, const std::string& text) {
  using E = NetworkEvent;
  using enum IronSourcePlugin::Event;
  // Rows are picked by the event's number, so they must stand in the order of the enumerators; a
  // new event needs its row at the same place.
  static constexpr E EVENTS[] = {{"user's segment is "},
                                 {"Event interstitial ad loaded", INTERSTITIAL, E::NOTHING, E::LOADED, EVENT_LOADED},
                                 {"Event failed to load interstitial ad ", INTERSTITIAL, E::NOTHING, E::EMPTY},
                                 {"Event interstitial ad shown successfully"},
                                 {"Event failed to show interstitial ad", INTERSTITIAL, E::FAILED, E::EMPTY},
                                 {"Event interstitial ad clicked", INTERSTITIAL, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
                                 {"Event interstitial ad opened", INTERSTITIAL},
                                 {"Event interstitial ad closed", INTERSTITIAL, E::ENDED, E::EMPTY, EVENT_FINISHED},
                                 {"Event video ad opened", VIDEO},
                                 {"Event video ad closed", VIDEO},
                                 {"Event video ad started"},
                                 {"Event video ad ended"},
                                 {"Event video ad gave reward", VIDEO, E::REWARDED},
                                 {"Event failed to show video ad", VIDEO, E::FAILED, E::EMPTY},
                                 {"Event video ad clicked", VIDEO, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
                                 {"Event video ad failed loading\nReason: ", VIDEO, E::NOTHING, E::EMPTY},
                                 {"Event video ad loaded", VIDEO, E::NOTHING, E::LOADED, EVENT_LOADED},
                                 {"Event banner ad loaded", BANNER, E::NOTHING, E::LOADED},
                                 {"Event failed to load banner ad", BANNER, E::NOTHING, E::EMPTY},
                                 {"Event banner ad clicked", BANNER, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
                                 {"Event banner ad shown"},
                                 {"Event banner ad closed"},
                                 {"Event banner ad left application"}};
  // Only the segment, in quotes, and the reason for a failed video load are passed on; the text of
  // other events is dropped.
  Follow(EVENTS[int(event)], event == SegmentReceived ? "'" + text + "'" : event == VideoLoadFailed ? text : "");

  // One kind of ad may have used up what the library held for the other.
  IronSourcePlugin& plugin = *IronSourcePlugin::instance;
  if (event == InterstitialClosed && GetAdState(VIDEO) == AdData::STATE_LOADED && !plugin.IsRewardedVideoAvailable()) SetAdEmpty(VIDEO);
  if (event == VideoClosed) {
    if (GetAdState(INTERSTITIAL) == AdData::STATE_LOADED && !plugin.IsInterstitialReady()) SetAdEmpty(INTERSTITIAL);
    // Closing doesn't end the show yet: the wait in Update starts here from zero, as the reward
    // may still follow.
    iteration_count = 0;
    wait_for_reward = true;
  }
  if (event == InterstitialOpened || event == VideoOpened) StartFreeRoutine(TrackShowLater(EVENTS[int(event)].type));
}

/// The library tells what a show earned a little later, if at all. Only then is the show known with its worth.
Routine IronSourceWrapper::TrackShowLater(std::string ad_type) {
  // The routine holds ad_type by value, so the c_str() below stays valid across the waits.
  co_await NextFrame();
  co_await RealSeconds(IMPRESSION_DELAY);
  // Looked up only after the waits, so no pointer to the adapter is kept while time passes.
  IronSourceWrapper* self = Self();
  if (!self || self->impression_success_event_called) co_return;
  self->Follow({"tracking shown ad without additional impression data", ad_type.c_str(), NetworkEvent::NOTHING, NetworkEvent::AS_THEY_ARE, EVENT_SHOW});
}

void IronSourceWrapper::OnImpression(const IronSourceImpression& impression) {
  // Keeps TrackShowLater from tracking the same show again when this arrives within its delay.
  impression_success_event_called = true;
  Log("ImpressionSuccessEvent: _impression_data=" + ToJson(impression).ToText());
  ImpressionData data;
  data.InitWithIronSource(impression);
  TrackEvent(EVENT_SHOW, location_showing, last_shown_ad_type, &data);
  if (OutsideServices::singular)
    OutsideServices::singular->TrackAdRevenue({"IronSource", "USD", data.value, impression.instanceId, impression.instanceName, impression.auctionId,
                                               impression.adNetwork, impression.placement, impression.adUnit});
}
