// Asking for the newest catalog. A small signed timestamp tells first whether there is another one at all.
#include "base/digest.h"
#include "base/text.h"
#include "integrations/ledger_internal.h"
#include "integrations/manager.h"

namespace quillon::integrations {
namespace {

// Passed to Fetch for the ".sig" files, which hold far less than the documents they belong to.
constexpr size_t signatureLimit = 4096;

// Cuts the fraction of the second off before formatting: 12:00:05.7 is stored as 12:00:05, in UTC.
std::string lastCheckedNow(const Clock& clock) {
  const Time now = clock.now().utc();
  return (now - Duration(now.nanosecond())).rfc3339();
}

struct Signed {
  std::string document, signature;
};
// The signature lies beside its document: for /adapters/timestamp.json it is asked for at
// /adapters/timestamp.json.sig. Nothing is verified here; a pair that doesn't belong together is
// noticed by the verifier.
Result<Signed> fetchSigned(const Context& context, net::Client& http, const std::string& address, size_t limit) {
  Signed fetched;
  fetched.document = TRY(Fetch(context, http, address, limit));
  Url beside = TRY(Url::parse(address));
  beside.setPath(beside.Path + ".sig");
  const std::string file = TRY(Fetch(context, http, beside.text(), signatureLimit));
  fetched.signature = TRY(adapters::ParseSignature(file));
  return fetched;
}

// One look at the server: what was trusted when it began, what came, and what is wrong with it.
struct Look {
  // Copies taken under the lock. They are what the answers are verified against, and later show
  // whether the ledger has moved on during the download.
  adapters::TrustState trusted;
  adapters::TimestampState trustedTime;
  std::string trustedBytes;  // of the catalog

  Signed timestamp, catalog;
  std::optional<adapters::TimestampResult> stamp;
  std::optional<adapters::CatalogResult> fresh;
  std::shared_ptr<const KnownCatalog> known;

