// Boards that are read through their search, page by page.
#include "base/text.h"
#include "boards/answers_internal.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Answers the searches and single postings of Workday and SmartRecruiters. Both find the company
// by parts of the address, collect its open postings that match the search text, and cut a page
// out of them, but Workday reads its search from a JSON body and SmartRecruiters from the query.
// The paths written in Workday's list end in the posting's id, by which `answerWorkday` finds it
// again for `workdayDetail`. SmartRecruiters writes a posting with one function for both the list
// and the details.
struct PageRequest {
  // All are optional so that a missing field differs from an empty list, a zero or an empty text;
  // `answerWorkday` refuses a body that lacks one of them.
  std::optional<std::map<std::string, std::vector<std::string>>> Facets;
  std::optional<int64_t> Limit, Offset;
  std::optional<std::string> Text;
  static void fields(auto& self, auto&& field) {
    field("appliedFacets", self.Facets);
    field("limit", self.Limit);
    field("offset", self.Offset);
    field("searchText", self.Text);
  }
};

// Gives "/job/New-York/", the slug, "_" and the id. The id must stay last, since `answerWorkday`
// looks at the path's end and doesn't compare place or slug.
std::string workdayPath(const Posting& posting) {
  const std::string place = posting.Places.empty() ? "Remote" : posting.Places[0].City;
  return fmt::format("/job/{}/{}_{}", text::replaceAll(place, " ", "-"), posting.slug(), postingID("workday", posting));
}

std::string postedOn(const Posting& posting, const Time& today) {
  // Whole days plus one: 5 hours give 1 and "Posted Yesterday", 49 hours give 3 and "Posted 3 Days
  // Ago". From 30 whole days on it is 31 or more, and the exact age is lost.
  const int64_t days = (today - posting.PostedAt) / 24h + 1;
  return days <= 1 ? "Posted Yesterday" : days > 30 ? "Posted 30+ Days Ago" : fmt::format("Posted {} Days Ago", days);
}

// Each company has words of its own.
std::string_view remoteType(const Posting& posting) {
  // The posting's number chooses the words, so they can differ within one company: a hybrid one is
  // "Hybrid Remote" with Number 8 and "Flex" with Number 10.
  const bool other = posting.Number % 4 == 0;
  if (posting.Mode == "hybrid") return other ? "Hybrid Remote" : "Flex";
  if (posting.Mode == "remote") return "Remote";
  return other ? "On Campus/Onsite" : "On-site";
}

Reply workdayDetail(const Company& company, const Posting& posting, const Request& request, const Time& today) {
  return Reply::json(document([&](Out& out) {
    object(out, "jobPostingInfo", [&] {
      out.member("id", posting.UUID);
      out.member("title", posting.Title);
      out.member("jobDescription", posting.html());
      out.member("location", posting.Places.empty() ? "Remote" : posting.Places[0].City);
      std::vector<std::string> more;
      // Starts at 1 because the first place is already the `location`. With one place or none the
      // list is written empty.
      for (size_t i = 1; i < posting.Places.size(); ++i) more.push_back(posting.Places[i].City);
      out.member("additionalLocations", more);
      out.member("postedOn", postedOn(posting, today));
      out.member("startDate", posting.PostedAt.rfc3339().substr(0, 10));
      out.member("timeType", posting.Employment == "part-time" ? "Part time" : "Full time");
      out.member("jobReqId", postingID("workday", posting));
      out.member("canApply", true);
      // Without places the whole `country` object is missing, although `location` then says
      // "Remote".
      if (!posting.Places.empty()) object(out, "country", [&] { out.member("descriptor", posting.Places[0].Country); });
      // The part of the company's slug after "/" is the site. No slash follows it in the format,
      // as `workdayPath` begins with one.
      out.member("externalUrl", fmt::format("https://{}/{}{}", request.Host, text::cut(company.Slug, "/").after,
                                            workdayPath(posting)));
    });
    object(out, "hiringOrganization", [&] { out.member("name", company.Name); });
  }));
}

}  // namespace

