#include "sdk/account/database_connector.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/scene/authored.h"
#include "engine/scene/clock.h"
#include "sdk/account/authentication.h"
#include "sdk/account/authentication_config.h"
#include "sdk/account/authentication_data.h"
#include "sdk/config/app_config.h"
#include "sdk/save/saved_data.h"
#include "sdk/util/log_text.h"
#include "sdk/util/single_instance.h"

namespace {

constexpr double LONGEST_WAIT = 30;                  // seconds, for the country and the device's id
constexpr const char* WITHDRAWN_KEY = "consent_email_withdrawn";         // save key: by whom, while the servers may not have heard
int consents = 0;                                    // given or withdrawn in this run

/// Nothing when the servers didn't do what they were asked, or a hotel's login page answered in their place. An answer may also
/// be empty: that is no object then.
std::optional<Json> ReadReply(const HttpRequest& request) {
  if (!request.HasSucceeded() || Trim(request.Body()).starts_with('<')) return std::nullopt;
  return Json::Parse(request.Body());
}

}  // namespace

DatabaseConnector::Endpoint DatabaseConnector::set_consent{"SetConsentContactByEmail", AuthenticationConfig::db_connector_set_contact_by_email_consent_url};
DatabaseConnector::Endpoint DatabaseConnector::get_consent{"GetConsentContactByEmail", AuthenticationConfig::db_connector_get_contact_by_email_consent_url};
DatabaseConnector::Endpoint DatabaseConnector::silent_sign_in{"SilentSignIn", AuthenticationConfig::db_connector_silent_sign_in};
DatabaseConnector::Endpoint DatabaseConnector::delete_account{"DeleteAccount", AuthenticationConfig::apple_delete_account_url};

void UserData::print() const { LogInfo(Text("UserData status: ", status, ", pseudoId: ", Masked(pseudoId), ", isNewUser: ", YesNo(isNewUser))); }

void SilentSignInData::print() const {
  LogInfo(Text("SilentSignInData\nStatus: ", status, "\ncanLogin: ", YesNo(canLogin), "\nemailConsent: ", YesNo(emailConsent), "\nShared: ", YesNo(shared)));
}

void DatabaseConnector::Created() {
  if (!KeepSingle(this, instance)) return;
  for (Endpoint* endpoint : {&set_consent, &get_consent, &silent_sign_in, &delete_account}) endpoint->isBusy = false;
}

// ---- Requests ----

void DatabaseConnector::SetConsentContactByEmail(bool consent, OnSetConsentContactByEmail callback) {
  const std::string account = AuthenticationData::pseudo_id;
  AuthenticationData::email_consent = consent;
  SavedData::SetString(WITHDRAWN_KEY, consent ? "" : account);
  Ask(set_consent, true, {{"consent", consent ? "1" : "0"}}, [=, number = ++consents](const Json* reply) {
    if (reply && number == consents) SavedData::SetString(WITHDRAWN_KEY, "");
    if (callback) callback(reply);
  });
}

void DatabaseConnector::GetConsentContactByEmail(OnGetConsentContactByEmail callback) {
  Ask(get_consent, true, {}, [=](const Json* reply) {
    UserConsentContactByEmail consent;
    callback(reply && reply->IsObject() && FromJson(*reply, consent) ? &consent : nullptr);
  });
}

void DatabaseConnector::SignInSilently(OnSignInSilentlyResponse callback) {
  const int known = set_consent.isBusy ? 0 : consents;      // one on its way may come after the question
  Ask(silent_sign_in, true, {}, [=](const Json* reply) {
    SilentSignInData data;
    // Only a whole answer may sign the player out.
    bool isWhole = reply && (*reply)["canLogin"].GetType() == Json::Type::Bool && FromJson(*reply, data);
    if (known != consents) data.emailConsent = AuthenticationData::email_consent;          // the player has chosen meanwhile
    callback(isWhole ? &data : nullptr);
  });
  // The servers may not have heard it yet. It comes after the question, whose answer so counts as older.
  if (SavedData::GetString(WITHDRAWN_KEY) == std::string(AuthenticationData::pseudo_id)) SetConsentContactByEmail(false);
}

void DatabaseConnector::DeleteAccount(const std::string& apple_token, std::function<void(bool)> callback) {
  Ask(delete_account, false, {{"token", apple_token}}, [=](const Json* reply) {
    DeleteUserData data;
    callback(reply && FromJson(*reply, data) && data.successfullyDeleted);
  });
}

