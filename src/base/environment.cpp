/*
 * Looks up environment variables; the name is copied because getenv() needs a terminated string.
 */
#include "base/environment.h"

#include <cstdlib>

namespace quillon {

std::optional<std::string> environmentValue(std::string_view name) {
  const char* value = std::getenv(std::string(name).c_str());
  return value ? std::optional<std::string>(value) : std::nullopt;
}

}  // namespace quillon
