#pragma once
// Where the desktop keeps secrets.
#include <memory>
#include <string>
#include <string_view>

#include "base/context.h"

namespace quillon::auth {

inline const Error ErrNoSecret{"secret not found in keyring"};

// One secret for each service and account. Used from several threads at once.
class Keychain {
 public:
  virtual ~Keychain() = default;
  virtual Result<void> Delete(std::string_view service,
                              std::string_view account) = 0;  // ErrNoSecret when there is none
  virtual Result<std::string> Get(std::string_view service, std::string_view account) = 0;  // the same
  virtual Result<void> Set(std::string_view service, std::string_view account, std::string_view secret) = 0;
  // An error where there is no keyring yet: storing a secret would ask the user for the password of a new one.
  virtual Result<void> Ready() { return {}; }
};

// The Secret Service of the user's session. A locked keyring makes the desktop ask for its password, and the call waits
// for the answer; it ends early when `life` is cancelled.
class SystemKeychain final : public Keychain {
 public:
  explicit SystemKeychain(Context life = Context()) : life_(std::move(life)) {}
  Result<void> Delete(std::string_view service, std::string_view account) override;
  Result<std::string> Get(std::string_view service, std::string_view account) override;
  Result<void> Set(std::string_view service, std::string_view account, std::string_view secret) override;
  Result<void> Ready() override;

 private:
  const Context life_;
};

}  // namespace quillon::auth
