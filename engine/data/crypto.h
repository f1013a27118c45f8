#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

/// Ciphers and digests. Bytes travel in strings.
namespace Crypto {

std::string Sha1(std::string_view bytes);
std::string Sha256(std::string_view bytes);
std::string Sha512(std::string_view bytes);
std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int iterations, size_t length);

/// AES-256-CBC with PKCS#7 padding. The key has 32 bytes, the start value 16; anything else gives nothing.
std::optional<std::string> Encrypt(std::string_view plain, std::string_view key, std::string_view start);
/// Nothing when the bytes weren't written with this key.
std::optional<std::string> Decrypt(std::string_view cipher, std::string_view key, std::string_view start);

std::string RandomBytes(size_t count);

std::string ToHex(std::string_view bytes);                         // lower case
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

}  // namespace Crypto
