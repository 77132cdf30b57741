#pragma once
#include "base/error.h"

namespace quillon::files {

inline const Error ErrNoSpace{"no space left on device"};  // wrapped by every failure of a file that means it

}  // namespace quillon::files
