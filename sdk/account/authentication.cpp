#include "sdk/account/authentication.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "sdk/account/amazon_sign_in.h"
#include "sdk/account/apple_sign_in.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/google_sign_in.h"
#include "sdk/account/login_plugins.h"
#include "sdk/account/membership/subscription_data_config.h"
#include "sdk/account/membership/subscription_firebase_analytics.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/analytics/outside_services.h"
#include "sdk/native/pel_tools.h"
#include "sdk/util/log_text.h"
#include "sdk/util/single_instance.h"

void Authentication::Created() {
  if (!KeepSingle(this, instance)) return;
  AuthenticationConfig::Init();
  AuthenticationData::Init();
  isInit = false;
  SignInFake();
  PelTools::onReceivedDeviceAppSetId = [](const std::string& id) {
    LogInfo("Device ID: " + Masked(id));
    device_id = id;
  };
  PelTools::RequestDeviceId();
}

void Authentication::FrameStep() {
  if (isInit || !SubscriptionDataConfig::isLoaded) return;
  LogInfo("Init Authentication");
  isInit = true;
  ExcecuteOnPlatform(&GoogleSignInWrapper::Init, &SignInWithAppleWrapper::Init, &LoginWithAmazonWrapper::Init);
}

void Authentication::ExcecuteOnPlatform(const std::function<void()>& android, const std::function<void()>& apple, const std::function<void()>& amazon) {
  switch (LoginPlugins::Platform()) {
    case LoginPlatform::Android: return android();
    case LoginPlatform::Apple: return apple();
    case LoginPlatform::Amazon: return amazon();
  }
}

void Authentication::SignIn() {
  ExcecuteOnPlatform([] { GoogleSignInWrapper::SignIn(false); },
                     [] {
                       LogInfo("Try sign in");
                       SignInWithAppleWrapper::SignIn(false);
                     },
                     [] { LoginWithAmazonWrapper::SignIn(false); });
}

void Authentication::SignOut(bool called_from_init) {
  if (!called_from_init) {
    AuthenticationData::email = std::string();
    AuthenticationData::pseudo_id = std::string();
    AuthenticationData::signed_in = false;
    authentication_provider = AUTHENTICATED_NONE;
    access_token.clear();
    UnsetSingularCustomUserId();                 // the platform may never answer
  }
  ExcecuteOnPlatform(&GoogleSignInWrapper::SignOut, &SignInWithAppleWrapper::SignOut, &LoginWithAmazonWrapper::SignOut);
}

// ---- The stored account ----

bool Authentication::IsAllDataSet() {
  bool isSignedIn = AuthenticationData::signed_in, hasNoName = std::string(AuthenticationData::email).empty(),
       hasNoId = std::string(AuthenticationData::pseudo_id).empty();
  LogInfo(Text("Subscription Data: \nSigned in: '", YesNo(isSignedIn), "',\nEmail null or empty: '", YesNo(hasNoName),
               "',\nPseudo ID null or empty: '", YesNo(hasNoId), "'\n"));
  return isSignedIn && !hasNoId;
}

void Authentication::UpdateAuthenticationProvider() {
  authentication_provider = AuthenticationData::shared ? AUTHENTICATED_WITH_FAMILY_SHARING : AUTHENTICATED_WITH_LOCAL_GOOGLE_PLAY;
}

void Authentication::SignInFake() {
  if (!IsAllDataSet()) return SubscriptionManager::SetSignedIn(false);
  UpdateAuthenticationProvider();
  SubscriptionManager::signedInAccount = AuthenticationData::email;
  SubscriptionManager::SetSignedIn(true);
}

void Authentication::SignInSilently() {
  if (!IsAllDataSet()) return;
  UpdateAuthenticationProvider();
  SignOut(true);
  DatabaseConnector::SignInSilently([asked = std::string(AuthenticationData::pseudo_id)](const SilentSignInData* reply) {
    // Whoever signed in or out meanwhile isn't meant.
    if (std::string(AuthenticationData::pseudo_id) == asked) OnSilentSignIn(reply);
  });
}

void Authentication::OnSilentSignIn(const SilentSignInData* reply) {
  if (!reply) return;                            // the account stays signed in, and further requests still name it
  reply->print();
  if (!reply->canLogin) {
    AuthenticationData::email = std::string();
    UnsetSingularCustomUserId();
    AuthenticationData::pseudo_id = std::string();
    AuthenticationData::signed_in = false;
    AuthenticationData::shared = false;
    authentication_provider = AUTHENTICATED_NONE;
    SubscriptionManager::SetSignedIn(false);
  } else if (AuthenticationData::signed_in) {
    SetSingularCustomUserId(AuthenticationData::pseudo_id);
    UpdateAuthenticationProvider();
    SubscriptionManager::signedInAccount = AuthenticationData::email;
    AuthenticationData::shared = reply->shared;
    AuthenticationData::email_consent = reply->emailConsent;
    SubscriptionManager::SetSignedIn(true);
  } else {
    authentication_provider = AUTHENTICATED_NONE;
  }
}

// ---- Results ----

void Authentication::SignedInSuccessfullyCallback(int auth_provider, const std::string& message, const UserData* user_data) {
  SubscriptionFirebaseAnalytics::SignInSuccess();
  if (user_data) {
    user_data->print();
    SetSingularCustomUserId(user_data->pseudoId);
    AuthenticationData::pseudo_id = user_data->pseudoId;
  }
  AuthenticationData::shared = auth_provider == AUTHENTICATED_WITH_FAMILY_SHARING;
  if (!SubscriptionManager::signedInAccount.empty()) AuthenticationData::email = SubscriptionManager::signedInAccount;
  else SubscriptionManager::signedInAccount = AuthenticationData::email;
  AuthenticationData::signed_in = true;
  authentication_provider = auth_provider;
  AuthenticationData::email_consent = false;     // it was another account's; the sign-in's screen gives this one's, unless it was closed
  UserSignedInSuccessfully.Raise(message, user_data);
  SubscriptionManager::SetSignedIn(true);
}

void Authentication::SignedInFailedCallback(int, const std::string& message) {
  LogInfo(message);
  SubscriptionFirebaseAnalytics::SignInFailed();
  if (!AuthenticationData::signed_in) authentication_provider = AUTHENTICATED_NONE;        // else an earlier try ended late
  UserSignedInFailed.Raise(message);
}

void Authentication::SignedOutSuccessfullyCallback(const std::string& message) {
  UnsetSingularCustomUserId();
  UserSignedOutSuccessfully.Raise(message);
}

void Authentication::SignedOutFailedCallback(const std::string& message) { UserSignedOutFailed.Raise(message); }

void Authentication::SetSingularCustomUserId(const std::string& id) {
  if (OutsideServices::singular) OutsideServices::singular->SetCustomUserId(id);
}

void Authentication::UnsetSingularCustomUserId() {
  if (OutsideServices::singular) OutsideServices::singular->UnsetCustomUserId();
}

REGISTER_COMPONENT(Authentication)
