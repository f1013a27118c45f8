#pragma once
#include <string>

/// Where the account lives: the addresses of its servers and the ids by which Google knows the game. They begin as the
/// settings "account" have them; the membership configuration replaces them.
class AuthenticationConfig {
 public:
  static constexpr double renew_access_token_timeout = 480;            // seconds

  /// Takes the settings.
  static void Init();
  /// Tokens travel to these addresses: only https is taken, and http on this very device. Anything else changes nothing.
  static void Replace(std::string& address, const std::string& with);

  static inline std::string google_api_project_id, google_api_account, google_api_web_client_id;
  static inline std::string google_api_refresh_access_token_url, google_api_sign_in_url;
  static inline std::string apple_sign_in_url, apple_delete_account_url, amazon_sign_in_url;
  static inline std::string db_connector_set_contact_by_email_consent_url, db_connector_get_contact_by_email_consent_url;
  static inline std::string db_connector_silent_sign_in;
};
