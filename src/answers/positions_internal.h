#pragma once
// Which of his positions were in a trade, and how many years some of them make.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "answers/known_internal.h"
#include "answers/trades_internal.h"
#include "profile/profile.h"

namespace quillon::answers {

// By its title, and by what he lists for it: a receptionist may have served customers.
Trades tradesOf(const profile::Experience& role, bool byTitle = false);
// Whether a position is one in this trade. "As a registered nurse" leaves out who was a practical one, or a technician.
bool workedIn(const profile::Experience& role, Trades trade, std::string_view question = "");
// Whether every position of the candidate is one in this trade.
bool alwaysWorkedIn(const profile::Profile& profile, Trades trade, std::string_view question = "");
// "In this field": the years of all positions are an answer only for somebody who always did the same.
bool sameTrade(const profile::Profile& profile, std::string_view title);

// His positions, with titles in English where most of them are in one of its other languages: a short one may tell
// none.
std::vector<profile::Experience> rolesOf(const Asked& asked);

// The years of those that fit, or empty.
std::string yearsIn(const Asked& asked, const std::function<bool(const profile::Experience&)>& fits);

}  // namespace quillon::answers
