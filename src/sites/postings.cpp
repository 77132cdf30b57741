#include "sites/postings.h"

#include "base/accents.h"
#include "base/pattern.h"
#include "base/text.h"
#include "judge/normalise.h"
#include "sites/hosts.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::sites {
namespace {

using Segments = std::vector<std::string>;
using Found = std::optional<PostingAddress>;

Found found(std::string_view source, std::string_view slug, std::string_view id = {}) {
  // "Caf%E9" unescaped is no text, and the page must be able to repeat a job's id: it stays as it is written.
  const auto named = [](std::string_view part) { return text::valid(part) ? std::string(part) : pathEscaped(part); };
  return PostingAddress{std::string(source), named(slug), named(id)};
}

std::string leadingDigits(std::string_view text) {
  return std::string(text.substr(0, std::min(text.size(), text.find_first_not_of("0123456789"))));
}

bool isLocale(std::string_view segment) {
  static const Pattern locale("^[a-z]{2}-[A-Z]{2}$");
  return locale.matches(segment);
}

// http and https only; nothing for the rest.
std::optional<Url> webAddress(std::string_view link) {
  auto url = Url::parse(text::trim(link));
  if (!url || (url->Scheme != "http" && url->Scheme != "https") || url->hostName().empty()) return {};
  return std::move(*url);
}

Found greenhousePosting(const Url& url, const Segments& path) {
  if (path.empty()) return {};
  if (path[0] == "embed") {
    const Query query = url.query();
    const auto board = query.get("for");
    if (board.empty()) return {};
    return found("greenhouse", board, leadingDigits(query.get("token")));
  }
  return found("greenhouse", path[0], path.size() > 2 && path[1] == "jobs" ? leadingDigits(path[2]) : std::string());
}

Found slugAndUUID(std::string_view source, const Segments& path) {
  if (path.empty()) return {};
  return found(source, path[0], path.size() > 1 && IsUUID(path[1]) ? text::lower(path[1]) : std::string());
}

Found workdayPosting(std::string_view link) {
  const auto posting = ReadWorkdayURL(link);
  if (!posting) return {};
  const std::string path = pathUnescaped(posting->Path).value_or(posting->Path);
  return found("workday", WorkdaySlug{posting->Tenant, posting->Label, posting->Site}.Text(),
               path.empty() ? std::string() : WorkdayExternalID(path));
}

Found inhirePosting(const std::string& host, const Segments& path) {
  const auto tenant = InhireSlug(LabelUnder(host, inhire::Domain));
  if (!tenant) return {};
  return found("inhire", *tenant,
               path.size() > 1 && path[0] == "vagas" && IsUUID(path[1]) ? text::lower(path[1]) : std::string());
}

Found quickinPosting(const Segments& path) {
  if (path.empty()) return {};
  const auto site = QuickinBoardSlug(path[0]);
  if (!site) return {};
  const std::string last = path.size() > 2 && path[1] == "jobs" ? text::lower(path[2]) : std::string();
  return found("quickin", *site, IsQuickinID(last) ? last : std::string());
}

Found recruteiPosting(const Segments& path) {
  if (path.empty() || path[0] == "embed" || text::contains(path[0], "/") || !RecruteiBoard(path[0])) return {};
  const std::string_view number =
      path.size() > 2 && path[1] == "vacancy" ? text::cut(path[2], "-").before : std::string_view();
  return found("recrutei", path[0], IsRecruteiID(number) ? number : std::string_view());
}

Found teamtailorPosting(const std::string& host, const Segments& path) {
  const auto site = TeamtailorBoardSlug(text::withoutSuffix(host, "." + std::string(teamtailor::Domain)));
  if (!site) return {};
  return found("teamtailor", *site, TeamtailorNumber("/" + text::join(path, "/")));
}

bool isReservedSolides(std::string_view label) {
  return label == "www" || label == "perfil" || label == "auth" || label == "api" || label == "apigw";
}

}  // namespace

