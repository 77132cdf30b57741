#pragma once
// The candidate's data within a session that has more to do.
#include "profile/achievement.h"
#include "profile/seen.h"
#include "store/connection_internal.h"

namespace quillon::store {

Result<void> saveLayer(Session& session, std::string_view source, const profile::Profile& profile, const Time& now);
Result<profile::Layers> loadLayers(Session& session);

// An entry of the bank as it is stored.
Result<profile::Achievement> readEntry(std::string_view id, std::string_view json);
// The whole bank, newest change first.
Result<std::vector<profile::Achievement>> loadAchievements(Session& session);
// A known entry keeps the time it was created.
Result<void> saveAchievement(Session& session, const profile::Achievement& entry, const Time& createdAt,
                             const Time& updatedAt);

}  // namespace quillon::store
