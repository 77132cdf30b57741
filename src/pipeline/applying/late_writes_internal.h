#pragma once
// Writes that must not be lost because the disk was full, or the database locked, at the wrong moment.
#include <functional>
#include <mutex>
#include <vector>

#include "pipeline/parts_internal.h"

namespace quillon::pipeline {

class LateWrites {
 public:
  explicit LateWrites(Parts& parts) : parts_(parts) {}

  // Writes now, and answers how that went. A write that failed is tried again, every half minute until it succeeds or
  // the program ends: it must look whether it still applies.
  Result<void> write(std::function<Result<void>()> work);
  void later(std::function<Result<void>()> work);  // the same for one that has failed already
  void retry();                                    // what is left, now

 private:
  void keepTrying();  // under the lock
  Parts& parts_;
  Turn retrying_;
  std::mutex mutex_;
  std::vector<std::function<Result<void>()>> left_;  // in their order
  bool trying_ = false;                              // a thread tries them again and again
};

}  // namespace quillon::pipeline
