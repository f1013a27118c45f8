#pragma once
#include <functional>
#include <string>
#include "engine/scene/component.h"
#include "sdk/account/database_connector.h"

/// Signs the player in and out, and knows how that was done. The sign-ins of Google, Apple and Amazon report to it; it keeps
/// the account record and tells the membership screens.
class Authentication : public Component {
 public:
  static constexpr int AUTHENTICATED_NONE = 0, AUTHENTICATED_WITH_GOOGLE = 1, AUTHENTICATED_WITH_APPLE = 2;
  static constexpr int AUTHENTICATED_WITH_LOCAL_GOOGLE_PLAY = 3, AUTHENTICATED_WITH_LOCAL_APPLE = 4;      // stored accounts
  static constexpr int AUTHENTICATED_WITH_AMAZON = 5, AUTHENTICATED_WITH_LOCAL_AMAZON = 6;
  static constexpr int AUTHENTICATED_WITH_FAMILY_SHARING = 7;                                             // a relative's

  /// Shows the platform's own sign-in. One of the events follows.
  static void SignIn();
  /// With `called_from_init` only the platform forgets the player; the account stays.
  static void SignOut(bool called_from_init);
  /// Asks the servers whether the stored account is still one.
  static void SignInSilently();
  /// Shows the stored account without asking anybody.
  static void SignInFake();
  static bool IsAllDataSet();
  static void UpdateAuthenticationProvider();
  static void SetAccessToken(const std::string& token) { access_token = token; }
  static void SetSingularCustomUserId(const std::string& id);
  static void UnsetSingularCustomUserId();
  /// Runs the one for the platform that the game is built for.
  static void ExcecuteOnPlatform(const std::function<void()>& android, const std::function<void()>& apple, const std::function<void()>& amazon);

  static inline Event<const std::string&, const UserData*> UserSignedInSuccessfully;      // message, reply
  static inline Event<const std::string&> UserSignedInFailed, UserSignedOutSuccessfully, UserSignedOutFailed;

  // ---- For the sign-ins ----
  static void SignedInSuccessfullyCallback(int auth_provider, const std::string& message, const UserData* user_data);
  static void SignedInFailedCallback(int auth_provider, const std::string& message);
  static void SignedOutSuccessfullyCallback(const std::string& message);
  static void SignedOutFailedCallback(const std::string& message);

  void Created() override;
  void FrameStep() override;

  static inline Ref<Authentication> instance;
  static inline int authentication_provider = AUTHENTICATED_NONE;
  static inline std::string access_token;        // the provider's
  static inline std::string device_id;           // empty until the device has told it
  static inline bool isInit = false;             // the platform's sign-in is set up

  BOOST_DESCRIBE_CLASS(Authentication, (Component), (), (), ())

 private:
  static void OnSilentSignIn(const SilentSignInData* reply);
};
