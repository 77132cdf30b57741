#pragma once
// The document in which the candidate's profile travels between this computer and the account's copy: the layers of the
// profile, the experience bank, and the few values of the app state that belong to them.
//
// Automatic mode never travels. Who runs it on one computer has agreed to it there: a snapshot says "companion" in its
// place, and a restored one leaves it as it is.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "profile/achievement.h"
#include "profile/seen.h"
#include "store/profile_records.h"

namespace quillon::sync {

// An entry of a list that was taken out or replaced.
struct Removal {
  std::string Entry;   // a digest of where it stood and what it said (EntriesOf)
  std::string Upload;  // the first one without it; empty before that
  // The uploads that had it, where these are known: who comes from none of them has it from elsewhere.
  std::vector<std::string> Born;
  static void fields(auto& self, auto&& field) {
    field("entry", self.Entry);
    field("upload", self.Upload);
    field("born", self.Born, json::omitEmpty);
  }
};

struct Snapshot {
  int64_t Format = 0;
  profile::Layers Sources;
  profile::Profile Merged;  // for whoever reads the copy; Complete() fills it in
  std::vector<profile::Achievement> Achievements;
  std::map<std::string, std::string> State;  // values of SyncedKeys(), none of them empty
  Time UpdatedAt;                            // the newest change of a layer or an achievement
  // The uploads that this came from (lineage_internal.h).
  std::vector<std::string> Uploads;
  std::vector<Removal> Removed;  // lately, the newest last
  static void fields(auto& self, auto&& field) {
    field("format", self.Format);
    field("sources", self.Sources);
    field("merged", self.Merged);
    field("achievements", self.Achievements);
    field("state", self.State);
    field("updatedAt", self.UpdatedAt);
    field("uploads", self.Uploads, json::omitEmpty);
    field("removed", self.Removed, json::omitEmpty);
  }

  static Snapshot Of(const store::SyncData& data);
  Result<void> Complete();

  bool Empty() const { return Sources.empty() && Achievements.empty(); }
  // Equal for equal layers, achievements and state, on every computer; 64 lower-case digits.
  std::string Hash() const;
};

// The keys of the app state that travel.
const std::vector<std::string>& SyncedKeys();

// Reads the account's copy. One that a newer program wrote is refused.
Result<Snapshot> ParseSnapshot(std::string_view text);

// The layers to write when a copy is restored where `stored` stands: a computer in automatic mode stays in it.
profile::Layers KeepLocalMode(const profile::Layers& incoming, const profile::Layers& stored);

}  // namespace quillon::sync
