#pragma once
// The candidate's target roles, taken from his profile.
#include <string>
#include <vector>

#include "judge/classifier.h"
#include "profile/profile.h"

namespace quillon::judge {

// The job titles in the candidate's headline and two latest positions, if the classifier knows them as titles.
std::vector<std::string> ProfileRoles(const Classifier* classifier, const profile::Profile& profile);

// At most `most` target roles to suggest, from the headline and the four latest positions. Without a classifier none.
std::vector<std::string> SuggestRoles(size_t most, const Classifier* classifier, const profile::Profile& profile);

}  // namespace quillon::judge
