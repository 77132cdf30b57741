#pragma once
// Work that nobody waits for, until the program quits.
#include <functional>
#include <mutex>

#include "base/task.h"

namespace quillon::pipeline {

class Background {
 public:
  // Runs the work on a thread of its own, under a context that ends with stop(); the work adds its own time limit. An
  // exception in it ends there, as a report. False when the program quits and the work never runs: whoever holds
  // something for it gives that back himself.
  [[nodiscard]] bool run(std::function<void(const Context&)> work);
  bool stopping() const { return life_.ended(); }
  void stop();                    // refuses new work, cancels what runs, waits for it
  void wait() { tasks_.wait(); }  // for tests

 private:
  std::mutex starting_;  // so that nothing starts once stop() has begun to wait
  const Context life_;
  TaskGroup tasks_;
};

}  // namespace quillon::pipeline
