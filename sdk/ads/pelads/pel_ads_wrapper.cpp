/*
 * Passes the game's ad requests to the PelAds plugin and turns the plugin's events into changes of
 * the ads. Init sends the app config through the SETTINGS table, then starts the plugin and hooks
 * up onEvent. LoadAd and ShowAd look up the operation for an ad's type in TYPES and only start it;
 * what came of it arrives through OnEvent, which picks a row of its own table by the event's id.
 * Because the two video types share one store, ShowAd empties both and OnEvent fills both.
 */
#include "sdk/ads/pelads/pel_ads_wrapper.h"
#include "engine/base/find.h"
#include "sdk/ads/ad_services.h"
#include "sdk/ads/pelads/pel_ads.h"
#include "sdk/config/app_config.h"
#include "sdk/save/saved_data.h"

namespace {

using enum PelAdsOperation;
using Config = AppConfigSettings;

// The variant lets bool, int and text settings stand in one array. It holds a pointer to the
// config member, not its value, so the value is read only when Init walks the table.
struct Setting {
  PelAdsOperation operation;
  std::variant<bool Config::*, int Config::*, std::string Config::*> value;
};
// Init sends these rows from top to bottom. A further setting needs only a row here, as long as
// its config member is a bool, an int or a string that holds a web address.
const Setting SETTINGS[] = {
    {SetCacheIdleTimeout, &Config::pel_ads_cache_idle_timeout},
    {SetCacheFailedTimeout, &Config::pel_ads_cache_failed_timeout},
    {SetCacheHandleTimeout, &Config::pel_ads_cache_handle_timeout},
    {SetConnectionSpeedLimit, &Config::pel_ads_connection_speed_limit},
    {SetConnectionTimeout, &Config::pel_ads_connection_timeout},
    {SetSpeedTestPacketUrl, &Config::pel_ads_speed_test_packet_url},
    {SetSpeedTestPacketSize, &Config::pel_ads_speed_test_packet_size},
    {SetVastUrl, &Config::pel_ads_vast_url},
    {SetCacheStaticLimit, &Config::pel_ads_cache_static_limit},
    {SetCacheVideoLimit, &Config::pel_ads_cache_video_limit},
    {SetCachePanelLimit, &Config::pel_ads_cache_panel_limit},
    {SetAutoCacheStaticState, &Config::pel_ads_auto_cache_static_enabled},
    {SetAutoCacheVideoState, &Config::pel_ads_auto_cache_video_enabled},
    {SetAutoCachePanelState, &Config::pel_ads_auto_cache_panel_enabled},
    {SetInstallTrackingUrl, &Config::pel_ads_install_tracking_url},
    {SetCloseableVideo, &Config::pel_ads_closable_video_enabled},
    {InterstitialVideoDuration, &Config::pel_ads_video_interstitial_duration},
    {SetSingularEnabled, &Config::pel_ads_singular_enabled},
    {SetCampaignCappingState, &Config::pel_ads_capping_campaign_capping_enabled},
    {SetCreativeCappingState, &Config::pel_ads_capping_creative_capping_enabled},
    {SetGameCappingState, &Config::pel_ads_capping_game_capping_enabled},
    {SetCampaignInRowCappingState, &Config::pel_ads_campaigns_in_a_row_capping_enabled},
    {SetCreativeInRowCappingState, &Config::pel_ads_capping_creative_in_a_row_capping_enabled},
    {SetGameInRowCappingState, &Config::pel_ads_capping_game_in_a_row_capping_enabled},
    {SetCampaignMaxLoadsCappingState, &Config::pel_ads_capping_max_campaigns_per_session_capping_enabled},
    {SetCreativeMaxLoadsCappingState, &Config::pel_ads_capping_max_creatives_per_session_capping_enabled},
    {SetGameMaxLoadsCappingState, &Config::pel_ads_capping_max_game_per_session_capping_enabled},
    {SetCampaignsCappedByAdType, &Config::pel_ads_capping_campaigns_capped_by_ad_type},
    {SetCreativeCappedByAdType, &Config::pel_ads_capping_creatives_capped_by_ad_type},
    {SetGamesCappedByAdType, &Config::pel_ads_capping_games_by_ad_type},
    {SetCampaignsInRowLimit, &Config::pel_ads_capping_limit_campaigns_in_a_row},
    {SetCreativeInRowLimit, &Config::pel_ads_capping_limit_creatives_in_a_row},
    {SetGameInRowLimit, &Config::pel_ads_capping_limit_games_in_row},
    {SetCappingPerCampaign, &Config::pel_ads_capping_by_campaign_limit},
    {SetCappingPerCreative, &Config::pel_ads_capping_by_creative_limit},
    {SetCappingPerGame, &Config::pel_ads_capping_by_game_limit}};

NativeValue Given(bool value) { return value; }
NativeValue Given(int value) { return value; }
// The text settings in the table are all addresses, so a text that fails IsWebAddress is held back
// here and the plugin never gets to see it. The overloads for bool and int pass their value on
// unchanged.
NativeValue Given(const std::string& address) { return IsWebAddress(address) ? address : ""; }

struct TypeOperations {
  std::string_view type;
  PelAdsOperation load, show;
};
// The one place that ties an ad type to its plugin operations. LoadAd and ShowAd both return false
// for a type that has no row here.
constexpr TypeOperations TYPES[] = {{AdData::TYPE_INTERSTITIAL, LoadInterstitial, ShowInterstitial},
                                    {AdData::TYPE_INTERSTITIAL_VIDEO, LoadInterstitialVideo, ShowInterstitialVideo},
                                    {AdData::TYPE_VIDEO, LoadRewardedVideo, ShowRewardedVideo},
                                    {AdData::TYPE_PLAYABLE, LoadPlayable, ShowPlayable},
                                    {AdData::TYPE_PANEL, LoadPanel, ShowPanel}};

/// The other kind of ad that comes from the same store.
const char* Twin(std::string_view type) {
  // Works in both directions: the rewarded video gives the interstitial video and the other way
  // round. Every other type gives null, so callers have to test the result before they use it.
  return type == AdData::TYPE_VIDEO ? AdData::TYPE_INTERSTITIAL_VIDEO : type == AdData::TYPE_INTERSTITIAL_VIDEO ? AdData::TYPE_VIDEO : nullptr;
}

// For log lines only: a type written "a_b" reads "a b". Lookups need the type as it stands.
std::string Words(std::string_view type) { return Replace(type, "_", " "); }

}  // namespace

