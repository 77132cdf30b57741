#pragma once
// The last lines of the program's log, scrubbed, for crash reports. While a session log is open, each line also goes
// there, so that the next start finds them when this process dies.
#include <deque>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

namespace quillon::crash {

class LogRing {
 public:
  explicit LogRing(std::string home = {}) : home_(std::move(home)) {}  // the user's home folder reads "~"

  size_t Write(std::string_view bytes);               // any pieces of text; lines end with "\n". Takes everything
  std::vector<std::string> Lines(size_t most) const;  // the last ones, oldest first

 private:
  friend class Reporter;
  void setTee(int file);  // the session log, or -1
  void add(std::string_view line);
  void copy(const std::string& line);

  const std::string home_;
  mutable std::mutex mutex_;
  std::deque<std::string> lines_;
  std::string partial_;    // a line whose end hasn't come yet
  bool skipping_ = false;  // the rest of a line that was too long
  int tee_ = -1;
  size_t teeSize_ = 0;
};

}  // namespace quillon::crash
