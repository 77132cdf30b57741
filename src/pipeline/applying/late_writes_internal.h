#pragma once
// Writes that must not be lost because the disk was full, or the database locked, at the wrong moment.
#include <functional>
#include <mutex>
#include <vector>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Background;

class LateWrites {
 public:
  LateWrites(const Common& common, Background& background) : common_(common), background_(background) {}

  // Writes now, and answers how that went. A write that failed is tried again, every half minute until it succeeds or
  // the program ends: it must look whether it still applies.
  Result<void> write(std::function<Result<void>()> work);
  void later(std::function<Result<void>()> work);  // the same for one that has failed already
  void retry();                                    // what is left, now

 private:
  void keepTrying();  // under the lock
  const Common& common_;
  Background& background_;
  Turn retrying_;
  std::mutex mutex_;
  std::vector<std::function<Result<void>()>> left_;  // in their order
  bool trying_ = false;                              // a thread tries them again and again
};

}  // namespace quillon::pipeline
