/*
 * Runs posted events one by one on an own thread. The counters posted_ and done_ let drain() wait
 * for its share, and one condition variable serves both sides, so everybody is notified.
 */
#include "base/events.h"

#include "base/task.h"

namespace quillon {

EventQueue::EventQueue(std::string name) : name_(std::move(name)), thread_([this] { loop(); }) {}

EventQueue::~EventQueue() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

void EventQueue::post(std::function<void()> event) {
  {
    std::lock_guard lock(mutex_);
    events_.push_back(std::move(event));
    ++posted_;
  }
  changed_.notify_all();
}

void EventQueue::drain() {
  std::unique_lock lock(mutex_);
  const uint64_t until = posted_;
  changed_.wait(lock, [&] { return done_ >= until; });
}

void EventQueue::loop() {
  std::unique_lock lock(mutex_);
  for (;;) {
    changed_.wait(lock, [this] { return ending_ || !events_.empty(); });
    // Reached empty only when ending, so queued events still run first.
    if (events_.empty()) return;
    auto event = std::move(events_.front());
    events_.pop_front();
    lock.unlock();
    (void)guarded(name_, event);
    // Destroys the captures outside the lock and before the event counts as done.
    event = nullptr;
    lock.lock();
    ++done_;
    changed_.notify_all();
  }
}

}  // namespace quillon
