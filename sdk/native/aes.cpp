#include "sdk/native/aes.h"
#include <algorithm>
#include "engine/data/crypto.h"
#include "engine/device/settings.h"

namespace {
constexpr int KEY_ITERATIONS = 1000;
constexpr size_t KEY_SIZE = 32;

std::string Chosen(std::string_view given, std::string_view setting) {
  return given.empty() ? Settings::Text(setting) : std::string(given);
}

std::string Key(std::string_view password, std::string_view salt) {
  return Crypto::Pbkdf2Sha1(Chosen(password, "aes.password"), Chosen(salt, "aes.salt"), KEY_ITERATIONS, KEY_SIZE);
}
}  // namespace

std::string AES::Encrypt(std::string_view plainText, std::string_view password, std::string_view salt, std::string_view initialVector) {
  std::optional<std::string> cipher = Crypto::Encrypt(plainText, Key(password, salt), Chosen(initialVector, "aes.iv"));
  return cipher ? Crypto::ToBase64(*cipher) : "";
}

std::optional<std::string> AES::Decrypt(std::string cipherText, std::string_view password, std::string_view salt, std::string_view initialVector) {
  std::replace(cipherText.begin(), cipherText.end(), ' ', '+');
  std::optional<std::string> cipher = Crypto::FromBase64(cipherText);
  if (cipher) cipher = Crypto::Decrypt(*cipher, Key(password, salt), Chosen(initialVector, "aes.iv"));
  if (cipher) cipher->erase(cipher->find_last_not_of('\0') + 1);
  return cipher;
}
