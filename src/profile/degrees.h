#pragma once
// What a text says about education, in English, Portuguese or Spanish: on a form's options as well as in the profile.
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "profile/profile.h"

namespace quillon::profile {

// The levels of education that a text names: 10 high school, 15 a trade, 20 associate, 30 bachelor, 35 postgraduate
// specialization, 40 master, 50 doctorate. None when it says that the education is not finished.
std::set<int> EducationRanks(std::string_view text);
// The same of an education, whose length may tell it, too.
std::set<int> EducationRanks(const Education& entry);
// Those of all that is finished. What ends after the month of `now` isn't yet.
std::set<int> FinishedEducation(const std::vector<Education>& education, const Time& now = Time::now());
std::string_view EducationLabel(int rank);  // "Bachelor's degree"

// The highest finished education as an answer; empty when no degree is recognised.
std::string HighestEducation(const std::vector<Education>& education, const Time& now = Time::now());

}  // namespace quillon::profile
