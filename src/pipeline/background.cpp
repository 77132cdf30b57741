/*
 * Starts work in a task group, under one context that stop() cancels.
 */
#include "pipeline/background_internal.h"

namespace quillon::pipeline {

bool Background::run(std::function<void(const Context&)> work) {
  std::lock_guard lock(starting_);
  if (life_.ended()) return false;
  tasks_.run("pipeline.background", [this, work = std::move(work)] { work(life_); });
  return true;
}

void Background::stop() {
  {
    std::lock_guard lock(starting_);
    life_.cancel();
  }
  // Waits without the lock, so a late run() is refused at once.
  tasks_.wait();
}

}  // namespace quillon::pipeline
