/*
 * Keeps sign-ins between runs, asking the keyring first and falling back to a JSON file. The
 * file's operations read the whole map and, for a change, rewrite it under one lock. The keyring
 * store turns to the file for what the keyring can't hold or answer. After a successful save it
 * tries to remove the copy in the other place, because loading prefers the keyring and would bring
 * back an old one.
 */
#include "auth/store.h"

#include "api/address.h"

namespace quillon::auth {
namespace {
constexpr std::string_view service = "quillon";
}

// ---- the file -----------------------------------------------------------------------------------------------------

Result<FileStore::Entries> FileStore::read() const {
  const auto content = files::read(path_);
  if (!content) {
    if (content.error().is(files::ErrNotFound)) return Entries();
    return fail(content.error());
  }
  // Damaged JSON gives an empty map, so the next save replaces the file instead of failing.
  return json::read<Entries>(*content).value_or(Entries());
}

Result<void> FileStore::write(const Entries& entries) const {
  if (entries.empty()) return files::remove(path_);
  TRY(files::makeFolders(path_.parent_path()));
  return files::writeAtomic(path_, json::writeIndented(entries));
}

Result<std::optional<Saved>> FileStore::Load(const std::string& base) {
  std::lock_guard lock(mutex_);
  Entries entries = TRY(read());
  auto found = entries.find(base);
  // The exact spelling wins; another spelling of the same service is only a fallback.
  if (found == entries.end())
    found = std::ranges::find_if(entries, [&](const auto& entry) { return api::SameService(entry.first, base); });
  if (found == entries.end() || found->second.RefreshToken.empty()) return std::nullopt;
  return std::move(found->second);
}

Result<void> FileStore::Save(const std::string& base, const Saved& saved) {
  std::lock_guard lock(mutex_);
  Entries entries = TRY(read());
  // Takes out every spelling of the address, so that one entry for the service is left after the
  // insertion.
  std::erase_if(entries, [&](const auto& entry) { return api::SameService(entry.first, base); });
  entries[base] = saved;
  return write(entries);
}

Result<void> FileStore::Delete(const std::string& base) {
  std::lock_guard lock(mutex_);
  Entries entries = TRY(read());
  if (std::erase_if(entries, [&](const auto& entry) { return api::SameService(entry.first, base); }) == 0) return {};
  return write(entries);
}

// ---- the keyring --------------------------------------------------------------------------------------------------

std::string KeyringStore::Kind() const {
  std::lock_guard lock(mutex_);
  return kind_;
}

void KeyringStore::setKind(std::string_view kind) {
  std::lock_guard lock(mutex_);
  kind_ = kind;
}

// Local addresses share one name per data folder, so a change of port or scheme keeps the entry:
// for the folder /data/q it is "this computer, /data/q". Without a file there is no folder to tell
// apart, and the address itself serves.
std::string KeyringStore::entry(const std::string& base) const {
  if (!file_ || !api::IsHere(base)) return base;
  std::error_code unknown;
  const auto folder = files::fs::weakly_canonical(file_->Folder(), unknown);
  return "this computer, " + (unknown ? file_->Folder() : folder).string();
}

Result<std::optional<Saved>> KeyringStore::Load(const std::string& base) {
  const std::string name = entry(base);
  auto secret = keychain_->Get(service, name);
  if (!secret && secret.error().is(ErrNoSecret) && name != base)
    secret = keychain_->Get(service, base);  // where earlier versions put it
  if (secret) {
    auto saved = json::read<Saved>(*secret);
    if (saved && !saved->RefreshToken.empty()) {
      setKind(KindKeychain);
      return std::move(*saved);
    }
  }
  if (file_) {
    auto saved = file_->Load(base);
    if (saved && *saved) setKind(KindFile);
    // The file's answer stands unless it is empty and the keyring is locked; then the lock is
    // reported below, since a sign-in may still be in there. The order matters: secret has an
    // error to ask only once it is known to have failed.
    if (!saved || *saved || secret || !secret.error().is(ErrLocked)) return saved;
  }
  if (!secret && !secret.error().is(ErrNoSecret)) return fail(secret.error());
  return std::nullopt;
}

Result<void> KeyringStore::Save(const std::string& base, const Saved& saved) {
  Result<void> stored =
      file_ ? keychain_->Ready() : Result<void>();  // the file serves, and nobody is asked at each start
  const std::string name = entry(base);
  if (stored) stored = keychain_->Set(service, name, json::write(saved));
  if (stored && name != base) (void)keychain_->Delete(service, base);
  if (!stored) {
    if (!file_) return stored;
    TRY(file_->Save(base, saved));
    (void)remove(base);  // no stale copy may stay behind
    setKind(KindFile);
    return {};
  }
  setKind(KindKeychain);
  if (file_) (void)file_->Delete(base);
  return {};
}

Result<void> KeyringStore::remove(const std::string& base) {
  const std::string name = entry(base);
  const auto removed = keychain_->Delete(service, name);
  if (name == base || (!removed && !removed.error().is(ErrNoSecret))) return removed;
  const auto earlier = keychain_->Delete(service, base);
  // One of the two names is enough for success; ErrNoSecret comes back only if neither held an
  // entry.
  return removed ? removed : earlier;
}

Result<void> KeyringStore::Delete(const std::string& base) {
  Result<void> removed = remove(base);
  if (!removed && removed.error().is(ErrNoSecret)) removed = {};
  if (file_) {
    TRY(file_->Delete(base));
    // Where no keyring works there is nothing in it. But what was seen there would sign the user in again.
    if (!removed && Kind() == KindKeychain) return removed;
    removed = {};
  }
  setKind({});
  return removed;
}

}  // namespace quillon::auth
