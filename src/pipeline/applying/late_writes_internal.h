#pragma once
// Repeats writes that must not be lost when the disk is full or the database is locked.
#include <functional>
#include <mutex>
#include <vector>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Background;

class LateWrites {
 public:
  LateWrites(const Common& common, Background& background) : common_(common), background_(background) {}

  // Runs `work` now and returns its result. If it fails, it is repeated every half minute until it succeeds or the
  // program ends. So it must check each time whether the write is still right.
  Result<void> write(std::function<Result<void>()> work);
  void later(std::function<Result<void>()> work);  // the same for a write that has already failed
  void retry();                                    // repeats the remaining writes now

 private:
  void keepTrying();  // call with the lock held
  const Common& common_;
  Background& background_;
  Turn retrying_;
  std::mutex mutex_;
  std::vector<std::function<Result<void>()>> left_;  // in the order in which they failed
  bool trying_ = false;                              // a thread is repeating them
};

}  // namespace quillon::pipeline
