#pragma once
// Pages that take his jobs, schools or referees one by one, and ask after each whether there is one more.
#include <string>

#include "answers/known_internal.h"

namespace quillon::answers {

// "You have added 1 job. Do you want to add another job?" A yes as long as he has more of them. Empty for any other
// question, and where the page doesn't tell how many it has.
std::string hasAnother(const Asked& asked);

}  // namespace quillon::answers
