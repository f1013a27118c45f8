/*
 * Takes a Google account through sign-in and keeps its access token fresh afterwards. Both ways
 * share two awaited steps: AcquireCode gets a code from the plugin, and ExchangeCode trades it for
 * a token. Signing in then posts that token and hands the outcome to Authentication, while a
 * renewal just replaces the token. Init must come first, or the calls report failure. The clock
 * and the flags are static, so FrameStep, the routines and SignOut work on the same ones.
 */
#include "sdk/account/google_sign_in.h"
#include <cctype>
#include "engine/base/log.h"
#include "engine/net/http.h"
#include "engine/scene/authored.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/authentication_data.h"
#include "sdk/account/membership/subscription_manager.h"
#include "sdk/config/app_config.h"
#include "sdk/util/single_instance.h"
#include "sdk/util/time_utils.h"

namespace {
constexpr int PROVIDER = Authentication::AUTHENTICATED_WITH_GOOGLE;
// 16384, the limit for the exchange's answer, whose whole body is taken as the token.
constexpr size_t LONGEST_TOKEN = 16 << 10;
constexpr const char* NOT_INITIALIZED = "Error: GoogleSignInWrapper - is not initialized.";

/// Among whatever other words, but not within one: a refused "TOKEN" has these letters, too.
bool SaysOk(std::string_view status) {
  // For a match at 0, at - 1 wraps round to the largest size_t; the range check turns that into
  // "no letter", so a bare "OK" passes.
  auto isLetter = [&](size_t at) { return at < status.size() && std::isalpha(static_cast<unsigned char>(status[at])); };
  // In "TOKEN" the match at 1 has a T before it and is passed over; the search goes on from 2,
  // finds nothing more and the answer is false.
  for (size_t at = status.find("OK"); at != status.npos; at = status.find("OK", at + 1))
    if (!isLetter(at - 1) && !isLetter(at + 2)) return true;
  return false;
}
}  // namespace

void GoogleSignInWrapper::Created() {
  if (!KeepSingle(this, instance)) return;
  initialized = is_renewing_access_token = is_generating_token = false;
}

// Until this has run, SignIn and SignOut report NOT_INITIALIZED and a renewal answers with an
// empty token.
void GoogleSignInWrapper::Init() {
  LoginPlugins::google->SetConfiguration({.web_client_id = AuthenticationConfig::google_api_web_client_id});
  StartClock();
  initialized = true;
}

// Also lets FrameStep start renewals again, so a failed attempt has to end here just as a
// successful one does.
void GoogleSignInWrapper::StartClock() {
  renew_access_token_timer = 0;
  is_renewing_access_token = false;
}

// ---- Signing in ----

void GoogleSignInWrapper::SignIn(bool sign_in_silently) {
  if (instance && initialized) instance->StartRoutine(instance->SignInRoutine(sign_in_silently));
  else Authentication::SignedInFailedCallback(PROVIDER, NOT_INITIALIZED);
}

// Each step that fails ends the routine with one SignedInFailedCallback, and nothing of the
// account has been stored by then.
Routine GoogleSignInWrapper::SignInRoutine(bool silently) {
  std::optional<GoogleSignInUser> user;
  co_await AcquireCode(silently, &user);
  if (!user) {
    Authentication::SignedInFailedCallback(PROVIDER, "Error: GoogleSignInWrapper - failed to acquire authorization code.");
    co_return;
  }
  std::string token;
  co_await ExchangeCode(user->server_auth_code, &token);
  if (token.empty()) {
    Authentication::SignedInFailedCallback(PROVIDER, "Error: GoogleSignInWrapper - failed to acquire access token.");
    co_return;
  }
  // Has to come before the request, whose fields are read as it is put together.
  co_await DatabaseConnector::WaitForDeviceId();
  std::shared_ptr<HttpRequest> request = Http::Post(AuthenticationConfig::google_api_sign_in_url,
                                                    {{"device_id_singular", Authentication::device_id},
                                                     {"token", token},
                                                     {"project_id", AuthenticationConfig::google_api_project_id},
                                                     {"deviceId", AuthenticationData::device_id},
                                                     {"country", AppConfig::info.country}});
  co_await Until([&] { return request->HasEnded(); });
  std::optional<UserData> reply = DatabaseConnector::ReadUserData(*request);
  if (!reply || !SaysOk(reply->status)) {
    Authentication::SignedInFailedCallback(PROVIDER, "Error: GoogleSignInWrapper - failed to sign in.");
    co_return;
  }
  Authentication::SetAccessToken(token);         // not before: until now somebody else may be signed in
  SubscriptionManager::signedInAccount = user->display_name;
  // The reply is a local of this routine, so the pointer must not be kept beyond the call.
  Authentication::SignedInSuccessfullyCallback(PROVIDER, "GoogleSignInWrapper - signed in successfully.", &*reply);
}

