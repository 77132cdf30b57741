#include "app/ats_family.h"

#include <algorithm>

#include "base/text.h"
#include "sites/hosts.h"
#include "sites/services.h"

namespace quillon::app {

std::string_view AtsFamily(std::string_view host) {
  using namespace sites;
  static constexpr std::string_view families[] = {
      workday::Domain,         workday::SharedDomain, greenhouse::Domain,      lever::Domain,
      ashby::Domain,           gupy::Domain,          solides::Domain,         solides::JobsDomain,
      smartrecruiters::Domain, inhire::Domain,        teamtailor::Domain,      recruitee::Domain,
      workable::Domain,        recrutei::Domain,      solides::RHGestorDomain, quickin::Domain};
  const std::string_view name = text::cut(text::trim(host), ":").before;  // without the port
  const auto* found = std::ranges::find_if(families, [&](std::string_view domain) { return IsHostOf(name, domain); });
  return found == std::end(families) ? "other" : *found;
}

}  // namespace quillon::app
