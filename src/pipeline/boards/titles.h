#pragma once
// Roles that a career leads to.
#include <functional>
#include <string>
#include <vector>

#include "base/context.h"
#include "profile/profile.h"
#include "tasks/boards.h"

namespace quillon::pipeline {

// Target roles to suggest for a profile, at most four. `classify` asks the service about titles; without it, none.
std::vector<std::string> SuggestRoles(
    const Context& context,
    const std::function<Result<tasks::ClassifyTitlesResponse>(const Context&, const std::vector<std::string>&)>&
        classify,
    const profile::Profile& profile);

}  // namespace quillon::pipeline