// Serves both the list, at ".../jobs", and a single posting, at ".../job/...", below the same
// tenant and site.
Reply answerWorkday(const Market& market, const Request& request) {
  const std::string host = companyHost(request, sites::workday::Domain);
  // The path begins with "/", so the first segment is empty and "/wday/cxs/acme/Careers/jobs" has
  // exactly the six that are needed.
  const auto segments = text::split(request.Path, "/");  // "", wday, cxs, tenant, site, …
  if (segments.size() < 6 || segments[1] != "wday" || segments[2] != "cxs") return {.Status = 405};
  const Company* company = market.find("workday", fmt::format("{}/{}", host, segments[4]));
  // The tenant in the path must also be the slug's part before the dot. With the dot in the
  // comparison, "ac" doesn't pass for "acme".
  if (!company || !company->Slug.starts_with(std::string(segments[3]) + "."))
    return Reply::json("{\"errorCode\":\"HTTP_422\"}", 422);
  if (segments[5] != "jobs") {
    // The underscore belongs to the comparison: without it, id 12 would also fit a path that ends
    // in 112. Closed postings aren't looked at and so give 404.
    for (const auto* posting : openPostings(*company))
      if (request.Path.ends_with("_" + postingID("workday", *posting)) && segments[5] == "job")
        return workdayDetail(*company, *posting, request, market.today());
    return Reply::json("{\"errorCode\":\"HTTP_404\"}", 404);
  }
  const auto wanted = json::read<PageRequest>(request.Body);
  if (request.Method != "POST" || !wanted || !wanted->Facets || !wanted->Limit || !wanted->Offset || !wanted->Text)
    return Reply::json("{}", 400);
  std::vector<const Posting*> found;
  for (const auto* posting : openPostings(*company))
    if (posting->matches(*wanted->Text)) found.push_back(posting);
  // A page that is too large comes empty, and one past the end is the first one again.
  const bool past = *wanted->Offset >= int64_t(found.size());
  // With 45 found, offset 60 gives the first page again, so a reader that waits for an empty page
  // would go round in circles and has to stop by the total. A negative offset counts as 0.
  const size_t from = past ? 0 : size_t(std::max<int64_t>(0, *wanted->Offset));
  // A limit above the source's `PageSize` isn't lowered to it but gives no postings at all, though
  // the total is still sent.
  const size_t size =
      *wanted->Limit > jobs::SourceNamed("workday").PageSize ? 0 : size_t(std::max<int64_t>(0, *wanted->Limit));
  const std::vector<const Posting*> page(found.begin() + ptrdiff_t(from),
                                         found.begin() + ptrdiff_t(std::min(found.size(), from + size)));
  return Reply::json(document([&](Out& out) {
    // Later pages say 0, so a reader must keep the number from the first one.
    out.member("total", from == 0 ? found.size() : 0);  // only the first page knows it
    out.key("jobPostings");
    objects(out, page, [&](const Posting* posting) {
      out.member("title", posting->Title);
      out.member("externalPath", workdayPath(*posting));
      // With several places the list names none of them; they stand in the posting's details.
      out.member("locationsText", posting->Places.empty()       ? "Remote"
                                  : posting->Places.size() == 1 ? posting->Places[0].City
                                                                : "2 Locations");
      out.member("postedOn", postedOn(*posting, market.today()));
      // Odd numbers have no `remoteType` at all, so a reader can't count on it.
      if (posting->Number % 2 == 0) out.member("remoteType", remoteType(*posting));
      out.member("bulletFields", std::vector<std::string>{postingID("workday", *posting)});
    });
    out.member("facets", std::vector<std::string>());
    out.member("userAuthenticated", false);
  }));
}

// Writes members into an object that the caller has opened and will close, so that the details can
// add more after them.
static void smartRecruitersPosting(Out& out, const Company& company, const Posting& posting) {
  const Place place = posting.Places.empty() ? Place() : posting.Places[0];
  const std::string id = postingID("smartrecruiters", posting);
  out.member("id", id);
  out.member("uuid", posting.UUID);
  out.member("name", posting.Title);
  object(out, "company", [&] {
    out.member("identifier", company.Slug);
    out.member("name", company.Name);
  });
  out.member("releasedDate", posting.PostedAt.rfc3339());
  object(out, "location", [&] {
    out.member("city", place.City);
    out.member("region", place.RegionCode);
    out.member("country", text::lower(place.CountryCode));
    out.member("remote", posting.Mode == "remote");
    out.member("hybrid", posting.Mode == "hybrid");
    // Needs a city and an even number; otherwise the place has to be put together from its parts.
    if (!place.City.empty() && posting.Number % 2 == 0)
      out.member("fullLocation", fmt::format("{}, {}, {}", place.City, place.Region, place.Country));
  });
  object(out, "department", [&] {
    // When 3 divides the number, `department` is an empty object, and the name is found under
    // `function` alone.
    if (posting.Number % 3 != 0) out.member("label", posting.Department);
  });
  object(out, "function", [&] {
    out.member("id", posting.Family);
    out.member("label", posting.Department);
  });
  object(out, "typeOfEmployment", [&] {
    out.member("id", "permanent");
    out.member("label", posting.Employment == "full-time" ? "Full-time" : posting.Employment);
  });
  out.member("ref", fmt::format("https://api.smartrecruiters.com/v1/companies/{}/postings/{}", company.Slug, id));
}

