#pragma once
#include <string>

/// Who is signed in, for all of the maker's apps on the device: each value lies in the storage that they share, and in the
/// save store until that one has answered.
///
///     if (AuthenticationData::signed_in) …        AuthenticationData::email_consent = true;
class AuthenticationData {
 public:
  /// Asks the shared storage; the answers take the place of what the save store holds. A storage that can't be read changes nothing.
  static void Init();

  template <class T>
  class Value {
   public:
    explicit constexpr Value(const char* key) : key(key) {}
    operator T() const;
    Value& operator=(const T& value);
    void ReadShared();

   private:
    const char* key;
    int changes = 0;
  };

  static constexpr const char *SUBSCRIPTION_SIGNED_IN = "subscription_signed_in", *SUBSCRIPTION_PSEUDO_ID = "subscription_pseudo_id",
                              *SUBSCRIPTION_EMAIL = "subscription_email", *SUBSCRIPTION_EMAIL_CONSENT = "subscription_email_consent",
                              *SUBSCRIPTION_FAMILY_SHARED = "subscription_family_shared";
  static inline Value<bool> signed_in{SUBSCRIPTION_SIGNED_IN};
  static inline Value<std::string> pseudo_id{SUBSCRIPTION_PSEUDO_ID};        // given by the maker's servers
  static inline Value<std::string> email{SUBSCRIPTION_EMAIL};                // the name that the player sees
  static inline Value<bool> email_consent{SUBSCRIPTION_EMAIL_CONSENT};       // may be written to
  static inline Value<bool> shared{SUBSCRIPTION_FAMILY_SHARED};              // it is a relative's account
  static constexpr const char* device_id = "00000";
};