Routine DatabaseConnector::WaitForDeviceId() {
  const double latest = Clock::UnscaledTime() + LONGEST_WAIT;
  while (Authentication::device_id.empty() && Clock::UnscaledTime() < latest) co_await NextFrame();
}

std::optional<UserData> DatabaseConnector::ReadUserData(const HttpRequest& request) {
  std::optional<Json> reply = ReadReply(request);
  UserData data;
  if (reply && FromJson(*reply, data) && !data.pseudoId.empty()) return data;
  LogWarning(Text("refused sign-in: ", request.Status(), " ", request.ConnectionError()));        // its body may name a new account
  return std::nullopt;
}

// ---- On the way ----

void DatabaseConnector::Ask(Endpoint& endpoint, bool isAuthenticated, HttpFields fields, OnReply callback) {
  if (instance) instance->StartRoutine(instance->Send(&endpoint, isAuthenticated, std::move(fields), std::move(callback)));
  else callback(nullptr);
}

Routine DatabaseConnector::Send(Endpoint* endpoint, bool isAuthenticated, HttpFields fields, OnReply callback) {
  // It names the account for which it was made: the player may sign out before its turn comes.
  const Account account{Authentication::authentication_provider, Authentication::access_token, AuthenticationData::pseudo_id};
  while (endpoint->isBusy) co_await NextFrame();
  endpoint->isBusy = true;
  HttpFields form;
  bool isKnown = true;
  if (isAuthenticated) co_await AddAuthenticationParams(account, &form, &isKnown);
  std::optional<Json> reply;
  if (isKnown) {
    form.insert(form.end(), fields.begin(), fields.end());
    std::shared_ptr<HttpRequest> request = Http::Post(endpoint->url, form);
    co_await Until([&] { return request->HasEnded(); });
    reply = ReadReply(*request);
    if (!reply) LogWarning(Text(endpoint->name, " error:\n", request->Status(), " ", request->ConnectionError()));
  } else {
    LogWarning(Text(endpoint->name, " error:\nthe country or the device's id isn't known"));
  }
  Guarded(endpoint->name, [&] { callback(reply ? &*reply : nullptr); });
  endpoint->isBusy = false;                      // last: what the callback asks comes after all that waits already
}

Routine DatabaseConnector::AddAuthenticationParams(Account account, HttpFields* form, bool* isKnown) {
  const double latest = Clock::UnscaledTime() + LONGEST_WAIT;
  auto hasAll = [] { return !AppConfig::info.country.empty() && !Authentication::device_id.empty(); };
  while (!hasAll() && Clock::UnscaledTime() < latest) co_await NextFrame();
  *isKnown = hasAll();
  *form = {{"deviceId", AuthenticationData::device_id},
           {"auth_provider", Text(account.provider)},
           {"country", AppConfig::info.country},
           {"platform", AppConfig::platform_name},
           {"device_id_singular", Authentication::device_id}};
  const std::string &pseudoId = account.pseudo_id, &appKey = AppConfig::settings.app_key;
  switch (account.provider) {
    case Authentication::AUTHENTICATED_WITH_GOOGLE:
      form->emplace_back("token", account.access_token);
      form->emplace_back("project_id", AuthenticationConfig::google_api_project_id);
      break;
    case Authentication::AUTHENTICATED_WITH_APPLE:
    case Authentication::AUTHENTICATED_WITH_AMAZON: form->emplace_back("token", account.access_token); break;
    case Authentication::AUTHENTICATED_WITH_LOCAL_GOOGLE_PLAY:
    case Authentication::AUTHENTICATED_WITH_LOCAL_APPLE:
    case Authentication::AUTHENTICATED_WITH_LOCAL_AMAZON:
      if (appKey.empty()) LogError("Public key is null");
      if (pseudoId.empty()) LogError("Pseudo id is null");
      if (appKey.empty() || pseudoId.empty()) break;
      form->emplace_back("publicKey", appKey);
      form->emplace_back("pseudoId", pseudoId);
      break;
    case Authentication::AUTHENTICATED_WITH_FAMILY_SHARING: form->emplace_back("pseudoId", pseudoId); break;
    default: break;
  }
}

REGISTER_COMPONENT(DatabaseConnector)
