#pragma once
// Who leads others.
#include <string_view>

#include "profile/profile.h"

namespace quillon::answers {

// Whether he led people in a position, by its title or what he lists for it.
bool ledOthers(const profile::Experience& role);
// Whether he has ever led some: in such a position, or for a while in another one, of which he tells.
bool hasLedOthers(const profile::Profile& profile);
// Whether normalised words name nothing but that: "managing engineers", "people management".
bool meansLeading(std::string_view about);

}  // namespace quillon::answers
