#include "sites/hosts.h"

#include <arpa/inet.h>
#include <libpsl.h>

#include "base/pattern.h"
#include "base/text.h"
#include "base/url.h"
#include "judge/normalise.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::sites {
namespace {

// A site's name as the last label before "com", "com.br" and the like, however many labels stand in front of it.
Pattern endsWithSite(std::string_view names) {
  return Pattern(fmt::format(R"((^|\.)({})\.[a-z]{{2,3}}(\.[a-z]{{2}})?$)", names));
}

}  // namespace

bool IsHostOf(std::string_view host, std::string_view domain) {
  const std::string name = judge::NormHost(host);
  return name == domain ||
         (name.size() > domain.size() && name.ends_with(domain) && name[name.size() - domain.size() - 1] == '.');
}

std::string LabelUnder(std::string_view host, std::string_view domain) {
  std::string name = judge::NormHost(host);
  if (name == domain || !IsHostOf(name, domain)) return {};
  name.resize(name.size() - domain.size() - 1);
  return IsLabel(name) ? name : std::string();
}

std::string_view SourceDomain(std::string_view host, jobs::Boards boards) {
  for (const auto& source : jobs::Sources)
    if (source.Boards == boards)
      for (const auto domain : source.Domains)
        if (IsHostOf(host, domain)) return domain;
  return {};
}

std::optional<std::string> RegistrableDomain(std::string_view host) {
  const std::string name = judge::NormHost(host);
  in_addr four;
  in6_addr six;
  if (name.empty() || name.starts_with('.') || name.ends_with('.') || text::contains(name, "..")) return {};
  if (inet_pton(AF_INET, name.c_str(), &four) == 1 || inet_pton(AF_INET6, name.c_str(), &six) == 1) return {};
  const char* domain = psl_registrable_domain(psl_builtin(), name.c_str());
  if (!domain) return {};
  return std::string(domain);
}

bool IsIndeedHost(std::string_view host) {
  static const Pattern indeed = endsWithSite("indeed");
  return indeed.matches(judge::NormHost(host));
}

bool IsAggregatorHost(std::string_view host) {
  static const Pattern aggregators = endsWithSite(
      "indeed|linkedin|lnkd|glassdoor|ziprecruiter|simplyhired|monster|talent|jooble|adzuna|careerjet|lensa|bebee|"
      "builtin|"
      "dice|google|jobrapido|learn4good|snagajob|stepstone|totaljobs|reed|xing");
  return aggregators.matches(judge::NormHost(host)) || IsRemoteBoardHost(host);
}

bool IsRemoteBoardHost(std::string_view host) { return !SourceDomain(host, jobs::Boards::ofRemoteJobs).empty(); }

bool IsSolidesHost(std::string_view host) { return !LabelUnder(host, solides::Portal).empty(); }
bool IsSolidesPortal(std::string_view host) { return judge::NormHost(host) == solides::Portal; }
bool IsRHGestorHost(std::string_view host) { return IsHostOf(host, solides::RHGestorDomain); }
bool IsRecruteiHost(std::string_view host) { return IsHostOf(host, recrutei::Domain); }

bool IsEUHosted(std::string_view link) {
  const auto url = Url::parse(text::trim(link));
  if (!url) return false;
  const std::string host = judge::NormHost(url->hostName());
  return host.ends_with(greenhouse::EuropeanEnding) || host == lever::EuropeanHost;
}

bool IsEUHosted(const jobs::Job& job) { return IsEUHosted(job.URL) || IsEUHosted(job.ApplyURL); }

}  // namespace quillon::sites
