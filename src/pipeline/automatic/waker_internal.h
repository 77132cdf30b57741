#pragma once
// Wakes automatic mode: whoever changes something that it may wait for calls kick(), and it looks what it can do now.
#include <map>
#include <mutex>
#include <optional>

#include "base/context.h"

namespace quillon::pipeline {

class Waker {
 public:
  explicit Waker(const Clock& clock) : clock_(clock) {}

  // After `rest`, counted from the last kick with the same: while he types, half of what he wants to say is saved
  // already. No other kick takes its place.
  void kick(Duration rest = {});
  // Waits for a kick, and no longer than until then. One that came before counts. False when the context ended.
  bool wait(const Context& context, const Time& until);
  bool waiting() const;  // for a kick that hasn't come
  // When who waits until then goes on.
  Time due(const Time& until) const;

 private:
  Time earliest(Time until) const;

  const Clock& clock_;
  mutable std::mutex mutex_;
  std::map<Duration, Time> due_;  // by their rests
  std::optional<Context> sleep_;  // cancelled by a kick
};

}  // namespace quillon::pipeline
