#pragma once
// What a posting states plainly about its level and its pay, held against what the candidate wants. What isn't plain is
// left open.
#include <string_view>
#include <vector>

#include "jobs/jobs.h"
#include "profile/profile.h"

namespace quillon::judge {

// The levels that a title names, from "intern" to "executive" as the preferences name them: "Senior/Staff Engineer" is
// open to two.
std::vector<std::string_view> TitleLevels(std::string_view title);
// The same of the whole posting, when the candidate chose levels and none of these.
std::vector<std::string_view> OtherLevels(const jobs::Job& job, const profile::Preferences& wanted);

// For what time somebody means the least that he wants to earn, who names none: where one is paid by the month, so
// little that nobody asks for it in a year is a month's pay. Unsure when it can be either.
enum class PayTime { Year, Month, Unsure };
PayTime TimeOfWish(int64_t amount, std::string_view currency);
// Whether people think of their pay by the month where this currency is used.
bool PaidMonthly(std::string_view currency);

// All that the posting says it pays is below the candidate's minimum.
bool PaysTooLittle(const jobs::Job& job, const profile::Preferences& wanted);
// It speaks of its pay and names no amount: "competitive salary".
bool NamesNoPay(const jobs::Job& job);
// What it says of its pay may be less than he demands in his own words: it names none, or a range that begins below.
bool LeavesPayOpen(const jobs::Job& job, const profile::Preferences& wanted);

}  // namespace quillon::judge
