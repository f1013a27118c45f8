/*
 * Answers the sign-in calls from the accounts in the settings, for builds without a bridge of
 * their own. Google and Apple call back before the call returns, so callers must be ready for an
 * answer at once. Amazon instead sends messages to the object and method names registered
 * beforehand, so InitWrapper and the SetCallbackNames calls have to precede Login and Logout.
 */
#include "sdk/account/login_plugins.h"
#include "engine/data/json.h"
#include "engine/device/settings.h"
#include "engine/scene/action.h"

namespace {
/// The account that the settings name for this sign-in; null when there is none.
const Json& Account(const char* provider) { return Settings::Get(std::string("logins.") + provider); }
}  // namespace

LoginPlatform LoginPlugins::Platform() {
  const std::string name = Settings::Text("logins.platform");
  return name == "apple" ? LoginPlatform::Apple : name == "amazon" ? LoginPlatform::Amazon : LoginPlatform::Android;
}

// The silent flag makes no difference here: an account with a code succeeds, one without it fails.
void GoogleSignInPlugin::SignIn(bool, Done done) {
  const Json& account = Account("google");
  if (account["code"].Text().empty()) return done(std::nullopt);
  done(GoogleSignInUser{account["code"].Text(), account["name"].Text()});
}

// The e-mail is left empty, as the settings give none.
void AppleSignInPlugin::Login(Done done) {
  const Json& account = Account("apple");
  if (account["token"].Text().empty()) return done(std::nullopt);
  done(AppleUser{account["id"].Text(), "", account["name"].Text(), account["token"].Text()});
}

// ---- Amazon's answers are messages ----

void AmazonLoginPlugin::InitWrapper(const std::string& object) { listener = object; }

// The name for a cancelled login is dropped, since Login here sends only success or error.
void AmazonLoginPlugin::SetLoginCallbackNames(const std::string& success, const std::string&, const std::string& error) {
  onLogin = success;
  onLoginError = error;
}

void AmazonLoginPlugin::SetLogoutCallbackNames(const std::string& success, const std::string&) { onLogout = success; }

void AmazonLoginPlugin::Login() {
  const Json& account = Account("amazon");
  const std::string& token = account["token"].Text();
  if (token.empty()) return SendByName(listener, onLoginError, R"({"error_type":"Unavailable","error_category":"Device"})");
  SendByName(listener, onLogin, Json(JsonObject{{"access_token", token}, {"user", JsonObject{{"user_name", account["name"].Text()}}}}).ToText());
}

void AmazonLoginPlugin::Logout() { SendByName(listener, onLogout, ""); }
