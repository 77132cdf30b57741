#pragma once
// Work that is done later, in order, on one thread: events are queued, never sent under a lock, never answered
// synchronously.
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <string>
#include <thread>

namespace quillon {

class EventQueue {
 public:
  explicit EventQueue(std::string name);
  ~EventQueue();  // delivers what is queued, then ends
  EventQueue(const EventQueue&) = delete;
  EventQueue& operator=(const EventQueue&) = delete;

  void post(std::function<void()> event);  // never blocks; an exception ends at the event
  void drain();                            // waits until everything posted before is done; not from an event

 private:
  void loop();
  std::string name_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<std::function<void()>> events_;
  uint64_t posted_ = 0, done_ = 0;
  bool ending_ = false;
  std::thread thread_;
};

}  // namespace quillon
