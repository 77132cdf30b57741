/*
 * Searches an error's chain for a refusal and judges it by status alone.
 */
#include "tasks/refusal.h"

namespace quillon::tasks {

bool Unsupported(const quillon::Error& error) {
  const auto* refusal = error.as<Error>();
  return refusal && (refusal->Status == 404 || refusal->Status == 405 || refusal->Status == 501);
}

}  // namespace quillon::tasks
