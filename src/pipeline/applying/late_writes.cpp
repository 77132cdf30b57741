#include "pipeline/applying/late_writes_internal.h"
#include "pipeline/background_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

Result<void> LateWrites::write(std::function<Result<void>()> work) {
  auto done = work();
  if (!done) later(std::move(work));
  return done;
}

void LateWrites::later(std::function<Result<void>()> work) {
  std::lock_guard lock(mutex_);
  left_.push_back(std::move(work));
  keepTrying();
}

void LateWrites::keepTrying() {
  if (std::exchange(trying_, true)) return;
  (void)background_.run([this](const Context& life) {  // if the program is ending, the next start repairs the rest
    while (common_.clock.sleep(life, 30s)) {
      retry();
      std::lock_guard lock(mutex_);
      if (!left_.empty()) continue;
      trying_ = false;  // another thread that has taken some writes and returns them starts a new one
      return;
    }
  });
}

void LateWrites::retry() {
  const auto turn = retrying_.take(Context());
  std::unique_lock lock(mutex_);
  auto works = std::exchange(left_, {});
  if (works.empty()) return;
  lock.unlock();
  const size_t before = works.size();
  std::erase_if(works, [](const auto& work) {
    const auto done = work();
    return done || done.error().is(store::ErrNotFound);  // the job has been deleted
  });
  const bool changed = works.size() < before;
  lock.lock();
  left_.insert(left_.begin(), works.begin(), works.end());
  if (!left_.empty()) keepTrying();
  lock.unlock();
  if (changed) common_.changed();
}

}  // namespace quillon::pipeline
