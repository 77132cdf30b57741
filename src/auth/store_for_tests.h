/*
 * Takes the place of the desktop's keyring in tests: a map under a lock, with a switch that makes
 * Get, Set and Delete fail. Tests may also look into the map directly or change it.
 */
#pragma once
// A keyring in memory, which can fail.
#include <map>

#include "auth/keyring.h"

namespace quillon::auth {

class MemoryKeychain final : public Keychain {
 public:
  Result<void> Delete(std::string_view service, std::string_view account) override {
    std::lock_guard lock(mutex);
    TRY(works());
    // An absent entry is an error here, as with the real keyring; KeyringStore::Delete turns it
    // into success.
    if (secrets.erase(name(service, account)) == 0) return fail(ErrNoSecret);
    return {};
  }
  Result<std::string> Get(std::string_view service, std::string_view account) override {
    std::lock_guard lock(mutex);
    TRY(works());
    const auto found = secrets.find(name(service, account));
    if (found == secrets.end()) return fail(ErrNoSecret);
    return found->second;
  }
  Result<void> Set(std::string_view service, std::string_view account, std::string_view secret) override {
    std::lock_guard lock(mutex);
    TRY(works());
    secrets[name(service, account)] = secret;
    return {};
  }

  std::mutex mutex;
  std::map<std::string, std::string> secrets;  // "service account"
  // Atomic because works() reads it while a test may set it without the lock.
  std::atomic<bool> broken = false;

 private:
  static std::string name(std::string_view service, std::string_view account) {
    return fmt::format("{} {}", service, account);
  }
  Result<void> works() const {
    if (broken) return fail("no keyring here");
    return {};
  }
};

// A desktop without a keyring: the sign-in is kept in a file.
inline std::shared_ptr<Keychain> NoKeychain() {
  auto keychain = std::make_shared<MemoryKeychain>();
  keychain->broken = true;
  return keychain;
}

}  // namespace quillon::auth
