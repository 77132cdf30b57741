#pragma once
// What finding the changes of an import and applying them have in common.
#include <string>
#include <string_view>

#include "profile/profile.h"

namespace quillon::profile {

// The address as far as it tells links apart: without web scheme, leading "www." and one slash at the end.
std::string linkKey(std::string_view url);
// The same for every way to write a language's name.
std::string languageKey(std::string_view name);
// The role as a change shows it, and as it is added.
Experience cleanRole(const Experience& role);

}  // namespace quillon::profile