static Reply smartRecruitersDetails(const Company* company, std::string_view id) {
  // `company` can be null, as the caller passes on whatever `find` gave. It is dereferenced below,
  // once a posting has been found.
  const Posting* posting = openPosting(company, id);
  if (!posting) return Reply::json("{\"message\":\"Posting not found\"}", 404);
  return Reply::json(document([&](Out& out) {
    smartRecruitersPosting(out, *company, *posting);
    const std::string page =
        fmt::format("https://jobs.smartrecruiters.com/{}/{}-{}", company->Slug, id, posting->slug());
    out.member("active", true);
    out.member("postingUrl", page);
    out.member("applyUrl", page + "?oga=true");
    if (posting->Pay)
      object(out, "compensation", [&] {
        out.member("min", posting->Pay->Min);
        out.member("max", posting->Pay->Max);
        out.member("currency", posting->Pay->Currency);
        // "month" becomes "MONTHLY".
        out.member("period", text::upper(posting->Pay->Interval) + "LY");
      });
    object(out, "jobAd", [&] {
      object(out, "sections", [&] {
        object(out, "companyDescription", [&] {
          out.member("title", "Company Description");
          // The company's text is escaped and wrapped here, while the posting's `html()` is
          // already markup and goes in unchanged.
          out.member("text", "<p>" + xmlEscaped(company->About) + "</p>");
        });
        object(out, "jobDescription", [&] {
          out.member("title", "Job Description");
          out.member("text", posting->html());
        });
        object(out, "qualifications", [&] {
          out.member("title", "Qualifications");
          out.member("text", "");
        });
      });
    });
  }));
}

Reply answerSmartRecruiters(const Market& market, const Request& request) {
  // The fixed start of the listing's pattern, up to its first placeholder.
  const std::string prefix(text::cut(sites::smartrecruiters::Listing, "{").before);
  // "acme/postings" gives two segments and means the list; a third one is the id and leads to the
  // details. The split comes before the prefix is tested, but its parts are used after that.
  const auto segments = text::split(text::withoutPrefix(request.Path, prefix), "/");  // company, postings, id
  if (!request.Path.starts_with(prefix) || segments.size() < 2) return Reply::json("{\"message\":\"Not found\"}", 404);
  const Company* company = market.find("smartrecruiters", segments[0]);
  if (segments.size() > 2) return smartRecruitersDetails(company, segments[2]);

  std::vector<const Posting*> found;  // a company that doesn't exist looks like one without postings
  if (company)
    for (const auto* posting : openPostings(*company))
      if (posting->matches(request.Query.get("q"))) found.push_back(posting);
  // No limit means 10; others are brought into 1 to 100.
  const size_t limit = size_t(std::clamp<int64_t>(text::integer(request.Query.get("limit")).value_or(10), 1, 100));
  // With 30 found, offset 25 gives the last five. Offset 40 is held at 30 and gives an empty page,
  // unlike Workday's return to the start, and the reply then says 30 as its offset.
  const size_t from =
      std::min(found.size(), size_t(std::max<int64_t>(0, text::integer(request.Query.get("offset")).value_or(0))));
  const std::vector<const Posting*> page(found.begin() + ptrdiff_t(from),
                                         found.begin() + ptrdiff_t(std::min(found.size(), from + limit)));
  return Reply::json(document([&](Out& out) {
    out.member("offset", from);
    out.member("limit", limit);
    out.member("totalFound", found.size());
    out.key("content");
    // Dereferencing `company` holds here because the page has postings just when the company was
    // found.
    objects(out, page, [&](const Posting* posting) { smartRecruitersPosting(out, *company, *posting); });
  }));
}

}  // namespace quillon::standins
