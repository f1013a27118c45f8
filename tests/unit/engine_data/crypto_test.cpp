/*
 * Checks hashing, key derivation and Base64 against fixed results, then encryption by a round trip
 * and by spoiling the cipher text or the key.
 */
#include "engine/data/crypto.h"
#include <gtest/gtest.h>

TEST(Crypto, GivesTheKnownResults) {
  EXPECT_EQ(Crypto::ToHex(Crypto::Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(Crypto::ToHex(Crypto::Sha256("abc")), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  EXPECT_EQ(Crypto::ToHex(Crypto::Sha512("abc")).substr(0, 32), "ddaf35a193617abacc417349ae204131");
  EXPECT_EQ(Crypto::ToHex(Crypto::Pbkdf2Sha1("password", "salt", 4096, 20)), "4b26e5f19ecd8cad1b1bff6b7839d8b12183b633");
  for (const char* text : {"", "f", "fo", "foo", "foob"}) EXPECT_EQ(Crypto::FromBase64(Crypto::ToBase64(text)), text);
  EXPECT_EQ(Crypto::ToBase64("foob"), "Zm9vYg==");
  // In turn: missing padding, three padding signs, a trailing line break, a letter after the
  // padding, and padding alone.
  for (const char* bad : {"Zg", "Z===", "Zm9v\n", "Zm=v", "===="}) EXPECT_FALSE(Crypto::FromBase64(bad)) << bad;
}

TEST(Crypto, ReadsOnlyWhatWasWrittenWithTheKey) {
  std::string key = Crypto::RandomBytes(32), start = Crypto::RandomBytes(16);
  for (size_t size : {0, 1, 15, 16, 1000}) {
    std::string plain(size, 'x'), cipher = *Crypto::Encrypt(plain, key, start);
    // Padding adds 1 to 16 bytes, so 15 bytes give 16, but 16 give 32.
    EXPECT_EQ(cipher.size(), (size / 16 + 1) * 16);
    EXPECT_EQ(Crypto::Decrypt(cipher, key, start), plain);
    // One byte less is no longer a multiple of 16.
    EXPECT_FALSE(Crypto::Decrypt(cipher.substr(1), key, start));
    EXPECT_NE(Crypto::Decrypt(cipher, Crypto::RandomBytes(32), start), plain);
  }
  EXPECT_FALSE(Crypto::Encrypt("x", "short", start));
}
