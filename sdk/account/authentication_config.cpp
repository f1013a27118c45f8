#include "sdk/account/authentication_config.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/settings.h"
#include "engine/net/network_state.h"

void AuthenticationConfig::Init() {
  google_api_project_id = Settings::Text("account.google_project_id");
  google_api_account = Settings::Text("account.google_account");
  google_api_web_client_id = Settings::Text("account.google_web_client_id");
  const std::string host = Settings::Text("account.url"), amazonHost = Settings::Text("account.amazon_url");
  auto set = [](std::string& address, const std::string& base, const char* path) { address = base.empty() ? "" : base + path; };
  set(google_api_refresh_access_token_url, host, "/refreshGoogleToken");
  set(google_api_sign_in_url, host, "/signInWithGoogle");
  set(apple_sign_in_url, host, "/signInWithApple");
  set(apple_delete_account_url, host, "/deleteAppleUser");
  set(amazon_sign_in_url, amazonHost, "/signInWithAmazon");
  set(db_connector_set_contact_by_email_consent_url, host, "/setContactByEmailConsent");
  set(db_connector_get_contact_by_email_consent_url, host, "/getContactByEmailConsent");
  set(db_connector_silent_sign_in, host, "/silentSignIn");
}

void AuthenticationConfig::Replace(std::string& address, const std::string& with) {
  if (with.empty()) return;
  bool isSafe = EqualIgnoringCase(with.substr(0, 8), "https://") || (IsWebAddress(with) && IsOnThisDevice(with));
  if (isSafe) address = with;
  else LogWarning(Text("not taken as an address of the account's servers: '", with, "'"));
}
