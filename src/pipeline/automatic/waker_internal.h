#pragma once
// Wakes automatic mode. Whoever changes something that it may have waited for calls kick().
#include <mutex>
#include <optional>

#include "base/context.h"

namespace quillon::pipeline {

class Waker {
 public:
  explicit Waker(const Clock& clock) : clock_(clock) {}

  void kick();
  // Waits for a kick, at most this long; zero: however long it takes. One that came before counts. False when the
  // context ended.
  bool wait(const Context& context, Duration atMost);
  bool waiting() const;  // for a kick that hasn't come

 private:
  const Clock& clock_;
  mutable std::mutex mutex_;
  Signal changed_;
  bool kicked_ = false, waiting_ = false;
  std::optional<Context> sleep_;  // with a limit; cancelled by a kick
};

}  // namespace quillon::pipeline
