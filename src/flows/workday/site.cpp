// What an employer's corner of Workday is called, and what belongs to it.
#include "base/text.h"
#include "flows/workday/workday_internal.h"
#include "i18n/i18n.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/services.h"

namespace quillon::flows::workday {

// Reads from a Workday address which employer and site it belongs to, and derives the rest from
// that: the address of the form, whether a page is still the same employer's, and patterns for the
// requests that save an application. siteAt is the base, and isOwnPage runs it on both addresses
// to compare the tenants. When the address doesn't read as a posting, a host under the Workday
// domain gives its first label, and another host stands for itself.
WdSite siteAt(Url address) {
  WdSite site;
  if (auto posting = sites::ReadWorkdayURL(address.text())) {
    site.Tenant = std::move(posting->Tenant);
    site.Site = std::move(posting->Site);
  } else {
    const std::string host = text::lower(address.hostName());
    site.Tenant = sites::IsHostOf(host, sites::workday::Domain) ? text::cut(host, ".").before : host;
  }
  site.Start = std::move(address);
  return site;
}

std::optional<Url> formOf(const Url& posting) {
  const auto read = sites::ReadWorkdayURL(posting.text());
  // The added slash lets a path that ends in "/apply" count as inside the form too.
  if (!read || read->Path.empty() || text::contains(posting.Path + "/", "/apply/")) return std::nullopt;
  return Beneath(posting, "/apply/applyManually");
}

bool isOwnPage(const WdSite& site, std::string_view page) {
  const auto address = Url::parse(page);
  if (!address || address->Scheme != "https" || address->HasUser || address->Host != site.Start.Host) return false;
  const std::string host = address->hostName();
  if (!sites::IsHostOf(host, sites::workday::Domain) && !sites::IsHostOf(host, sites::workday::SharedDomain))
    return false;
  return siteAt(*address).Tenant == siteAt(site.Start).Tenant;  // many employers share one of the hosts
}

Result<std::vector<std::string>> wdSteps(std::string_view origin, std::string_view tenant, std::string_view site) {
  // The terms pattern has "jobapplication" where the first one has the site, so a site of that
  // name would blur the two.
  if (tenant.empty() || site.empty() || text::equalFold(site, "jobapplication"))
    return fail("workday: no tenant or site for the step saves ({}, {})", text::quoted(tenant), text::quoted(site));
  const std::string o = patternQuoted(origin), t = patternQuoted(tenant), s = patternQuoted(site);
  return std::vector{
      // answers and files of one application
      fmt::format(R"(^(POST|PUT|PATCH|DELETE) {}/wday/(cxs|calypso/cxs/[a-z]+)/{}/{}/[^?#]+([?#].*)?$)", o, t, s),
      // the terms were accepted
      fmt::format(R"(^POST {}/wday/(cxs|calypso/cxs/jobapplication)/{}/jobapplication/[^/?#]+/termslockmoment$)", o, t),
      // the account
      fmt::format(R"(^POST {}(/[^/?#]+)*/{}/(login|register|resendactivationinfo)([?#].*)?$)", o, s)};
}

}  // namespace quillon::flows::workday
