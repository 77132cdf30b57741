// Google Jobs searches are answered by the Quillon service. This reader asks SerpApi itself, for a client with a key of
// its own; the program sets none.
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/digest.h"
#include "base/url.h"
#include "judge/markup.h"
#include "judge/work_mode.h"
#include "sites/hosts.h"
#include "sites/postings.h"
#include "sites/searches.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Option {
  std::string Link;
  static void fields(auto& self, auto&& field) { field("link", self.Link); }
};
// One posting as the search returns it. `Apply` holds the places where one can apply, and their
// order matters to jobOf.
struct Found {
  std::string ID, Title, Company, Location, Description, ShareLink;
  Few<Option> Apply;
  static void fields(auto& self, auto&& field) {
    field("job_id", self.ID);
    field("title", self.Title);
    field("company_name", self.Company);
    field("location", self.Location);
    field("description", self.Description);
    field("share_link", self.ShareLink);
    field("apply_options", self.Apply);
  }
};
struct Pagination {
  std::string Next;
  static void fields(auto& self, auto&& field) { field("next_page_token", self.Next); }
};
struct Page {
  Few<Found> Results;
  // The type is written with its namespace because the member has the same name; without it the
  // name would change its meaning inside the class.
  ats::Pagination Pagination;
  static void fields(auto& self, auto&& field) {
    field("jobs_results", self.Results);
    field("serpapi_pagination", self.Pagination);
  }
};

// An employer's own posting is worth more than a job search engine's copy of it.
jobs::Job jobOf(const Found& found) {
  // The job starts out as one of the search itself. A link to a known board below replaces source,
  // slug and external id together.
  jobs::Job job;
  job.Source = "google_jobs";
  job.BoardSlug = "search";
  // A hash gives an id of fixed length, 24 hex digits, that is the same whenever the posting has
  // the same job_id.
  job.ExternalID = sha256Hex(found.ID).substr(0, 24);
  job.URL = found.ShareLink;
  bool direct = false;
  for (const auto& option : found.Apply) {
    const auto url = Url::parse(option.Link);
    if (!url || url->Host.empty()) continue;
    // A link that names a posting on a known board settles everything: the job takes that board's
    // identity, and the options after it are not looked at.
    if (const auto posting = sites::ResolveURL(option.Link); posting && !posting->ID.empty()) {
      job.Source = posting->Source;
      job.BoardSlug = posting->Slug;
      job.ExternalID = posting->ID;
      job.ApplyURL = option.Link;
      job.FromLink = true;
      break;
    }
    if (job.ApplyURL.empty() || (!direct && !sites::IsAggregatorHost(url->hostName()))) job.ApplyURL = option.Link;
    direct = !sites::IsAggregatorHost(url->hostName());
  }
  // Made only after the loop, since each of its three parts may have been replaced there.
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  // The share link serves only when no option had a usable address.
  job.URL = firstFilled({job.ApplyURL, job.URL});
  job.Title = trimmed(found.Title);
  job.Company = trimmed(found.Company);
  job.Location = trimmed(found.Location);
  job.DescriptionText = judge::Collapse(found.Description);
  // There is no field for the work mode, so the hint is empty and only place and title are judged.
  job.WorkMode = judge::InferWorkMode("", {job.Location, job.Title});
  return job;
}

}  // namespace

// Reads page after page, each found through the token of the one before. A failure on any page
// fails the whole search; the jobs of earlier pages are not returned.
Result<Jobs> fetchGoogleJobs(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  const auto search = TRY(sites::ParseGoogleJobsSearch(board.Slug));
  if (core.serpKey().empty()) return fail("ats: google_jobs needs a SerpApi key");
  Query query = search.Params();
  query.set("engine", "google_jobs");
  query.set("api_key", core.serpKey());
  const std::string base = core.hostBase("google_jobs");
  // No limit on the number of jobs: the page count in the search is what ends the reading.
  Taken taken(INT64_MAX);
  for (int64_t number = 1; number <= search.Pages; ++number) {
    Page page;
    // When the context has ended, its own error is returned by the check, so the caller can still
    // tell a cancelled search from a failed one.
    if (auto done = core.getJSON(context, base + "/search.json?" + query.text(), page); !done) {
      TRY(context.check());
      // A new error: what it would wrap holds the address, and that the key.
      const std::string text = text::replaceAll(done.error().text(), queryEscaped(core.serpKey()), "REDACTED");
      // The key can stand in the message as it is or escaped for a query, so both forms are
      // replaced.
      return fail(Error(text::replaceAll(text, core.serpKey(), "REDACTED")));
    }
    for (const auto& found : page.Results) taken.add(jobOf(found));
    if (page.Pagination.Next.empty()) break;
    // The token joins the same query, so the following pages are asked for with the same words and
    // filters.
    query.set("next_page_token", page.Pagination.Next);
  }
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
