#pragma once
// Digests, signatures and random values.
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon {

std::string sha256(std::string_view bytes);     // 32 bytes
std::string sha256Hex(std::string_view bytes);  // 64 lower-case digits

// A digest over pieces that come one after the other.
class Sha256 {
 public:
  Sha256();
  ~Sha256();
  Sha256(const Sha256&) = delete;
  Sha256& operator=(const Sha256&) = delete;
  void add(std::string_view bytes);
  std::string finish();  // 32 bytes; once

 private:
  void* state_;
};

// True when the signature (64 bytes) of the message belongs to the public key (32 bytes).
bool ed25519Verifies(std::string_view publicKey, std::string_view message, std::string_view signature);

// Equal texts, in a time that tells nothing about where they differ.
bool constantTimeEqual(std::string_view a, std::string_view b);

// From the system's cryptographic source, which never fails on Linux once the computer has started.
std::string randomBytes(size_t count);
std::string randomHex(size_t bytes);   // two digits for each byte
uint64_t randomBelow(uint64_t bound);  // 0 to bound - 1, evenly; bound must not be 0
std::string randomUuid();              // version 4

}  // namespace quillon