// The filter is added on construction and so is in place before Init starts the plugin.
PelAdsWrapper::PelAdsWrapper() : AdService(SERVICE_PELADS, SDKDebug::ServiceName::PelAds, "PelAds: ") {
  PelAds::AddFilter(MODEL_KEYWORD_PELMORA_SUBSCRIPTION);
  SDKDebug::onTab.Raise("PelAds", Template("Prefabs/DebugConsole_ContentPelAds"));
}

// The order matters: the bridge comes first, then debug mode, settings and shared data, and only
// then PelAds::Init, so the plugin starts with its configuration already given. The config is read
// once here; a value that changes afterwards is not sent again by this class.
void PelAdsWrapper::Init() {
  SDKDebug::InitDebugService(debug_service);
  PelAds::InitNativeBridge();
  const Config& config = AppConfig::settings;
  // Either source is enough to turn debug mode on: the test mode of the debug service or the flag
  // in the app config.
  PelAds::Call(SetDebugMode, {SDKDebug::IsServiceInTestMode(debug_service) || config.pel_ads_debug_enabled});
  // The visit unpacks the member pointer, and the type of the member it points to chooses the
  // overload of Given. A member of a type without an overload would not compile.
  for (const Setting& setting : SETTINGS) PelAds::Call(setting.operation, {std::visit([&](auto value) { return Given(config.*value); }, setting.value)});
  PelAds::Call(InitSharedData, {std::string(shared_data_name)});
  PelAds::Init();
  // The handler looks the adapter up at each event instead of capturing this, so it holds no
  // pointer that could outlive the object. Without a registered service the event is dropped. The
  // cast relies on SERVICE_PELADS being registered with a PelAdsWrapper and nothing else.
  PelAds::onEvent = [](const PelAdsEvent& event) {
    if (auto* adapter = static_cast<PelAdsWrapper*>(AdServices::FindService(SERVICE_PELADS))) adapter->OnEvent(event);
  };
  if (SavedData::first_run) PelAds::Call(TrackInstall);
  Log("Initialization sucessful");
  state = STATE_ENABLED;
}

