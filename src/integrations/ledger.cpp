/*
 * Keeps the record of which integration packages are known, approved and in use, and decides which
 * of them may run. Load reads the state file, brings it in line with the packages of this build
 * and verifies the saved catalog and timestamp again; CatchUp repeats this when another process
 * has replaced the file. The questions about releases, expiry and approvals are answered from
 * Saved, Catalog and Timestamp together, so these three must change together. Save writes Saved as
 * a whole, and Prune and RemoveUnreferenced drop what nothing refers to any longer.
 */
#include <unistd.h>

#include "base/digest.h"
#include "base/shared_file.h"
#include "base/text.h"
#include "integrations/ledger_internal.h"

namespace quillon::integrations {
namespace {

// With a high-water mark of 12:00, a clock at 11:55 is tolerated and one at 11:49 counts as
// behind.
constexpr Duration clockTolerance = 10min, staleAfter = 10min;

// An absent id gives an empty text, which the callers take as "none". The result points into the
// map and is good only until that entry changes.
std::string_view value(const ByID& map, std::string_view id) {
  const auto found = map.find(id);
  return found == map.end() ? std::string_view() : std::string_view(found->second);
}

// The descriptor is kept to recognise the file later: UpToDate compares it with what is at the
// path by then. If opening fails, it is empty.
Descriptor opened(const files::fs::path& path) { return Descriptor(::open(path.c_str(), O_RDONLY | O_CLOEXEC)); }

// Takes plain digests as well as approval keys, since kept() passes both through it.
std::string_view digestOf(std::string_view approval) { return text::cut(approval, "|").before; }

}  // namespace

std::string VersionKey(std::string_view id, std::string_view version) { return fmt::format("{}@{}", id, version); }
std::string ApprovalKey(std::string_view digest, std::string_view policy) {
  return fmt::format("{}|{}", digest, policy);
}

// ---- files --------------------------------------------------------------------------------------------------------

files::fs::path StatePath(const Config& config) { return config.Dir / "state.json"; }

// A digest becomes a file name, so its form is checked before a path is built from it: 64
// lower-case hex digits leave no room for a slash or dots. Upper case is refused, as it would be a
// second name for the same content.
bool ValidDigest(std::string_view digest) {
  return digest.size() == 64 && text::lower(digest) == digest && text::fromHex(digest);
}

// The content is hashed at each read, so a file that was altered or cut short after the download
// is an error and not a package.
Result<std::string> ReadPackage(const files::fs::path& path, std::string_view digest) {
  auto data = TRY(files::read(path, MaxPackageSize));
  if (sha256Hex(data) != digest) return fail("{} was changed", path.string());
  return data;
}

// The folder has to exist first, then the file is replaced in one step, and last the folder is
// synced. A failure of that last step is reported although the new content is already in place.
Result<void> WriteDurably(const files::fs::path& path, std::string_view content) {
  TRY(files::makeFolders(path.parent_path()));
  TRY(files::writeAtomic(path, content));
  // Its new name must outlive a power cut too.
  const Descriptor folder(::open(path.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (!folder || ::fsync(folder.get()) != 0) return fail(files::systemError("sync", path.parent_path(), errno));
  return {};
}

std::string Ledger::PackagePath(std::string_view digest) const {
  return config_.Dir / "packages" / (std::string(digest) + ".json");
}

// The form is checked first, so no file is opened for a malformed digest.
bool Ledger::CachedOK(std::string_view digest) const {
  return ValidDigest(digest) && ReadPackage(PackagePath(digest), digest);
}

// The clock's high-water mark only rises here; ConfirmClock is what can lower it. The file is
// opened again after writing because the atomic write puts a new one at the path: with the old
// descriptor, UpToDate would take our own change for that of another process.
Result<void> Ledger::Save() {
  if (config_.Dir.empty()) return fail("no integration cache directory");
  Saved.ClockHighWater = std::max(Saved.ClockHighWater, config_.Clock->now().utc());
  TRY(WriteDurably(StatePath(config_), json::write(Saved)));
  state_ = opened(StatePath(config_));
  TrustError.reset();
  return {};
}

// `before` is a copy made before the change. When saving fails, only the choices go back to it;
// other changed fields of Saved stay as they are.
Result<void> Ledger::SaveOr(const Choices& before) {
  auto saved = Save();
  if (!saved) Saved.Choices = before;
  return saved;
}

// ---- start --------------------------------------------------------------------------------------------------------

Result<void> Ledger::Load() {
  // No file is simply a first start. A file that can't be read or parsed fails the start, so it
  // isn't overwritten with an empty state.
  if (!config_.Dir.empty()) {
    // Opened before it is read: if the file is replaced in between, the descriptor belongs to the
    // older one and the next CatchUp reads again.
    state_ = opened(StatePath(config_));
    auto text = files::read(StatePath(config_), MaxStateSize);
    if (text)
      Saved = TRY(ReadSavedState(*text));
    else if (!text.error().is(files::ErrNotFound))
      return fail(text.error());
  }
  // Before the catalog, because this enters the packages of the build in Seen, and the catalog's
  // versions are then checked against those too.
  TRY(reconcile());
  if (!Saved.CatalogBytes.value.empty()) TRY(loadCatalog());
  (void)Settle(true);
  return {};
}

// Without a folder nothing is shared with other processes, so there is nothing to catch up with.
bool Ledger::UpToDate() const { return config_.Dir.empty() || files::isAt(StatePath(config_), state_); }

void Ledger::CatchUp() {
  if (UpToDate()) return;
  Descriptor file = opened(StatePath(config_));
  const auto text = files::read(StatePath(config_), MaxStateSize);
  // Nothing was changed yet, so the next call tries again.
  if (!file || !text) return;
  state_ = std::move(file);
  auto theirs = ReadSavedState(*text);
  if (!theirs) return;  // harmed: what is known here is whole, and takes its place with the next change
  // Has to come before the exchange, while Saved still holds what this process trusts.
  theirs->KeepNewerTrust(Saved);
  SavedState before = std::exchange(Saved, *std::move(theirs));
  const auto known = Catalog;
  const auto taken = [&]() -> Result<void> {
    TRY(reconcile());
    // A catalog with the same hash was already verified here, so only the timestamp is read again.
    // A different one goes through the full check.
    if (Saved.CatalogHash != before.CatalogHash) return loadCatalog();
    loadTimestamp();
    return {};
  };
  // Saved and Catalog go back together, and the timestamp is derived from them again; a mixture
  // would compare one catalog's hash with another's timestamp. The descriptor stays at the new
  // file, so the same refusal isn't repeated at every call.
  if (!taken()) {  // a build that trusts others
    Saved = std::move(before);
    Catalog = known;
    loadTimestamp();
  }
  (void)Settle(false);
  // Comes last, so that it shows the choices as Settle left them. What Settle changed is in memory
  // only, until the next Save.
  Refresh();
}

// Brings the saved choices in line with this build's packages.
Result<void> Ledger::reconcile() {
  Choices& choices = Saved.Choices;
  // try_emplace leaves a grant that is already recorded as it is.
  for (const auto& [id, digest] : choices.Active)  // older files had no grants
    if (const auto approved = choices.Approved.find(id); approved != choices.Approved.end())
      choices.Grants[id].try_emplace(digest, approved->second);

  // Packages that belong to this build but aren't downloaded yet are treated like bundled ones, so
  // their ids have an active digest from the start.
  for (const auto* packages : {&Bundled, &Missing})
    for (const auto& [id, package] : *packages) {
      // If the last build brought A and A is active, a build with B makes B active. If a download
      // D is active, D stays and only the record of what was bundled moves on to B.
      std::string& active = choices.Active[id];
      const std::string_view before = value(Saved.Bundled, id);
      // A newer build brings a newer package; a download that replaced the former one stays.
      if (active.empty() || (active == before && before != package.Digest)) {
        active = package.Digest;
        choices.Approved[id] = package.Policy;
      }
      Saved.Bundled[id] = package.Digest;
      // A version stands for one content for good: the same id and version with another digest
      // stops the start.
      const auto [seen, fresh] = Saved.Seen.try_emplace(VersionKey(id, package.Version), package.Digest);
      if (!fresh && seen->second != package.Digest) return fail("bundled version identity changed");
      // An approval that exists is kept, even if the package of the build asks for another policy.
      // The bundled package then isn't approved just by being there.
      const auto approved = choices.Approved.try_emplace(id, package.Policy).first;
      if (active == package.Digest) choices.Grants[id][active] = approved->second;
    }
  return {};
}

Result<void> Ledger::loadCatalog() {
  if (config_.ReleaseKeys.empty()) return fail("cached integrations require their trusted signing key");
  // Saved data is verified like a fresh download. Expired catalogs are let through because a start
  // without a network must still work; Expired() decides later what may be done with them. The
  // answer must be "unchanged", since catalog and trust record were saved together.
  const auto verified = VerifierOf(config_).VerifyCatalog({.Catalog = Saved.CatalogBytes.value,
                                                           .Signature = Saved.Signature.value,
                                                           .Trusted = Saved.Trust(),
                                                           .AllowExpired = true});
  if (!verified) return fail("verify cached integration catalog: {}", verified.error());
  if (!verified->Unchanged) return fail("cached catalog trust state mismatch");
  Catalog = TRY(ReadCatalog(verified->Catalog, config_));
  // Only the check matters here; the extended map is dropped.
  TRY(CheckIdentities(Saved.Seen, *Catalog));
  // State without this time gets it from the catalog, as the timestamp is checked against it next.
  if (Saved.IssuedAt.isZero()) Saved.IssuedAt = Catalog->IssuedAt;
  loadTimestamp();
  return {};
}

// Never fails the start: a timestamp that is missing or refused leaves Timestamp empty and no time
// of freshness, and Expired() draws the conclusion.
void Ledger::loadTimestamp() {
  Timestamp.reset();
  if (config_.TimestampKeys.empty() || Saved.TimestampBytes.value.empty()) {
    Saved.FreshUntil = Time();
    return;
  }
  auto verified = VerifierOf(config_).VerifyTimestamp({.Timestamp = Saved.TimestampBytes.value,
                                                       .Signature = Saved.TimestampSignature.value,
                                                       .Trusted = Saved.TimestampTrust(),
                                                       .AllowExpired = true,
                                                       .NotBefore = Saved.IssuedAt});
  if (!verified) {  // what was trusted stays on record, so that nothing older is accepted
    Saved.TimestampBytes = Saved.TimestampSignature = {};
    Saved.FreshUntil = Time();
    return;
  }
  Saved.TimestampKeyID = verified->State.KeyID;
  Saved.TimestampKey = verified->State.Key;
  Timestamp = std::move(verified->Timestamp);
  // When the timestamp is for this catalog, its own expiry counts and nothing needs to be saved.
  // Otherwise the earlier time wins: fresh until 12:00 stays 12:00 though the other timestamp runs
  // until 15:00, so a timestamp for another catalog can't prolong this one.
  Saved.FreshUntil = timestampBinds() ? Time() : std::min(Saved.FreshUntil, Timestamp->ExpiresAt);
}

// Works on a copy of the map and returns it with the new versions added. After a failure the
// caller's map is still as it was.
Result<ByID> CheckIdentities(ByID seen, const KnownCatalog& catalog) {
  for (const Release& release : catalog.Releases) {
    const auto [known, fresh] = seen.try_emplace(VersionKey(release.ID, release.Version), release.Digest);
    if (!fresh && known->second != release.Digest)
      return fail("immutable integration version {} changed digest", known->first);
  }
  return seen;
}

// ---- time ---------------------------------------------------------------------------------------------------------

bool Ledger::ClockBehind() const {
  return !Saved.ClockHighWater.isZero() && config_.Clock->now() < Saved.ClockHighWater - clockTolerance;
}

// Lets a clock that once ran ahead recover: with a mark of 14:00, a time now of 12:00 and a
// signature from 12:05, the mark goes down to 12:00. A clock more than ten minutes before the
// signature changes nothing.
void Ledger::ConfirmClock(const Time& signedAt) {
  const Time now = config_.Clock->now();
  if (now >= signedAt - clockTolerance) Saved.ClockHighWater = now.utc();  // lower than before, perhaps
}

// Hash, size and sequence must all match the current catalog. The test for a timestamp comes first
// because the others read from it.
bool Ledger::timestampBinds() const {
  return Timestamp && Timestamp->CatalogSHA256 == Saved.CatalogHash &&
         uint64_t(Timestamp->CatalogSize) == Saved.CatalogBytes.value.size() &&
         Timestamp->CatalogSequence == Catalog->Sequence;
}

Time Ledger::FreshUntil() const { return timestampBinds() ? Timestamp->ExpiresAt : Saved.FreshUntil; }

// Without a downloaded catalog there is nothing to expire. A clock that was set back counts as
// expired, or turning it back would keep an old catalog in use. With timestamp keys the earlier
// end decides: a catalog good for a week is expired at noon if its timestamp ends at noon.
bool Ledger::Expired() const {
  if (Catalog->Expires.isZero()) return false;
  if (ClockBehind()) return true;
  if (config_.TimestampKeys.empty()) return config_.Clock->now() >= Catalog->Expires;
  // Never earlier than what was signed.
  const Time now = std::max({config_.Clock->now(), Saved.IssuedAt, Saved.TimestampIssuedAt});
  return now >= Catalog->Expires || now >= FreshUntil();
}

// Decides whether to look for updates, not whether packages may be used. A check eleven minutes
// ago is stale, one exactly ten minutes ago isn't; a time that can't be parsed, such as an empty
// one, is stale.
bool Ledger::Stale() const {
  const auto checked = Time::parse(Saved.LastChecked);
  return Catalog->Expires.isZero() || Expired() || !checked || config_.Clock->now() - *checked > staleAfter;
}

// ---- releases and approvals ---------------------------------------------------------------------------------------

std::string_view Ledger::Active(std::string_view id) const { return value(Saved.Choices.Active, id); }

std::string_view Ledger::Selected(std::string_view id) const {
  std::string_view selected = value(Catalog->Selected, id);
  if (const auto beta = value(Catalog->BetaSelected, id); Saved.Beta && !beta.empty()) selected = beta;
  // What is in use stays, as long as it may be used: nothing older takes its place.
  const Release* active = Catalog->find(id, Active(id));
  const Release* other = Catalog->find(id, selected);
  // With 1.2.0 in use and 1.1.0 selected the answer is empty, meaning no update. Once 1.2.0 is
  // revoked, 1.1.0 is offered although it is older.
  if (active && other && active->Usable() && Allowed(*active) && IsOlder(other->Version, active->Version)) return {};
  return selected;
}

bool Ledger::IsBeta(std::string_view id, std::string_view digest) const {
  const auto releases = Catalog->of(id);
  return std::ranges::any_of(releases,
                             [&](const Release* release) { return release->Digest == digest && release->Beta(); });
}

// The texts must be equal: a policy that asks for less than the approved one isn't approved
// either.
bool Ledger::PolicyApproved(std::string_view id, std::string_view policy) const {
  const auto approved = Saved.Choices.Approved.find(id);
  return approved != Saved.Choices.Approved.end() && approved->second == policy;
}

bool Ledger::IsPending(const Release& release) const {
  return value(Saved.Choices.Pending, release.ID) == ApprovalKey(release);
}

// An approval holds for one digest with one policy. If the catalog now selects another release, or
// lists the same one with another policy, it no longer counts.
bool Ledger::Stageable(std::string_view id, std::string_view approval) const {
  const std::string_view digest = digestOf(approval);
  if (digest.empty() || digest == Active(id) || digest != Selected(id)) return false;
  const Release* release = Catalog->find(id, digest);
  return release && ApprovalKey(*release) == approval && release->Usable() && Allowed(*release);
}

// A bundled package has no file in the cache, and a missing one was never downloaded, so neither
// can be damaged there. For others the file is read and hashed.
bool Ledger::NeedsRepair(std::string_view id) const {
  const std::string_view active = Active(id);
  const auto bundled = Bundled.find(id), missing = Missing.find(id);
  if (bundled != Bundled.end() && bundled->second.Digest == active) return false;
  if (missing != Missing.end() && missing->second.Digest == active) return false;
  return !CachedOK(active);
}

// A package that the catalog doesn't list passes; only an entry that is beta or unusable rules it
// out.
bool Ledger::bundledSafe(const Package& package) const {
  const auto releases = Catalog->of(package.ID);
  return std::ranges::none_of(releases, [&](const Release* release) {
    return release->Digest == package.Digest && (release->Beta() || !release->Usable());
  });
}

const Package* Ledger::BundledFallback(std::string_view id) const {
  const auto bundled = Bundled.find(id);
  if (bundled == Bundled.end() || bundled->second.Digest == Active(id) || !PolicyApproved(id, bundled->second.Policy) ||
      !bundledSafe(bundled->second))
    return nullptr;
  return &bundled->second;
}

// Picks the newest release that is already here and approved, without any download: of 1.0.0,
// 1.2.0 and 1.1.0 it is 1.2.0, but 1.1.0 if the file of 1.2.0 is damaged. The file is checked last
// because that means reading and hashing it.
std::string Ledger::Fallback(std::string_view id) const {
  const Release* best = nullptr;
  for (const Release* release : Catalog->of(id)) {
    const bool fits = release->Digest != Active(id) && release->Usable() && Allowed(*release) &&
                      PolicyApproved(id, release->Policy) && !(best && !IsOlder(best->Version, release->Version));
    if (fits && (value(Saved.Bundled, id) == release->Digest || CachedOK(release->Digest))) best = release;
  }
  return best ? best->Digest : std::string();
}

// Replaces active packages that the catalog dropped or revoked. With `alone`, as at the start, a
// newer package of the build also takes the place of an older download; CatchUp leaves that out.
// The result says whether anything changed, and saving is up to the caller.
bool Ledger::Settle(bool alone) {
  if (Catalog->Expires.isZero()) return false;  // nothing was downloaded yet, nor taken back
  bool changed = false;
  Choices& choices = Saved.Choices;
  for (auto& [id, active] : choices.Active) {
    const Release* release = Catalog->find(id, active);
    const auto own = Bundled.find(id);
    std::string next;
    if (!release || !release->Usable())
      next = Fallback(id);
    else if (alone && own != Bundled.end() && IsOlder(release->Version, own->second.Version) &&
             bundledSafe(own->second))
      next = own->second.Digest;
    // With no replacement the package stays active, and Verify refuses its use.
    if (next.empty()) continue;
    choices.Approved[id] = Catalog->find(id, next)->Policy;
    choices.Grants[id][next] = choices.Approved[id];
    choices.Previous[id] = std::exchange(active, std::move(next));
    changed = true;
  }
  return changed;
}

// ---- use ----------------------------------------------------------------------------------------------------------

Error Ledger::notDownloaded(std::string_view id) const {
  // Names the sign-in as the cause when that is what stopped the download, so that the user knows
  // what to do.
  if (BaselineError && BaselineError->is(ErrSignInToDownload))
    return errorf("integration {}: {} ({})", id, ErrNotDownloaded, ErrSignInToDownload);
  return errorf("integration {}: {}", id, ErrNotDownloaded);
}

// The last gate before a package is used: standing in the catalog first, then content, then
// permissions. `preview` also admits a package that isn't active yet, if its policy is pending or
// was granted before; without it only the approved policy counts.
Result<Package> Ledger::Verify(std::string_view id, std::string_view digest, bool preview) const {
  if (!Saved.Beta && IsBeta(id, digest))
    return preview ? fail("integration {} is a beta release; enable beta updates to use this preview", id)
                   : fail(
                         "integration {} is a beta release and beta updates are disabled; review and approve a stable "
                         "update before applying",
                         id);
  const auto bundled = Bundled.find(id);
  const bool isBundled = bundled != Bundled.end() && bundled->second.Digest == digest;
  const Release* release = Catalog->find(id, digest);
  if (release && !release->Usable()) return fail("integration {} is revoked or incompatible; run a new preview", id);
  if (const auto missing = Missing.find(id); missing != Missing.end() && missing->second.Digest == digest)
    return fail(notDownloaded(id));

  Package package;
  if (isBundled) {
    package = bundled->second;
    // Even a bundled package has to agree with its catalog entry, if that entry names a source.
    if (release && !release->Source.empty()) TRY(ValidatePackage(*release, package.Data));
  } else {
    // Only downloads depend on a current catalog; bundled packages go on working offline after it
    // has expired.
    if (Expired()) return fail("integration {}: integration metadata expired; check for updates", id);
    if (!release) return fail("integration {} is no longer approved; run a new preview", id);
    if (!ValidDigest(digest)) return fail("invalid cached integration digest");
    auto data = ReadPackage(PackagePath(digest), digest);
    if (!data) return fail("integration {} cache integrity failure", id);
    TRY(ValidatePackage(*release, *data));
    package = {.ID = std::string(id),
               .Name = release->Name.empty() ? std::string(id) : release->Name,
               .Version = release->Version,
               .Digest = std::string(digest),
               .Data = *std::move(data),
               .Policy = release->Policy};
  }
  package.Beta = release && release->Beta();

  if (PolicyApproved(id, package.Policy)) return package;
  // For the active package an old grant doesn't help: its policy must be the one approved now.
  if (!preview || digest == Active(id))
    return fail("integration {} permission policy changed; install a reviewed compatible version", id);
  const auto grants = Saved.Choices.Grants.find(id);
  if (value(Saved.Choices.Pending, id) == ApprovalKey(digest, package.Policy) ||
      (grants != Saved.Choices.Grants.end() && value(grants->second, digest) == package.Policy))
    return package;
  return fail("integration {} was never approved with this site access; run a new preview", id);
}

// Keeps the package file open and held for as long as the ledger lives, so that tidying leaves it
// alone. If the hold fails, the next call tries again, and the digest counts as pinned all the
// same.
void Ledger::Pin(std::string_view digest) const {
  const std::lock_guard lock(pinning_);
  Descriptor& file = pinned_[std::string(digest)];
  if (!file) file = files::tryHold(PackagePath(digest), O_RDONLY, files::Hold::Together).value_or(Descriptor());
}

// ---- tidying ------------------------------------------------------------------------------------------------------

std::set<std::string, std::less<>> Ledger::kept() const {
  // Everything a choice, the build or a pin still refers to. The previous package is among them.
  std::set<std::string, std::less<>> digests;
  const Choices& choices = Saved.Choices;
  for (const ByID* map : {&choices.Active, &choices.Previous, &choices.Pending, &choices.Staged})
    for (const auto& [id, approval] : *map) digests.emplace(digestOf(approval));
  for (const auto* packages : {&Bundled, &Missing})
    for (const auto& [id, package] : *packages) digests.insert(package.Digest);
  const std::lock_guard lock(pinning_);
  for (const auto& [digest, file] : pinned_) digests.insert(digest);
  return digests;
}

void Ledger::Prune() {
  Choices& choices = Saved.Choices;
  // Outdated approvals go first; otherwise kept() would still count their digests and their grants
  // would survive.
  for (ByID* map : {&choices.Pending, &choices.Staged})
    std::erase_if(*map, [&](const auto& entry) { return !Stageable(entry.first, entry.second); });
  const auto digests = kept();
  for (auto& [id, grants] : choices.Grants)
    std::erase_if(grants, [&](const auto& grant) { return !digests.contains(grant.first); });
  std::erase_if(choices.Grants, [](const auto& entry) { return entry.second.empty(); });
}

void Ledger::RemoveUnreferenced() const {
  if (config_.Dir.empty()) return;
  const auto digests = kept();
  std::error_code error;
  for (const auto& entry : files::fs::directory_iterator(config_.Dir / "packages", error)) {
    const std::string name = entry.path().filename();
    const auto digest = text::withoutSuffix(name, ".json");
    // Files with other names aren't ours to delete.
    if (!name.ends_with(".json") || !ValidDigest(digest) || digests.contains(digest)) continue;
    // A file is removed only if it can be held here, which a process that is using it prevents. It
    // then stays until a later tidying.
    if (files::tryHold(entry.path(), O_RDONLY)) (void)files::remove(entry.path());
  }
}

}  // namespace quillon::integrations
