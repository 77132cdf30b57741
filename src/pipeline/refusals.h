#pragma once
// Errors with which the pipeline refuses to begin something.
#include <cstdint>

#include "base/error.h"

namespace quillon::pipeline {

inline const Error ErrRunning{"pipeline: a run is already in progress"};
inline const Error ErrApplyBusy{"pipeline: an apply batch is already in progress"};
inline const Error ErrUnknownMode{"pipeline: unknown apply mode"};

// Another running program is sending applications. It stands in the error's chain above ErrApplyBusy.
struct AppliesElsewhere {
  int64_t Process = 0;
  std::string text() const {
    return fmt::format("{} in another Quillon process (pid {})", ErrApplyBusy.text(), Process);
  }
};

}  // namespace quillon::pipeline
