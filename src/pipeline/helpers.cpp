#include "pipeline/helpers_internal.h"

namespace quillon::pipeline {

void Helpers::run(std::string name, std::function<void()> work) {
  tasks_.run(std::move(name), [this, work = std::move(work)] {
    try {
      work();
    } catch (...) {
      {
        std::lock_guard lock(mutex_);
        if (!first_) first_ = std::current_exception();
      }
      context_.cancel();
    }
  });
}

void Helpers::join() {
  tasks_.wait();
  if (first_) std::rethrow_exception(first_);
}

}  // namespace quillon::pipeline
