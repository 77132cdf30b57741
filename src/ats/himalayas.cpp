/*
 * Searches Himalayas by words and country and reads at most three pages of 20 postings. Each
 * posting is checked for its expiry date and for an address of the expected form, from which the
 * employer's slug and the posting's id are taken. The rest goes through RemotePosting, the common
 * way to a job for remote postings. A failure after the first page costs only the pages not yet
 * read.
 */
#include "ats/records_internal.h"
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "base/url.h"
#include "judge/countries.h"
#include "sites/postings.h"
#include "sites/searches.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

// The number of postings on a full page. It is not sent with the query but only used to recognise
// the last page, so it has to agree with what the service returns.
constexpr size_t pageSize = 20;

struct Posting {
  std::string Title, Company, Employment, Period, Currency, Description, Apply, GUID;
  // Optional, so that a salary that isn't given can be told from one of 0.
  std::optional<double> SalaryMin, SalaryMax;
  Few<std::string> Places;
  int64_t PubDate = 0, ExpiryDate = 0;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("companyName", self.Company);
    field("employmentType", self.Employment);
    field("minSalary", self.SalaryMin);
    field("maxSalary", self.SalaryMax);
    field("salaryPeriod", self.Period);
    field("currency", self.Currency);
    field("locationRestrictions", self.Places);
    field("description", self.Description);
    field("pubDate", self.PubDate);
    field("expiryDate", self.ExpiryDate);
    field("applicationLink", self.Apply);
    field("guid", self.GUID);
  }
};
struct Page {
  Few<Posting> Jobs;
  static void fields(auto& self, auto&& field) { field("jobs", self.Jobs); }
};

// Seconds; one page of the vendor speaks of milliseconds.
Time himalayasTime(int64_t date) { return date > 100'000'000'000 ? unixTimeMillis(date) : unixTime(date); }

std::optional<jobs::Job> himalayasPosting(const Posting& posting, std::string_view country, const Time& now) {
  const Time expiry = himalayasTime(posting.ExpiryDate);
  // A zero time means that no expiry date is known, and such a posting is kept.
  if (!expiry.isZero() && expiry < now) return {};
  const auto page = Url::parse(text::trim(posting.GUID));
  const auto path = page ? sites::PathSegments(*page) : std::vector<std::string>();
  const auto isSlug = [](const std::string& slug) { return sites::IsLabel(slug) && slug.size() <= 160; };
  // The path has to be companies/<employer>/jobs/<posting>: "/companies/acme/jobs/engineer" gives
  // the slug "acme" and the id "engineer". Anything else is dropped, since both parts become part
  // of the job's id.
  if (path.size() != 4 || path[0] != "companies" || path[2] != "jobs" || !isSlug(path[1]) || !isSlug(path[3]))
    return {};
  RemotePosting remote{.Source = "himalayas",
                       .Title = posting.Title,
                       .ID = path[3],
                       .Page = posting.GUID,
                       .Apply = posting.Apply,
                       .Description = posting.Description,
                       .Places = posting.Places,
                       .Country = country,
                       .Employment = posting.Employment};
  // Without a company name the employer's slug from the address is shown.
  remote.Company = firstFilled({posting.Company, path[1]});
  // A posting without restrictions is open to everyone, and an empty list would not say so.
  if (remote.Places.empty()) remote.Places.push_back("Worldwide");
  remote.Posted = himalayasTime(posting.PubDate);
  // One bound is enough for a pay; the missing one is passed on as 0.
  if (posting.SalaryMin || posting.SalaryMax)
    remote.Pay =
        remotePay(posting.Currency, posting.Period, posting.SalaryMin.value_or(0), posting.SalaryMax.value_or(0));
  auto job = remote.job();
  if (job) {
    // The board of such a job is its employer, not the search that found it. The id contains the
    // slug, so it has to be made again after this change.
    job->BoardSlug = path[1];
    job->ID = sites::JobID(job->Source, job->BoardSlug, job->ExternalID);
  }
  return job;
}

}  // namespace

// The country's name is looked up once for all postings, while the query itself carries the code
// from the slug. Without words the newest postings are asked for.
Result<Jobs> listHimalayas(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  const auto search = TRY(sites::ParseHimalayasSearch(board.Slug));
  const auto country = judge::CountryName(search.Country);
  const Time now = core.now();
  Query query;
  if (search.Query.empty())
    query.set("sort", "recent");
  else
    query.set("q", search.Query);
  if (!search.Country.empty()) query.set("country", search.Country);

  // Three pages of 20 can't give more than 60, and a smaller limit of the client ends the reading
  // earlier.
  Taken taken(std::min<int64_t>(core.mostJobs(), 60));
  for (int number = 1; number <= 3 && !taken.full(); ++number) {
    query.set("page", std::to_string(number));
    Page page;
    if (auto done = core.getJSON(
            context, core.hostBase("himalayas") + std::string(sites::himalayas::Search) + "?" + query.text(), page);
        !done) {
      // The first page has to succeed. Later failures leave the jobs found so far as the result,
      // unless the context has ended, which the caller must be told.
      if (number == 1 || context.ended()) return fail(done.error());
      break;
    }
    for (const auto& posting : page.Jobs)
      if (auto job = himalayasPosting(posting, country, now)) taken.add(std::move(*job));
    // Counts what the page held and not what was kept, so a full page with expired postings
    // doesn't end the search.
    if (page.Jobs.size() < pageSize) break;
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
