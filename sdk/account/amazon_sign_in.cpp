#include "sdk/account/amazon_sign_in.h"
#include "engine/base/log.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "engine/scene/messages.h"
#include "sdk/account/amazon_login_android.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/login_plugins.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/config/app_config.h"
#include "sdk/util/single_instance.h"

namespace {
constexpr int PROVIDER = Authentication::AUTHENTICATED_WITH_AMAZON;

/// Hands the record in the message to whoever waits for it.
template <class Record>
void Deliver(const std::function<void(const Record&)>& callback, const std::string& json) {
  Record record;
  std::string error;
  if (!FromJson(Json::Parse(json), record, &error)) LogWarning("Amazon's answer can't be read: " + error);
  if (callback) callback(record);
}
}  // namespace

// ---- The plugin ----

void AmazonLoginBridge::Created() {
  if (instance && instance != this) return Destroy();
  instance = this;
  Object()->KeepAcrossScenes();
  if (JavaCalls::instance) LoginPlugins::amazon = std::make_unique<AmazonLoginAndroid>();
}

void AmazonLoginBridge::Init() {
  if (!instance) return;
  AmazonLoginPlugin& plugin = *LoginPlugins::amazon;
  constexpr const char* ANSWERS[] = {"OnAmazonLoginSuccess", "OnAmazonLoginCancel", "OnAmazonLoginError", "OnAmazonLogoutSuccess", "OnAmazonLogoutError"};
  for (const char* answer : ANSWERS) AcceptMessages(instance->Name(), answer);
  plugin.InitWrapper(instance->Name());
  plugin.SetLoginCallbackNames(ANSWERS[0], ANSWERS[1], ANSWERS[2]);
  plugin.SetLogoutCallbackNames(ANSWERS[3], ANSWERS[4]);
}

void AmazonLoginBridge::Login(std::function<void(const AuthorizationResult&)> on_success, std::function<void(const AuthCancellation&)> on_cancel,
                              std::function<void(const AuthError&)> on_error) {
  login = {std::move(on_success), std::move(on_cancel), std::move(on_error)};
  LoginPlugins::amazon->Login();
}

void AmazonLoginBridge::Logout(std::function<void()> on_success, std::function<void(const AuthError&)> on_error) {
  logout = {std::move(on_success), std::move(on_error)};
  LoginPlugins::amazon->Logout();
}

void AmazonLoginBridge::OnAmazonLoginSuccess(const std::string& json) { Deliver(std::exchange(login, {}).on_success, json); }
void AmazonLoginBridge::OnAmazonLoginCancel(const std::string& json) { Deliver(std::exchange(login, {}).on_cancel, json); }
void AmazonLoginBridge::OnAmazonLoginError(const std::string& json) { Deliver(std::exchange(login, {}).on_error, json); }
void AmazonLoginBridge::OnAmazonLogoutError(const std::string& json) { Deliver(std::exchange(logout, {}).on_error, json); }
void AmazonLoginBridge::OnAmazonLogoutSuccess(const std::string&) {
  if (auto callback = std::exchange(logout, {}).on_success) callback();
}

// ---- The sign-in ----

void LoginWithAmazonWrapper::Created() {
  if (LoginPlugins::Platform() != LoginPlatform::Amazon) return Object()->DestroyNow();
  KeepSingle(this, instance);
}

void LoginWithAmazonWrapper::Init() { AmazonLoginBridge::Init(); }

void LoginWithAmazonWrapper::SignIn(bool) {
  auto onSuccess = [](const AuthorizationResult& result) {
    if (instance) instance->StartRoutine(instance->SignInRoutine(result));
  };
  auto onCancel = [](const AuthCancellation&) { Authentication::SignedInFailedCallback(PROVIDER, "LoginWithAmazonWrapper - sign in canceled."); };
  auto onError = [](const AuthError& error) {
    LogWarning("Amazon OnLoginError\n" + error.ToText());
    Authentication::SignedInFailedCallback(PROVIDER, "Error: LoginWithAmazonWrapper - " + error.ToText());
  };
  AmazonLoginBridge::Login(onSuccess, onCancel, onError);
}

Routine LoginWithAmazonWrapper::SignInRoutine(AuthorizationResult result) {
  std::shared_ptr<HttpRequest> request = Http::Post(
      AuthenticationConfig::amazon_sign_in_url,
      {{"token", result.access_token}, {"deviceId", AuthenticationData::device_id}, {"country", AppConfig::info.country}});
  co_await Until([&] { return request->HasEnded(); });
  std::optional<UserData> reply = DatabaseConnector::ReadUserData(*request);
  if (!reply) {
    Authentication::SignedInFailedCallback(PROVIDER, "Error: LoginWithAmazonWrapper - failed to sign in.");
    co_return;
  }
  Authentication::SetAccessToken(result.access_token);
  SubscriptionManager::signedInAccount = result.user.user_name;
  Authentication::SignedInSuccessfullyCallback(PROVIDER, "LoginWithAmazonWrapper - signed in successfully.", &*reply);
}

void LoginWithAmazonWrapper::SignOut() {
  AmazonLoginBridge::Logout([] { Authentication::SignedOutSuccessfullyCallback("Amazon successfully signed out."); },
                            [](const AuthError& error) { Authentication::SignedOutFailedCallback("Amazon sign out error: " + error.ToText()); });
}

REGISTER_COMPONENT(AmazonLoginBridge, LoginWithAmazonWrapper)
