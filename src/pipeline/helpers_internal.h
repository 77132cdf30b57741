#pragma once
#include <exception>
#include <functional>
#include <mutex>
#include <string>

#include "base/task.h"

namespace quillon::pipeline {

// Threads that help one piece of work. The first exception of any of them ends the context they share, and join()
// throws it again.
class Helpers {
 public:
  explicit Helpers(const Context& context) : context_(context.child()) {}
  ~Helpers() { context_.cancel(); }  // then the threads are waited for
  const Context& context() const { return context_; }
  void run(std::string name, std::function<void()> work);
  void join();

 private:
  const Context context_;
  std::mutex mutex_;
  std::exception_ptr first_;
  TaskGroup tasks_;  // last: it ends first
};

}  // namespace quillon::pipeline
