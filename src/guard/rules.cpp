#include "guard/rules.h"

#include <algorithm>

#include "base/text.h"
#include "sites/hosts.h"

namespace quillon::guard {

// Services that store uploaded files for others, and services behind forms that stand in employers' own pages.
constexpr std::string_view FileStores[] = {
    "amazonaws.com",         "storage.googleapis.com",   "firebasestorage.googleapis.com",
    "blob.core.windows.net", "r2.cloudflarestorage.com", "digitaloceanspaces.com",
    "backblazeb2.com",       "cloudinary.com",           "filestackapi.com",
    "uploadcare.com",        "api.quickin.io",           "api.inhire.app"};

bool SameSite(std::string_view host, std::string_view other) {
  if (text::equalFold(host, other)) return true;
  const auto domain = sites::RegistrableDomain(host);
  return domain && domain == sites::RegistrableDomain(other);
}

bool KeepsFilesOf(std::string_view host, std::string_view page) {
  return SameSite(host, page) ||
         std::ranges::any_of(FileStores, [&](auto store) { return sites::IsHostOf(host, store); });
}

}  // namespace quillon::guard
