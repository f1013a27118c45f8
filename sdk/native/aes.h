#pragma once
#include <optional>
#include <string>
#include <string_view>

/// The cipher of the storage that all of the maker's apps on a device share: AES-256-CBC with a key made from a password
/// and a salt. An empty argument stands for the build's own setting ("aes.password", "aes.salt", "aes.iv"): only apps with
/// the same three can read each other. Safe from any thread.
class AES {
 public:
  /// In Base64; empty when it failed, since no cipher text is.
  static std::string Encrypt(std::string_view plainText, std::string_view password = {}, std::string_view salt = {},
                             std::string_view initialVector = {});
  /// Also reads what a form decoded before, with spaces for plus signs.
  static std::optional<std::string> Decrypt(std::string cipherText, std::string_view password = {}, std::string_view salt = {},
                                            std::string_view initialVector = {});
};
