#pragma once
// Everything that the manager knows, and the rules by which it decides. It has no lock and asks no network: the manager
// holds one lock around it. Reading operations may run beside each other.
#include <mutex>
#include <set>

#include "base/process.h"
#include "integrations/releases_internal.h"
#include "integrations/saved_state_internal.h"
#include "integrations/state.h"

namespace quillon::integrations {

class Ledger {
 public:
  explicit Ledger(const Config& config) : config_(config) {}

  // ---- what it knows
  SavedState Saved;
  std::shared_ptr<const KnownCatalog> Catalog = std::make_shared<KnownCatalog>();  // one without an end: none yet
  std::optional<adapters::Timestamp> Timestamp;
  std::map<std::string, Package, std::less<>> Bundled;  // this build's packages that are at hand
  std::map<std::string, Package, std::less<>> Missing;  // and those that have to be downloaded
  bool Fetching = false;                                // they are just being
  std::optional<Error> BaselineError, TimestampError;
  std::optional<Error> TrustError;                           // new security metadata could not be saved
  std::map<std::string, std::string, std::less<>> Failures;  // by id: why its last update failed
  IntegrationState View;
  uint64_t Revision = 0;

  // ---- the state file
  Result<void> Load();  // at the start, once Bundled and Missing are known
  Result<void> Save();
  // Other copies of the program change the file too.
  bool UpToDate() const;
  void CatchUp();  // takes over what they saved
  // Saves choices that were just changed. When that fails, the earlier ones are back.
  Result<void> SaveOr(const Choices& before);

  // ---- time
  bool Expired() const;  // the catalog may no longer be relied on
  bool ClockBehind() const;
  void ConfirmClock(const Time& signedAt);  // a new document shows that this computer's clock is right
  Time FreshUntil() const;
  bool Stale() const;  // worth asking for a newer catalog

  // ---- releases and approvals
  std::string_view Active(std::string_view id) const;    // a digest, or empty
  std::string_view Selected(std::string_view id) const;  // the catalog's choice for the user's channel
  bool Allowed(const Release& release) const { return Saved.Beta || !release.Beta(); }
  bool IsBeta(std::string_view id, std::string_view digest) const;
  bool PolicyApproved(std::string_view id, std::string_view policy) const;
  bool IsPending(const Release& release) const;
  bool Stageable(std::string_view id, std::string_view approval) const;  // it still is what would be installed
  std::string PackagePath(std::string_view digest) const;
  bool CachedOK(std::string_view digest) const;  // its file is there and unharmed
  // Whether an integration uses a download whose file is harmed.
  bool NeedsRepair(std::string_view id) const;
  // Where a damaged download gives way to; null: nowhere.
  const Package* BundledFallback(std::string_view id) const;
  // The newest approved package that lies here and may be used in place of the active one; empty: none.
  std::string Fallback(std::string_view id) const;
  // Whatever may no longer be used gives way to its fallback. When nobody applies (`alone`), so does what is older than
  // this build's own package. True when something changed.
  bool Settle(bool alone);

  // ---- use
  Result<Package> Verify(std::string_view id, std::string_view digest, bool preview) const;
  void Pin(std::string_view digest) const;  // its file stays until the program ends

  // ---- tidying
  // Forgets approvals of what is no longer the catalog's choice, and grants of packages that are gone.
  void Prune();
  void RemoveUnreferenced() const;

  // Makes View anew. After every change.
  void Refresh();
  IntegrationState Shown() const;  // View, judged at this moment

 private:
  Result<void> reconcile();
  Result<void> loadCatalog();
  void loadTimestamp();
  bool timestampBinds() const;
  bool bundledSafe(const Package& package) const;
  Error notDownloaded(std::string_view id) const;
  std::set<std::string, std::less<>> kept() const;
  std::string_view recipes() const;
  IntegrationInfo info(const std::string& id) const;

  const Config& config_;
  Descriptor state_;  // the file that Saved was last read from, or written to
  mutable std::mutex pinning_;
  mutable std::map<std::string, Descriptor, std::less<>> pinned_;  // each file held, so that no other copy removes it
};

// A version once seen stands for the same bytes for ever: the versions seen so far with those of this catalog.
Result<ByID> CheckIdentities(ByID seen, const KnownCatalog& catalog);
std::string VersionKey(std::string_view id, std::string_view version);

std::string ApprovalKey(std::string_view digest, std::string_view policy);
inline std::string ApprovalKey(const Release& release) { return ApprovalKey(release.Digest, release.Policy); }

inline constexpr size_t MaxStateSize = 16777216;
files::fs::path StatePath(const Config& config);
bool ValidDigest(std::string_view digest);
// The file of a package, when it is there and unharmed.
Result<std::string> ReadPackage(const files::fs::path& path, std::string_view digest);
Result<void> WriteDurably(const files::fs::path& path, std::string_view content);

}  // namespace quillon::integrations
