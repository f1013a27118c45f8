#pragma once
#include <functional>
#include <string>
#include "engine/data/describe.h"
#include "engine/scene/component.h"

// ---- What Amazon's plugin answers ----

struct AmazonUser {
  std::string email, user_id, user_name;
};
BOOST_DESCRIBE_STRUCT(AmazonUser, (), (email, user_id, user_name))

struct AuthorizationResult {
  std::string access_token;
  AmazonUser user;
};
BOOST_DESCRIBE_STRUCT(AuthorizationResult, (), (access_token, user))

struct AuthCancellation {
  std::string description;
};
BOOST_DESCRIBE_STRUCT(AuthCancellation, (), (description))

struct AuthError {
  std::string error_type, error_category;
  std::string ToText() const { return "Type: " + error_type + ", Category: " + error_category; }
};
BOOST_DESCRIBE_STRUCT(AuthError, (), (error_type, error_category))

/// Turns the plugin's messages back into callbacks. The plugin calls the operations `On…` of this object by their names.
/// A callback hears of one answer only, and a new request takes the place of an old one.
class AmazonLoginBridge : public Component {
 public:
  static void Init();
  static void Login(std::function<void(const AuthorizationResult&)> on_success, std::function<void(const AuthCancellation&)> on_cancel,
                    std::function<void(const AuthError&)> on_error);
  static void Logout(std::function<void()> on_success, std::function<void(const AuthError&)> on_error);

  void OnAmazonLoginSuccess(const std::string& json);
  void OnAmazonLoginCancel(const std::string& json);
  void OnAmazonLoginError(const std::string& json);
  void OnAmazonLogoutSuccess(const std::string& text);
  void OnAmazonLogoutError(const std::string& json);

  void Created() override;

  static inline Ref<AmazonLoginBridge> instance;

  BOOST_DESCRIBE_CLASS(AmazonLoginBridge, (Component), (OnAmazonLoginSuccess, OnAmazonLoginCancel, OnAmazonLoginError, OnAmazonLogoutSuccess,
                       OnAmazonLogoutError), (), ())

 private:
  struct Waiting {
    std::function<void(const AuthorizationResult&)> on_success;
    std::function<void(const AuthCancellation&)> on_cancel;
    std::function<void(const AuthError&)> on_error;
  };
  struct WaitingLogout {
    std::function<void()> on_success;
    std::function<void(const AuthError&)> on_error;
  };
  static inline Waiting login;
  static inline WaitingLogout logout;
};

/// Signs in with Amazon. Only builds for Amazon's store keep it.
class LoginWithAmazonWrapper : public Component {
 public:
  static void Init();
  static void SignIn(bool sign_in_silently);
  static void SignOut();

  void Created() override;

  static inline Ref<LoginWithAmazonWrapper> instance;

  BOOST_DESCRIBE_CLASS(LoginWithAmazonWrapper, (Component), (), (), ())

 private:
  Routine SignInRoutine(AuthorizationResult result);
};
