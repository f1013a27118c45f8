#pragma once
#include <array>
#include <functional>
#include <map>
#include <memory>
#include <stdexcept>
#include <string>
#include <vector>
#include "engine/data/describe.h"
#include "sdk/native/java_calls.h"

// The maker's own ad plugin as the game sees it: what it can be told, what it tells, and a bridge for each platform.

/// What the plugin tells: what happened, with a text as the plugin sent it.
struct PelAdsEvent {
  enum eventId {
    INTERSTITIAL_LOADED, INTERSTITIAL_OPENED, INTERSTITIAL_CLICKED, INTERSTITIAL_CLOSED, INTERSTITIAL_NOFILL, INTERSTITIAL_ERROR,
    INTERSTITIAL_VIDEO_LOADED, INTERSTITIAL_VIDEO_OPENED, INTERSTITIAL_VIDEO_CLOSED, INTERSTITIAL_VIDEO_COMPLETED, INTERSTITIAL_VIDEO_CLICKED,
    INTERSTITIAL_VIDEO_NOFILL, INTERSTITIAL_VIDEO_ERROR,
    REWARDED_VIDEO_LOADED, REWARDED_VIDEO_OPENED, REWARDED_VIDEO_CLOSED, REWARDED_VIDEO_COMPLETED, REWARDED_VIDEO_CLICKED, REWARDED_VIDEO_NOFILL,
    REWARDED_VIDEO_ERROR,
    PLAYABLE_LOADED, PLAYABLE_OPENED, PLAYABLE_CLOSED, PLAYABLE_COMPLETED, PLAYABLE_CLICKED, PLAYABLE_NOFILL, PLAYABLE_ERROR,
    PANEL_LOADED, PANEL_SHOW, PANEL_CLICK, PANEL_NOFILL, PANEL_ERROR,
    PODUCTION_APP_ID_REQUEST, CONVERSION_MODEL_UPDATE
  };
  /// The plugin's messages carry these names.
  static constexpr std::array METHOD_NAMES = {
      "OnInterstitialLoadedCallback", "OnInterstitialOpenedCallback", "OnInterstitialClickedCallback", "OnInterstitialClosedCallback",
      "OnInterstitialNoFillCallback", "OnInterstitialErrorCallback",
      "OnInterstitialVideoLoadedCallback", "OnInterstitialVideoOpenedCallback", "OnInterstitialVideoClosedCallback",
      "OnInterstitialVideoCompletedCallback", "OnInterstitialVideoClickedCallback", "OnInterstitialVideoNoFillCallback",
      "OnInterstitialVideoErrorCallback",
      "OnRewardedVideoLoadedCallback", "OnRewardedVideoOpenedCallback", "OnRewardedVideoClosedCallback", "OnRewardedVideoCompletedCallback",
      "OnRewardedVideoClickedCallback", "OnRewardedVideoNoFillCallback", "OnRewardedVideoErrorCallback",
      "OnPlayableLoadedCallback", "OnPlayableOpenedCallback", "OnPlayableClosedCallback", "OnPlayableCompletedCallback", "OnPlayableClickedCallback",
      "OnPlayableNoFillCallback", "OnPlayableErrorCallback",
      "OnPanelLoadedCallback", "OnPanelShowCallback", "OnPanelClickCallback", "OnPanelNoFillCallback", "OnPanelErrorCallback",
      "RequestProductionAppId", "OnConversionModelUpdateCallback"};
  static_assert(METHOD_NAMES.size() == CONVERSION_MODEL_UPDATE + 1);

  eventId id = INTERSTITIAL_LOADED;
  std::string data;
};

/// Steps that a player may take after an ad, each with an address that hears of it.
struct ConversionLevel {
  std::string keyword, link;
};
BOOST_DESCRIBE_STRUCT(ConversionLevel, (), (keyword, link))
struct ConversionModel {
  std::string name, keyword, ad_type;
  std::vector<ConversionLevel> levels;
};
BOOST_DESCRIBE_STRUCT(ConversionModel, (), (name, keyword, ad_type, levels))

