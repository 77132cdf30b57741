#pragma once
// What kind of site a host is. Hosts are given without a port, in any letter case; one dot at the end doesn't matter.
#include <optional>
#include <string>
#include <string_view>

#include "jobs/jobs.h"
#include "jobs/sources.h"

namespace quillon::sites {

bool IsHostOf(std::string_view host, std::string_view domain);  // the domain itself or any host under it
// The one label in front of the domain ("acme" of acme.gupy.io), or empty when there is none, or several.
std::string LabelUnder(std::string_view host, std::string_view domain);

// The domain in the table of job sources under which this host is, or empty.
std::string_view SourceDomain(std::string_view host, jobs::Boards boards);

// The domain that somebody registered ("acme.co.uk" of jobs.acme.co.uk); nothing for an IP address, a bare public
// suffix and what is no host.
std::optional<std::string> RegistrableDomain(std::string_view host);

bool IsIndeedHost(std::string_view host);
// Job search engines, job boards of many employers and social sites: never an employer's own form.
bool IsAggregatorHost(std::string_view host);
bool IsRemoteBoardHost(std::string_view host);  // Himalayas, Jobicy, Remote OK, We Work Remotely

bool IsSolidesHost(std::string_view host);    // a company's career site
bool IsSolidesPortal(std::string_view host);  // the portal above them
bool IsRHGestorHost(std::string_view host);
bool IsRecruteiHost(std::string_view host);

// Boards in the European regions of Greenhouse and Lever, which this program can't read. An address that doesn't parse
// is none.
bool IsEUHosted(std::string_view link);
bool IsEUHosted(const jobs::Job& job);  // its page or its form

}  // namespace quillon::sites
