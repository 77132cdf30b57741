#pragma once
// Runs work in the background until the program quits.
#include <functional>
#include <mutex>

#include "base/task.h"

namespace quillon::pipeline {

class Background {
 public:
  // Runs `work` on a thread of its own. Its context ends with stop(); further time limits are up to the work. An
  // exception is reported and ends only this work. False when the program is quitting and `work` will never run: the
  // caller must then release whatever it holds for it.
  [[nodiscard]] bool run(std::function<void(const Context&)> work);
  bool stopping() const { return life_.ended(); }
  void stop();                    // refuses new work, cancels all running work and waits for its end
  void wait() { tasks_.wait(); }  // for tests

 private:
  std::mutex starting_;  // makes sure that no work starts after stop() has begun to wait
  const Context life_;
  TaskGroup tasks_;
};

}  // namespace quillon::pipeline
