#pragma once
// Puts together what two computers made of one profile since they last agreed.
//
// What only one of them changed is taken over, entry by entry and field by field: a skill added here and a phone number
// corrected there are no question for anybody. What one changed and the other removed stays. Where both gave the same
// field another value, one side's stands, and the difference is reported.
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "sync/snapshot.h"

namespace quillon::sync {

enum class Side { here, account };

struct Difference {
  std::string Of;     // the entry that it belongs to: "Engineer · Acme"; empty for the candidate himself
  std::string Field;  // as the records name it: "headline", "achievement.result", "settings.runEveryHours"
  std::string Here, Account;
  static void fields(auto& self, auto&& field) {
    field("of", self.Of);
    field("field", self.Field);
    field("here", self.Here);
    field("account", self.Account);
  }
  bool operator==(const Difference&) const = default;
};

struct Combined {
  sync::Snapshot Snapshot;
  std::vector<Difference> Differences;
};
// Without a common version, everything that either side has is kept, but for what the other one is known to have
// removed.
Combined Combine(const std::optional<Snapshot>& common, const Snapshot& here, const Snapshot& account, Side preferred);

// Digests of the entries of all lists.
std::set<std::string> EntriesOf(const Snapshot& snapshot);

// The same for one profile; `here` stands where both changed something.
profile::Profile Combine(const profile::Profile& common, const profile::Profile& here, const profile::Profile& other);

}  // namespace quillon::sync
