#include "sdk/account/authentication_data.h"
#include "sdk/native/pel_tools.h"
#include "sdk/save/saved_data.h"

namespace {
std::string ToText(bool value) { return value ? "1" : "0"; }
std::string ToText(const std::string& value) { return value; }
void FromText(const std::string& text, bool& value) { value = text == "1"; }
void FromText(const std::string& text, std::string& value) { value = text; }
}  // namespace

template <class T>
AuthenticationData::Value<T>::operator T() const {
  T value{};
  FromText(SavedData::GetString(key, ToText(value)), value);
  return value;
}

template <class T>
AuthenticationData::Value<T>& AuthenticationData::Value<T>::operator=(const T& value) {
  ++changes;
  SavedData::SetString(key, ToText(value));
  PelTools::SetValueAsync(key, ToText(value));
  return *this;
}

template <class T>
void AuthenticationData::Value<T>::ReadShared() {
  PelTools::ReadValueAsync(key, [this, asked = changes](SharedValue result, const std::string& text) {
    // Whoever signs in or out meanwhile knows better, and so does the save store when the storage can't be read.
    if (result == SharedValue::Failed || changes != asked) return;
    T value{};
    if (result == SharedValue::Found) FromText(text, value);
    *this = value;
  });
}

template class AuthenticationData::Value<bool>;
template class AuthenticationData::Value<std::string>;

void AuthenticationData::Init() {
  signed_in.ReadShared();
  pseudo_id.ReadShared();
  email.ReadShared();
  email_consent.ReadShared();
  shared.ReadShared();
}
