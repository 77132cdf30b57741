#pragma once
// The level of a job: what its posting clearly says of it, and whether the candidate has chosen it.
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::judge {

// The levels that a title names, from "intern" to "executive", with the names of the preferences. "Senior/Staff
// Engineer" names two.
std::vector<std::string_view> TitleLevels(std::string_view title);
// The levels that the whole posting names, if the candidate has chosen levels and none of these is among them.
std::vector<std::string_view> OtherLevels(const jobs::Job& job, const profile::Preferences& wanted);

}  // namespace quillon::judge
