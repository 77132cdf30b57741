#pragma once
// The user's LinkedIn profile as it was last read, and what his other sources know that it doesn't show.
#include "assist/outside.h"
#include "profile/achievement.h"
#include "store/linkedin_records.h"

namespace quillon::assist {

struct LinkedInBaseline {
  profile::Profile Profile;
  Time ReadAt;
  std::string Hash;  // tells another reading from this one
  static void fields(auto& self, auto&& field) {
    field("profile", self.Profile);
    field("readAt", self.ReadAt);
    field("hash", self.Hash);
  }
};
Result<std::optional<LinkedInBaseline>> ReadBaseline(store::Store& store);

std::string BaselineHash(const profile::Profile& profile);
store::BaselineSummary Summarize(const profile::Profile& profile);

struct Complements {
  std::vector<tasks::RoleComplement> Roles;     // by the position on LinkedIn that they complete
  std::vector<store::AmbiguousRole> Ambiguous;  // could be several positions
};
Complements LinkedInComplements(const profile::Layers& sources, const profile::Seen& seen,
                                const std::vector<profile::Achievement>& achievements,
                                const profile::Profile& baseline);

// The suggestions with each edit pointing to its position on the profile as it is read now; -1 where there is none.
store::LinkedInSuggestions OnBaseline(store::LinkedInSuggestions suggestions, const profile::Profile& baseline);

}  // namespace quillon::assist
