/*
 * Gives each step on the membership screens a function of its own that passes a fixed name to
 * TrackEvent. The id, engagement and counter are static, so all callers share one sequence.
 */
#pragma once
#include <string>
#include "engine/scene/event.h"
#include "sdk/analytics/outside_services.h"

/// Reports each step that a visitor of the membership screens takes, as the event "subscription".
class SubscriptionFirebaseAnalytics {
 public:
  // The version is sent with each event next to the app's own version, and is independent of it.
  static constexpr const char *FIREBASE_EVENT_NAME = "subscription", *PACKAGE_VERSION = "1.2.126";      // of the membership's screens

  static void Init();
  static inline Event<const std::string&> TrackedEvent;      // the step's type, whether it is sent or not

  // The texts in these functions go out as "event_type", so changing one changes what the reports
  // are grouped by.
  static void SubscriptionPanelImpression() { TrackEvent("subscription_panel_imp"); }
  static void SubscriptionPanelClick() { TrackEvent("subscription_panel_click"); }
  static void SubscriptionButtonClick(const std::string& opened_from = {});
  static void LearnMoreClick() { TrackEvent("learn_more_click"); }
  static void SignOutClick() { TrackEvent("sign_out_click"); }
  static void ClickedOnVideo() { TrackEvent("clicked_video"); }
  static void WatchedVideo25() { TrackEvent("video_watched_25"); }
  static void WatchedVideo50() { TrackEvent("video_watched_50"); }
  static void WatchedVideo75() { TrackEvent("video_watched_75"); }
  static void CompletedVideo() { TrackEvent("video_completed"); }
  static void ChangeBannerInCarousel() { TrackEvent("changed_banner"); }
  static void ClickedOnBanner() { TrackEvent("clicked_banner"); }
  static void ClosedSubscriptionPanel() { TrackEvent("closed_subscription_panel"); }
  static void ParentalGateSuccess() { TrackEvent(PARENTAL_GATE_SUCCESS); }
  static void ParentalGateFailed() { TrackEvent("parental_gate_failed"); }
  static void SignedInCheckedPrivacy() { TrackEvent("sign_in_privacy_checked"); }
  static void SignedInCheckedEmailConsent() { TrackEvent("sign_in_contact_check"); }
  static void SignInSuccess() { TrackEvent(SIGN_IN_SUCCESS); }
  static void SignInFailed() { TrackEvent("sign_in_failed"); }
  static void ClickedManageSubscription() { TrackEvent("manage_subscription_clicked"); }
  static void DeleteAccountPopUpOpened() { TrackEvent("delete_account_popup_opened"); }
  static void DeleteAccountPopUpClosed() { TrackEvent("delete_account_popup_closed"); }
  static void DeleteAccountPopUpAccountDeleted() { TrackEvent("delete_account_popup_account_deleted"); }
  static void ChangedConsentContactViaEmail() { TrackEvent("consent_changed_panel"); }

  // Used further up already, which works because the bodies of member functions see the whole
  // class.
  static constexpr const char *PARENTAL_GATE_SUCCESS = "parental_gate_success", *SIGN_IN_SUCCESS = "sign_in_success";

  // Steps without a function of their own can be reported here directly; `extra` is appended after
  // the default parameters.
  static void TrackEvent(const std::string& event_type, const EventParameters& extra = {});
  // Reads the current counter without moving it, so calling it alone doesn't count as an event.
  static EventParameters GetDefaultParams(const std::string& event_type);

  static inline std::string user_pseudo_id;      // Firebase's id of this installation; empty until it is known
  static inline std::string engagement_id;       // under which the last event was sent
  // The first event of an engagement has 0. TrackEvent resets it when EngagementID::current
  // differs from the id above.
  static inline int sequence_id = 0;             // counts the events within it
};
