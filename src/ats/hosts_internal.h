#pragma once
// Who may ask a host now. Hundreds of companies' boards stand on one, so what a single board does is that board's
// trouble: the host is left alone only when several boards in a row got nothing from it.
#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "base/task.h"
#include "base/time.h"

namespace quillon::ats {

class Hosts {
 public:
  Hosts(const Clock& clock, int64_t atOnce, Duration longestWait)
      : clock_(clock), atOnce_(atOnce), longestWait_(longestWait) {}

  // Waits for a place in the host's line of requests. ErrNoAnswer when the host or this board is left alone.
  Result<Turn::Hold> take(const Context& context, const std::string& host, const std::string& board);

  // What came of a request:
  void answered(const std::string& host, const std::string& board);
  void silent(const std::string& host, const std::string& board);  // it got no answer in time
  // Too many requests. Answers how long to wait before the next one: as long as the host says, and longer the longer it
  // has refused everybody.
  Duration refused(const std::string& host, const std::string& board, Duration named);

  void wake();  // whoever was left alone is asked again; after ten minutes they are in any case

 private:
  struct Host {
    explicit Host(int64_t atOnce) : turn(atOnce) {}
    Turn turn;
    // Guarded by mutex_:
    std::map<std::string, int> silent;  // how often in a row these boards got nothing
    int inRow = 0;                      // different boards that got nothing since the last answer
    Time since;                         // the last time that happened
    std::optional<Time> refuses;        // everybody, since then
  };
  Host& hostOf(const std::string& name);
  Result<void> mayAsk(Host& host, const std::string& name, const std::string& board);
  void miss(Host& host, const std::string& board);

  const Clock& clock_;
  const int64_t atOnce_;
  const Duration longestWait_;
  std::mutex mutex_;
  std::map<std::string, std::unique_ptr<Host>> hosts_;
};

}  // namespace quillon::ats
