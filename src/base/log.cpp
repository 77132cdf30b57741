/*
 * Passes each line to the one sink shared by all threads, or to standard error while none is set.
 */
#include "base/log.h"

#include <cstdio>
#include <memory>
#include <mutex>

namespace quillon::log {
namespace {
std::mutex sinkMutex;
std::shared_ptr<const Sink> current;
}  // namespace

std::string_view tag(Level level) {
  static constexpr std::string_view tags[] = {"PRI", "TRA", "DEB", "INF", "WAR", "ERR", "FAT"};
  // Indexed by the enum's value, so the order must follow Level.
  return tags[int(level)];
}

void setSink(Sink sink) {
  std::lock_guard lock(sinkMutex);
  current = sink ? std::make_shared<const Sink>(std::move(sink)) : nullptr;
}

void toStandardError(Level level, std::string_view line) {
  const std::string whole = fmt::format("{} | {}\n", tag(level), line);
  std::fwrite(whole.data(), 1, whole.size(), stderr);
}

void write(Level level, std::string_view line) {
  std::shared_ptr<const Sink> sink;
  {
    std::lock_guard lock(sinkMutex);
    // Only the pointer is copied under the lock. A sink may thus log or call setSink itself
    // without deadlock, and a replaced one lives until its call returns.
    sink = current;
  }
  if (sink)
    (*sink)(level, line);
  else
    toStandardError(level, line);
}

}  // namespace quillon::log
