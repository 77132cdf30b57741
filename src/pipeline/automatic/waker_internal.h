#pragma once
// Wakes automatic mode: whoever changes something that it may wait for calls kick(), and it looks what it can do now.
#include <mutex>
#include <optional>

#include "base/context.h"

namespace quillon::pipeline {

class Waker {
 public:
  explicit Waker(const Clock& clock) : clock_(clock) {}

  // After `rest`, counted from the last kick: while he types, half of what he wants to say is saved already.
  void kick(Duration rest = {});
  // Waits for a kick, and no longer than until then. One that came before counts. False when the context ended.
  bool wait(const Context& context, const Time& until);
  bool waiting() const;  // for a kick that hasn't come
  // When who waits until then goes on.
  Time due(const Time& until) const;

 private:
  const Clock& clock_;
  mutable std::mutex mutex_;
  std::optional<Time> due_;       // of the last kick
  std::optional<Context> sleep_;  // cancelled by a kick
};

}  // namespace quillon::pipeline
