#pragma once
// The connections that the browser keeps for later. When such a one breaks before the answer has come, it sends the
// same request once more on each of the others, also one that brings an application. Without them it sends it once.
#include "base/task.h"
#include "browser/session.h"

namespace quillon::browser {

class KeptLines {
 public:
  explicit KeptLines(Session root) : root_(std::move(root)) {}
  ~KeptLines();
  KeptLines(const KeptLines&) = delete;
  KeptLines& operator=(const KeptLines&) = delete;

  // Closes those that nobody uses just now. Any thread may call it.
  Result<void> Close(const Context& context) { return tell(context, "closeIdleSockets"); }
  // Closes all, so that no request that waits for one is sent.
  Result<void> EndAll(const Context& context) { return tell(context, "flushSocketPools"); }

 private:
  Result<void> tell(const Context& context, std::string_view what);
  Result<void> open(const Context& context);

  const Session root_;
  Turn turn_;
  std::string target_;  // the browser's own page that can do it
  Session page_;
};

}  // namespace quillon::browser
