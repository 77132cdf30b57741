#pragma once
// Which position of one list is which of another, when companies, titles and dates are written differently.
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

struct RoleMatch {
  int Index = -1;          // the position in the list, or -1
  bool Ambiguous = false;  // several could be it, and none is clearly the one: ask the user
  bool operator==(const RoleMatch&) const = default;
};
// The position of the profile that a LinkedIn position is. -1 and not ambiguous: it is new.
RoleMatch MatchLinkedInRole(const std::vector<Experience>& roles, const Experience& linkedIn);

// For each role of the second list, the index of the same role in the first, or -1. A role is matched once at most.
std::vector<int> MatchRoles(const std::vector<Experience>& first, const std::vector<Experience>& second);

}  // namespace quillon::profile
