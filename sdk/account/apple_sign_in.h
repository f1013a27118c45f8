#pragma once
#include <functional>
#include <string>
#include "engine/scene/component.h"
#include "sdk/account/login_plugins.h"

/// Signs in with Apple, and gets a fresh token for the deletion of an account. Only builds for Apple's devices keep it.
class SignInWithAppleWrapper : public Component {
 public:
  static constexpr const char* APPLE_UUID_KEY = "sign_in_with_apple_uuid";      // save key: who signed in last

  static void Init() {}
  static void SignIn(bool sign_in_silently);
  static void SignOut();
  /// The callback gets the token, or "" when there is none to be had. Not called while another request is open.
  static void RequestToken(std::function<void(const std::string& token)> callback);

  void Created() override;

  static inline Ref<SignInWithAppleWrapper> instance;
  static inline bool login_in_progress = false;

  BOOST_DESCRIBE_CLASS(SignInWithAppleWrapper, (Component), (), (), ())

 private:
  static void OnLogin(const std::optional<AppleUser>& user);
  Routine SignInRoutine(AppleUser user);
};
