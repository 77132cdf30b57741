#include "runtime/site_passwords.h"

#include "adapters/outcomes.h"
#include "base/task.h"
#include "i18n/i18n.h"

namespace quillon::runtime {
namespace {

constexpr std::string_view service = "quillon-sites";
constexpr Duration patience = 2min;

}  // namespace

template <class T>
Result<T> SitePasswords::ask(const std::function<Result<T>(auth::Keychain&)>& question) const {
  const Context own = run_.child();
  TaskGroup limit;
  limit.run("keyring limit", [own] {
    if (own.sleep(patience)) own.cancel();
  });
  const Finally answered([&] { own.cancel(); });
  auth::SystemKeychain desktop(own);
  auto answer = question(keychain_ ? *keychain_ : desktop);
  if (answer || answer.error().is(auth::ErrNoSecret)) return answer;
  TRY(run_.check());
  return fail(adapters::EndsAs(
      adapters::Kind("keyring"),
      i18n::Sprintf(
          "the desktop's keyring can't be used, and passwords are kept nowhere else: install or unlock one, then try "
          "again ({})",
          "não dá para usar o chaveiro do sistema, e as senhas não são guardadas em nenhum outro lugar: instale ou "
          "desbloqueie um e tente de novo ({})",
          answer.error()),
      {answer.error()}));
}

Result<std::optional<std::string>> SitePasswords::Get(std::string_view key) {
  auto found = ask<std::string>([&](auth::Keychain& keychain) { return keychain.Get(service, key); });
  if (found) return std::move(*found);
  if (found.error().is(auth::ErrNoSecret)) return std::nullopt;
  return fail(found.error());
}

Result<void> SitePasswords::Set(std::string_view key, std::string_view value) {
  TRY(ask<void>([&](auth::Keychain& keychain) { return keychain.Set(service, key, value); }));
  added_.emplace(key);
  return {};
}

Result<void> SitePasswords::Delete(std::string_view key) {
  const auto removed = ask<void>([&](auth::Keychain& keychain) { return keychain.Delete(service, key); });
  if (!removed && !removed.error().is(auth::ErrNoSecret)) return removed;
  if (const auto found = added_.find(key); found != added_.end()) added_.erase(found);
  return {};
}

}  // namespace quillon::runtime
