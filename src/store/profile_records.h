#pragma once
// The candidate's data as it travels between this computer and the user's account.
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "profile/achievement.h"
#include "profile/seen.h"

namespace quillon::store {

struct SyncData {
  profile::Layers Sources;
  std::vector<profile::Achievement> Achievements;  // newest change first
  std::map<std::string, std::string> State;        // those of the asked keys that have a value
  Time UpdatedAt;              // the newest change of a layer or an achievement; zero when there is neither
  bool AnotherPerson = false;  // written in the place of somebody else's: what was made for him goes too
  bool Empty() const { return Sources.empty() && Achievements.empty(); }
};

}  // namespace quillon::store
