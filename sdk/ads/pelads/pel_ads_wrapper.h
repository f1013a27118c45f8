#pragma once
#include "engine/scene/event.h"
#include "sdk/ads/ad_service.h"
#include "sdk/ads/pelads/pel_ads_bridge.h"

/// The adapter of the maker's own network. Its plugin keeps one store for both kinds of video: what one has, the other has too.
class PelAdsWrapper : public AdService {
 public:
  static constexpr const char* shared_data_name = "group.com.pelmora.shared";      // of what the maker's apps share
  static constexpr const char* MODEL_KEYWORD_PELMORA_SUBSCRIPTION = "pelmora_subscription";      // of ads for the membership
  static inline Event<const std::optional<ConversionModel>&> ConversionModelUpdatedEvent;

  PelAdsWrapper();
  void Init() override;
  bool LoadAd(AdData& ad, const AdPreferences* preferences) override;
  bool ShowAd(AdData& ad) override;
  void HidePanelAd(bool animated) override;

 private:
  void OnEvent(const PelAdsEvent& event);
};
