/*
 * Turns a board's slug into a search and reads at most two pages of its results. Each posting goes
 * through jobicyPosting, which fills a RemotePosting and lets that decide whether it becomes a
 * job; Taken collects them up to the limit. The same query serves both requests, with the cursor
 * of the first page added for the second.
 */
#include "ats/records_internal.h"
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "base/url.h"
#include "judge/eligibility.h"
#include "sites/searches.h"
#include "sites/services.h"

namespace quillon::ats {
namespace {

struct Posting {
  json::Raw ID;  // a number
  std::string URL, Title, Company, Geo, Description, PubDate, Currency, Period;
  Few<std::string> Types;
  std::optional<double> SalaryMin, SalaryMax;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("url", self.URL);
    field("jobTitle", self.Title);
    field("companyName", self.Company);
    field("jobType", self.Types);
    field("jobGeo", self.Geo);
    field("jobDescription", self.Description);
    field("pubDate", self.PubDate);
    field("salaryMin", self.SalaryMin);
    field("salaryMax", self.SalaryMax);
    field("salaryCurrency", self.Currency);
    field("salaryPeriod", self.Period);
  }
};
struct Page {
  Few<Posting> Jobs;
  std::string NextCursor;
  bool HasMore = false;
  static void fields(auto& self, auto&& field) {
    field("nextCursor", self.NextCursor);
    field("hasMore", self.HasMore);
    field("jobs", self.Jobs);
  }
};

std::optional<jobs::Job> jobicyPosting(const Posting& posting, std::string_view country) {
  RemotePosting remote{.Source = "jobicy",
                       .Company = posting.Company,
                       .Title = posting.Title,
                       .ID = posting.ID.text,
                       .Page = posting.URL,
                       .Apply = posting.URL,
                       .Description = posting.Description,
                       .Country = country};
  // Empty parts are skipped: "Brazil, , Portugal" gives two places. Whatever counts as worldwide
  // gets one common spelling.
  for (const auto part : text::split(posting.Geo, ","))
    if (const auto place = text::trim(part); !place.empty())
      remote.Places.emplace_back(judge::Worldwide(place) ? "Worldwide" : place);
  // One bound is enough for pay; the missing one is passed on as 0.
  if (posting.SalaryMin || posting.SalaryMax)
    remote.Pay =
        remotePay(posting.Currency, posting.Period, posting.SalaryMin.value_or(0), posting.SalaryMax.value_or(0));
  if (!posting.Types.empty()) remote.Employment = posting.Types[0];
  remote.Posted = parseTime(posting.PubDate);
  return remote.job();
}

}  // namespace

Result<Jobs> listJobicy(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  sites::JobicySearch search;
  // "all" leaves the search empty, so none of the three filters below is sent.
  if (text::trim(board.Slug) != "all") search = TRY(sites::ParseJobicySearch(board.Slug));
  const auto country = jobicyCountry(search.Geo);
  Query query;
  query.set("count", "100");
  if (!search.Geo.empty()) query.set("geo", search.Geo);
  if (!search.Industry.empty()) query.set("industry", search.Industry);
  if (!search.Tag.empty()) query.set("tag", search.Tag);

  // Two pages of 100 give no more than 200, and the core's own limit may be lower.
  Taken taken(std::min<int64_t>(core.mostJobs(), 200));
  for (int request = 0; request < 2 && !taken.full(); ++request) {
    Page page;
    if (auto done = core.getJSON(
            context, core.hostBase("jobicy") + std::string(sites::jobicy::Listing) + "?" + query.text(), page);
        !done) {
      // Without the first page there is nothing to return, so its error is passed on. If the
      // second fails, the jobs of the first are kept, unless the context has ended: then the
      // caller must learn of it.
      if (request == 0 || context.ended()) return fail(done.error());
      break;
    }
    for (const auto& posting : page.Jobs)
      if (auto job = jobicyPosting(posting, country)) taken.add(std::move(*job));
    // Any one of these ends the reading. Without a cursor the next request would ask for the first
    // page again.
    if (!page.HasMore || page.NextCursor.empty() || page.Jobs.empty()) break;
    query.set("cursor", page.NextCursor);
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
