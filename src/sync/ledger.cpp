/*
 * Remembers in the store which versions this computer has sent and seen, and finds the ancestor
 * for the next merge among them. Recent versions stand in a ring of numbered places, beside the
 * common version, the last sync, the owner and the number from which uploads are unanswered.
 * BeginUpload notes a version as sent, and Seen records the account's state and ends the waiting.
 * Changes are gathered in an Entry and saved in one call, so methods that read the store while an
 * Entry is being built still see the old state.
 */
#include <algorithm>

#include "base/text.h"
#include "base/url.h"
#include "sync/ledger_internal.h"
#include "sync/lineage_internal.h"

namespace quillon::sync {
namespace {

// So many versions are remembered, the newest in the place of the oldest.
constexpr int64_t mostVersions = 40;
// The oldest stand in front and are dropped first.
constexpr size_t mostRemovals = 500;
// Numbers keep growing and the places repeat: version 41 overwrites "sync.version.1".
std::string placeOf(int64_t number) { return fmt::format("sync.version.{}", number % mostVersions); }

struct Owner {
  std::string Base, UserID;
  static void fields(auto& self, auto&& field) {
    field("base", self.Base);
    field("userId", self.UserID);
  }
  // The base is compared as a service, not letter by letter.
  bool operator==(const Owner& other) const { return api::SameService(Base, other.Base) && UserID == other.UserID; }
};

std::string ownerText(const Identity& who) { return json::write(Owner{who.Base, who.UserID}); }

}  // namespace

LastSync Ledger::Last() const {
  LastSync last;
  (void)store_.GetJSON(lastKey, last);
  return last;
}

bool Ledger::IsAnothers(const Identity& who) const {
  Owner owner;
  (void)store_.GetJSON(ownerKey, owner);
  // Data without an owner belong to nobody else, so this is false for them.
  return !owner.UserID.empty() && owner != Owner{who.Base, who.UserID};
}

Result<void> Ledger::Claim(const Identity& who) const {
  Owner owner;
  TRY(store_.GetJSON(ownerKey, owner));
  if (owner == Owner{who.Base, who.UserID}) return {};
  // Data of another owner are left alone, and that is a success too. A caller can't conclude from
  // it that the claim took effect.
  if (!owner.UserID.empty() && !TRY(store_.SyncData({})).Empty()) return {};
  // The old versions go in the same save as the new owner, so that they never serve as ancestors
  // for this account.
  Entry entry{{std::string(ownerKey), ownerText(who)}};
  forgetVersions(entry);
  return store_.SaveLayers({}, entry);
}

// ---- versions -----------------------------------------------------------------------------------------------------

std::optional<Snapshot> Ledger::version(const std::string& key) const {
  const auto text = store_.Get(key);
  // Forgotten versions are stored as empty texts. Those and unreadable ones count as not there.
  if (!text || text->empty()) return std::nullopt;
  auto snapshot = ParseSnapshot(*text);
  return snapshot ? std::optional(std::move(*snapshot)) : std::nullopt;
}

std::optional<Snapshot> Ledger::Common() const { return version(std::string(commonKey)); }

// The number the next version will get, not how many are stored.
int64_t Ledger::versions() const { return text::integer(store_.Get(countKey).value_or("")).value_or(0); }

void Ledger::remember(Entry& entry, std::initializer_list<const Snapshot*> snapshots) const {
  int64_t number = versions();
  // With 7 versions, number 6 is the last. If its Uploads equal those of the first snapshot, that
  // one replaces it and the count stays 7; otherwise it becomes number 7. At least one snapshot
  // must be given.
  if (const auto last = number > 0 ? version(placeOf(number - 1)) : std::nullopt;
      last && last->Uploads == (*snapshots.begin())->Uploads)
    --number;  // the same one, now that its answer came
  for (const Snapshot* snapshot : snapshots) entry[placeOf(number++)] = json::write(*snapshot);
  entry[std::string(countKey)] = fmt::format("{}", number);
}

void Ledger::forgetVersions(Entry& entry) {
  // Clears the whole ring, used or not, so nothing can be left behind.
  for (int64_t number = 0; number < mostVersions; ++number) entry[placeOf(number)] = "";
  for (const std::string_view key : {commonKey, countKey, unansweredKey}) entry[std::string(key)] = "";
}

Snapshot Ledger::Beginning() const {
  return Snapshot::Of({.Sources = {{std::string(profile::SourceUser), profile::New()}}, .State = defaults_});
}

Snapshot Ledger::Ancestor(const Snapshot& account) const {
  auto known = remembered(account);
  if (!known) return Beginning();
  // Insert leaves existing keys alone, so stored values win over defaults.
  known->State.insert(defaults_.begin(), defaults_.end());  // in the place of what wasn't stored yet
  return std::move(*known);
}

std::optional<Snapshot> Ledger::remembered(const Snapshot& account) const {
  auto common = Common();
  // Whether the account has taken in everything the common version came from.
  const bool continues = common && Covers(account.Uploads, common->Uploads);
  // An older copy than this computer has seen holds nothing new.
  if (common && !continues && !account.Uploads.empty() && Covers(common->Uploads, account.Uploads)) return account;
  std::optional<Snapshot> best = continues ? std::move(common) : std::nullopt;
  const int64_t count = versions();
  // From newest to oldest, within what the ring still holds: with 45 versions, numbers 44 down to
  // 5.
  for (int64_t number = count; number-- > std::max<int64_t>(0, count - mostVersions);) {
    auto earlier = version(placeOf(number));
    if (!earlier || !Covers(account.Uploads, earlier->Uploads)) continue;
    // Replaces the best one only if the other covers strictly more; on a tie the one found first
    // stays.
    if (!best || (Covers(earlier->Uploads, best->Uploads) && !Covers(best->Uploads, earlier->Uploads)))
      best = std::move(earlier);
  }
  return best;
}

void Ledger::Trace(Snapshot& here) const {
  const auto common = Common();
  // Uploads and Removed are overwritten from the common version, whatever the snapshot held
  // before.
  here.Uploads = common ? common->Uploads : Lineage();
  here.Removed = common ? common->Removed : std::vector<Removal>();
  noteRemovals(here, common);
}

void Ledger::TraceFor(const Snapshot& account, Snapshot& here) const {
  // Must come first, since it resets the Uploads that are joined below. An upload whose answer was
  // never seen may still be part of the account's lineage.
  Trace(here);
  const int64_t count = versions();
  for (int64_t number = std::max<int64_t>(0, count - mostVersions); number < count; ++number)
    if (const auto earlier = version(placeOf(number)); earlier && Covers(account.Uploads, earlier->Uploads))
      here.Uploads = Joined(here.Uploads, earlier->Uploads);
}

// What stood in the version before, or in an upload that others may have seen, and doesn't stand in this one.
void Ledger::noteRemovals(Snapshot& snapshot, const std::optional<Snapshot>& before) const {
  // Works on the snapshot's own list: drops what is back, adds what is gone since `before`, then
  // what is gone since the unanswered uploads.
  std::vector<Removal>& removed = snapshot.Removed;
  const std::set<std::string> entries = EntriesOf(snapshot);
  std::erase_if(removed, [&](const Removal& removal) { return entries.contains(removal.Entry); });  // it is back
  size_t known = removed.size();  // of these nobody can tell who else had them
  const auto compare = [&](const Snapshot& earlier, const std::string& upload) {
    for (const std::string& entry : EntriesOf(earlier)) {
      if (entries.contains(entry)) continue;
      auto removal = std::ranges::find(removed, entry, &Removal::Entry);
      if (removal == removed.end()) removal = removed.insert(removed.end(), {.Entry = entry, .Upload = "", .Born = {}});
      const bool isNew = removal - removed.begin() >= std::ptrdiff_t(known);
      // Born grows only for removals not uploaded yet. One that was known before with an empty
      // Born keeps it empty, as a single upload would look like the full answer.
      if (upload.empty() || !removal->Upload.empty() || (!isNew && removal->Born.empty())) continue;
      if (std::ranges::find(removal->Born, upload) == removal->Born.end()) removal->Born.push_back(upload);
    }
  };
  if (before) compare(*before, "");
  // Moved up so that removals found through `before` count as known too and get no Born from the
  // uploads below.
  known = removed.size();
  const int64_t count = versions();
  // With nothing unanswered this is the count, and the loop doesn't run.
  const int64_t unanswered = text::integer(store_.Get(unansweredKey).value_or("")).value_or(count);
  for (int64_t number = std::max(unanswered, count - mostVersions); number < count; ++number)
    if (const auto sent = version(placeOf(number)); sent && !sent->Uploads.empty())
      compare(*sent, sent->Uploads.back());
  if (removed.size() > mostRemovals) removed.erase(removed.begin(), removed.end() - std::ptrdiff_t(mostRemovals));
}

Result<void> Ledger::BeginUpload(const Snapshot& snapshot) const {
  Snapshot sent = snapshot;
  sent.Merged = {};
  Entry entry;
  // Set only by the first upload that waits. Moving it on with later ones would hide the earlier
  // ones from noteRemovals.
  if (!AwaitsAnswer()) entry[std::string(unansweredKey)] = fmt::format("{}", versions());
  remember(entry, {&sent});
  return store_.SaveLayers({}, entry);
}

// ---- agreement ----------------------------------------------------------------------------------------------------

Ledger::Entry Ledger::SeenEntry(const Identity& who, int64_t version, const Snapshot& account, bool whole) const {
  Entry entry;
  // Has to come before remember, which writes into the same places.
  if (whole) forgetVersions(entry);
  Snapshot copy = account, common;
  copy.Merged = {};
  // The account's copy lacks something of the common version, so it can't simply replace it: both
  // are merged, with the account preferred, and the lineages joined.
  if (auto before = whole ? std::nullopt : Common(); before && !Covers(copy.Uploads, before->Uploads)) {
    common = Combine(Ancestor(copy), *before, copy, Side::account).Snapshot;
    common.Uploads = Joined(before->Uploads, copy.Uploads);
    common.Removed = before->Removed;
    common.Removed.insert(common.Removed.end(), copy.Removed.begin(), copy.Removed.end());
    // Also clears out of the two joined lists the removals whose entries are in the merged result.
    noteRemovals(common, std::nullopt);
    remember(entry, {&copy, &common});
  } else {
    common = copy;
    // Skipped for a whole replacement, because noteRemovals would compare with the former versions
    // that the store still holds.
    if (!whole) noteRemovals(common, std::nullopt);
    remember(entry, {&common});
  }
  // The hash is of the account as received, not of the merged version.
  const LastSync last{
      .Base = who.Base, .UserID = who.UserID, .Version = version, .Hash = account.Hash(), .At = Time::now().utc()};
  entry[std::string(lastKey)] = json::write(last);
  entry[std::string(ownerKey)] = ownerText(who);
  entry[std::string(commonKey)] = json::write(common);
  entry[std::string(unansweredKey)] = "";
  return entry;
}

Result<void> Ledger::Seen(const Identity& who, int64_t version, const Snapshot& account) const {
  // If the data had another owner, the account's copy replaces the remembered versions instead of
  // being merged with them.
  return store_.SaveLayers({}, SeenEntry(who, version, account, IsAnothers(who)));
}

// Starts with no versions and only the identity in the last sync; saving the entry is up to the
// caller.
Ledger::Entry Ledger::BeginEntry(const Identity& who) {
  Entry entry;
  forgetVersions(entry);
  entry[std::string(lastKey)] = json::write(LastSync{.Base = who.Base, .UserID = who.UserID});
  entry[std::string(ownerKey)] = ownerText(who);
  return entry;
}

}  // namespace quillon::sync
