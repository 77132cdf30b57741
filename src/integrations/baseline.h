#pragma once
#include <functional>
#include <vector>

#include "base/files.h"
#include "integrations/package.h"

namespace quillon::integrations {

// The packages whose files lie in this folder ("packages/DIGEST.json") and are unharmed, with their data. Each is
// offered to `install` first, when that is given: one that it refuses is left out.
std::vector<Package> LoadBaseline(const files::fs::path& folder, const std::vector<Package>& packages,
                                  const std::function<Result<void>(const Package&)>& install);

}  // namespace quillon::integrations