// True means that a request went out, not that an ad is there; the loaded, no fill and error
// events bring the outcome to OnEvent. The preferences are not used.
bool PelAdsWrapper::LoadAd(AdData& ad, const AdPreferences*) {
  const TypeOperations* operations = FindBy(TYPES, &TypeOperations::type, ad.type);
  // Only an empty ad may be requested, so one that is loading or already loaded doesn't cause a
  // second request.
  if (ad.state != AdData::STATE_EMPTY || !operations) return false;
  return OrFalse("PelAds LoadAd", [&] {
    Log(Text("Load ", Words(ad.type), " ad"));
    // Marked before the plugin is called, so that an event raised during the call would already
    // find the ad loading.
    ad.SetStartedLoading();
    PelAds::Call(operations->load);
    return true;
  });
}

bool PelAdsWrapper::ShowAd(AdData& ad) {
  // The base class goes first, even for a type that is then turned down below.
  AdService::ShowAd(ad);
  const TypeOperations* operations = FindBy(TYPES, &TypeOperations::type, ad.type);
  if (!operations) return false;
  return OrFalse("PelAds ShowAd", [&] {
    Log(Text("Show ", Words(ad.type), " ad"));
    // The comma makes the call and then returns false. A panel thus leaves both the ad's own state
    // and the service's state alone, and the game is not treated as covered by an ad.
    if (operations->show == ShowPanel) return PelAds::Call(ShowPanel, {true}), false;          // it stays beside the game
    // Showing uses up the shared store: when a rewarded video is shown, the interstitial video is
    // marked empty too, or it would be offered with nothing behind it.
    if (const char* twin = Twin(ad.type)) SetAdEmpty(twin);
    // The interstitial empties the very object it was given, while the other types are emptied by
    // their name.
    if (operations->show == ShowInterstitial) ad.SetEmpty();
    else SetAdEmpty(ad.type);
    state = STATE_SHOWING_AD;
    PelAds::Call(operations->show);
    return true;
  });
}

void PelAdsWrapper::HidePanelAd(bool animated) {
  Log("Hide panel ad");
  PelAds::Call(HidePanel, {animated});
}

