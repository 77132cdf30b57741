/*
 * Turns the store's data into the travelling document, reads such a document back, and works out
 * the layers to write on a restore. Of, ParseSnapshot and KeepLocalMode pass the layers through
 * withoutAutoMode; KeepLocalMode alone then puts "auto" back, in the user's layer. Of leaves
 * Merged empty, so Complete has to run before the document is written if the merged profile is to
 * be in it.
 */
#include "sync/snapshot.h"

#include "base/digest.h"
#include "i18n/i18n.h"
#include "profile/merge.h"
#include "store/state_keys.h"
#include "sync/state_keys.h"

namespace quillon::sync {
namespace {

constexpr int64_t format = 1;
constexpr std::string_view automatic = "auto", companion = "companion";

void companionMode(profile::Profile& profile) {
  if (profile.Automation.Mode == automatic) profile.Automation.Mode = companion;
}

profile::Layers withoutAutoMode(profile::Layers layers) {
  for (auto& [source, profile] : layers) companionMode(profile);
  return layers;
}

}  // namespace

const std::vector<std::string>& SyncedKeys() {
  static const std::vector<std::string> keys = [] {
    std::vector<std::string> all;
    for (const store::StateKey& key : store::StateKeys())
      if (key.Of == store::StateOf::account) all.emplace_back(key.Name);
    return all;
  }();
  return keys;
}

Snapshot Snapshot::Of(const store::SyncData& data) {
  Snapshot snapshot{.Format = format,
                    .Sources = withoutAutoMode(data.Sources),
                    .Achievements = data.Achievements,
                    .UpdatedAt = data.UpdatedAt};
  // Going by the synced keys leaves out what belongs to one computer. An empty value is dropped
  // too, so it hashes like an absent one.
  for (const std::string& key : SyncedKeys())
    if (const auto value = data.State.find(key); value != data.State.end() && !value->second.empty())
      snapshot.State.insert(*value);
  return snapshot;
}

Result<void> Snapshot::Complete() {
  // Cleared first, so a failed or empty run leaves no older merge behind.
  Merged = {};
  if (Empty()) return {};
  profile::Seen seen;
  if (const auto text = State.find(std::string(SeenKey)); text != State.end())
    if (const auto read = json::readOver(seen, text->second); !read)
      return fail("app_state {}: {}", SeenKey, read.error());
  Merged = profile::Merge(Sources, seen);
  return {};
}

std::string Snapshot::Hash() const {
  json::Writer writer;
  // Merged, UpdatedAt and the lineage stay out: the same content saved at another time keeps its
  // hash.
  writer.open('{');
  writer.member("sources", Sources);
  writer.member("achievements", Achievements);
  writer.member("state", State);
  writer.close('}');
  return sha256Hex(writer.out);
}

Result<Snapshot> ParseSnapshot(std::string_view text) {
  auto snapshot = json::read<Snapshot>(text);
  if (!snapshot)
    return i18n::Errorf("the synced profile is unreadable: {}", "não foi possível ler o perfil sincronizado: {}",
                        snapshot.error());
  if (snapshot->Format != format)
    return i18n::Errorf(
        "the synced profile was saved by a newer version of Quillon (format {}): update the app",
        "o perfil sincronizado foi salvo por uma versão mais nova do Quillon (formato {}): atualize o app",
        snapshot->Format);
  // The text may still say "auto", in its layers or in the merged profile.
  snapshot->Sources = withoutAutoMode(std::move(snapshot->Sources));
  companionMode(snapshot->Merged);
  return snapshot;
}

profile::Layers KeepLocalMode(const profile::Layers& incoming, const profile::Layers& stored) {
  profile::Layers layers = withoutAutoMode(incoming);
  const auto user = layers.find(std::string(profile::SourceUser));
  // The stored layers decide together, after merging, whether this computer is automatic.
  if (user == layers.end() || profile::Merge(stored, {}).Automation.Mode != automatic) return layers;
  profile::Automation& automation = user->second.Automation;
  // With the mode alone set, an untouched section would lack the other starting values, such as
  // the threshold of 75.
  if (automation == profile::Automation()) automation = profile::New().Automation;
  automation.Mode = automatic;
  return layers;
}

}  // namespace quillon::sync
