/*
 * Builds a manager over its ledger, starts anew from a state file that New() refuses, and answers
 * what may be used right now. The reading calls, TimestampError() apart, follow one path:
 * catchUp() takes over what another copy of the program saved, then the shared lock is taken and
 * the ledger asked. Since catchUp() locks mutex_ itself, it must be called before that lock is
 * held. Changes go through beginSaving() instead.
 */
#include "integrations/manager.h"

#include "base/digest.h"
#include "base/log.h"
#include "base/shared_file.h"
#include "base/text.h"
#include "integrations/baseline.h"
#include "integrations/ledger_internal.h"

namespace quillon::integrations {
namespace {

void removeLeftovers(const files::fs::path& folder) {  // of a save that a kill interrupted
  std::error_code error;
  for (const auto& entry : files::fs::directory_iterator(folder, error))
    if (text::contains(entry.path().filename().string(), ".json.tmp-")) (void)files::remove(entry.path());
}

// Waits at most ten seconds for the lock file. An empty descriptor means that there is no folder
// or that the lock wasn't got.
Descriptor takeTurn(const Config& config) {
  if (config.Dir.empty()) return {};
  (void)files::makeFolders(config.Dir);
  // Whatever goes wrong, it goes on without.
  return files::hold(Context().withTimeout(10s), config.Dir / "lock").value_or(Descriptor());
}

}  // namespace

Manager::Manager(Config config)
    : config_(std::move(config)),
      http_(config_.HTTP ? *config_.HTTP : net::Client::shared()),
      credentials_(config_.Credentials ? InTurn(config_.Credentials) : nullptr),
      ledger_(std::make_unique<Ledger>(config_)) {}
// Defined here because unique_ptr needs the whole Ledger to delete it, and manager.h only declares
// that class.
Manager::~Manager() = default;

// The braces are evaluated from left to right: first the mutex of this process, then the lock
// file. catchUp() comes after both, so that a change builds on what was saved last.
Manager::Saving Manager::beginSaving() const {
  Saving saving{std::unique_lock(saving_), takeTurn(config_)};
  catchUp();
  return saving;
}

// Looks under the shared lock first, so that readers don't block each other when nothing changed.
// A shared_mutex can't be upgraded, hence that lock is gone before the exclusive one is asked for.
void Manager::catchUp() const {
  {
    const std::shared_lock lock(mutex_);
    if (ledger_->UpToDate()) return;
  }
  const std::unique_lock lock(mutex_);
  ledger_->CatchUp();
}

Result<std::unique_ptr<Manager>> Manager::New(Config config) {
  std::unique_ptr<Manager> manager(new Manager(std::move(config)));
  TRY(manager->load());
  return manager;
}

// Sorts this build's packages into Bundled and Missing before the state file is read, and refuses
// malformed ones. Bundled packages bring their bytes, so their digest is computed; a baseline
// entry only has its form checked.
Result<void> Manager::load() {
  std::set<std::string_view> atHand;
  for (const Package& package : config_.Bundled) atHand.insert(package.ID);
  std::vector<Package> wanted;
  for (const Package& package : config_.Baseline) {
    if (package.ID.empty() || package.Version.empty() || !ValidDigest(package.Digest) || package.Policy.empty())
      return fail("invalid baseline integration");
    if (!atHand.contains(package.ID)) wanted.push_back(package);
  }
  for (const Package& package : config_.Bundled) {
    if (package.ID.empty() || package.Version.empty() || package.Data.empty() || package.Data.size() > MaxPackageSize ||
        sha256Hex(package.Data) != package.Digest)
      return fail("invalid bundled integration");
    ledger_->Bundled[package.ID] = package;
  }
  for (Package& package : LoadBaseline(config_.Dir, wanted, config_.Install))
    ledger_->Bundled.insert_or_assign(package.ID, std::move(package));
  for (Package& package : wanted)
    if (!ledger_->Bundled.contains(package.ID)) ledger_->Missing.insert_or_assign(package.ID, std::move(package));

  IntegrationState& view = ledger_->View;
  view.Enabled = !config_.ReleaseKeys.empty() && !config_.Dir.empty() && CheckDownloadURL(config_.CatalogURL);
  if (!view.Enabled)
    view.DisabledReason =
        "Independent updates are not configured with a trusted adapter signing key and HTTPS catalog. Bundled "
        "integrations remain available.";
  TRY(ledger_->Load());
  if (!config_.Dir.empty()) {
    const Saving saving = beginSaving();
    removeLeftovers(config_.Dir);
    removeLeftovers(config_.Dir / "packages");
    ledger_->Prune();
    ledger_->RemoveUnreferenced();
  }
  ledger_->Refresh();
  return {};
}

// Reads the old file, renames it, then writes a copy without choices, bundled record and
// freshness. If that copy can't be made or New() refuses it, a start without it is tried; the old
// file remains under its new name.
Result<std::unique_ptr<Manager>> Manager::Reset(Config config) {
  if (config.Dir.empty()) return fail("no integration cache directory");
  const files::fs::path path = StatePath(config);
  Descriptor turn = takeTurn(config);
  if (files::exists(path)) {
    const auto old = files::read(path, MaxStateSize);
    const Time::Civil now = config.Clock->now().utc().civil();
    const std::string aside = fmt::format("{}.reset-{:04}{:02}{:02}T{:02}{:02}{:02}.{:09}Z", path.string(), now.year,
                                          now.month, now.day, now.hour, now.minute, now.second, now.nanosecond);
    if (const auto moved = files::rename(path, aside); !moved)
      return fail("set aside the integration cache: {}", moved.error());
    if (auto state = old ? json::read<SavedState>(*old) : fail(old.error())) {
      state->Schema = 1;
      state->Choices = {};
      state->Bundled.clear();
      state->FreshUntil = Time();
      // Bytes, signature and trust are dropped together, so that no trust record stays behind
      // without the document it speaks of.
      if (!state->TimestampTrust().Validate() || sha256Hex(state->TimestampBytes.value) != state->TimestampHash) {
        state->TimestampBytes = state->TimestampSignature = {};
        state->SetTimestampTrust({});
      }
      if (WriteDurably(path, json::write(*state))) {
        // New() takes the same lock in load(), so this one is let go first.
        turn.close();
        if (auto manager = New(config)) return manager;
        TRY(files::remove(path));
      }
    }
  }
  turn.close();
  return New(std::move(config));
}

// ---- what there is to see -----------------------------------------------------------------------------------------

IntegrationState Manager::State() const {
  catchUp();
  const std::shared_lock lock(mutex_);
  return ledger_->Shown();
}

uint64_t Manager::Revision() const {
  catchUp();
  const std::shared_lock lock(mutex_);
  // Expiry comes with time, without a change in the ledger, so it has the lowest bit: revision 5
  // gives 10, and 11 once the catalog expired; the next change gives 12 or 13.
  return ledger_->Revision * 2 + ledger_->Expired();
}

std::optional<Error> Manager::TimestampError() const {
  const std::shared_lock lock(mutex_);
  return ledger_->TimestampError;
}

// ---- for applications ---------------------------------------------------------------------------------------------

Result<Resolution> Manager::Resolve(std::string_view reviewedID, std::string_view reviewedDigest) const {
  catchUp();
  const std::shared_lock lock(mutex_);
  if (ledger_->TrustError) return fail(*ledger_->TrustError);
  ByID digests = ledger_->Saved.Choices.Active;
  Resolution resolution;
  if (!reviewedID.empty()) {
    const std::string id(reviewedID);
    if (ValidDigest(reviewedDigest)) {
      digests[id] = reviewedDigest;
      ledger_->Pin(reviewedDigest);
    } else {
      // The active version must not step in silently for the reviewed one, so the integration is
      // left out and answered with an error.
      digests.erase(id);
      resolution.Errors.emplace(id, "reviewed adapter identity is incomplete; run a new preview");
    }
  }
  for (const auto& [id, digest] : digests) {
    auto package = ledger_->Verify(id, digest, id == reviewedID);
    if (package)
      resolution.Packages.push_back(*std::move(package));
    else
      resolution.Errors.emplace(id, package.error());
  }
  return resolution;
}

Result<Package> Manager::StagedPackage(std::string_view id, std::string_view digest) const {
  catchUp();
  const std::shared_lock lock(mutex_);
  if (ledger_->TrustError) return fail(*ledger_->TrustError);
  if (!ValidDigest(digest)) return fail("invalid integration digest");
  const Choices& choices = ledger_->Saved.Choices;
  // An approval begins with the digest and a bar. Comparing up to the bar finds it whatever policy
  // it was given for.
  const auto holds = [&](const ByID& approvals) {
    const auto found = approvals.find(id);
    return found != approvals.end() && found->second.starts_with(std::string(digest) + "|");
  };
  if (ledger_->Active(id) != digest && !holds(choices.Staged) && !holds(choices.Pending))
    return fail("integration {} release is not staged; check for updates first", id);
  auto package = TRY(ledger_->Verify(id, digest, true));
  ledger_->Pin(digest);
  return package;
}

}  // namespace quillon::integrations
