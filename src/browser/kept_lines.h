#pragma once
// The network connections that the browser keeps open for later requests. When such a connection breaks before the
// answer has come, the browser sends the request again over the next one, even if it contains an application. Without
// kept connections each request is sent once.
#include "base/task.h"
#include "browser/session.h"

namespace quillon::browser {

class KeptLines {
 public:
  explicit KeptLines(Session root) : root_(std::move(root)) {}
  ~KeptLines();
  KeptLines(const KeptLines&) = delete;
  KeptLines& operator=(const KeptLines&) = delete;

  // Closes the connections that aren't in use. Any thread may call it.
  Result<void> Close(const Context& context) { return tell(context, "closeIdleSockets"); }
  // Closes all connections, so that waiting requests are never sent.
  Result<void> EndAll(const Context& context) { return tell(context, "flushSocketPools"); }

 private:
  Result<void> tell(const Context& context, std::string_view what);
  Result<void> open(const Context& context);

  const Session root_;
  Turn turn_;
  std::string target_;  // the browser's own page for network tests, which has these commands
  Session page_;
};

}  // namespace quillon::browser
