#pragma once
// Site descriptions as the manager handles them: packages that are here, and releases that the signed catalog lists.
#include <map>
#include <string>
#include <vector>

#include "adapters/identity.h"
#include "base/error.h"

namespace quillon::integrations {

inline const Error ErrNotDownloaded{"integration recipe not downloaded yet"};

inline constexpr size_t MaxPackageSize = 262144;  // bytes

struct Package {
  std::string ID, Name, Version;
  std::string Digest;  // SHA-256 of Data
  std::string Data;    // the recipe
  std::string Policy;  // what it may touch; this is what a user approves
  bool Beta = false;
};

struct Release {
  std::string ID, Name, Version, Digest, URL;
  int64_t Size = 0;
  std::string Notes, Channel;
  bool Compatible = false;  // with this program
  bool Revoked = false;
  std::string Policy, Source;
  std::vector<std::string> Variants, Hosts;
  bool AutoReady = false;  // may send applications by itself
  bool Prerelease = false;

  bool Beta() const { return Channel == "beta" || Prerelease; }
  bool Usable() const { return Compatible && !Revoked; }
  adapters::Identity Identity() const {
    return {ID, Version, Digest, Variants.size() == 1 ? Variants.front() : std::string(), Policy};
  }
};

}  // namespace quillon::integrations
