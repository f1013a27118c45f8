#pragma once
#include <functional>
#include "sdk/ads/ad_service.h"

enum class SAEvent { adLoaded, adEmpty, adFailedToLoad, adAlreadyLoaded, adShown, adFailedToShow, adClicked, adEnded, adClosed };

/// SuperAwesome's library, which a phone build puts in. This base is a device without it: no ad ever comes. What it tells comes later, on
/// the main thread. Ads are named by their placements.
class SuperAwesomePlugin {
 public:
  struct Options {
    bool isLogging = true, isProduction = true, isTest = false, isLandscape = true;
    bool hasCloseButton = false;                 // on videos; it warns that the reward will be lost
  };
  virtual ~SuperAwesomePlugin() = default;
  virtual void Init(const Options&) {}
  virtual void Load(bool /*is_video*/, int /*placement_id*/) {}
  virtual bool HasAdAvailable(bool /*is_video*/, int /*placement_id*/) { return false; }
  virtual void Play(bool /*is_video*/, int /*placement_id*/) {}

  std::function<void(bool is_video, int placement_id, SAEvent event)> onEvent;
  static inline std::unique_ptr<SuperAwesomePlugin> instance = std::make_unique<SuperAwesomePlugin>();
};

/// The key of a unit lists placements: "11;22". One of them is loaded by chance, and the first that is ready is shown.
class SuperAwesomeWrapper : public AdService {
 public:
  SuperAwesomeWrapper() : AdService(SERVICE_SUPER_AWESOME, SDKDebug::ServiceName::SuperAwesome, "SuperAwesome: ") {}
  void Init() override;
  bool LoadAd(AdData& ad, const AdPreferences* preferences) override;
  bool ShowAd(AdData& ad) override;

 private:
  static std::vector<int> Placements(const AdData& ad);
  void OnEvent(bool is_video, int placement_id, SAEvent event);
};
