#pragma once
// How far towns are from each other.
#include <optional>
#include <string_view>

namespace quillon::answers {

// Kilometres between the large cities that two texts name. Nothing when one of them names none, or several.
std::optional<double> distanceBetween(std::string_view from, std::string_view to);

}  // namespace quillon::answers
