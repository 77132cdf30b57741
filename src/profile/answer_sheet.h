#pragma once
// The answer sheet: the questions that most application forms ask, answered from the profile.
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

// 27 common questions in a fixed order, then the candidate's other stored answers in theirs, each key once. Rows that
// the profile answers by itself are marked Derived and ignore stored answers; a stored answer takes the place of any
// other row, and keeps the row's question when it has none of its own. The years of experience are those at `now`.
std::vector<Answer> DefaultAnswers(const Profile& profile, const Time& now = Time::now());

}  // namespace quillon::profile
