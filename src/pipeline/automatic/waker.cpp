#include "pipeline/automatic/waker_internal.h"

namespace quillon::pipeline {

void Waker::kick() {
  std::lock_guard lock(mutex_);
  kicked_ = true;
  if (sleep_) sleep_->cancel();
  changed_.notify();
}

bool Waker::wait(const Context& context, Duration atMost) {
  std::unique_lock lock(mutex_);
  waiting_ = true;
  if (atMost > Duration::zero() && !kicked_) {
    const Context sleep = sleep_.emplace(context.child());
    lock.unlock();
    (void)clock_.sleep(sleep, atMost);
    lock.lock();
    sleep_.reset();
  } else {
    (void)context.wait(lock, changed_, [this] { return kicked_; });
  }
  waiting_ = kicked_ = false;
  return !context.ended();
}

bool Waker::waiting() const {
  std::lock_guard lock(mutex_);
  return waiting_ && !kicked_;
}

}  // namespace quillon::pipeline
