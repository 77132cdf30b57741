// The descriptions of this build, as far as they are here: the program knows their digests.
#include "integrations/baseline.h"

#include "integrations/ledger_internal.h"

namespace quillon::integrations {

std::vector<Package> LoadBaseline(const files::fs::path& folder, const std::vector<Package>& packages,
                                  const std::function<Result<void>(const Package&)>& install) {
  std::vector<Package> loaded;
  if (folder.empty()) return loaded;
  for (Package package : packages) {
    if (!ValidDigest(package.Digest)) continue;
    auto data = ReadPackage(folder / "packages" / (package.Digest + ".json"), package.Digest);
    if (!data) continue;
    package.Data = *std::move(data);
    if (!install || install(package)) loaded.push_back(std::move(package));
  }
  return loaded;
}

}  // namespace quillon::integrations
