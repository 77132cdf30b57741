#pragma once
// Keys that are made while a stand-in or a test runs, and sign what the real service would. None is ever published.
#include <memory>
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon::standins {

// An Ed25519 key pair.
class SigningKey {
 public:
  static SigningKey make();
  static Result<SigningKey> read(std::string_view seed);  // of what seed() answered: 32 bytes

  const std::string& publicKey() const { return public_; }    // 32 bytes
  const std::string& seed() const { return seed_; }           // the secret half
  std::string sign(std::string_view message) const;           // 64 bytes
  std::string signatureFile(std::string_view message) const;  // what stands beside a signed document

 private:
  std::string seed_, public_;
};

}  // namespace quillon::standins
