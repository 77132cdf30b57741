#pragma once
// What the address of a posting tells: its source, its board, its id there.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/url.h"

namespace quillon::sites {

struct PostingAddress {
  std::string Source, Slug, ID;  // the id is empty when the link names a board but no posting
  bool operator==(const PostingAddress&) const = default;
};
// Nothing when the link is no web address, or names no board of a known source.
std::optional<PostingAddress> ResolveURL(std::string_view link);

// The same for an application form. Some addresses leave out the board, others the number, and some name the source
// only.
std::optional<PostingAddress> ResolveForm(std::string_view link);

// Whether a key in an address tells of the visit, or of the way that led there, and not what stands there.
bool IsVisitMark(std::string_view key);

std::vector<std::string> PathSegments(const Url& url);  // unescaped, without empty ones

// A Workday posting's address in whatever form a person copied it: with a language, an "apply", a query, or on the host
// that companies share.
struct WorkdayPosting {
  std::string Tenant, Label, Site;
  std::string Path;  // "/job/Berlin/Engineer_R1", as it was escaped; empty when the link names only the site
};
std::optional<WorkdayPosting> ReadWorkdayURL(std::string_view link);
// The requisition at the end of a posting's path; else the fallback; else the path's last segment.
std::string WorkdayExternalID(std::string_view path, std::string_view fallback = {});

// The number in a Teamtailor posting's path (/pt-BR/jobs/123-title), or empty.
std::string TeamtailorNumber(std::string_view path);
// The same for Sólides (/vaga/123).
std::string SolidesNumber(std::string_view path);

// An InHire posting's address with the title at its end, as its public page is called. Any other address is unchanged.
std::string InhirePostingURL(std::string_view address, std::string_view title);

}  // namespace quillon::sites
