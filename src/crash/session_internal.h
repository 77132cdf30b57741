#pragma once
// The session log: one file for each running process, deleted at its orderly end. What the next start finds belongs to
// a process that died.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::crash {

struct FatalEnd {
  std::string message, stack;
  std::vector<std::string> logs;
};
// What the process died of, or none when it didn't say.
std::optional<FatalEnd> fatalEndOf(std::string_view sessionLog);

}  // namespace quillon::crash
