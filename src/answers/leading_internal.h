#pragma once
// Who leads others.
#include <string>
#include <string_view>

#include "profile/profile.h"

namespace quillon::answers {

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