  // Doesn't fail the check by itself: as long as the earlier confirmation counts, conclude only
  // notes it.
  std::optional<Error> unconfirmed;  // why the timestamp confirms nothing
  std::optional<Error> failure;      // of the catalog
};

// ---- download and verify, without any lock ------------------------------------------------------------------------

void verifyTimestamp(Look& look, const adapters::Verifier& verifier, std::optional<std::string_view> catalog,
                     const Time& notBefore) {
  // Runs up to twice in a look: first without a catalog, to learn which one the timestamp names,
  // then with its bytes. If the second run fails, the stamp of the first stays in place, so
  // takeTimestamp has to look at unconfirmed as well.
  auto verified = verifier.VerifyTimestamp({.Timestamp = look.timestamp.document,
                                            .Signature = look.timestamp.signature,
                                            .Trusted = look.trustedTime,
                                            .Catalog = catalog,
                                            .NotBefore = notBefore});
  if (verified)
    look.stamp = *std::move(verified);
  else
    look.unconfirmed = verified.error();
}

Result<void> fetchCatalog(Look& look, const Context& context, net::Client& http, const Config& config,
                          const adapters::Verifier& verifier) {
  look.catalog = TRY(fetchSigned(context, http, config.CatalogURL, adapters::MaxCatalogSize));
  // The signature is judged before ReadCatalog interprets anything. If either refuses, known stays
  // null and takeCatalog leaves the ledger alone.
  look.fresh = TRY(verifier.VerifyCatalog({look.catalog.document, look.catalog.signature, look.trusted}));
  look.known = TRY(ReadCatalog(look.fresh->Catalog, config));
  return {};
}

// Puts nearly all that goes wrong into the look and answers an error itself only when the
// timestamp's address can't be formed. The caller can thus still take over the half that
// succeeded.
Result<void> ask(Look& look, const Context& context, net::Client& http, const Config& config) {
  const adapters::Verifier verifier = VerifierOf(config);
  const adapters::TrustState& trusted = look.trusted;
  if (!config.TimestampKeys.empty()) {
    const std::string address = TRY(TRY(Url::parse(config.CatalogURL)).resolve("timestamp.json")).text();
    if (auto fetched = fetchSigned(context, http, address, adapters::MaxTimestampSize)) {
      look.timestamp = *std::move(fetched);
      verifyTimestamp(look, verifier, {}, trusted.IssuedAt);
    } else {
      look.unconfirmed = errorf("{}: {}", ErrTimestampUnavailable, fetched.error());
    }
  }
  // The catalog is spared only when a verified timestamp names the hash of the one already held.
  // Without timestamp keys there is no stamp, so it is downloaded at every look.
  if (!look.stamp || look.trustedBytes.empty() || look.stamp->Timestamp.CatalogSHA256 != trusted.Hash)
    if (const auto fetched = fetchCatalog(look, context, http, config, verifier); !fetched)
      look.failure = fetched.error();

  // A timestamp counts only together with the catalog it names: the new one if it came, else the
  // bytes already held. It must not be older than that catalog, hence the later of the two issue
  // dates as the lower bound.
  if (look.stamp && look.failure)
    look.unconfirmed = errorf("{}: its catalog could not be downloaded", ErrOtherCatalog);
  else if (look.stamp && look.known)
    verifyTimestamp(look, verifier, look.catalog.document, std::max(trusted.IssuedAt, look.known->IssuedAt));
  else if (look.stamp)
    verifyTimestamp(look, verifier, look.trustedBytes, trusted.IssuedAt);
  return {};
}

// ---- take over what was verified, under the lock; each answers whether it changed the ledger ----------------------

bool takeCatalog(Ledger& ledger, const Config& config, Look& look) {
  if (!look.known || look.failure) return false;
  SavedState& saved = ledger.Saved;
  // Comes before the first write to the ledger, so a refused catalog leaves no trace there. The
  // failure set here also keeps takeTimestamp from going on.
  auto seen = CheckIdentities(saved.Seen, *look.known);
  if (!seen) {
    look.failure = seen.error();
    return false;
  }
  const adapters::TrustState& fresh = look.fresh->State;
  // A new catalog brings no time of its own. If the old one counted until day 5 and the new one
  // expires on day 3, day 3 is stored; if the old one had expired, nothing is left. This needs the
  // old hash and the old deadline, so it must precede the assignments below.
  if (!config.TimestampKeys.empty() && fresh.Hash != saved.CatalogHash)  // as long as the old one would have counted
    saved.FreshUntil = ledger.Expired() ? Time() : std::min(ledger.FreshUntil(), look.known->Expires);
  // Only a higher sequence says something new about the present time. The comparison has to happen
  // before the saved sequence is overwritten.
  if (look.known->Sequence > saved.Sequence) ledger.ConfirmClock(look.known->IssuedAt);
  saved.CatalogBytes = {std::move(look.catalog.document)};
  saved.Signature = {std::move(look.catalog.signature)};
  saved.Sequence = fresh.Sequence;
  saved.CatalogHash = fresh.Hash;
  saved.IssuedAt = fresh.IssuedAt;
  saved.LastChecked = lastCheckedNow(*config.Clock);
  saved.Seen = *std::move(seen);
  ledger.Catalog = look.known;
  ledger.Failures.clear();
  ledger.Prune();
  return true;
}

// Must follow takeCatalog, since it compares the timestamp with the hash and sequence that the
// ledger holds by then.
bool takeTimestamp(Ledger& ledger, const Config& config, Look& look) {
  if (!look.stamp || look.unconfirmed || look.failure) return false;
  SavedState& saved = ledger.Saved;
  adapters::TimestampResult& stamp = *look.stamp;
  if (stamp.Timestamp.CatalogSHA256 != saved.CatalogHash ||
      stamp.Timestamp.CatalogSequence != ledger.Catalog->Sequence) {
    look.unconfirmed = ErrOtherCatalog;
    return false;
  }
  // The same timestamp served again proves nothing about today, so only one that differs from the
  // trusted one confirms the clock.
  if (stamp.State.Sequence != look.trustedTime.Sequence || stamp.State.Hash != look.trustedTime.Hash)
    ledger.ConfirmClock(stamp.Timestamp.IssuedAt);
  saved.TimestampBytes = {std::move(look.timestamp.document)};
  saved.TimestampSignature = {std::move(look.timestamp.signature)};
  saved.SetTimestampTrust(stamp.State);
  saved.FreshUntil = Time();  // the timestamp tells from now on
  saved.LastChecked = lastCheckedNow(*config.Clock);
  ledger.Timestamp = std::move(stamp.Timestamp);
  return true;
}

// What the ledger and the user are told of the look. Answers why it has failed.
std::optional<Error> conclude(Ledger& ledger, const Look& look) {
  std::optional<Error> unconfirmed = look.unconfirmed, failure = look.failure;
  if (unconfirmed) unconfirmed = errorf("{}: {}", ErrFreshnessTimestamp, *unconfirmed);
  // When the catalog failed, the earlier TimestampError stays as it was. Otherwise a missing
  // confirmation turns into a failure only once the ledger has expired: a 503 for the timestamp
  // passes today and fails the check after the deadline.
  if (!failure) {
    ledger.TimestampError = unconfirmed;
    if (unconfirmed && ledger.Expired())
      failure = unconfirmed;
    else if (!ledger.Catalog->Expires.isZero() && ledger.ClockBehind())
      failure = ErrClockBehind;
  }
  if (failure) {
    ledger.View.Error = failure->text();
    ledger.View.ErrorCode = "check_failed";
  }
  ledger.Refresh();
  return failure;
}

}  // namespace

Result<void> Manager::refresh(const Context& context) {
  // Only a look overtaken by another change of the trust state is repeated, three looks in all; an
  // error ends the loop at once.
  for (int tries = 0; tries < 3; ++tries)
    if (TRY(tryRefresh(context))) return {};
  return fail("integration catalog changed during the check; check again");
}

// Answers true when the look was taken over, and false when the trusted state changed while the
// lock was open for the download, in which case nothing of the look is kept.
Result<bool> Manager::tryRefresh(const Context& context) {
  Look look;
  {
    const std::unique_lock lock(mutex_);
    IntegrationState& view = ledger_->View;
    if (!view.Enabled) return fail("{}: {}", ErrUpdatesDisabled, view.DisabledReason);
    view.Checking = true;
    view.Error = view.ErrorCode = "";
    look.trusted = ledger_->Saved.Trust();
    look.trustedTime = ledger_->Saved.TimestampTrust();
    look.trustedBytes = ledger_->Saved.CatalogBytes.value;
  }
  // Declared before the lock below, so it runs after that one is released. The other way round it
  // would wait for a mutex that its own thread holds.
  const Finally checked([&] {
    const std::unique_lock lock(mutex_);
    ledger_->View.Checking = false;
  });
  TRY(ask(look, context, http_, config_));

  const Saving saving = beginSaving();
  const Gate::Hold closed = config_.Applying ? config_.Applying->tryClose() : Gate::Hold();
  const std::unique_lock lock(mutex_);
  // The answers were verified against the older state; taking them over now could undo what
  // somebody else has stored since.
  if (ledger_->Saved.Trust() != look.trusted || ledger_->Saved.TimestampTrust() != look.trustedTime) return false;
  const bool newCatalog = takeCatalog(*ledger_, config_, look);
  // takeTimestamp stands first on purpose: behind newCatalog the short circuit would skip it
  // whenever a catalog was taken.
  bool changed = takeTimestamp(*ledger_, config_, look) || newCatalog;
  if (!look.failure) changed |= ledger_->Settle(closed || !config_.Applying);
  // A new catalog that can't be stored fails the check and sets TrustError. If only other changes
  // were lost, the look merely counts as unconfirmed, and conclude decides by the deadline.
  if (const auto stored = changed ? ledger_->Save() : Result<void>(); !stored && newCatalog) {
    ledger_->TrustError = errorf("cannot persist integration security metadata: {}", stored.error());
    look.failure = stored.error();
  } else if (!stored) {
    look.unconfirmed = errorf("cannot persist it: {}", stored.error());
  }
  if (const auto failure = conclude(*ledger_, look)) return fail(*failure);
  return true;
}

// Asks the server only if updates are enabled and the ledger has expired. It looks again after
// waiting for its turn, because whoever was ahead may have refreshed already.
Result<void> Manager::Confirm(const Context& context) {
  const auto confirmed = [&] {
    const std::shared_lock lock(mutex_);
    return !ledger_->View.Enabled || !ledger_->Expired();
  };
  catchUp();
  if (confirmed()) return {};
  const Turn::Hold turn = TRY(network_.take(context));
  return confirmed() ? Result<void>() : refresh(context);
}

// The 120 seconds include the wait for the turn. The refresh gets at most 60 of them, so that
// missing packages can still be fetched when it hangs; its error is then the one reported.
Result<void> Manager::Check(const Context& context) {
  const Context limited = context.withTimeout(120s);
  const Turn::Hold turn = TRY(network_.take(limited));
  // A server that hangs leaves time for the rest.
  if (const auto refreshed = refresh(limited.withTimeout(60s)); !refreshed) {
    (void)fetchMissing(limited);
    return refreshed;
  }
  // Collected, so that a failed download doesn't keep the updates from being tried and neither
  // error hides the other.
  std::vector<Error> failures;
  const auto fetched = fetchMissing(limited);
  bool automatic;
  {
    const std::shared_lock lock(mutex_);
    automatic = ledger_->Saved.AutoUpdate;
  }
  // With automatic updates off, only what was already pending goes ahead.
  if (const auto updated = update(limited, automatic ? Mode::all : Mode::pendingOnly); !updated)
    failures.push_back(updated.error());
  if (!fetched) failures.push_back(fetched.error());
  return joined(std::move(failures));
}

}  // namespace quillon::integrations
