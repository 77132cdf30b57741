#pragma once
// Compares what a posting clearly says about its level and its pay with what the candidate wants. Unclear statements
// decide nothing.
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

// Whether a minimum pay without an interval is meant for a year or for a month. Where pay is usually named by the
// month, an amount that is too small for a year means a month. Unsure when both are possible.
enum class PayTime { Year, Month, Unsure };
PayTime TimeOfWish(int64_t amount, std::string_view currency);
// Whether pay in this currency is usually named by the month.
bool PaidMonthly(std::string_view currency);

// Whether all pay that the posting names is below the candidate's minimum.
bool PaysTooLittle(const jobs::Job& job, const profile::Preferences& wanted);
// Whether the posting mentions its pay without an amount: "competitive salary".
bool NamesNoPay(const jobs::Job& job);
// Whether the pay may be less than the candidate demands in his own words: the posting names no amount, or a range that
// begins below it.
bool LeavesPayOpen(const jobs::Job& job, const profile::Preferences& wanted);

}  // namespace quillon::judge
