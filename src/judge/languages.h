#pragma once
#include <string>

#include "profile/profile.h"

namespace quillon::judge {

// The languages that the candidate speaks, sorted, those of his country included; absent when his profile lists none.
List<std::string> SpokenLanguages(const profile::Profile& profile);

// Whether many people of a country (by its code) speak it at home: "Portuguese" in Angola.
bool IsSpokenIn(std::string_view language, std::string_view country);

}  // namespace quillon::judge
