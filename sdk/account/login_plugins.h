#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

/// The sign-ins of other makers. A phone build puts its bridges in here before the first scene; all of them answer on the
/// main thread. The bases are a device without them.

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
  /// The base answers with the account that the settings name ("logins.google": code and name), so that a desktop can play
  /// the whole way against a server.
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
  virtual void Login(Done done) { done(std::nullopt); }
};

/// Answers by messages to a scene object, see AmazonLoginBridge.
class AmazonLoginPlugin {
 public:
  virtual ~AmazonLoginPlugin() = default;
  virtual void InitWrapper(const std::string& /*listener*/) {}
  virtual void SetLoginCallbackNames(const std::string& /*success*/, const std::string& /*cancel*/, const std::string& /*error*/) {}
  virtual void SetLogoutCallbackNames(const std::string& /*success*/, const std::string& /*error*/) {}
  virtual void Login() {}
  virtual void Logout() {}
};

enum class LoginPlatform { Android, Apple, Amazon };

struct LoginPlugins {
  static inline LoginPlatform platform = LoginPlatform::Android;               // for which the game is built
  static inline std::unique_ptr<GoogleSignInPlugin> google = std::make_unique<GoogleSignInPlugin>();
  static inline std::unique_ptr<AppleSignInPlugin> apple = std::make_unique<AppleSignInPlugin>();
  static inline std::unique_ptr<AmazonLoginPlugin> amazon = std::make_unique<AmazonLoginPlugin>();
};
