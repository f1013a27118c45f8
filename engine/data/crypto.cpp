/*
 * Wraps OpenSSL's digests, key derivation, AES, random bytes and base64 in functions that take and
 * return strings of raw bytes. The three digests share one helper, and encrypting and decrypting
 * share another that differs only by a flag. No state is kept between calls.
 */
#include "engine/data/crypto.h"
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <memory>
#include "engine/base/log.h"

namespace {
constexpr size_t KEY_SIZE = 32, BLOCK = 16;

const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }
uint8_t* Bytes(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }

// The method decides the size of the result: 20 bytes for SHA-1, 32 for SHA-256, 64 for SHA-512.
// These are raw bytes; `ToHex` makes them readable.
std::string Digest(std::string_view bytes, const EVP_MD* method) {
  std::string digest(size_t(EVP_MD_size(method)), '\0');
  EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, method, nullptr);
  return digest;
}

std::optional<std::string> Cipher(std::string_view text, std::string_view key, std::string_view start, bool encrypt) {
  // OpenSSL gets bare pointers and reads 32 and 16 bytes from them whatever the strings hold, so
  // the sizes must be checked before.
  if (key.size() != KEY_SIZE || start.size() != BLOCK) return std::nullopt;
  std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // Padding adds 1 to 16 bytes when encrypting: 16 bytes of text become 32. The extra block makes
  // room for that.
  std::string result(text.size() + BLOCK, '\0');
  int length = 0, rest = 0;
  // The last step writes the padded block when encrypting; when decrypting it checks the padding,
  // strips it and fails if it is malformed.
  if (!EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(start), encrypt) ||
      !EVP_CipherUpdate(context.get(), Bytes(result), &length, Bytes(text), int(text.size())) ||
      !EVP_CipherFinal_ex(context.get(), Bytes(result) + length, &rest)) {
    return std::nullopt;
  }
  // Cuts off the spare room, so the string holds just the bytes written by both steps.
  result.resize(size_t(length + rest));
  return result;
}
}  // namespace

std::string Crypto::Sha1(std::string_view bytes) { return Digest(bytes, EVP_sha1()); }
std::string Crypto::Sha256(std::string_view bytes) { return Digest(bytes, EVP_sha256()); }
std::string Crypto::Sha512(std::string_view bytes) { return Digest(bytes, EVP_sha512()); }

std::string Crypto::Pbkdf2Sha1(std::string_view password, std::string_view salt, int iterations, size_t length) {
  std::string key(length, '\0');
  PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), Bytes(salt), int(salt.size()), iterations, EVP_sha1(),
                    int(length), Bytes(key));
  return key;
}

std::optional<std::string> Crypto::Encrypt(std::string_view plain, std::string_view key, std::string_view start) {
  return Cipher(plain, key, start, true);
}

std::optional<std::string> Crypto::Decrypt(std::string_view cipher, std::string_view key, std::string_view start) {
  return Cipher(cipher, key, start, false);
}

std::string Crypto::RandomBytes(size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(Bytes(bytes), int(count)) != 1) LogError("the system gives no random bytes");
  return bytes;
}

std::string Crypto::ToHex(std::string_view bytes) {
  std::string text;
  for (char c : bytes) {
    // Without the cast, a byte from 128 up could be negative as a char and index before the
    // digits. The high half comes first: 0xA7 gives "a7".
    text += "0123456789abcdef"[uint8_t(c) >> 4];
    text += "0123456789abcdef"[uint8_t(c) & 15];
  }
  return text;
}

std::string Crypto::ToBase64(std::string_view bytes) {
  // Four letters for every three bytes begun: 4 bytes need (4 + 2) / 3 * 4 = 8.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');         // the library also writes a zero at the end
  text.resize(size_t(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()))));
  return text;
}

std::optional<std::string> Crypto::FromBase64(std::string_view text) {
  size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
  std::string_view body = text.substr(0, text.size() - padding);
  constexpr std::string_view LETTERS = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
  // The padding is left out of this test, so "=" anywhere but at the end is refused. The test
  // comes first because the library itself tolerates blanks around the text.
  if (text.size() % 4 != 0 || body.find_first_not_of(LETTERS) != body.npos) return std::nullopt;
  std::string bytes(text.size() / 4 * 3, '\0');
  // The library decodes padding as zero bytes, which must go again: "QQ==" gives three bytes, and
  // dropping two leaves "A".
  if (EVP_DecodeBlock(Bytes(bytes), Bytes(text), int(text.size())) < 0) return std::nullopt;
  while (padding--) bytes.pop_back();
  return bytes;
}
