#pragma once
#include <string>

#include "profile/profile.h"

namespace quillon::judge {

// The languages that the candidate speaks, sorted, those of his country included; absent when his profile lists none.
List<std::string> SpokenLanguages(const profile::Profile& profile);

}  // namespace quillon::judge
