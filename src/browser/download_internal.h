#pragma once
// A Chromium build of our own for computers without a browser. It is only fetched when this program was built with its
// version, address and digest, and only unpacked when the digest is right.
#include "base/context.h"
#include "base/files.h"
#include "net/http.h"

namespace quillon::browser {

struct Build {
  std::string Version, Address, Digest;  // SHA-256, 64 hexadecimal digits
  bool Complete() const { return !Version.empty() && !Address.empty() && !Digest.empty(); }
};
// The build this program was made with; usually none.
const Build& ownBuild();

// The browser's program of this build below the folder, fetched and unpacked when it isn't there yet.
Result<files::fs::path> installBuild(const Context& context, net::Client& client, const Build& build,
                                     const files::fs::path& folder);

}  // namespace quillon::browser
