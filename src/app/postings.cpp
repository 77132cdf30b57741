/*
 * Asks the pipeline for a job's address and has the desktop open it, once the troublesome
 * characters after the host are percent-escaped.
 */
#include "app/postings.h"

namespace quillon::app {

std::string BrowserSafe(std::string_view address) {
  const size_t scheme = address.find("://");
  if (scheme == address.npos) return std::string(address);
  const size_t path = std::min(address.find_first_of("/?#", scheme + 3), address.size());
  std::string safe(address.substr(0, path));
  for (const char c : address.substr(path)) {
    // "%" isn't in the set, so escapes already there stay whole: "/a%20(b)" becomes
    // "/a%20%28b%29".
    if (std::string_view(";|`$<>*{}[]()~!").contains(c))
      safe += fmt::format("%{:02X}", c);
    else
      safe += c;
  }
  return safe;
}

Result<void> Postings::OpenJobPosting(std::string job) {
  const std::string address = TRY(
      core_.Call([&](const Context& context, pipeline::Service& pipeline) { return pipeline.JobURL(context, job); }));
  return core_.OpenURL(BrowserSafe(address));
}

}  // namespace quillon::app
