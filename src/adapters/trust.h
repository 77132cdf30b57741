#pragma once
// Whether a catalog may be believed. Two kinds of keys answer that: release keys sign catalogs, timestamp keys sign
// small documents that say, again every few days, which catalog is the newest. No key may do both.
//
// Both chains only move forward. The caller stores the state that a successful verification answers, and hands it in
// the next time: an older document, a reused number, or a clock that was set back then change nothing.
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "adapters/catalog.h"

namespace quillon::adapters {

inline const Error ErrInvalidTimestamp{"adapters: invalid catalog timestamp"};
inline const Error ErrTimestampMismatch{"adapters: catalog timestamp is for another catalog"};
inline const Error ErrInvalidTrustState{"adapters: invalid persisted trust state"};
inline const Error ErrCatalogSequenceStale{"adapters: catalog sequence is stale"};
inline const Error ErrCatalogSequenceReused{"adapters: catalog sequence was reused for different bytes"};
inline const Error ErrSequenceJump{"adapters: catalog sequence advances too far in one update"};
inline const Error ErrUntrustedSigningKey{"adapters: catalog signing key is not trusted"};
inline const Error ErrSigningKeyNotValid{"adapters: catalog signing key is not valid for this catalog"};
inline const Error ErrBadSignature{"adapters: catalog signature does not verify"};
inline const Error ErrTimestampExpired{"adapters: catalog timestamp has expired"};
inline const Error ErrTimestampLifetime{"adapters: catalog timestamp lifetime is too long"};
inline const Error ErrTimestampStale{"adapters: catalog timestamp is older than the trusted one"};
inline const Error ErrTimestampReused{"adapters: catalog timestamp sequence was reused for different bytes"};
inline const Error ErrKeyRoleConflict{"adapters: a key is trusted for more than one role"};

inline constexpr size_t MaxTimestampSize = 4096;  // bytes

// Names exactly one catalog as the newest, for a few days.
struct Timestamp {
  int64_t Schema = 0;
  uint64_t Sequence = 0;  // of timestamps
  Time IssuedAt, ExpiresAt;
  uint64_t CatalogSequence = 0;
  std::string CatalogSHA256;
  int64_t CatalogSize = 0;
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("sequence", self.Sequence);
    field("issuedAt", self.IssuedAt);
    field("expiresAt", self.ExpiresAt);
    field("catalogSequence", self.CatalogSequence);
    field("catalogSha256", self.CatalogSHA256);
    field("catalogSize", self.CatalogSize);
  }
  bool Expired(const Time& now) const { return ExpiresAt <= now; }
  Result<void> Binds(std::string_view catalog) const;  // whether it names these very bytes
};
Result<Timestamp> ParseTimestamp(std::string_view document);

// ---- keys ---------------------------------------------------------------------------------------------------------

struct TrustedKey {
  std::string PublicKey;     // Ed25519, 32 bytes
  Time NotAfter;             // signs nothing issued later; zero: no limit
  bool Retired = false;      // signs nothing new
  uint64_t MinSequence = 0;  // signs nothing with a lower sequence
};
using Keyring = std::map<std::string, TrustedKey, std::less<>>;  // by the keys' ids

// Fails when a key is in both.
Result<void> CheckKeyrings(const Keyring& release, const Keyring& timestamp);
std::string KeyFingerprint(std::string_view publicKey);
Result<std::string> ParseSignature(std::string_view file);  // the 64 bytes of a signature from their base64 text

// ---- what is trusted ----------------------------------------------------------------------------------------------

// The newest catalog that was believed. All empty: none yet.
struct TrustState {
  uint64_t Sequence = 0;
  std::string Hash;  // SHA-256 of its bytes
  Time VerifiedAt;
  Time IssuedAt;  // it is never earlier than this
  bool operator==(const TrustState&) const = default;
};

struct TimestampState {
  uint64_t Sequence = 0;
  std::string Hash;
  Time IssuedAt;           // survives a change of keys
  std::string KeyID, Key;  // who signed it: the id and the fingerprint
  bool operator==(const TimestampState&) const = default;
  Result<void> Validate() const;
};

// ---- verifying ----------------------------------------------------------------------------------------------------

struct CatalogRequest {
  std::string_view Catalog, Signature;
  TrustState Trusted;
  bool AllowExpired = false;  // only the catalog that is trusted already may be
};
struct CatalogResult {
  adapters::Catalog Catalog;
  TrustState State;  // to be stored
  std::string KeyID;
  bool Expired = false;
  bool Unchanged = false;  // it was trusted already
};

struct TimestampRequest {
  std::string_view Timestamp, Signature;
  TimestampState Trusted;
  bool AllowExpired = false;
  std::optional<std::string_view> Catalog;  // that it must name
  Time NotBefore;                           // it is never earlier than this
};
struct TimestampResult {
  adapters::Timestamp Timestamp;
  TimestampState State;
  std::string KeyID;
  bool Expired = false;
  bool Unchanged = false;
};

// A limit of zero is the usual one.
struct Verifier {
  Keyring ReleaseKeys, TimestampKeys;
  Time Now;
  Duration MaxClockSkew{};          // 10 minutes
  Duration MaxLifetime{};           // of a catalog: 7 days
  Duration MaxTimestampLifetime{};  // 14 days
  uint64_t MaxSequenceJump = 0;     // 2^40

  Result<CatalogResult> VerifyCatalog(const CatalogRequest& request) const;
  Result<TimestampResult> VerifyTimestamp(const TimestampRequest& request) const;
};

}  // namespace quillon::adapters
