#include "sdk/account/apple_sign_in.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/config/app_config.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/single_instance.h"

namespace {
constexpr int PROVIDER = Authentication::AUTHENTICATED_WITH_APPLE;
constexpr const char* FAILED = "Error: SignInWithAppleWrapper - failed to sign in.";
}  // namespace

void SignInWithAppleWrapper::Created() {
  if (LoginPlugins::Platform() != LoginPlatform::Apple) return Object()->DestroyNow();
  KeepSingle(this, instance);
  login_in_progress = false;
}

void SignInWithAppleWrapper::SignIn(bool) { LoginPlugins::apple->Login(&OnLogin); }

void SignInWithAppleWrapper::OnLogin(const std::optional<AppleUser>& user) {
  SavedData::SetString(APPLE_UUID_KEY, user ? user->user_id : "");
  if (user && instance) instance->StartRoutine(instance->SignInRoutine(*user));
  else Authentication::SignedInFailedCallback(PROVIDER, FAILED);
}

Routine SignInWithAppleWrapper::SignInRoutine(AppleUser user) {
  co_await DatabaseConnector::WaitForDeviceId();
  std::shared_ptr<HttpRequest> request = Http::Post(AuthenticationConfig::apple_sign_in_url, {{"device_id_singular", Authentication::device_id},
                                                                                            {"token", user.identity_token},
                                                                                            {"deviceId", AuthenticationData::device_id},
                                                                                            {"country", AppConfig::info.country}});
  co_await Until([&] { return request->HasEnded(); });
  std::optional<UserData> reply = DatabaseConnector::ReadUserData(*request);
  if (!reply) {
    Authentication::SignedInFailedCallback(PROVIDER, FAILED);
    co_return;
  }
  Authentication::SetAccessToken(user.identity_token);
  SubscriptionManager::signedInAccount = user.display_name;
  Authentication::SignedInSuccessfullyCallback(PROVIDER, "SignInWithAppleWrapper - signed in successfully.", &*reply);
}

void SignInWithAppleWrapper::SignOut() {
  SavedData::SetString(APPLE_UUID_KEY, "");
  Authentication::SignedOutSuccessfullyCallback("SignInWithAppleWrapper - signed out successfully.");
}

void SignInWithAppleWrapper::RequestToken(std::function<void(const std::string&)> callback) {
  if (!instance) return callback("");
  if (login_in_progress) return;
  login_in_progress = true;
  LoginPlugins::apple->Login([callback = std::move(callback)](const std::optional<AppleUser>& user) {
    login_in_progress = false;
    callback(user ? user->identity_token : "");
  });
}

REGISTER_COMPONENT(SignInWithAppleWrapper)
