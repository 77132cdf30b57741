/*
 * Trims the host, cuts it before the first colon and looks the rest up among the boards of
 * companies.
 */
#include "app/ats_family.h"

#include "base/text.h"
#include "sites/hosts.h"

namespace quillon::app {

std::string_view AtsFamily(std::string_view host) {
  const std::string_view name = text::cut(text::trim(host), ":").before;  // without the port
  const std::string_view domain = sites::SourceDomain(name, jobs::Boards::ofCompanies);
  // A host without a known domain gives "other", never an empty name.
  return domain.empty() ? "other" : domain;
}

}  // namespace quillon::app
