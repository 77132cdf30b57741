#pragma once
// Suggests target roles for a career.
#include <functional>
#include <string>
#include <vector>

#include "base/context.h"
#include "profile/profile.h"
#include "tasks/boards.h"

namespace quillon::pipeline {

// At most four target roles for a profile. `classify` asks the service about job titles; without it there are none.
std::vector<std::string> SuggestRoles(
    const Context& context,
    const std::function<Result<tasks::ClassifyTitlesResponse>(const Context&, const std::vector<std::string>&)>&
        classify,
    const profile::Profile& profile);

}  // namespace quillon::pipeline
