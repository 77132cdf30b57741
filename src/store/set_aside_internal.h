#pragma once
#include <string_view>

#include "store/set_aside.h"

namespace quillon::store {

// The kind alone, a constant. Empty when the job is not set aside. The database calls it for every row it groups.
std::string_view asideKind(std::string_view status, std::string_view filteredReason, std::string_view skipReason);

// The text in English, whatever the interface's language.
Aside setAsideEnglish(std::string_view status, std::string_view filteredReason, std::string_view skipReason);

}  // namespace quillon::store
