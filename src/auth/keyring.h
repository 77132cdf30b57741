#pragma once
// Where the desktop keeps secrets.
#include <memory>
#include <mutex>
#include <string>
#include <string_view>

#include "base/context.h"

namespace quillon::auth {

inline const Error ErrNoSecret{"secret not found in keyring"};
inline const Error ErrLocked{"the keyring is locked"};  // and stays so: nobody is asked, or the user said no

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
// for the answer; it ends early when `life` is cancelled. A user who turns that away isn't asked again.
class SystemKeychain final : public Keychain {
 public:
  enum class Unlocking { asksOnce, never };
  explicit SystemKeychain(Context life = Context(), Unlocking unlocking = Unlocking::asksOnce)
      : life_(std::move(life)), staysLocked_(unlocking == Unlocking::never) {}
  Result<void> Delete(std::string_view service, std::string_view account) override;
  Result<std::string> Get(std::string_view service, std::string_view account) override;
  Result<void> Set(std::string_view service, std::string_view account, std::string_view secret) override;
  Result<void> Ready() override;

 private:
  class Call;
  Result<void> unlock(Call& call, void* object);  // a collection or an item

  const Context life_;
  std::mutex asking_;  // two calls at once ask once
  bool staysLocked_;
};

}  // namespace quillon::auth