bool IsVisitMark(std::string_view key) {
  static const Pattern marks(
      R"((?i)^(utm_.*|gclid|fbclid|msclkid|_ga.*|gh_src|ref|referr?er|source|src|step|lang|locale|language|.*session.*|s?sid|)"
      R"(.*csrf.*|nonce|state|ts?|time(stamp)?|_|v|visit.*|tracking.*)$)");
  return marks.matches(key);
}

std::vector<std::string> PathSegments(const Url& url) {
  Segments segments;
  for (const auto piece : text::split(url.RawPath, "/"))
    if (!piece.empty()) segments.push_back(pathUnescaped(piece).value_or(std::string(piece)));
  return segments;
}

Found ResolveURL(std::string_view link) {
  static const Pattern solidesID("^[A-Za-z0-9_-]{1,64}$");
  const auto url = webAddress(link);
  if (!url) return {};
  const std::string host = judge::NormHost(url->hostName());
  const Segments path = PathSegments(*url);
  const auto isUnder = [&](std::string_view domain) { return host != domain && IsHostOf(host, domain); };

  if (std::find(std::begin(greenhouse::Hosts), std::end(greenhouse::Hosts), host) != std::end(greenhouse::Hosts))
    return greenhousePosting(*url, path);
  if (host == lever::Host || host == lever::EuropeanHost) return slugAndUUID("lever", path);
  if (host == ashby::Host) return slugAndUUID("ashby", path);
  if (host == workable::Host) {
    // Short links (/j/CODE) don't name the account.
    if (path.empty() || path[0] == "api" || path[0] == "j") return {};
    return found("workable", path[0], path.size() > 2 && path[1] == "j" ? path[2] : std::string());
  }
  if (const auto account = LabelUnder(host, workable::Domain);
      !account.empty() && account != "www" && account != "jobs")
    return found("workable", account, path.size() > 1 && path[0] == "j" ? path[1] : std::string());
  if (isUnder(workday::Domain) || isUnder(workday::SharedDomain)) return workdayPosting(link);
  if (host == smartrecruiters::Host || host == smartrecruiters::CareersHost) {
    if (path.empty() || path[0] == smartrecruiters::ApplyWord) return {};
    return found("smartrecruiters", path[0], path.size() > 1 ? leadingDigits(path[1]) : std::string());
  }
  if (const auto company = LabelUnder(host, recruitee::Domain); !company.empty()) return found("recruitee", company);
  if (const auto company = LabelUnder(host, solides::Portal); !company.empty()) {
    if (isReservedSolides(company)) return {};
    return found("solides", company,
                 path.size() > 1 && path[0] == "vaga" && solidesID.matches(path[1]) ? path[1] : std::string());
  }
  if (isUnder(inhire::Domain)) return inhirePosting(host, path);
  if (host == quickin::Host) return quickinPosting(path);
  if (host == recrutei::Host) return recruteiPosting(path);
  if (isUnder(teamtailor::Domain)) return teamtailorPosting(host, path);
  return {};
}

Found ResolveForm(std::string_view link) {
  if (auto posting = ResolveURL(link)) return posting;
  const auto url = webAddress(link);
  if (!url) return {};
  const std::string host = judge::NormHost(url->hostName());
  const Segments path = PathSegments(*url);
  for (const jobs::Source& source : jobs::Sources) {
    if (source.Boards != jobs::Boards::ofCompanies) continue;
    if (std::none_of(source.Domains.begin(), source.Domains.end(),
                     [&](std::string_view domain) { return IsHostOf(host, domain); }))
      continue;
    if (source.Name == "greenhouse") return found(source.Name, "", leadingDigits(url->query().get("token")));
    if (source.Name == "gupy") {
      const auto jobs = std::find(path.begin(), path.end(), "jobs");
      return found(source.Name, LabelUnder(host, gupy::Domain),
                   path.end() - jobs > 1 ? leadingDigits(jobs[1]) : std::string());
    }
    // jobs.smartrecruiters.com/oneclick-ui/company/acme/publication/…
    if (source.Name == "smartrecruiters" && path.size() > 2 && path[1] == "company") return found(source.Name, path[2]);
    return found(source.Name, "");
  }
  return {};
}

