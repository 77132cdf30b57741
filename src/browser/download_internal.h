#pragma once
// Downloads Chromium for computers that have no browser. This is only possible if the program was built with the
// version, address and digest of a build; the download is unpacked only if its digest is right.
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

// The path of this build's program in the folder. Downloads and unpacks the build first if it isn't there.
Result<files::fs::path> installBuild(const Context& context, net::Client& client, const Build& build,
                                     const files::fs::path& folder);

}  // namespace quillon::browser
