/*
 * Wraps OpenSSL for digests, signature checks and random values, with raw bytes passed as strings.
 * The one-call digests go through Sha256, and the random helpers all draw from randomBytes(),
 * which ends the process rather than return weak output.
 */
#include "base/digest.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>
#include <openssl/rand.h>

#include <cstdlib>

#include "base/text.h"

namespace quillon {

Sha256::Sha256() : state_(EVP_MD_CTX_new()) {
  static const EVP_MD* const found = EVP_MD_fetch(nullptr, "SHA256", nullptr);  // EVP_sha256() is looked up each time
  EVP_DigestInit_ex(static_cast<EVP_MD_CTX*>(state_), found ? found : EVP_sha256(), nullptr);
}
Sha256::~Sha256() { EVP_MD_CTX_free(static_cast<EVP_MD_CTX*>(state_)); }
void Sha256::add(std::string_view bytes) {
  EVP_DigestUpdate(static_cast<EVP_MD_CTX*>(state_), bytes.data(), bytes.size());
}
std::string Sha256::finish() {
  std::string out(32, '\0');
  unsigned size = 0;
  EVP_DigestFinal_ex(static_cast<EVP_MD_CTX*>(state_), reinterpret_cast<unsigned char*>(out.data()), &size);
  return out;
}

std::string sha256(std::string_view bytes) {
  Sha256 digest;
  digest.add(bytes);
  return digest.finish();
}
std::string sha256Hex(std::string_view bytes) { return text::hex(sha256(bytes)); }

// The sizes are tested first because the raw key and signature carry no length of their own.
// Ed25519 hashes internally, so no digest is named and the message is verified in one call. Both
// free functions accept null, which covers a failed allocation.
bool ed25519Verifies(std::string_view publicKey, std::string_view message, std::string_view signature) {
  if (publicKey.size() != 32 || signature.size() != 64) return false;
  const auto bytes = [](std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); };
  EVP_PKEY* key = EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytes(publicKey), publicKey.size());
  EVP_MD_CTX* context = EVP_MD_CTX_new();
  const bool good = key && context && EVP_DigestVerifyInit(context, nullptr, nullptr, nullptr, key) == 1 &&
                    EVP_DigestVerify(context, bytes(signature), signature.size(), bytes(message), message.size()) == 1;
  EVP_MD_CTX_free(context);
  EVP_PKEY_free(key);
  return good;
}

bool constantTimeEqual(std::string_view a, std::string_view b) {
  return a.size() == b.size() && CRYPTO_memcmp(a.data(), b.data(), a.size()) == 0;
}

std::string randomBytes(size_t count) {
  std::string out(count, '\0');
  // Without randomness nothing that relies on it may go on.
  if (RAND_bytes(reinterpret_cast<unsigned char*>(out.data()), int(count)) != 1) std::abort();
  return out;
}
std::string randomHex(size_t bytes) { return text::hex(randomBytes(bytes)); }

// A plain remainder would favour small results, so values from the incomplete last stretch are
// drawn again. For bound 10, UINT64_MAX % 10 is 5, and the top six values are refused.
uint64_t randomBelow(uint64_t bound) {
  const uint64_t most = UINT64_MAX - UINT64_MAX % bound;
  for (;;) {
    uint64_t value;
    const std::string bytes = randomBytes(sizeof value);
    __builtin_memcpy(&value, bytes.data(), sizeof value);
    if (value < most) return value % bound;
  }
}

std::string randomUuid() {
  std::string bytes = randomBytes(16);
  // Sets the version and variant bits and keeps the other bits random: 0xff becomes 0x4f here and
  // 0xbf in byte 8.
  bytes[6] = char((bytes[6] & 0x0f) | 0x40);
  bytes[8] = char((bytes[8] & 0x3f) | 0x80);
  std::string out = text::hex(bytes);
  // From the back, so that an insertion doesn't shift the places still to come; 32 digits become
  // groups of 8-4-4-4-12.
  for (const size_t at : {20, 16, 12, 8}) out.insert(at, 1, '-');
  return out;
}

}  // namespace quillon