// Turns the plugin's callback into something to await. It works whether the answer comes within
// SignIn, as from the base plugin, or frames later.
Routine GoogleSignInWrapper::AcquireCode(bool silently, std::optional<GoogleSignInUser>* user) {
  struct Answer {
    bool hasCome = false;
    std::optional<GoogleSignInUser> user;
  };
  // Shared with the callback, so an answer that comes after this routine is gone still has
  // somewhere to land.
  auto answer = std::make_shared<Answer>();
  LoginPlugins::google->SignIn(silently, [answer](std::optional<GoogleSignInUser> given) { *answer = {true, std::move(given)}; });
  co_await Until([&] { return answer->hasCome; });
  *user = std::move(answer->user);
}

// Leaves the token as it was on failure, so callers pass an empty one and test for that. Both
// references point into the awaiting routine, which must stay alive meanwhile.
Routine GoogleSignInWrapper::ExchangeCode(const std::string& code, std::string* token) {
  // Keeps FrameStep from starting a renewal while a sign-in's own exchange is under way.
  is_renewing_access_token = true;
  std::shared_ptr<HttpRequest> request = Http::Post(
      AuthenticationConfig::google_api_refresh_access_token_url,
      {{"code", code}, {"project_id", AuthenticationConfig::google_api_project_id}, {"deviceId", AuthenticationData::device_id}},
      {.largestBody = LONGEST_TOKEN});
  co_await Until([&] { return request->HasEnded(); });
  if (request->HasSucceeded()) *token = request->Body();
  StartClock();
}

// ---- Keeping the token fresh ----

void GoogleSignInWrapper::FrameStep() {
  if (Authentication::authentication_provider != PROVIDER) return;
  if (renew_access_token_timer > AuthenticationConfig::renew_access_token_timeout && !is_renewing_access_token) {
    // Set here already, since ExchangeCode sets it only once a code has come; in the frames until
    // then, each would start another renewal.
    is_renewing_access_token = true;
    RenewAccessToken();
  }
  renew_access_token_timer += TimeUtils::capped_unscaled_delta_time();
}

void GoogleSignInWrapper::RenewAccessToken(OnRenewAccessTokenCallback callback) {
  if (!callback) callback = [](const std::string&) {};
  if (instance && initialized && Authentication::authentication_provider == PROVIDER) instance->StartRoutine(instance->Renew(std::move(callback)));
  else callback("");
}

// Renewals run one after the other. One that had to wait still gets a code and a token of its own
// afterwards.
Routine GoogleSignInWrapper::Renew(OnRenewAccessTokenCallback callback) {
  while (is_generating_token) co_await NextFrame();
  is_generating_token = true;
  // Noted before the waits, during which the player may sign out or change accounts; the new token
  // is stored only if the account is still this one.
  const std::string account = AuthenticationData::pseudo_id;
  std::optional<GoogleSignInUser> user;
  co_await AcquireCode(true, &user);
  std::string token;
  if (user) co_await ExchangeCode(user->server_auth_code, &token);
  else StartClock();                           // the next try comes as after a success
  if (!token.empty() && std::string(AuthenticationData::pseudo_id) == account) Authentication::SetAccessToken(token);
  // Cleared before the receiver runs, so a renewal asked for from there needn't wait for this one.
  is_generating_token = false;
  Guarded("a renewed token's receiver", [&] { callback(token); });
}

void GoogleSignInWrapper::SignOut() {
  if (!initialized) return Authentication::SignedOutFailedCallback(NOT_INITIALIZED);
  StartClock();
  LoginPlugins::google->SignOut();
  Authentication::SignedOutSuccessfullyCallback("GoogleSignInWrapper - signed out successfully.");
}

REGISTER_COMPONENT(GoogleSignInWrapper)
