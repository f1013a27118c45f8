#pragma once
#include <functional>
#include <string>
#include "engine/scene/component.h"
#include "sdk/account/login_plugins.h"

/// Signs in with Google: its plugin gives a code, the account's servers exchange that for a token and sign in with it. While
/// the account is signed in so, the token is renewed every few minutes.
class GoogleSignInWrapper : public Component {
 public:
  using OnRenewAccessTokenCallback = std::function<void(const std::string& access_token)>;      // empty when it failed

  static void Init();
  static void SignIn(bool sign_in_silently);
  static void SignOut();
  static void RenewAccessToken(OnRenewAccessTokenCallback callback = {});

  void Created() override;
  void FrameStep() override;

  static inline Ref<GoogleSignInWrapper> instance;
  static inline bool initialized = false;
  static inline double renew_access_token_timer = 0;         // seconds since the last exchange

  BOOST_DESCRIBE_CLASS(GoogleSignInWrapper, (Component), (), (), ())

 private:
  Routine SignInRoutine(bool silently);
  Routine Renew(OnRenewAccessTokenCallback callback);
  // To be awaited: they answer in what they are given; an empty text or nothing means failure.
  Routine AcquireCode(bool silently, std::optional<GoogleSignInUser>* user);
  Routine ExchangeCode(const std::string& code, std::string* token);
  static void StartClock();

  static inline bool is_renewing_access_token = false;       // by the clock, or an exchange is under way
  static inline bool is_generating_token = false;            // a second renewal waits
};
