#pragma once
// Which of his positions were in a trade, how many years some of them make, and in which he led others.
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

// Whether he led people in a position, by its title or what he lists for it.
bool ledOthers(const profile::Experience& role);
// Whether he has ever led some: in such a position, or for a while in another one, of which he tells.
bool hasLedOthers(const profile::Profile& profile);
// Whether normalised words name nothing but that: "managing people", "team management".
bool meansLeading(std::string_view about);
// What the team does that a question would have him lead: "customer support" of "leading a customer support team".
// `about` are its words that no subject knows. Empty where it names no such team.
std::string workOfTeam(std::string_view question, std::string_view about);

}  // namespace quillon::answers
