#pragma once
// state.json: whom the manager trusts and what was decided.
#include <map>
#include <string>

#include "adapters/trust.h"
#include "base/json.h"

namespace quillon::integrations {

// Written as base64.
struct Bytes {
  std::string value;
  static void readJson(json::Reader& reader, Bytes& bytes);
  static void writeJson(json::Writer& writer, const Bytes& bytes);
  bool isEmptyJson() const { return value.empty(); }
};

// By integration id. An approval is a digest, "|" and the permission policy.
using ByID = std::map<std::string, std::string, std::less<>>;
struct Choices {
  ByID Active;                                      // the digest in use
  ByID Approved;                                    // the permission policy that the user accepts
  ByID Pending;                                     // an approval that waits to be installed
  ByID Staged;                                      // the approval of what is downloaded and checked
  ByID Previous;                                    // the digest in use before
  std::map<std::string, ByID, std::less<>> Grants;  // by digest: the policy that it was installed with
};

struct SavedState {
  int64_t Schema = 1;
  Bytes CatalogBytes, Signature;
  json::Raw OlderCatalog;  // where earlier versions kept the catalog
  uint64_t Sequence = 0;
  std::string CatalogHash;
  Time IssuedAt;
  Bytes TimestampBytes, TimestampSignature;
  uint64_t TimestampSequence = 0;
  std::string TimestampHash;
  Time TimestampIssuedAt;
  std::string TimestampKeyID, TimestampKey;
  Time FreshUntil;      // of a catalog that no timestamp names yet
  Time ClockHighWater;  // the latest reading of the clock that was believed
  integrations::Choices Choices;
  bool AutoUpdate = true, Beta = false;
  std::string LastChecked;
  ByID Seen;     // id@version: its digest, for ever
  ByID Bundled;  // the digest of this build's package at the last start
  static void fields(auto& self, auto&& field) {
    field("schema", self.Schema);
    field("catalogBytes", self.CatalogBytes, json::omitEmpty);
    field("catalog", self.OlderCatalog, json::omitEmpty);
    field("signature", self.Signature, json::omitEmpty);
    field("sequence", self.Sequence);
    field("catalogHash", self.CatalogHash);
    field("issuedAt", self.IssuedAt);
    field("timestampBytes", self.TimestampBytes, json::omitEmpty);
    field("timestampSignature", self.TimestampSignature, json::omitEmpty);
    field("timestampSequence", self.TimestampSequence, json::omitEmpty);
    field("timestampHash", self.TimestampHash, json::omitEmpty);
    field("timestampIssuedAt", self.TimestampIssuedAt);
    field("timestampKeyId", self.TimestampKeyID, json::omitEmpty);
    field("timestampKey", self.TimestampKey, json::omitEmpty);
    field("freshUntil", self.FreshUntil);
    field("clockHighWater", self.ClockHighWater);
    field("active", self.Choices.Active);
    field("autoUpdate", self.AutoUpdate);
    field("betaEnabled", self.Beta);
    field("lastChecked", self.LastChecked);
    field("seen", self.Seen);
    field("approved", self.Choices.Approved);
    field("bundled", self.Bundled);
    field("pending", self.Choices.Pending);
    field("staged", self.Choices.Staged, json::omitEmpty);
    field("previous", self.Choices.Previous, json::omitEmpty);
    field("grants", self.Choices.Grants, json::omitEmpty);
  }

  adapters::TrustState Trust() const { return {Sequence, CatalogHash, {}, IssuedAt}; }
  adapters::TimestampState TimestampTrust() const {
    return {TimestampSequence, TimestampHash, TimestampIssuedAt, TimestampKeyID, TimestampKey};
  }
  void SetTimestampTrust(const adapters::TimestampState& trust);
  // Whatever the other state knew of newer documents, and of versions, holds here too.
  void KeepNewerTrust(const SavedState& other);
};

// Reads the file; a state that can't be trusted is a failure.
Result<SavedState> ReadSavedState(std::string_view text);

}  // namespace quillon::integrations
