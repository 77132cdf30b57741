/*
 * Reads timestamp documents, compares them with the catalog they name, and checks the stored
 * timestamp state. Parsing settles all that the document can show by itself; Binds then needs the
 * catalog's bytes, and signatures, keys and the clock are the verifier's part. Each failure starts
 * with the error of its kind, which callers can test for.
 */
#include "adapters/field_checks_internal.h"
#include "adapters/strict_json.h"
#include "adapters/trust.h"
#include "base/digest.h"

namespace quillon::adapters {

Result<Timestamp> ParseTimestamp(std::string_view document) {
  auto read = DecodeStrictJSON<Timestamp>(document, MaxTimestampSize);
  if (!read) return fail("{}: {}", ErrInvalidTimestamp, read.error());
  if (read->Schema != 1)
    return fail("{}: schema {} is not supported (expected {})", ErrInvalidTimestamp, read->Schema, 1);
  // Starting at 1 leaves zero free to mean "none yet" in the stored state.
  if (read->Sequence < 1 || read->Sequence > MaxSequence)
    return fail("{}: sequence must be 1 to {}", ErrInvalidTimestamp, MaxSequence);
  if (read->IssuedAt.isZero() || read->ExpiresAt.isZero())
    return fail("{}: issuedAt and expiresAt are required", ErrInvalidTimestamp);
  // Equal times are refused too, as such a timestamp would be expired from the moment it was
  // issued.
  if (read->ExpiresAt <= read->IssuedAt) return fail("{}: expiresAt must be after issuedAt", ErrInvalidTimestamp);
  if (read->CatalogSequence < 1 || read->CatalogSequence > MaxSequence)
    return fail("{}: catalogSequence must be 1 to {}", ErrInvalidTimestamp, MaxSequence);
  if (read->CatalogSize < 1 || read->CatalogSize > int64_t(MaxCatalogSize))
    return fail("{}: catalogSize must be 1 to {}", ErrInvalidTimestamp, MaxCatalogSize);
  if (const auto checked = CheckSHA256(read->CatalogSHA256); !checked)
    return fail("{}: catalogSha256: {}", ErrInvalidTimestamp, checked.error());
  return read;
}

Result<void> Timestamp::Binds(std::string_view catalog) const {
  // The size is compared first because it costs nothing; the digest has to read the whole catalog.
  if (uint64_t(CatalogSize) != catalog.size())
    return fail("{}: it names a catalog of {} bytes, not {}", ErrTimestampMismatch, CatalogSize, catalog.size());
  if (const std::string digest = sha256Hex(catalog); digest != CatalogSHA256)
    return fail("{}: it names catalog sha256 {}, not {}", ErrTimestampMismatch, CatalogSHA256, digest);
  // The bytes are the named ones by now, but the sequence stands in the timestamp separately and
  // could still disagree with the catalog's own.
  const auto parsed = ParseCatalog(catalog);
  if (!parsed) return fail("{}: {}", ErrTimestampMismatch, parsed.error());
  if (parsed->Sequence != CatalogSequence)
    return fail("{}: it names catalog sequence {}, not {}", ErrTimestampMismatch, CatalogSequence, parsed->Sequence);
  return {};
}

Result<void> TimestampState::Validate() const {
  if (Sequence == 0) {
    // IssuedAt isn't looked at: a chain begun anew keeps the time of the old one while all else is
    // empty.
    if (Hash.empty() && KeyID.empty() && Key.empty()) return {};
    return fail("{}: zero timestamp sequence has content", ErrInvalidTrustState);
  }
  if (Sequence > MaxSequence)
    return fail("{}: timestamp sequence {} exceeds {}", ErrInvalidTrustState, Sequence, MaxSequence);
  if (const auto checked = CheckSHA256(Hash); !checked) return fail("{}: {}", ErrInvalidTrustState, checked.error());
  // A state without a fingerprint is valid; the signer is then looked up by its id alone.
  if (Key.empty()) return {};
  if (const auto checked = CheckSHA256(Key); !checked)
    return fail("{}: key fingerprint: {}", ErrInvalidTrustState, checked.error());
  return {};
}

}  // namespace quillon::adapters
