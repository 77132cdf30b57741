// The descriptions of this build that aren't here yet are downloaded once.
#include "base/digest.h"
#include "base/text.h"
#include "integrations/ledger_internal.h"
#include "integrations/manager.h"

namespace quillon::integrations {

// Gets the recipes the ledger still lists as missing and moves those that arrive to the bundled
// packages. FetchBaseline takes the network's turn, fetchMissing copies the list and starts the
// downloads, fetchOne downloads and checks one package, and adopt installs, stores and records it.
// The ledger is shared state guarded by mutex_, which is not held during a download.
bool Manager::Missing() const {
  const std::shared_lock lock(mutex_);
  return !ledger_->View.Recipes.empty();
}

Result<void> Manager::FetchBaseline(const Context& context) {
  {
    const std::shared_lock lock(mutex_);
    if (ledger_->Missing.empty()) return {};
  }
  // The 45 seconds cover the wait for the turn as well as the downloads.
  const Context limited = context.withTimeout(45s);
  const Turn::Hold turn = TRY(network_.take(limited));
  return fetchMissing(limited);
}

// The caller holds the network's turn.
Result<void> Manager::fetchMissing(const Context& context) {
  struct Wanted {
    Package package;
    std::string address;
  };
  std::vector<Wanted> wanted;
  {
    // Asked again, because another caller may have emptied the list while this one waited for its
    // turn. The list is copied because adopt erases from the same map during the downloads.
    const std::unique_lock lock(mutex_);
    if (ledger_->Missing.empty()) return {};
    for (const auto& [id, package] : ledger_->Missing) {
      const Release* release = ledger_->Catalog->find(id, package.Digest);
      wanted.push_back({package, release ? release->URL : std::string()});
    }
    ledger_->Fetching = true;
    ledger_->Refresh();
  }
  // One slot per package and one for the context's own end: 3 packages use slots 0 to 2, and slot
  // 3 is the extra. Tasks write only their own slot, so they need no lock for it.
  std::vector<std::optional<Error>> failures(wanted.size() + 1);
  const auto all = [&] {
    std::vector<Error> told;
    for (const auto& failure : failures)
      if (failure) told.push_back(*failure);
    return joined(std::move(told));
  };
  const Finally finish([&] {
    const std::unique_lock lock(mutex_);
    ledger_->Fetching = false;
    ledger_->BaselineError.reset();
    if (const auto result = all(); !result) ledger_->BaselineError = result.error();
    ledger_->Refresh();
  });
  // Side by side: one that doesn't arrive must not hold up the others. But without a sign-in all would fail the same
  // way.
  const auto catalog = Url::parse(config_.CatalogURL);
  const auto token = credentials_ && catalog ? credentials_->Token(context, *catalog) : std::string();
  std::atomic<bool> signedOut = !token && token.error().is(ErrSignInToDownload);
  // Item 0 is tried whatever the flag says, so a missing sign-in is reported once instead of for
  // each package. If item 0 meets another outcome, the flag clears and the rest go on.
  inParallel(context, "integration downloads", wanted.size(), signedOut ? 1 : wanted.size(), [&](size_t i) {
    if (i > 0 && signedOut) return;
    const auto& [package, address] = wanted[i];
    const auto fetched = fetchOne(context, package, address);
    if (!fetched) failures[i] = errorf("{}: {}", package.ID, fetched.error());
    signedOut = !fetched && fetched.error().is(ErrSignInToDownload);
  });
  if (const auto goesOn = context.check(); !goesOn) failures.back() = goesOn.error();
  return all();
}

Result<void> Manager::fetchOne(const Context& context, const Package& package, const std::string& address) {
  std::string from = address;
  if (from.empty()) {  // beside the catalog
    const auto catalog = Url::parse(config_.CatalogURL);
    if (config_.CatalogURL.empty() || !catalog) return fail(ErrUpdatesDisabled);
    from = TRY(catalog->resolve(fmt::format("{}/{}/recipe.json", package.ID, package.Version))).text();
  }
  Package whole = package;
  whole.Data = TRY(FetchPackage(context, http_, credentials_.get(), from, MaxPackageSize));
  if (sha256Hex(whole.Data) != package.Digest) return fail("integration package integrity mismatch");
  return adopt(std::move(whole));
}

// A package of this build whose data has come belongs to those at hand from now on.
Result<void> Manager::adopt(Package package) {
  if (config_.Install) TRY(config_.Install(package));
  const Saving saving = beginSaving();
  Result<void> written;  // a failure costs only another download at the next start
  if (!config_.Dir.empty()) written = WriteDurably(ledger_->PackagePath(package.Digest), package.Data);
  // Doesn't wait: if the gate can't be closed now, Settle is told so. Having no gate counts as
  // closed.
  const Gate::Hold closed = config_.Applying ? config_.Applying->tryClose() : Gate::Hold();
  const std::unique_lock lock(mutex_);
  const auto missing = ledger_->Missing.find(package.ID);
  // The ledger may have changed during the download, so the entry moves only if it still wants
  // this digest.
  if (missing != ledger_->Missing.end() && missing->second.Digest == package.Digest) {
    ledger_->Missing.erase(missing);
    ledger_->Bundled.insert_or_assign(package.ID, std::move(package));
  }
  if (ledger_->Settle(closed || !config_.Applying)) (void)ledger_->Save();
  ledger_->Refresh();
  return written;
}

}  // namespace quillon::integrations
