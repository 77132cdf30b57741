#pragma once
// How a session log is written, for who reads it later.
#include <string_view>

namespace quillon::crash {

inline constexpr std::string_view sessionHeader = "-- quillon session log --";
inline constexpr std::string_view sessionLine =
    "| ";  // begins each line of the log; the fatal text has no such beginning

}  // namespace quillon::crash
