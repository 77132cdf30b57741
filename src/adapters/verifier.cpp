/*
 * Decides whether a signed catalog or timestamp may replace the one trusted so far. Both paths run
 * alike: the keyrings are compared, the signature is checked over the raw bytes, and only then is
 * the document parsed, held against the stored state, matched to a key that may sign it, and
 * judged by the clock. Nothing is stored here; the answer carries the next state, and the caller
 * must keep it and hand it in the next time.
 */
#include "adapters/field_checks_internal.h"
#include "adapters/times_internal.h"
#include "adapters/trust.h"
#include "base/digest.h"
#include "base/text.h"

namespace quillon::adapters {
namespace {

constexpr uint64_t usualJump = uint64_t(1) << 40;
// Both the usual lifetime and the longest one a caller may set, so the setting can only shorten
// it.
constexpr Duration maxTimestampLifetime = 24h * 14;

// Keys of another length or with a malformed id are passed over as if they weren't in the keyring.
bool usable(const std::string& id, const TrustedKey& key) { return key.PublicKey.size() == 32 && CheckKeyID(id); }

// The ids of the usable keys that made this signature.
Result<std::vector<std::string>> signers(const Keyring& keys, std::string_view document, std::string_view signature) {
  bool any = false;
  std::vector<std::string> ids;
  for (const auto& [id, key] : keys) {
    if (!usable(id, key)) continue;
    any = true;
    // All matching ids are collected, because one key may stand under several ids with different
    // limits.
    if (signature.size() == 64 && ed25519Verifies(key.PublicKey, document, signature)) ids.push_back(id);
  }
  // Kept apart from a bad signature: here no key could have verified anything.
  if (!any) return fail("{}: the keyring is empty", ErrUntrustedSigningKey);
  if (ids.empty()) return fail(ErrBadSignature);
  return ids;
}

// A key's limits hold for what is new; the document that is trusted already may always be read again.
Result<void> allows(const TrustedKey& key, uint64_t sequence, const Time& issuedAt) {
  if (key.Retired) return fail("{}: key is retired", ErrSigningKeyNotValid);
  // Measured by the document's own issue time and not by the clock, so what a key signed in time
  // stays valid later.
  if (!key.NotAfter.isZero() && issuedAt > key.NotAfter)
    return fail("{}: key may not sign metadata issued after {}", ErrSigningKeyNotValid,
                WholeSeconds(key.NotAfter.utc()));
  if (sequence < key.MinSequence)
    return fail("{}: key may not sign sequences below {}", ErrSigningKeyNotValid, key.MinSequence);
  return {};
}

Result<std::string> chooseSigner(const Keyring& keys, const std::vector<std::string>& ids, uint64_t sequence,
                                 const Time& issuedAt, bool unchanged) {
  // Ids are tried in the keyring's order. The first one allowed wins; if none is, the first
  // refusal is reported.
  std::optional<Error> refusal;
  for (const auto& id : ids) {
    // The ids come from this same keyring, so the lookup finds them.
    const auto allowed = unchanged ? Result<void>() : allows(keys.find(id)->second, sequence, issuedAt);
    if (allowed) return id;
    if (!refusal) refusal = errorf("key id {}: {}", text::quoted(id), allowed.error());
  }
  // A refusal is set by now: signers doesn't return an empty list, and each id that wasn't chosen
  // has left one.
  return fail(*refusal);
}

template <class State>
struct Advanced {
  State state;
  bool unchanged = false;
};

Result<Advanced<TrustState>> advance(const TrustState& trusted, const Catalog& catalog, const std::string& digest,
                                     uint64_t jump) {
  // VerifiedAt stays zero until the caller has judged the clock.
  const Advanced<TrustState> next{{catalog.Sequence, digest, Time(), catalog.IssuedAt.utc()}};
  if (trusted.Sequence == 0) {
    // Zero means that nothing was trusted yet. With any other field set, taking it for a first use
    // would drop the protection against older catalogs.
    if (trusted != TrustState()) return fail("{}: zero sequence has content", ErrInvalidTrustState);
    return next;
  }
  if (trusted.Sequence > MaxSequence)
    return fail("{}: sequence {} exceeds {}", ErrInvalidTrustState, trusted.Sequence, MaxSequence);
  if (const auto checked = CheckSHA256(trusted.Hash); !checked)
    return fail("{}: {}", ErrInvalidTrustState, checked.error());
  if (catalog.Sequence < trusted.Sequence)
    return fail("{}: trusted sequence {} is newer than {}", ErrCatalogSequenceStale, trusted.Sequence,
                catalog.Sequence);
  if (catalog.Sequence == trusted.Sequence) {
    if (digest != trusted.Hash)
      return fail("{}: sequence {} has different bytes", ErrCatalogSequenceReused, catalog.Sequence);
    return Advanced<TrustState>{next.state, true};
  }
  // The sequence is higher than the trusted one here, so the unsigned subtraction can't wrap. The
  // limit keeps one bad signature from using up the numbers: from 5, at most 5 + 2^40 is reached.
  if (catalog.Sequence - trusted.Sequence > jump)
    return fail("{}: sequence {} is more than {} above trusted sequence {}", ErrSequenceJump, catalog.Sequence, jump,
                trusted.Sequence);
  return next;
}

Result<Advanced<TimestampState>> advance(const TimestampState& trusted, const Timestamp& timestamp,
                                         const std::string& digest, uint64_t jump) {
  // The signer's id and fingerprint are filled in once the signer has been chosen.
  const Advanced<TimestampState> next{{timestamp.Sequence, digest, timestamp.IssuedAt.utc(), "", ""}};
  if (trusted.Sequence > 0) {
    if (timestamp.Sequence < trusted.Sequence)
      return fail("{}: trusted timestamp sequence {} is newer than {}", ErrTimestampStale, trusted.Sequence,
                  timestamp.Sequence);
    if (timestamp.Sequence == trusted.Sequence) {
      if (digest != trusted.Hash)
        return fail("{}: sequence {} has different bytes", ErrTimestampReused, timestamp.Sequence);
      return Advanced<TimestampState>{next.state, true};
    }
    if (timestamp.Sequence - trusted.Sequence > jump)
      return fail("{}: timestamp sequence {} is more than {} above trusted sequence {}", ErrSequenceJump,
                  timestamp.Sequence, jump, trusted.Sequence);
  }
  // Stands outside the block above because it also holds for a new chain, whose sequence is zero
  // but whose issue time was kept.
  if (timestamp.IssuedAt < trusted.IssuedAt)
    return fail("{}: issued at {}, before the trusted timestamp ({})", ErrTimestampStale,
                WholeSeconds(timestamp.IssuedAt.utc()), WholeSeconds(trusted.IssuedAt.utc()));
  return next;
}

// Whether the key that signed the trusted timestamp is still in the keyring, under whatever id.
bool signerTrusted(const TimestampState& state, const Keyring& keys) {
  // Without a fingerprint only the id can be compared. An empty state counts as trusted, as there
  // is no chain to break off.
  if (state.Key.empty()) return state.KeyID.empty() || keys.contains(state.KeyID);
  return std::ranges::any_of(keys, [&](const auto& entry) {
    return usable(entry.first, entry.second) && KeyFingerprint(entry.second.PublicKey) == state.Key;
  });
}

}  // namespace

// Compares the keys themselves, so a different id doesn't hide a shared key. Retired keys and keys
// past their limits count too.
Result<void> CheckKeyrings(const Keyring& release, const Keyring& timestamp) {
  for (const auto& [releaseID, releaseKey] : release)
    for (const auto& [timestampID, timestampKey] : timestamp)
      if (releaseKey.PublicKey.size() == 32 && constantTimeEqual(releaseKey.PublicKey, timestampKey.PublicKey))
        return fail("{}: release key {} is also timestamp key {}", ErrKeyRoleConflict, text::quoted(releaseID),
                    text::quoted(timestampID));
  return {};
}

std::string KeyFingerprint(std::string_view publicKey) { return sha256Hex(publicKey); }

Result<std::string> ParseSignature(std::string_view file) {
  // Space around the text, such as a final newline, is allowed; inside it, a line break fails the
  // comparison below.
  const std::string_view base64 = text::trim(file);
  const auto signature = text::fromBase64(base64);
  // Written again it must be the same text: one alphabet, its padding, no spare bits.
  if (!signature || signature->size() != 64 || text::base64(*signature) != base64)
    return fail("signature must be one base64 Ed25519 signature (64 bytes)");
  return *signature;
}

Result<CatalogResult> Verifier::VerifyCatalog(const CatalogRequest& request) const {
  TRY(CheckKeyrings(ReleaseKeys, TimestampKeys));
  const auto ids = TRY(signers(ReleaseKeys, request.Catalog, request.Signature));
  Catalog catalog = TRY(ParseCatalog(request.Catalog));
  // The digest covers the received bytes and not the parsed catalog, so the same content written
  // differently counts as different.
  auto next =
      TRY(advance(request.Trusted, catalog, sha256Hex(request.Catalog), MaxSequenceJump ? MaxSequenceJump : usualJump));
  std::string signer = TRY(chooseSigner(ReleaseKeys, ids, catalog.Sequence, catalog.IssuedAt, next.unchanged));

  if (Now.isZero()) return fail("{}: verifier time is zero", ErrInvalidCatalog);
  // A clock behind the trusted catalog's issue time is lifted to it, so setting it back can't
  // revive an expired catalog.
  const Time now = std::max(Now, request.Trusted.IssuedAt);
  TRY(catalog.Validate(now, {MaxClockSkew, MaxLifetime, request.AllowExpired}));
  const bool expired = catalog.Expired(now);
  // Validation lets an expired catalog through when the request allows it, so here it must also be
  // the one trusted already.
  if (expired && !next.unchanged)
    return fail("{}: expired at {}; only the already-trusted catalog may be re-read after expiry", ErrCatalogExpired,
                WholeSeconds(catalog.ExpiresAt));
  // Reading the same catalog again keeps the time of its first verification.
  next.state.VerifiedAt = next.unchanged ? request.Trusted.VerifiedAt : now.utc();
  return CatalogResult{std::move(catalog), std::move(next.state), std::move(signer), expired, next.unchanged};
}

Result<TimestampResult> Verifier::VerifyTimestamp(const TimestampRequest& request) const {
  TRY(CheckKeyrings(ReleaseKeys, TimestampKeys));
  const auto ids = TRY(signers(TimestampKeys, request.Timestamp, request.Signature));
  Timestamp timestamp = TRY(ParseTimestamp(request.Timestamp));
  // Must come before the state is replaced below, or a damaged state would pass as an old chain.
  TRY(request.Trusted.Validate());
  TimestampState trusted = request.Trusted;
  // Dropping the sequence lets new keys start again at 1. The issue time stays as a floor, so an
  // older timestamp can't return with them.
  if (!signerTrusted(trusted, TimestampKeys)) trusted = {.IssuedAt = trusted.IssuedAt};  // new keys begin a new chain
  auto next =
      TRY(advance(trusted, timestamp, sha256Hex(request.Timestamp), MaxSequenceJump ? MaxSequenceJump : usualJump));
  std::string signer = TRY(chooseSigner(TimestampKeys, ids, timestamp.Sequence, timestamp.IssuedAt, next.unchanged));

  if (Now.isZero()) return fail("{}: verifier time is zero", ErrInvalidTimestamp);
  // The latest of the three counts; the caller can raise the floor with NotBefore.
  const Time now = std::max({Now, trusted.IssuedAt, request.NotBefore});
  const Duration skew =
      TRY(LimitOr(MaxClockSkew, DefaultClockSkew, adapters::MaxClockSkew, ErrInvalidTimestamp, "clock skew"));
  const Duration lifetime = TRY(LimitOr(MaxTimestampLifetime, maxTimestampLifetime, maxTimestampLifetime,
                                        ErrInvalidTimestamp, "maximum timestamp lifetime"));
  // With a skew of ten minutes at 12:00, an issue time of 12:10 passes and a later one doesn't.
  if (timestamp.IssuedAt > now + skew)
    return fail("{}: timestamp issuedAt {} is more than {} in the future", ErrCatalogNotYetValid,
                WholeSeconds(timestamp.IssuedAt), durationText(skew));
  if (const Duration window = timestamp.ExpiresAt - timestamp.IssuedAt; window > lifetime)
    return fail("{}: validity window is {}; the maximum is {}", ErrTimestampLifetime, durationText(window),
                durationText(lifetime));
  const bool expired = timestamp.Expired(now);
  // Both are needed: the caller's permission alone doesn't admit an expired timestamp that is new.
  if (expired && !(next.unchanged && request.AllowExpired))
    return fail("{}: expired at {}", ErrTimestampExpired, WholeSeconds(timestamp.ExpiresAt));
  // Without a catalog in the request, the caller has to call Binds before relying on one.
  if (request.Catalog) TRY(timestamp.Binds(*request.Catalog));

  // Also set when nothing changed, so a key that was given a new id is stored under it. The signer
  // is copied here, as it is still needed for the lookup and the answer.
  next.state.KeyID = signer;
  next.state.Key = KeyFingerprint(TimestampKeys.find(signer)->second.PublicKey);
  return TimestampResult{std::move(timestamp), std::move(next.state), std::move(signer), expired, next.unchanged};
}

}  // namespace quillon::adapters
