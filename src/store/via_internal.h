#pragma once
#include <string_view>

#include "base/text.h"

namespace quillon::store {

// Who did something on LinkedIn: "assist" or "manual".
inline Result<void> checkVia(std::string_view via) {
  if (via == "assist" || via == "manual") return {};
  return fail("unknown source {} (want assist or manual)", text::quoted(via));
}

}  // namespace quillon::store
