#pragma once
#include <functional>
#include <string>

/// The question of some phones whether ads may follow the player. No build of the game asks it, so nobody answers.
class ATTRequest {
 public:
  using Callback = std::function<void(const std::string& status)>;
  static constexpr const char* ATT_MESSAGE =
      "By allowing tracking, we'll be able to continue developing the game and improving your in-game experience, including better tailored-ads";
  static constexpr const char *ATT_CALLBACK_AUTHORIZED = "ATTrackingManagerAuthorizationStatusAuthorized",
                              *ATT_CALLBACK_DENIED = "ATTrackingManagerAuthorizationStatusDenied",
                              *ATT_CALLBACK_RESTRICTED = "ATTrackingManagerAuthorizationStatusRestricted",
                              *ATT_CALLBACK_NOT_DETERMINED = "ATTrackingManagerAuthorizationStatusNotDetermined",
                              *ATT_CALLBACK_IOS_LOWER_THAN_14 = "iOSVersionLowerThan14", *ATT_CALLBACK_NOT_SUPPORTED = "ATTrackingManagerNotSupported";

  static void Request(Callback callback) { att_request_response = std::move(callback); }
  static void GetStatus(Callback callback) { att_status_response = std::move(callback); }
  static inline Callback att_request_response, att_status_response;
};

/// The phone's own count of installs that came by ads; no build takes part.
class AdNetworksAttribution {
 public:
  static void Register() {}
  static void UpdateConversionValue(int /*conversion_value*/) {}
};
