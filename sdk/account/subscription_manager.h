#pragma once

/// The membership's own scenes, by the way in which the device is held.
class SubscriptionManager {
 public:
  static const char* SUBSCRIPTION_SCENE_NAME() { return use_portrait ? "Subscription_Screen_Portrait" : "Subscription_Screen"; }
  static const char* PARENTAL_GATE_SCENE() { return use_portrait ? "Parental_Gate_Screen_Portrait" : "Parental_Gate_Screen"; }
  static const char* SIGN_IN_SCREEN_SCENE() { return use_portrait ? "Signin_Screen_Portrait" : "Signin_Screen"; }

  static inline bool use_portrait = false;
};
