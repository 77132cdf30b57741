#pragma once
#include <string>

#include "profile/profile.h"

namespace quillon::judge {

// The languages that the candidate speaks, sorted, including those of his country. Absent when his profile lists none.
List<std::string> SpokenLanguages(const profile::Profile& profile);

// Whether many people in a country speak this language at home: "Portuguese" in Angola. `country` is a code.
bool IsSpokenIn(std::string_view language, std::string_view country);

}  // namespace quillon::judge
