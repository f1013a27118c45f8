/*
 * Builds the parameters of each membership event and passes them to Firebase. TrackEvent is the
 * single way through: it tells local listeners, checks whether sending is allowed, moves the
 * counter on and then merges the default parameters with the caller's.
 */
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "engine/device/device.h"
#include "engine/scene/scene.h"
#include "sdk/account/membership/engagement_id.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/analytics/firebase_wrapper.h"
#include "sdk/util/system_utils.h"

void SubscriptionFirebaseAnalytics::Init() {
  // The id arrives through a callback; events sent before that carry an empty one.
  OutsideServices::firebase->GetAppInstanceId([](const std::string& id) { user_pseudo_id = id; });
}

void SubscriptionFirebaseAnalytics::SubscriptionButtonClick(const std::string& opened_from) {
  TrackEvent("subscription_button_click", opened_from.empty() ? EventParameters() : EventParameters{{"opened_from", opened_from}});
}

void SubscriptionFirebaseAnalytics::TrackEvent(const std::string& event_type, const EventParameters& extra) {
  // Raised ahead of the checks, so listeners hear of steps that are not sent.
  TrackedEvent.Raise(event_type);
  const auto& settings = SubscriptionDataConfig::settings;
  if (!FirebaseWrapper::firebase_initialized || settings.empty() || !settings[0].ui_tracking_enabled) return;
  // Counted after the checks, so unsent steps leave no gaps: a new engagement starts at 0, and its
  // next events get 1 and 2.
  if (engagement_id != EngagementID::current) {
    engagement_id = EngagementID::current;
    sequence_id = 0;
  } else {
    ++sequence_id;
  }
  // Must follow the counting, because it reads sequence_id.
  EventParameters parameters = GetDefaultParams(event_type);
  parameters.insert(parameters.end(), extra.begin(), extra.end());
  FirebaseWrapper::LogWhenReady(FIREBASE_EVENT_NAME, std::move(parameters));
}

EventParameters SubscriptionFirebaseAnalytics::GetDefaultParams(const std::string& event_type) {
  return {{"event_type", event_type},
          {"user_pseudo_id", user_pseudo_id},
          {"app_bundle_id", SystemUtils::GetBundleID()},
          {"app_version", Device::Version()},
          {"subscription_package_version", PACKAGE_VERSION},
          {"engagement_id", EngagementID::current},
          {"sequence_id", sequence_id},
          {"scene_name", SceneLoader::ActiveName()},
          {"has_subscription", "1"}};
}
