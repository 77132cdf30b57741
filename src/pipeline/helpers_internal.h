#pragma once
#include <exception>
#include <functional>
#include <mutex>
#include <string>

#include "base/task.h"

namespace quillon::pipeline {

// Threads that work together on one task. The first exception in any of them cancels the context that they share, and
// join() throws it again.
class Helpers {
 public:
  explicit Helpers(const Context& context) : context_(context.child()) {}
  ~Helpers() { context_.cancel(); }  // cancels the threads and waits for them
  const Context& context() const { return context_; }
  void run(std::string name, std::function<void()> work);
  void join();

 private:
  const Context context_;
  std::mutex mutex_;
  std::exception_ptr first_;
  TaskGroup tasks_;  // must be the last member, so that it is destroyed first
};

}  // namespace quillon::pipeline
