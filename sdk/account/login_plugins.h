#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

/// The sign-ins of other makers. A phone build puts its bridges in here before the first scene; all of them answer on the
/// main thread. The bases answer with the accounts that the settings name ("logins.google": code and name; "logins.apple": id,
/// token and name; "logins.amazon": token and name), so that a desktop can play the whole way against a server. Without such
/// an account they fail.

struct GoogleSignInConfiguration {
  std::string web_client_id;
  bool use_game_sign_in = false, request_email = true, request_id_token = true, request_auth_code = true;
};
struct GoogleSignInUser {
  std::string server_auth_code, display_name;
};
class GoogleSignInPlugin {
 public:
  using Done = std::function<void(std::optional<GoogleSignInUser> user)>;      // nothing: it failed or was cancelled
  virtual ~GoogleSignInPlugin() = default;
  virtual void SetConfiguration(const GoogleSignInConfiguration&) {}
  virtual void SignIn(bool silently, Done done);
  virtual void SignOut() {}
};

struct AppleUser {
  std::string user_id, email, display_name, identity_token;
};
class AppleSignInPlugin {
 public:
  using Done = std::function<void(std::optional<AppleUser> user)>;
  virtual ~AppleSignInPlugin() = default;
  virtual void Login(Done done);
};

/// Answers by messages to a scene object, see AmazonLoginBridge. Where there is a Java side, its own class comes in here by itself.
class AmazonLoginPlugin {
 public:
  virtual ~AmazonLoginPlugin() = default;
  virtual void InitWrapper(const std::string& listener);
  virtual void SetLoginCallbackNames(const std::string& success, const std::string& cancel, const std::string& error);
  virtual void SetLogoutCallbackNames(const std::string& success, const std::string& error);
  virtual void Login();
  virtual void Logout();

 private:
  std::string listener, onLogin, onLoginError, onLogout;
};

enum class LoginPlatform { Android, Apple, Amazon };

struct LoginPlugins {
  /// For which the game is built: the setting "logins.platform", "apple" or "amazon"; else Android.
  static LoginPlatform Platform();
  static inline std::unique_ptr<GoogleSignInPlugin> google = std::make_unique<GoogleSignInPlugin>();
  static inline std::unique_ptr<AppleSignInPlugin> apple = std::make_unique<AppleSignInPlugin>();
  static inline std::unique_ptr<AmazonLoginPlugin> amazon = std::make_unique<AmazonLoginPlugin>();
};
