#pragma once
// Why the pipeline doesn't begin what it was asked for.
#include <cstdint>

#include "base/error.h"

namespace quillon::pipeline {

inline const Error ErrRunning{"pipeline: a run is already in progress"};
inline const Error ErrApplyBusy{"pipeline: an apply batch is already in progress"};
inline const Error ErrUnknownMode{"pipeline: unknown apply mode"};

// Another window of the program sends applications. Stands in an error's chain, above ErrApplyBusy.
struct AppliesElsewhere {
  int64_t Process = 0;
  std::string text() const {
    return fmt::format("{} in another Quillon process (pid {})", ErrApplyBusy.text(), Process);
  }
};

}  // namespace quillon::pipeline
