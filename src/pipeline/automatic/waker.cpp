#include <algorithm>

#include "pipeline/automatic/waker_internal.h"

namespace quillon::pipeline {

void Waker::kick(Duration rest) {
  std::lock_guard lock(mutex_);
  due_[rest] = clock_.now() + rest;
  if (sleep_) sleep_->cancel();
}

bool Waker::wait(const Context& context, const Time& until) {
  std::unique_lock lock(mutex_);
  // It sleeps for short times, because a sleep is interrupted while the computer is suspended, but the time goes on. If
  // the clock was set back, the remaining time can't be computed from it.
  for (Time now = clock_.now(), before = now; !context.ended(); before = std::exchange(now, clock_.now())) {
    const Time due = earliest(until);
    if (now >= due || now < before) {
      std::erase_if(due_, [&](const auto& kick) { return now >= kick.second || now < before; });
      return true;
    }
    const Context sleep = sleep_.emplace(context.child());
    lock.unlock();
    (void)clock_.sleep(sleep, std::min<Duration>(due - now, 1min));
    lock.lock();
    sleep_.reset();
  }
  return false;
}

Time Waker::due(const Time& until) const {
  std::lock_guard lock(mutex_);
  return earliest(until);
}

bool Waker::waiting() const {
  std::lock_guard lock(mutex_);
  return sleep_ && due_.empty();
}

Time Waker::earliest(Time until) const {
  for (const auto& [rest, due] : due_) until = std::min(until, due);
  return until;
}

}  // namespace quillon::pipeline
