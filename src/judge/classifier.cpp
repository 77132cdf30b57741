/*
 * Tells family keys from other strings by exact, case-sensitive comparison.
 */
#include "judge/classifier.h"

namespace quillon::judge {

bool IsFamily(std::string_view key) {
  return std::find(FamilyOrder.begin(), FamilyOrder.end(), key) != FamilyOrder.end();
}

}  // namespace quillon::judge
