/*
 * Reports steps of the membership to the links of the ad that led there. An ad's conversion model
 * is held in `conversion_model` while it is of use, and tracked events are matched against its
 * levels. `Init` connects both handlers; without a held model, events pass without a report.
 */
#include "sdk/account/membership/subscription_pel_ads_analytics.h"
#include "engine/base/find.h"
#include "engine/base/text.h"
#include "engine/net/http.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_loading_controller.h"
#include "sdk/ads/pelads/pel_ads_wrapper.h"

void SubscriptionPelAdsAnalytics::Init() {
  static bool isListening = false;
  // A second call returns here, as handlers added twice would request each link twice.
  if (std::exchange(isListening, true)) return;
  PelAdsWrapper::ConversionModelUpdatedEvent.Add(OnConversionModelUpdated);
  SubscriptionFirebaseAnalytics::TrackedEvent.Add(OnTrackSubscriptionEvent);
}

void SubscriptionPelAdsAnalytics::OnConversionModelUpdated(const std::optional<ConversionModel>& model) {
  if (!model || model->keyword != PelAdsWrapper::MODEL_KEYWORD_PELMORA_SUBSCRIPTION) return;
  // Held before the scene is opened, so that events from it find the model. Whichever of the two
  // callbacks runs lets go of it.
  conversion_model = model;
  const auto forget = [] { conversion_model.reset(); };
  if (SubscriptionLoadingController* loading = SubscriptionLoadingController::GetController()) loading->TryToOpenSubscriptionScene(true, forget, forget);
}

void SubscriptionPelAdsAnalytics::OnTrackSubscriptionEvent(const std::string& event_type) {
  // Translates the event into the keyword of a level: a successful sign-in looks for "signed_in".
  // Other events give null and are ignored.
  const char* keyword = event_type == SubscriptionFirebaseAnalytics::PARENTAL_GATE_SUCCESS ? "parental_gate_completed"
                        : event_type == SubscriptionFirebaseAnalytics::SIGN_IN_SUCCESS     ? "signed_in"
                                                                                           : nullptr;
  if (!conversion_model || !keyword) return;
  const ConversionLevel* level = FindBy(conversion_model->levels, &ConversionLevel::keyword, keyword);
  if (!level || !IsWebAddress(level->link)) return;
  SDKDebug::Log(SDKDebug::ServiceName::PelAds, "[PelAdsSubscriptionAnalytics] Tracking URL: " + level->link);
  Http::Get(level->link);
}