/// What the plugin can be told. Its own names begin with a small letter.
BOOST_DEFINE_ENUM_CLASS(PelAdsOperation,
  Init, InitSharedData, Print, TrackInstall,
  SetDebugMode, SetCacheIdleTimeout, SetCacheFailedTimeout, SetCacheHandleTimeout, SetConnectionSpeedLimit, SetConnectionTimeout, SetSpeedTestPacketUrl,
  SetSpeedTestPacketSize, SetVastUrl, SetCacheStaticLimit, SetCacheVideoLimit, SetCachePanelLimit, SetAutoCacheStaticState, SetAutoCacheVideoState,
  SetAutoCachePanelState, SetInstallTrackingUrl, SetCloseableVideo, InterstitialVideoDuration, SetSingularEnabled,
  SetCampaignCappingState, SetCreativeCappingState, SetGameCappingState, SetCampaignInRowCappingState, SetCreativeInRowCappingState,
  SetGameInRowCappingState, SetCampaignMaxLoadsCappingState, SetCreativeMaxLoadsCappingState, SetGameMaxLoadsCappingState, SetCampaignsCappedByAdType,
  SetCreativeCappedByAdType, SetGamesCappedByAdType, SetCampaignsInRowLimit, SetCreativeInRowLimit, SetGameInRowLimit, SetCappingPerCampaign,
  SetCappingPerCreative, SetCappingPerGame,
  AddFilter, RemoveFilter, GetFilters, SetTargetAdCampaign, GetTargetAdCampaign, GetConversionModel,
  SetIsCappingEnabled, GetIsCappingEnabled, SetProductionAppId, SetPlatformName,
  // Only after `Init`:
  LoadInterstitial, ShowInterstitial, LoadInterstitialVideo, ShowInterstitialVideo, LoadRewardedVideo, ShowRewardedVideo, LoadPlayable, ShowPlayable,
  LoadPanel, ShowPanel, HidePanel
)

struct AdOffset {
  int x = 0, y = 0;                              // on the screen, from the panel's own place
};

/// The way to the plugin. This base is a device without it.
class InterfaceNativeBridge {
 public:
  using EventCallbackDelegate = std::function<void(const std::string& message)>;

  virtual ~InterfaceNativeBridge() = default;
  /// The plugin's messages go to the scene object of that name,
  virtual void InitNativeBridge(const std::string& /*object_name*/) {}
  /// or, where it knows no names, to these.
  virtual void SetEventCallback(PelAdsEvent::eventId, EventCallbackDelegate) {}
  /// Nothing where the operation has no answer.
  virtual NativeValue Call(PelAdsOperation, NativeValues = {}) { return {}; }
};
using PelAdsDummy = InterfaceNativeBridge;

/// Keeps the callbacks for a plugin that calls them.
class PelAdsIOS : public InterfaceNativeBridge {
 public:
  void SetEventCallback(PelAdsEvent::eventId id, EventCallbackDelegate callback) override { callbacks[id] = std::move(callback); }
  NativeValue Call(PelAdsOperation operation, NativeValues = {}) override {
    if (operation == PelAdsOperation::SetIsCappingEnabled || operation == PelAdsOperation::GetIsCappingEnabled) throw std::logic_error("not implemented");
    return {};
  }
  static inline std::map<PelAdsEvent::eventId, EventCallbackDelegate> callbacks;
};

/// Calls the plugin's Java class. Until the bridge is bound, or without a Java side, nothing happens.
class PelAdsAndroid : public InterfaceNativeBridge {
 public:
  static constexpr const char *ANDROID_NATIVE_BRIDGE_CLASS = "com.pelmora.game.GameBridge", *AD_OFFSET_CLASS = "com.pelmora.ads.models.AdOffset";

  void InitNativeBridge(const std::string& object_name) override;
  NativeValue Call(PelAdsOperation operation, NativeValues arguments = {}) override;

 private:
  JavaObject nativeBridge, activity, context;
};
