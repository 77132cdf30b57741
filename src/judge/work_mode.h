#pragma once
// Where a job is done: at home, in an office, or both.
#include <string_view>
#include <vector>

namespace quillon::judge {

inline constexpr std::string_view Remote = "remote";
inline constexpr std::string_view Hybrid = "hybrid";
inline constexpr std::string_view Onsite = "onsite";
inline constexpr std::string_view UnknownMode =
    "unknown";  // not stated, or contradictory; an empty mode means the same

// The work mode that a word or a short label in English, Portuguese or Spanish means: "Home Office" is remote.
std::string_view NormalizeWorkMode(std::string_view text);
// The declared mode if it is a known one. Otherwise the mode that the short texts (location, title) mention, if they
// mention only one.
std::string_view InferWorkMode(std::string_view declared, const std::vector<std::string_view>& texts);

}  // namespace quillon::judge