std::optional<WorkdayPosting> ReadWorkdayURL(std::string_view link) {
  static const Pattern label("^wd[0-9]+$");
  const auto url = webAddress(link);
  if (!url) return {};
  const std::string host = judge::NormHost(url->hostName());
  Segments path = PathSegments(*url);
  const auto dropFirst = [&](size_t count) { path.erase(path.begin(), path.begin() + ptrdiff_t(count)); };
  const auto dropLocale = [&] {
    if (!path.empty() && isLocale(path[0])) dropFirst(1);
  };

  WorkdayPosting posting;
  if (IsHostOf(host, workday::Domain)) {
    const auto names = text::cut(text::withoutSuffix(host, "." + std::string(workday::Domain)), ".");
    posting.Tenant = names.before;
    posting.Label = names.after;
    if (!std::all_of(posting.Tenant.begin(), posting.Tenant.end(), [](char c) { return c == '-' || IsLabel({&c, 1}); }))
      return {};
  } else if (IsHostOf(host, workday::SharedDomain)) {
    posting.Label = LabelUnder(host, workday::SharedDomain);
    dropLocale();
    if (path.size() < 3 || path[0] != "recruiting") return {};
    posting.Tenant = text::lower(path[1]);
    dropFirst(2);
  }
  if (posting.Tenant.empty() || !label.matches(posting.Label)) return {};
  dropLocale();
  if (path.empty()) return {};
  posting.Site = path[0];
  dropFirst(1);
  path.erase(std::find(path.begin(), path.end(), "apply"), path.end());
  if (path.size() < 2 || (path[0] != "job" && path[0] != workday::DetailsWord)) return posting;
  path[0] = "job";
  for (const auto& segment : path) posting.Path += "/" + pathEscaped(segment);
  return posting;
}

std::string WorkdayExternalID(std::string_view path, std::string_view fallback) {
  const auto slash = text::cutLast(path, "/");
  const std::string_view segment = slash.found ? slash.after : path;
  if (const auto parts = text::cutLast(segment, "_"); parts.found && !parts.after.empty())
    return std::string(parts.after);
  const auto other = text::trim(fallback);
  return std::string(other.empty() ? text::trim(segment) : other);
}

std::string TeamtailorNumber(std::string_view path) {
  static const Pattern posting(R"(^/(?:[A-Za-z]{2}(?:-[A-Za-z]{2,4})?/)?jobs/([1-9][0-9]*)(?:-[^/]*)?(?:/.*)?$)");
  const auto match = posting.find(path);
  return match ? std::string((*match)[1]) : "";
}

std::string SolidesNumber(std::string_view path) {
  static const Pattern posting(R"(^/vaga/(\d{1,12})/?$)");
  const auto match = posting.find(path);
  return match ? std::string((*match)[1]) : "";
}

std::string InhirePostingURL(std::string_view address, std::string_view title) {
  std::string unchanged(address);
  auto url = Url::parse(address);
  if (!url || url->HasUser || url->Host != url->hostName() || (url->Scheme != "https" && url->Scheme != "http") ||
      !InhireSlug(LabelUnder(url->Host, inhire::Domain)))
    return unchanged;
  const std::string inner(text::trimOf(url->Path, "/"));
  const auto segments = text::split(inner, "/");
  const size_t count = segments.size();
  if ((count != 2 && count != 3) || segments[count - 2] != "vagas" || !IsUUID(segments[count - 1]) ||
      (count == 3 && !IsLabel(segments[0])))
    return unchanged;

  std::string words;
  const std::string plain = text::withoutAccents(text::lower(title));
  for (std::string_view rest = plain; !rest.empty();) {
    const auto next = text::decode(rest);
    const char c = next.rune < 0x80 ? char(next.rune) : 0;
    if (text::isSpace(next.rune))
      words += ' ';
    else if ((c >= 'a' && c <= 'z') || (c >= '0' && c <= '9') || c == '_' || c == '-')
      words += c;
    rest.remove_prefix(size_t(next.size));
  }
  const std::string joined = text::join(text::fields(words), "-");
  const std::string_view slug = text::trimOf(joined, "-");
  url->setPath("/" + inner + "/" + std::string(slug.empty() ? "vaga" : slug));
  return url->text();
}

}  // namespace quillon::sites
