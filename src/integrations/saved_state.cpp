/*
 * Turns the saved JSON text into a SavedState and merges what two such states know. ReadSavedState
 * parses the text, moves a catalog from its older field into place and only then checks the trust
 * fields. It fails instead of starting afresh, because a fresh state would forget which sequences
 * and digests were already seen. KeepNewerTrust judges the catalog and the timestamp separately,
 * so each can come from a different state.
 */
#include "base/text.h"
#include "integrations/saved_state_internal.h"

namespace quillon::integrations {
namespace {

struct Active {  // tells an empty object from none
  json::Raw Object;
  static void fields(auto& self, auto&& field) { field("active", self.Object); }
};

}  // namespace

void Bytes::readJson(json::Reader& reader, Bytes& bytes) {
  if (reader.readNull()) return;
  std::string text;
  reader.readString(text);
  if (auto decoded = text::fromBase64(text))
    bytes.value = *std::move(decoded);
  else
    reader.refuse(Error("this is no base64"));
}
void Bytes::writeJson(json::Writer& writer, const Bytes& bytes) { writer.string(text::base64(bytes.value)); }

void SavedState::SetTimestampTrust(const adapters::TimestampState& trust) {
  TimestampSequence = trust.Sequence;
  TimestampHash = trust.Hash;
  TimestampIssuedAt = trust.IssuedAt;
  TimestampKeyID = trust.KeyID;
  TimestampKey = trust.Key;
}

void SavedState::KeepNewerTrust(const SavedState& other) {
  // Bytes, signature, sequence and hash describe one catalog and have to move together; on an
  // equal sequence this state keeps its own.
  if (other.Sequence > Sequence) {
    CatalogBytes = other.CatalogBytes;
    Signature = other.Signature;
    Sequence = other.Sequence;
    CatalogHash = other.CatalogHash;
    IssuedAt = other.IssuedAt;
    FreshUntil = other.FreshUntil;
  }
  if (other.TimestampIssuedAt > TimestampIssuedAt) {
    TimestampBytes = other.TimestampBytes;
    TimestampSignature = other.TimestampSignature;
    SetTimestampTrust(other.TimestampTrust());
  }
  // A map's insert leaves existing entries alone, so a known id@version never gets another digest
  // here.
  Seen.insert(other.Seen.begin(), other.Seen.end());
}

Result<SavedState> ReadSavedState(std::string_view text) {
  const auto active = json::read<Active>(text);
  auto state = json::read<SavedState>(text);
  if (!state || state->Schema != 1 || !active || !active->Object.text.starts_with('{'))
    return fail("invalid integration cache state; refusing to reset trust history");
  if (state->CatalogBytes.value.empty() && state->OlderCatalog.text != "null")
    state->CatalogBytes.value = std::move(state->OlderCatalog.text);
  state->OlderCatalog = {};
  // A sequence of 7 without catalog bytes means that the catalog was lost; a state with none of
  // these three passes.
  if (state->CatalogBytes.value.empty() &&
      (state->Sequence != 0 || !state->CatalogHash.empty() || !state->Signature.value.empty()))
    return fail("integration cache lost its authenticated catalog; refusing to reset trust history");
  if (!state->TimestampTrust().Validate() || (!state->TimestampBytes.value.empty() && state->TimestampSequence == 0))
    return fail("invalid integration freshness trust state; refusing to reset trust history");
  return state;
}

}  // namespace quillon::integrations
