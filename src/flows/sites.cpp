/*
 * Keeps the table of known sites and finds a row by its ID. The table is constant and lives as
 * long as the program, so the span and the pointers handed out stay valid and have no owner.
 */
#include "flows/sites.h"

#include <algorithm>

#include "flows/gupy/gupy.h"
#include "flows/smartrecruiters/smartrecruiters.h"
#include "flows/solides/solides.h"
#include "flows/workday/workday.h"
#include "sites/applying.h"
#include "sites/hosts.h"
#include "sites/postings.h"

namespace quillon::flows {

namespace {

// A company's own career site, or one posting of the portal above them.
bool servesSolides(const Url& address) {
  // A company's own host is served whatever the path; on the portal the path must also yield a
  // posting number.
  const std::string host = address.hostName();
  return sites::IsSolidesHost(host) || (sites::IsSolidesPortal(host) && !sites::SolidesNumber(address.Path).empty());
}

// Sites hands the rows out in this order, so moving one changes which is asked first. What a row
// leaves out keeps its default from Site.
constexpr Site all[] = {
    {.ID = "firstparty.greenhouse"},
    {.ID = "firstparty.lever"},
    {.ID = "firstparty.ashby"},
    {.ID = "firstparty.smartrecruiters", .Flow = FillSmartRecruiters},
    {.ID = "firstparty.gupy", .Flow = FillGupy},
    {.ID = "firstparty.solides",
     .Flow = FillSolides,
     .Serves = servesSolides,
     .SendsTo = sites::solides::ApplicantsAPI},
    {.ID = "firstparty.workday", .Flow = FillWorkday, .MinTimeout = 15min},
};

}  // namespace

std::span<const Site> Sites() { return all; }

const Site* SiteOf(std::string_view id) {
  const Site* found = std::ranges::find(all, id, &Site::ID);
  return found == std::end(all) ? nullptr : found;
}

}  // namespace quillon::flows
