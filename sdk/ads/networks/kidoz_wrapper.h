#pragma once
#include <functional>
#include "sdk/ads/ad_service.h"

/// Kidoz's library, which a phone build puts in. This base is a device without it: no ad ever comes. What it tells comes later, on
/// the main thread.
class KidozPlugin {
 public:
  enum class Event {
    InterstitialOpen, InterstitialClose, InterstitialReady, InterstitialLoadFail, InterstitialNoOffers,
    RewardedDone, RewardedVideoStarted, RewardedOpen, RewardedClose, RewardedReady, RewardedLoadFail, RewardedNoOffers
  };
  virtual ~KidozPlugin() = default;
  virtual void Init(const std::string& /*developer_id*/, const std::string& /*token*/) {}
  virtual void LoadInterstitial(bool /*show_when_loaded*/) {}
  virtual void LoadRewarded(bool /*show_when_loaded*/) {}
  virtual bool IsInterstitialLoaded() { return false; }
  virtual bool IsRewardedLoaded() { return false; }
  virtual void ShowInterstitial() {}
  virtual void ShowRewarded() {}

  std::function<void(Event)> onEvent;
  static inline std::unique_ptr<KidozPlugin> instance = std::make_unique<KidozPlugin>();
};

class KidozWrapper : public AdService {
 public:
  KidozWrapper() : AdService(SERVICE_KIDOZ, SDKDebug::ServiceName::Kidoz, "Kidoz: ") {}
  void Init() override;
  bool LoadAd(AdData& ad, const AdPreferences* preferences) override;
  bool ShowAd(AdData& ad) override;

 private:
  void OnEvent(KidozPlugin::Event event);
};
