#pragma once
// The passwords of the candidate's accounts on employers' sites. They lie in the desktop's keyring and nowhere else:
// where none works nothing is kept, and so no account is made either, because its password would be lost.
#include <memory>
#include <set>

#include "auth/keyring.h"
#include "forms/run.h"

namespace quillon::runtime {

// As one run sees them, on its own thread.
class SitePasswords final : public forms::Secrets {
 public:
  // A locked keyring asks the user to open it. That wait ends with the run, and after two minutes.
  SitePasswords(std::shared_ptr<auth::Keychain> keychain, Context run)  // null: the desktop's
      : keychain_(std::move(keychain)), run_(std::move(run)) {}

  Result<void> Delete(std::string_view key) override;
  Result<std::optional<std::string>> Get(std::string_view key) override;
  Result<void> Set(std::string_view key, std::string_view value) override;

  bool Added() const { return !added_.empty(); }  // the run has saved one and kept it: it has made an account

 private:
  template <class T>
  Result<T> ask(const std::function<Result<T>(auth::Keychain&)>& question) const;
  const std::shared_ptr<auth::Keychain> keychain_;
  const Context run_;
  std::set<std::string, std::less<>> added_;
};

}  // namespace quillon::runtime
