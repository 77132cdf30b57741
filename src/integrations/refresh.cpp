// Asking for the newest catalog. A small signed timestamp tells first whether there is another one at all.
#include "base/digest.h"
#include "base/text.h"
#include "integrations/ledger_internal.h"

namespace quillon::integrations {
namespace {

constexpr size_t signatureLimit = 4096;

std::string lastCheckedNow(const Clock& clock) {
  const Time now = clock.now().utc();
  return (now - Duration(now.nanosecond())).rfc3339();
}

}  // namespace

struct Manager::Signed {
  std::string document, signature;
};

Result<Manager::Signed> Manager::fetchSigned(const Context& context, const std::string& address, size_t limit) const {
  Signed fetched;
  fetched.document = TRY(Fetch(context, http_, address, limit));
  Url beside = TRY(Url::parse(address));
  beside.setPath(beside.Path + ".sig");
  const std::string file = TRY(Fetch(context, http_, beside.text(), signatureLimit));
  fetched.signature = TRY(adapters::ParseSignature(file));
  return fetched;
}

Result<void> Manager::refresh(const Context& context) {
  for (int tries = 0; tries < 3; ++tries)
    if (TRY(tryRefresh(context))) return {};
  return fail("integration catalog changed during the check; check again");
}

Result<bool> Manager::tryRefresh(const Context& context) {
  adapters::TrustState trusted;
  adapters::TimestampState trustedTime;
  std::string trustedBytes;
  {
    const std::unique_lock lock(mutex_);
    IntegrationState& view = ledger_->View;
    if (!view.Enabled) return fail("{}: {}", ErrUpdatesDisabled, view.DisabledReason);
    view.Checking = true;
    view.Error = view.ErrorCode = "";
    trusted = ledger_->Saved.Trust();
    trustedTime = ledger_->Saved.TimestampTrust();
    trustedBytes = ledger_->Saved.CatalogBytes.value;
  }
  const Finally checked([&] {
    const std::unique_lock lock(mutex_);
    ledger_->View.Checking = false;
  });

  // ---- download and verify, without any lock
  const bool timestamps = !config_.TimestampKeys.empty();
  const adapters::Verifier verifier = VerifierOf(config_);
  std::optional<Error> unconfirmed;  // why the timestamp confirms nothing
  std::optional<Error> failure;      // of the catalog
  Signed timestamp, catalog;
  std::optional<adapters::TimestampResult> stamp;
  std::optional<adapters::CatalogResult> fresh;
  std::shared_ptr<const KnownCatalog> known;

  const auto verifyTimestamp = [&](std::optional<std::string_view> named, const Time& notBefore) {
    auto verified = verifier.VerifyTimestamp({.Timestamp = timestamp.document,
                                              .Signature = timestamp.signature,
                                              .Trusted = trustedTime,
                                              .Catalog = named,
                                              .NotBefore = notBefore});
    if (verified)
      stamp = *std::move(verified);
    else
      unconfirmed = verified.error();
  };
  if (timestamps) {
    const std::string address = TRY(TRY(Url::parse(config_.CatalogURL)).resolve("timestamp.json")).text();
    if (auto fetched = fetchSigned(context, address, adapters::MaxTimestampSize)) {
      timestamp = *std::move(fetched);
      verifyTimestamp({}, trusted.IssuedAt);
    } else {
      unconfirmed = errorf("{}: {}", ErrTimestampUnavailable, fetched.error());
    }
  }
  if (!stamp || trustedBytes.empty() || stamp->Timestamp.CatalogSHA256 != trusted.Hash) {
    const auto fetch = [&]() -> Result<void> {
      catalog = TRY(fetchSigned(context, config_.CatalogURL, adapters::MaxCatalogSize));
      fresh = TRY(verifier.VerifyCatalog({catalog.document, catalog.signature, trusted}));
      known = TRY(ReadCatalog(fresh->Catalog, config_));
      return {};
    };
    if (const auto fetched = fetch(); !fetched) failure = fetched.error();
  }
  if (stamp && failure)
    unconfirmed = errorf("{}: its catalog could not be downloaded", ErrOtherCatalog);
  else if (stamp)
    verifyTimestamp(known ? catalog.document : trustedBytes,
                    known ? std::max(trusted.IssuedAt, known->IssuedAt) : trusted.IssuedAt);

  // ---- take over what was verified
  const Saving saving = beginSaving();
  const Gate::Hold closed = config_.Applying ? config_.Applying->tryClose() : Gate::Hold();
  const std::unique_lock lock(mutex_);
  SavedState& saved = ledger_->Saved;
  bool changed = false;
  if (saved.Trust() != trusted || saved.TimestampTrust() != trustedTime) return false;
  if (known && !failure) {
    if (auto seen = CheckIdentities(saved.Seen, *known)) {
      if (timestamps && fresh->State.Hash != saved.CatalogHash)  // as long as the old one would have counted
        saved.FreshUntil = ledger_->Expired() ? Time() : std::min(ledger_->FreshUntil(), known->Expires);
      if (known->Sequence > saved.Sequence) ledger_->ConfirmClock(known->IssuedAt);
      saved.CatalogBytes = {std::move(catalog.document)};
      saved.Signature = {std::move(catalog.signature)};
      saved.Sequence = fresh->State.Sequence;
      saved.CatalogHash = fresh->State.Hash;
      saved.IssuedAt = fresh->State.IssuedAt;
      saved.LastChecked = lastCheckedNow(*config_.Clock);
      saved.Seen = *std::move(seen);
      ledger_->Catalog = known;
      ledger_->Failures.clear();
      ledger_->Prune();
      changed = true;
    } else {
      failure = seen.error();
    }
  }
  const bool newCatalog = changed;
  if (stamp && !unconfirmed && !failure) {
    if (stamp->Timestamp.CatalogSHA256 != saved.CatalogHash ||
        stamp->Timestamp.CatalogSequence != ledger_->Catalog->Sequence) {
      unconfirmed = ErrOtherCatalog;
    } else {
      if (stamp->State.Sequence != trustedTime.Sequence || stamp->State.Hash != trustedTime.Hash)
        ledger_->ConfirmClock(stamp->Timestamp.IssuedAt);
      saved.TimestampBytes = {std::move(timestamp.document)};
      saved.TimestampSignature = {std::move(timestamp.signature)};
      saved.SetTimestampTrust(stamp->State);
      saved.FreshUntil = Time();  // the timestamp tells from now on
      saved.LastChecked = lastCheckedNow(*config_.Clock);
      ledger_->Timestamp = std::move(stamp->Timestamp);
      changed = true;
    }
  }
  if (!failure) changed |= ledger_->Settle(closed || !config_.Applying);
  if (const auto stored = changed ? ledger_->Save() : Result<void>(); !stored && newCatalog) {
    ledger_->TrustError = errorf("cannot persist integration security metadata: {}", stored.error());
    failure = stored.error();
  } else if (!stored) {
    unconfirmed = errorf("cannot persist it: {}", stored.error());
  }

  if (unconfirmed) unconfirmed = errorf("{}: {}", ErrFreshnessTimestamp, *unconfirmed);
  if (!failure) {
    ledger_->TimestampError = unconfirmed;
    if (unconfirmed && ledger_->Expired())
      failure = unconfirmed;
    else if (!ledger_->Catalog->Expires.isZero() && ledger_->ClockBehind())
      failure = ErrClockBehind;
  }
  if (failure) {
    ledger_->View.Error = failure->text();
    ledger_->View.ErrorCode = "check_failed";
  }
  ledger_->Refresh();
  if (failure) return fail(*failure);
  return true;
}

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

Result<void> Manager::Check(const Context& context) {
  const Context limited = context.withTimeout(120s);
  const Turn::Hold turn = TRY(network_.take(limited));
  // A server that hangs leaves time for the rest.
  if (const auto refreshed = refresh(limited.withTimeout(60s)); !refreshed) {
    (void)fetchMissing(limited);
    return refreshed;
  }
  std::vector<Error> failures;
  const auto fetched = fetchMissing(limited);
  bool automatic;
  {
    const std::shared_lock lock(mutex_);
    automatic = ledger_->Saved.AutoUpdate;
  }
  if (const auto updated = update(limited, automatic ? Mode::all : Mode::pendingOnly); !updated)
    failures.push_back(updated.error());
  if (!fetched) failures.push_back(fetched.error());
  return joined(std::move(failures));
}

}  // namespace quillon::integrations
