#pragma once
// Wakes automatic mode. Code that changes something for which it may be waiting calls kick(), and automatic mode then
// checks what it can do.
#include <map>
#include <mutex>
#include <optional>

#include "base/context.h"

namespace quillon::pipeline {

class Waker {
 public:
  explicit Waker(const Clock& clock) : clock_(clock) {}

  // Wakes it after `rest`, which starts anew with each further kick of the same `rest`. So while the user is typing, it
  // waits until he has finished. Kicks with another `rest` are independent.
  void kick(Duration rest = {});
  // Waits for a kick, at most until this time. A kick from before the call counts too. False when the context has
  // ended.
  bool wait(const Context& context, const Time& until);
  bool waiting() const;  // whether a thread waits and no kick has come
  // The time at which a thread that waits until `until` will go on.
  Time due(const Time& until) const;

 private:
  Time earliest(Time until) const;

  const Clock& clock_;
  mutable std::mutex mutex_;
  std::map<Duration, Time> due_;  // when each of them wakes it
  std::optional<Context> sleep_;  // the present wait, which a kick cancels
};

}  // namespace quillon::pipeline
