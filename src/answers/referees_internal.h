#pragma once
// The people who speak for him, as he has named them before: each particular by itself, or all in one answer.
#include <string>
#include <vector>

#include "answers/known_internal.h"

namespace quillon::answers {

// "Referee 2: Email" or "Email" below "Second referee"; empty when nothing he told says it.
std::string toldOfReferee(const Asked& asked);
// The names of those whom he has named.
std::vector<std::string> refereesTold(const profile::Profile& profile);

}  // namespace quillon::answers
