#pragma once
#include <functional>
#include <optional>
#include <string>
#include "engine/data/describe.h"
#include "engine/net/http.h"
#include "engine/scene/component.h"

// ---- What the account's servers answer ----

struct UserData {
  std::string status, pseudoId;
  bool isNewUser = false;
  void print() const;
};
BOOST_DESCRIBE_STRUCT(UserData, (), (status, pseudoId, isNewUser))

struct SilentSignInData {
  std::string status;
  bool canLogin = false, shared = false, emailConsent = false;
  void print() const;
};
BOOST_DESCRIBE_STRUCT(SilentSignInData, (), (status, canLogin, shared, emailConsent))

struct UserConsentContactByEmail {
  bool consentToContactByEmail = false;
};
BOOST_DESCRIBE_STRUCT(UserConsentContactByEmail, (), (consentToContactByEmail))

struct DeleteUserData {
  std::string status;
  bool successfullyDeleted = false;
};
BOOST_DESCRIBE_STRUCT(DeleteUserData, (), (status, successfullyDeleted))

/// Asks the account's servers for everything but the sign-ins themselves. Each kind of request goes out one at a time; every
/// callback is called once, with null or false for whatever went wrong.
class DatabaseConnector : public Component {
 public:
  using OnSetConsentContactByEmail = std::function<void(bool success)>;
  using OnGetConsentContactByEmail = std::function<void(const UserConsentContactByEmail* reply)>;
  using OnSignInSilentlyResponse = std::function<void(const SilentSignInData* reply)>;

  /// Kept at once. The servers are told, and of a withdrawn one at each start until they have heard.
  static void SetConsentContactByEmail(bool consent, OnSetConsentContactByEmail callback = {});
  static void GetConsentContactByEmail(OnGetConsentContactByEmail callback);
  /// Is the stored account still one?
  static void SignInSilently(OnSignInSilentlyResponse callback);
  static void DeleteAccount(const std::string& apple_token, std::function<void(bool successfully_deleted)> callback);

  /// Before a sign-in, so long at most.
  static Routine WaitForDeviceId();
  /// The answer to a sign-in: nothing unless it names an account.
  static std::optional<UserData> ReadUserData(const HttpRequest& request);

  void Created() override;

  static inline Ref<DatabaseConnector> instance;

  BOOST_DESCRIBE_CLASS(DatabaseConnector, (Component), (), (), ())

 private:
  struct Endpoint {
    const char* name;
    const std::string& url;
    bool isBusy = false;
  };
  struct Account {
    int provider;
    std::string access_token, pseudo_id;
  };
  using OnReply = std::function<void(const Json* reply)>;      // null: it failed
  static void Ask(Endpoint& endpoint, bool isAuthenticated, HttpFields fields, OnReply callback);
  Routine Send(Endpoint* endpoint, bool isAuthenticated, HttpFields fields, OnReply callback);
  /// The fields that say who asks. `isKnown` stays false when the country or the device's id didn't come in time.
  Routine AddAuthenticationParams(Account account, HttpFields* form, bool* isKnown);

  static Endpoint set_consent, get_consent, silent_sign_in, delete_account;
};
