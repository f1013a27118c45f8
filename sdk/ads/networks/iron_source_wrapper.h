#pragma once
#include <functional>
#include "engine/scene/routine.h"
#include "sdk/ads/ad_service.h"
#include "sdk/analytics/analytics_helper.h"

/// ironSource's library, which a phone build puts in. This base is a device without it: no ad ever comes. What it tells comes later, on
/// the main thread.
class IronSourcePlugin {
 public:
  enum class Event {
    SegmentReceived, InterstitialReady, InterstitialLoadFailed, InterstitialShowSucceeded, InterstitialShowFailed, InterstitialClicked, InterstitialOpened,
    InterstitialClosed, VideoOpened, VideoClosed, VideoStarted, VideoEnded, VideoRewarded, VideoShowFailed, VideoClicked, VideoLoadFailed, VideoAvailable,
    BannerLoaded, BannerLoadFailed, BannerClicked, BannerScreenPresented, BannerScreenDismissed, BannerLeftApplication
  };
  virtual ~IronSourcePlugin() = default;
  virtual void SetConsent(bool) {}
  virtual void SetMetaData(const std::string& /*key*/, const std::string& /*value*/) {}
  virtual void SetSegment(int64_t /*user_creation_date*/, const std::vector<std::pair<std::string, std::string>>& /*custom*/) {}
  virtual void Init(const std::string& /*app_key*/) {}
  virtual void ValidateIntegration() {}
  virtual void ApplicationPause(bool) {}

  virtual void LoadInterstitial() {}
  virtual bool IsInterstitialReady() { return false; }
  virtual void ShowInterstitial() {}
  virtual void LoadRewardedVideo() {}
  virtual bool IsRewardedVideoAvailable() { return false; }
  virtual void ShowRewardedVideo() {}
  virtual void LoadBanner(AdPreferences::BannerSize, AdPreferences::BannerPosition) {}
  virtual void DisplayBanner() {}
  virtual void HideBanner() {}

  std::function<void(Event, const std::string& text)> onEvent;                 // a segment's name, or what went wrong
  std::function<void(const IronSourceImpression&)> onImpression;
  static inline std::unique_ptr<IronSourcePlugin> instance = std::make_unique<IronSourcePlugin>();
};

class IronSourceWrapper : public AdService {
 public:
  static constexpr int WAIT_ITERATION_LIMIT = 3;                               // frames for a reward that comes after its video has closed

  IronSourceWrapper() : AdService(SERVICE_IRONSOURCE, SDKDebug::ServiceName::IronSourceMediation, "IronSource Mediation: ") {}
  void Init() override;
  bool LoadAd(AdData& ad, const AdPreferences* preferences) override;
  bool ShowAd(AdData& ad) override;
  void Update() override;
  void OnApplicationPause(bool paused) override { IronSourcePlugin::instance->ApplicationPause(paused); }
  void HideBannerAd() override;

 private:
  static IronSourceWrapper* Self();
  static void TellOfPlayer();
  static Routine TrackShowLater(std::string ad_type);
  void OnEvent(IronSourcePlugin::Event event, const std::string& text);
  void OnImpression(const IronSourceImpression& impression);

  bool wait_for_reward = false;
  int iteration_count = 0;                                                     // frames waited
  std::string last_shown_ad_type;
  bool impression_success_event_called = false;                                // for the last show
};
