#pragma once
// The program's log. Lines go to one sink; until somebody sets another, to standard error.
// Never log a secret, a request's parameters or what the user typed.
#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

#include "base/error.h"

namespace quillon::log {

enum class Level { print, trace, debug, info, warning, error, fatal };
std::string_view tag(Level level);  // PRI TRA DEB INF WAR ERR FAT

using Sink = std::function<void(Level, std::string_view line)>;
void setSink(Sink sink);                                   // an empty one restores standard error
void toStandardError(Level level, std::string_view line);  // the sink while nobody has set another
void write(Level level, std::string_view line);            // never ends the process, not even for fatal

template <class... Args>
void info(fmt::format_string<const Args&...> format, const Args&... args) {
  write(Level::info, fmt::format(format, args...));
}
template <class... Args>
void debug(fmt::format_string<const Args&...> format, const Args&... args) {
  write(Level::debug, fmt::format(format, args...));
}
template <class... Args>
void warning(fmt::format_string<const Args&...> format, const Args&... args) {
  write(Level::warning, fmt::format(format, args...));
}
template <class... Args>
void error(fmt::format_string<const Args&...> format, const Args&... args) {
  write(Level::error, fmt::format(format, args...));
}

}  // namespace quillon::log
