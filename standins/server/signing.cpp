/*
 * Makes, reads and uses Ed25519 keys through OpenSSL. A key is held as its 32-byte seed, from
 * which keyOf() builds a new OpenSSL key for each call; read() checks the seed and works out the
 * public half, and make() is read() on random bytes.
 */
#include "server/signing.h"

#include <openssl/evp.h>

#include "base/digest.h"
#include "base/text.h"

namespace quillon::standins {
namespace {

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;

Key keyOf(std::string_view seed) {
  return {EVP_PKEY_new_raw_private_key(EVP_PKEY_ED25519, nullptr, reinterpret_cast<const unsigned char*>(seed.data()),
                                       seed.size()),
          &EVP_PKEY_free};
}

}  // namespace

SigningKey SigningKey::make() { return *read(randomBytes(32)); }

Result<SigningKey> SigningKey::read(std::string_view seed) {
  const Key key = keyOf(seed);
  SigningKey made;
  made.public_.resize(32);
  size_t size = made.public_.size();
  // A seed that is not 32 bytes long gives a null key, which is refused here.
  if (!key || EVP_PKEY_get_raw_public_key(key.get(), reinterpret_cast<unsigned char*>(made.public_.data()), &size) != 1)
    return fail("this is no signing key");
  made.seed_ = seed;
  return made;
}

std::string SigningKey::sign(std::string_view message) const {
  const Key key = keyOf(seed_);
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
  std::string signature(64, '\0');
  size_t size = signature.size();
  // No digest is named because Ed25519 hashes by itself, and it takes the message in a single
  // call.
  EVP_DigestSignInit(context.get(), nullptr, nullptr, nullptr, key.get());
  EVP_DigestSign(context.get(), reinterpret_cast<unsigned char*>(signature.data()), &size,
                 reinterpret_cast<const unsigned char*>(message.data()), message.size());
  return signature;
}

std::string SigningKey::signatureFile(std::string_view message) const { return text::base64(sign(message)) + "\n"; }

}  // namespace quillon::standins
