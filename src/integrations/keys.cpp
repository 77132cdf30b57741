/*
 * Turns the trust settings of a build into two keyrings, one for releases and one for timestamps.
 * Each text is decoded from base64, read as a JSON object and checked entry by entry; then the
 * keyrings are compared with each other and with the update keys. The first bad entry fails the
 * whole call, so a caller gets both keyrings or none.
 */
#include "integrations/keys.h"

#include "base/digest.h"
#include "base/text.h"

namespace quillon::integrations {
namespace {

// The long form of an entry. Fields left out keep these defaults, which are also what the short
// form gets.
struct Entry {
  std::string Key;
  Time NotAfter;
  bool Retired = false;
  uint64_t MinSequence = 0;
  static void fields(auto& self, auto&& field) {
    field("key", self.Key);
    field("notAfter", self.NotAfter);
    field("retired", self.Retired);
    field("minSequence", self.MinSequence);
  }
};

Result<adapters::Keyring> readKeyring(std::string_view setting) {
  if (setting.empty()) return {};
  const auto text = text::fromBase64(setting);
  if (!text) return fail("invalid embedded adapter keyring encoding");
  const auto entries = json::read<std::map<std::string, json::Raw>>(*text);
  if (!entries) return fail("invalid adapter trust keyring: {}", entries.error());
  adapters::Keyring keyring;
  for (const auto& [id, raw] : *entries) {
    // A raw value that begins with a quote is the short form, just the key. If it can't be read it
    // becomes an empty key, which the length check below refuses.
    const bool plain = raw.text.starts_with('"');
    const auto entry = plain ? Result<Entry>(Entry{json::read<std::string>(raw.text).value_or("")})
                             : json::read<Entry>(raw.text, json::Mode::strict);
    // A bare null is refused here by its text, whatever the reader makes of it.
    if (!entry || raw.text == "null") return fail("invalid adapter trust keyring entry {}", text::quoted(id));
    const auto key = text::fromBase64(entry->Key);
    if (!key || key->size() != 32) return fail("invalid adapter signing public key");
    keyring.emplace(id, adapters::TrustedKey{*key, entry->NotAfter, entry->Retired, entry->MinSequence});
  }
  return keyring;
}

}  // namespace

Result<Keys> ReadKeys(std::string_view release, std::string_view timestamp,
                      const std::vector<std::string>& updateKeys) {
  Keys keys;
  keys.Release = TRY(readKeyring(release));
  // Not TRY, so that the message can say which of the two keyrings is at fault.
  auto read = readKeyring(timestamp);
  if (!read) return fail("adapter timestamp keyring: {}", read.error());
  keys.Timestamp = *std::move(read);
  TRY(adapters::CheckKeyrings(keys.Release, keys.Timestamp));
  for (const auto* keyring : {&keys.Release, &keys.Timestamp})
    for (const auto& [id, key] : *keyring)
      for (const auto& updateKey : updateKeys)
        if (constantTimeEqual(key.PublicKey, updateKey))
          return fail("adapter key {} is an app-update key; adapter roles need their own keys", text::quoted(id));
  return keys;
}

}  // namespace quillon::integrations
