#pragma once
// What the database remembers of the last sync. All of it is written together.
#include <optional>
#include <string>
#include <vector>

#include "store/store.h"
#include "sync/profile_sync.h"

namespace quillon::sync {

// A service on this computer is the same one at whichever port it listens.
bool sameService(std::string_view a, std::string_view b);

struct LastSync {
  std::string Base, UserID;  // with whom; "token" for a fixed key
  int64_t Version = 0;       // of the account's copy then
  std::string Hash;          // of what both sides had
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
  bool With(const Identity& who) const { return sameService(Base, who.Base) && UserID == who.UserID; }
};

class Ledger {
 public:
  explicit Ledger(store::Store& store) : store_(store) {}

  LastSync Last() const;  // what can't be read counts as nothing
  Result<void> SetLast(const LastSync& last) { return store_.SetJSON(lastKey, last); }

  // The data of this computer belong to the one who was signed in when they were made or last synced. Nothing that is
  // done to the sync, or to the account's copy, changes that.
  bool IsAnothers(const Identity& who) const;
  Result<void> Claim(const Identity& who);  // unless there are data of somebody else

  std::optional<Snapshot> Common() const;  // what both sides had at the last sync

  // An upload whose answer is lost may have arrived all the same. Until both sides agree again, it is remembered whole.
  Result<void> BeginUpload(const Snapshot& snapshot);
  bool AwaitsAnswer() const { return !store_.Get(unansweredKey).value_or("").empty(); }
  // The newest version that the account's copy and the data of this computer both come from.
  std::optional<Snapshot> Ancestor(const Snapshot& account) const;

  // Both sides have the same now.
  Result<void> Agreed(const Identity& who, int64_t version, const Snapshot& both);
  // The same as values of the app state, for who writes the data with them.
  static std::map<std::string, std::string> Entry(const Identity& who, int64_t version, const Snapshot& both);
  // Neither side has anything, or what stands here is this account's from now on.
  Result<void> Begin(const Identity& who);
  static std::map<std::string, std::string> Beginning(const Identity& who);

  static constexpr std::string_view unansweredKey = "sync.unanswered";

 private:
  static constexpr std::string_view lastKey = "sync.state", ownerKey = "sync.owner", commonKey = "sync.common";
  std::vector<Snapshot> unanswered() const;
  store::Store& store_;
};

}  // namespace quillon::sync