// Translates one plugin event: the row for its id says which ad type it concerns, what happens to
// the show and to the stored ads, and which event is reported. Follow from the base class then
// carries it out.
void PelAdsWrapper::OnEvent(const PelAdsEvent& event) {
  using E = NetworkEvent;
  constexpr const char *INTERSTITIAL = AdData::TYPE_INTERSTITIAL, *INTERSTITIAL_VIDEO = AdData::TYPE_INTERSTITIAL_VIDEO, *VIDEO = AdData::TYPE_VIDEO,
                       *PLAYABLE = AdData::TYPE_PLAYABLE, *PANEL = AdData::TYPE_PANEL;
  // The position of a row is the event's id, so rows must keep the order of
  // PelAdsEvent::METHOD_NAMES. A row put in the middle shifts the meaning of all those after it,
  // which is why the empty row has to keep its place.
  static constexpr E EVENTS[] = {
      {"Event interstitial ad loaded", INTERSTITIAL, E::NOTHING, E::LOADED, EVENT_LOADED},
      {"Event interstitial ad opened", INTERSTITIAL, E::STARTED_COMPLETE, E::AS_THEY_ARE, EVENT_SHOW},
      {"Event interstitial ad clicked", INTERSTITIAL, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
      {"Event interstitial ad closed", INTERSTITIAL, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
      {"Event interstitial ad no fill", INTERSTITIAL, E::NOTHING, E::EMPTY},
      {"Event interstitial ad error with message: ", INTERSTITIAL, E::FAILED},
      {"Event interstitial video ad loaded", INTERSTITIAL_VIDEO, E::NOTHING, E::LOADED, EVENT_LOADED},
      {"Event interstitial video ad opened", INTERSTITIAL_VIDEO, E::STARTED, E::AS_THEY_ARE, EVENT_SHOW},
      {"Event interstitial video ad closed", INTERSTITIAL_VIDEO, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
      {"Event interstitial video ad completed", INTERSTITIAL_VIDEO, E::REWARDED},
      {"Event interstitial video ad clicked", INTERSTITIAL_VIDEO, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
      {"Event interstitial video ad no fill", INTERSTITIAL_VIDEO, E::NOTHING, E::EMPTY},
      {"Event interstitial video ad error with message: ", INTERSTITIAL_VIDEO, E::FAILED},
      {"Event video ad loaded", VIDEO, E::NOTHING, E::LOADED, EVENT_LOADED},
      {"Event video ad opened", VIDEO, E::STARTED, E::AS_THEY_ARE, EVENT_SHOW},
      {"Event video ad closed", VIDEO, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
      {"Event video ad completed", VIDEO, E::REWARDED},
      {"Event video ad clicked", VIDEO, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
      {"Event video ad no fill", VIDEO, E::NOTHING, E::EMPTY},
      {"Event video ad error with message: ", VIDEO, E::FAILED},
      {"Event playable ad loaded", PLAYABLE, E::NOTHING, E::LOADED, EVENT_LOADED},
      {"Event playable ad opened", PLAYABLE, E::STARTED, E::AS_THEY_ARE, EVENT_SHOW},
      {"Event playable ad closed", PLAYABLE, E::ENDED, E::AS_THEY_ARE, EVENT_FINISHED},
      {"Event playable ad completed", PLAYABLE, E::REWARDED},
      {"Event playable ad clicked", PLAYABLE, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
      {"Event playable ad no fill", PLAYABLE, E::NOTHING, E::EMPTY},
      {"Event playable ad error with message: ", PLAYABLE, E::FAILED},
      {"Event panel ad loaded", PANEL, E::NOTHING, E::LOADED, EVENT_LOADED},
      {"Event panel ad show", PANEL, E::NOTHING, E::AS_THEY_ARE, EVENT_SHOW},
      {"Event panel ad click", PANEL, E::NOTHING, E::AS_THEY_ARE, EVENT_CLICK},
      {"Event panel ad no fill", PANEL, E::NOTHING, E::EMPTY},
      {"Event panel ad error"},
      {},                                        // never raised
      {"Conversion model updated"}};
  // Catches a missing or surplus row at compile time, but not two rows that changed places.
  static_assert(std::size(EVENTS) == PelAdsEvent::METHOD_NAMES.size());

  // A copy, because a timeout changes the row below and the table itself is constant.
  NetworkEvent here = EVENTS[event.id];
  const bool isError = here.show == E::FAILED;
  // A timeout must not end an ad that is on screen. For a video error whose data contains
  // "TIMEOUT_ERROR", show turns from FAILED to NOTHING, yet isError was set before and the message
  // still reaches Follow.
  if (isError && event.data.find("TIMEOUT_ERROR") != event.data.npos) here.show = E::NOTHING;      // what shows goes on
  Follow(here, isError ? event.data : "");
  // The counterpart to ShowAd: a loaded rewarded video also makes the interstitial video
  // available, and the reverse. Events without a type have no ad to fill.
  if (here.type && here.units == E::LOADED)
    if (const char* twin = Twin(here.type)) SetAdLoaded(twin);
  // The model is fetched from the plugin only if somebody listens.
  if (event.id == PelAdsEvent::CONVERSION_MODEL_UPDATE && ConversionModelUpdatedEvent.HasHandlers())
    ConversionModelUpdatedEvent.Raise(PelAds::GetConversionModel());
}
