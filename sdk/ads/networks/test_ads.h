#pragma once
#include <functional>
#include "engine/scene/template.h"
#include "engine/ui/ui_text.h"
#include "sdk/ads/ad_service.h"

/// A network for tries: each of its ads is there at once, and shows as a panel that names its place, with a button for a watched ad
/// and one for a broken-off ad. No build has it; a test adds it to `AdServices::adapters`, in a scene with a `TestAdsController`.
class TestAdsWrapper : public AdService {
 public:
  static constexpr int TRIES_LIMIT = 5;                  // frames to wait for the place

  TestAdsWrapper() : AdService(SERVICE_TEST_ADS, SDKDebug::ServiceName::PelAds, "") {}
  void Init() override;
  bool LoadAd(AdData& ad, const AdPreferences* preferences) override;
  bool ShowAd(AdData& ad) override;
  void Update() override;                                // it shows until a button ends it
  /// Its entry in a configuration.
  static AppConfigAdNetwork GetAdnetworkParameters();

 private:
  int tries_counter = 0;
  bool try_show_ad = false;
};

class TestAdsReferences : public Component {
 public:
  Ref<UiText> textAdLocationName, textAdTypeName;
  BOOST_DESCRIBE_CLASS(TestAdsReferences, (Component), (textAdLocationName, textAdTypeName), (), ())
};

class TestAdsController : public Component {
 public:
  void SetCloseCallback(std::function<void(bool)> callback) { close_callback = std::move(callback); }
  void ShowAd(const std::string& ad_type, const std::string& ad_location);
  void CloseAd(bool completed);
  void Created() override;

  Template test_ad_prefab;
  static inline Ref<TestAdsController> instance;

  BOOST_DESCRIBE_CLASS(TestAdsController, (Component), (test_ad_prefab), (), ())

 private:
  Ref<TestAdsReferences> testAdsReferences;              // the ad on the screen
  std::function<void(bool)> close_callback;
};

/// What the panel's buttons do.
class TestAdsEvents : public Component {
 public:
  void CloseCompleted() { TestAdsController::instance->CloseAd(true); }
  void CloseNotCompleted() { TestAdsController::instance->CloseAd(false); }
  BOOST_DESCRIBE_CLASS(TestAdsEvents, (Component), (CloseCompleted, CloseNotCompleted), (), ())
};
