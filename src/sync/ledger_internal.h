#pragma once
// What the database remembers of the syncs so far.
//
// To put two versions together one must know what both come from: an entry that only one of them has was added there or
// removed here. The last version that both sides had isn't always that one. A copy that was deleted and made anew by a
// computer that knew less, or an older one that the service gives back, left the road before it. So earlier versions
// are remembered, too, with every upload whose answer didn't come.
#include <map>
#include <optional>
#include <string>

#include "api/address.h"
#include "store/store.h"
#include "sync/combine.h"
#include "sync/identity.h"

namespace quillon::sync {

struct LastSync {
  std::string Base, UserID;  // with whom; "token" for a fixed key
  int64_t Version = 0;       // of the account's copy then
  std::string Hash;          // of that copy
  Time At;
  bool Replace = false;  // the next upload may write over a copy that was deleted
  static void fields(auto& self, auto&& field) {
    field("base", self.Base);
    field("userId", self.UserID);
    field("version", self.Version);
    field("hash", self.Hash);
    field("at", self.At);
    field("replace", self.Replace, json::omitEmpty);
  }
  bool With(const Identity& who) const { return api::SameService(Base, who.Base) && UserID == who.UserID; }
};

class Ledger {
 public:
  using Entry = std::map<std::string, std::string>;  // values of the app state, written together with the data

  // The defaults are values of the app state that nobody chose.
  Ledger(store::Store& store, const Entry& defaults) : store_(store), defaults_(defaults) {}

  LastSync Last() const;  // what can't be read counts as nothing
  Result<void> SetLast(const LastSync& last) const { return store_.SetJSON(lastKey, last); }

  // The data of this computer belong to the one who was signed in when they were made or last synced. Nothing that is
  // done to the sync, or to the account's copy, changes that.
  bool IsAnothers(const Identity& who) const;
  Result<void> Claim(const Identity& who) const;  // unless there are data of somebody else

  // All that this computer and its account's copies had in common so far.
  std::optional<Snapshot> Common() const;
  // The newest version that the account's copy and the data of this computer both come from. Where nobody knows one, it
  // is what every profile begins with.
  Snapshot Ancestor(const Snapshot& account) const;
  Snapshot Beginning() const;

  // Adds to the data of this computer which uploads they come from, and what was removed from them.
  void Trace(Snapshot& here) const;
  // The same before the account's copy is put together with them, which may know an upload that got no answer.
  void TraceFor(const Snapshot& account, Snapshot& here) const;

  // An upload whose answer is lost may have arrived all the same: the copy is looked at before the next one.
  Result<void> BeginUpload(const Snapshot& snapshot) const;
  bool AwaitsAnswer() const { return !store_.Get(unansweredKey).value_or("").empty(); }

  // What this computer has holds all that the account's copy holds: it is equal, or goes up next.
  Result<void> Seen(const Identity& who, int64_t version, const Snapshot& account) const;
  // The same, for who writes the data with it. `Whole`: nothing of what was here before stays.
  Entry SeenEntry(const Identity& who, int64_t version, const Snapshot& account, bool whole) const;
  // Neither side has anything, or what stands here is this account's from now on.
  Result<void> Begin(const Identity& who) const { return store_.SaveLayers({}, BeginEntry(who)); }
  static Entry BeginEntry(const Identity& who);

  static constexpr std::string_view unansweredKey = "sync.unanswered";

 private:
  static constexpr std::string_view lastKey = "sync.state", ownerKey = "sync.owner", commonKey = "sync.common",
                                    countKey = "sync.versions";
  std::optional<Snapshot> version(const std::string& key) const;
  int64_t versions() const;  // how many were remembered so far
  void remember(Entry& entry, std::initializer_list<const Snapshot*> snapshots) const;
  void noteRemovals(Snapshot& snapshot, const std::optional<Snapshot>& before) const;
  static void forgetVersions(Entry& entry);
  std::optional<Snapshot> remembered(const Snapshot& account) const;
  store::Store& store_;
  const Entry& defaults_;
};

}  // namespace quillon::sync
