#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace quillon {

// What an environment variable says, or nothing when it isn't set. A set one may be empty.
std::optional<std::string> environmentValue(std::string_view name);

}  // namespace quillon
