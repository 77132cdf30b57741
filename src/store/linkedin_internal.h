#pragma once
#include "store/linkedin_records.h"

namespace quillon::store {

// Who did something on LinkedIn: "assist" or "manual".
Result<void> checkVia(std::string_view via);

}  // namespace quillon::store
