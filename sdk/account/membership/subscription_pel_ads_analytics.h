#pragma once
#include <optional>
#include <string>
#include "sdk/ads/pelads/pel_ads_bridge.h"

/// Tells the maker's ad plugin which steps a player takes who came to the membership by one of its ads.
class SubscriptionPelAdsAnalytics {
 public:
  static void Init();
  static inline std::optional<ConversionModel> conversion_model;       // until the screen that it opened has closed

 private:
  static void OnConversionModelUpdated(const std::optional<ConversionModel>& model);
  static void OnTrackSubscriptionEvent(const std::string& event_type);
};
