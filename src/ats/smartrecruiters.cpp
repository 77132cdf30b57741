/*
 * Reads jobs from SmartRecruiters in two stages. listSmartRecruiters pages through a company's
 * postings and makes a job of each with srJob, marked as lacking details; srDetails later fetches
 * one posting and adds description, pay and links. Both build their address with srAPI, so a
 * company name it refuses fails before a request is made. The structs mirror the service's JSON,
 * each naming its keys in fields().
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/task.h"
#include "base/url.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Label {
  std::string Text;
  static void fields(auto& self, auto&& field) { field("label", self.Text); }
};
struct Location {
  std::string City, Region, Country, Full;
  bool Remote = false, Hybrid = false;
  static void fields(auto& self, auto&& field) {
    field("city", self.City);
    field("region", self.Region);
    field("country", self.Country);
    field("remote", self.Remote);
    field("hybrid", self.Hybrid);
    field("fullLocation", self.Full);
  }
};
struct Posting {
  std::string ID, Name, ReleasedDate;
  Named Company;
  Location Where;
  Label Department, Function, Employment;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("name", self.Name);
    field("company", self.Company);
    field("releasedDate", self.ReleasedDate);
    field("location", self.Where);
    field("department", self.Department);
    field("function", self.Function);
    field("typeOfEmployment", self.Employment);
  }
};
// TotalFound counts the matches on all pages, Content holds those of one.
struct Page {
  int64_t TotalFound = 0;
  Few<Posting> Content;
  static void fields(auto& self, auto&& field) {
    field("totalFound", self.TotalFound);
    field("content", self.Content);
  }
};
struct Section {
  std::string Title, Text;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("text", self.Text);
  }
};
struct Sections {
  Section Company, Job, Qualifications, Additional;
  static void fields(auto& self, auto&& field) {
    field("companyDescription", self.Company);
    field("jobDescription", self.Job);
    field("qualifications", self.Qualifications);
    field("additionalInformation", self.Additional);
  }
};
struct JobAd {
  // The member has the same name as its type, so the type is written with its namespace.
  ats::Sections Sections;
  static void fields(auto& self, auto&& field) { field("sections", self.Sections); }
};
struct Pay {
  double Min = 0, Max = 0;
  std::string Currency, Period;  // "YEARLY"
  static void fields(auto& self, auto&& field) {
    field("min", self.Min);
    field("max", self.Max);
    field("currency", self.Currency);
    field("period", self.Period);
  }
};
struct Detail {
  std::string Name, PostingURL, ApplyURL;
  // Optional, because a missing flag must not be read as closed.
  std::optional<bool> Active;
  JobAd Ad;
  std::optional<ats::Pay> Pay;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("postingUrl", self.PostingURL);
    field("applyUrl", self.ApplyURL);
    field("active", self.Active);
    field("jobAd", self.Ad);
    field("compensation", self.Pay);
  }
};

// Works with one amount: 0 and 90000 give 90000 to 90000, and so do 90000 and 0. No positive
// amount, or a maximum below the minimum, gives no pay.
std::optional<jobs::Compensation> payOf(const Pay& pay) {
  const int64_t min = rounded(pay.Min), max = rounded(pay.Max), low = min > 0 ? min : max;
  if (low <= 0 || (max > 0 && max < low)) return {};
  return judge::PaidFor(pay.Period, {low, std::max(low, max), text::upper(text::trim(pay.Currency))}, "year");
}

Result<std::string> srAPI(const Core& core, std::string_view company) {
  const std::string name = TRY(sites::SmartRecruitersCompany(company));
  return core.hostBase("smartrecruiters") + filled(sites::smartrecruiters::Listing, {{"slug", name}});
}

// The service's full text is preferred; city, region and country are joined when it gives nothing.
std::string placeOf(const Location& where) {
  const auto parts = text::split(where.Full, ",");
  return firstFilled(
      {judge::JoinPlace(parts), judge::JoinPlace({where.City, where.Region, text::upper(where.Country)})});
}

jobs::Job srJob(const jobs::Board& board, const Posting& posting) {
  jobs::Job job = newJob("smartrecruiters", board.Slug, posting.ID);
  job.Company = firstFilled({board.Company, posting.Company.Name, board.Slug});
  job.Title = trimmed(posting.Name);
  job.Location = placeOf(posting.Where);
  job.Department = firstFilled({posting.Department.Text, posting.Function.Text});
  job.EmploymentType = trimmed(posting.Employment.Text);
  // A link made from the slug and id, used until srDetails finds the posting's own.
  job.URL = job.ApplyURL = fmt::format("https://{}/{}/{}", sites::smartrecruiters::Host, board.Slug, posting.ID);
  job.PostedAt = parseTime(posting.ReleasedDate);
  // If both flags are set, remote wins. Without either, the stated mode is empty and location and
  // title are what is left to judge by.
  job.WorkMode = judge::InferWorkMode(posting.Where.Remote   ? judge::Remote
                                      : posting.Where.Hybrid ? judge::Hybrid
                                                             : std::string_view(),
                                      {job.Location, job.Title});
  job.DetailsPending = true;
  return job;
}

}  // namespace

Result<Jobs> listSmartRecruiters(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  const std::string address = TRY(srAPI(core, board.Slug));
  const std::string search = trimmed(listing.SearchText);
  // A search is not cut off by age, so the cutoff stays zero for it.
  const Time cutoff = search.empty() ? listCutoff(listing.Since) : Time();
  const int64_t limit = listing.Limit > 0 ? listing.Limit : core.mostJobs();
  // A small limit also makes the page small: listSearched asks for 60, and one full page of 60 is
  // then enough.
  const int64_t pageSize = std::min<int64_t>(limit, 100);
  Taken taken(limit);
  bool known = false;
  int64_t total = 0;
  // Runs on each way out, failures included. If the first page fails, Known is still false, and
  // listSearched then makes no searches.
  Finally covered([&] {
    if (!listing.Coverage) return;
    const int64_t listed = int64_t(taken.jobs.size());
    *listing.Coverage = {.Known = known, .Total = total, .Listed = listed, .Complete = known && listed >= total};
  });

  for (int64_t offset = 0; !taken.full(); offset += pageSize) {
    std::string next = fmt::format("{}?limit={}&offset={}", address, pageSize, offset);
    if (!search.empty()) next += "&q=" + queryEscaped(search);
    Page page;
    if (auto done = core.getJSON(context, std::move(next), page); !done) {
      // An ended context is a failure, even when some pages were already read.
      TRY(context.check());
      // A later page that fails keeps the jobs read so far. The coverage shows the gap, since
      // fewer are listed than the total.
      if (offset > 0 && !taken.jobs.empty()) break;
      return fail(done.error());
    }
    known = true;
    // Pages may report different totals while postings change; the largest is kept, so the list
    // isn't called complete too soon.
    total = std::max(total, page.TotalFound);
    // An empty page doesn't count as old, nor does any page when there is no cutoff.
    bool allOld = !cutoff.isZero() && !page.Content.empty();
    int added = 0;
    for (const auto& posting : page.Content) {
      const Time released = parseTime(posting.ReleasedDate);
      // One recent or undated posting is enough to go on to the next page.
      if (released.isZero() || released >= cutoff) allOld = false;
      if (!posting.ID.empty()) added += taken.add(srJob(board, posting));
    }
    const int64_t size = int64_t(page.Content.size());
    // Stops when a page added nothing, is wholly older than the cutoff, came back short or reaches
    // the total. With 250 postings and pages of 100 the offsets are 0, 100 and 200, and the third
    // page ends it with its 50.
    if (added == 0 || allOld || size < pageSize || offset + size >= page.TotalFound) break;
  }
  // Copied, not moved: the coverage is written after the result is made and still counts these
  // jobs.
  return taken.jobs;
}

Result<jobs::Job> srDetails(Core& core, const Context& context, const jobs::Job& listed) {
  const std::string address = TRY(srAPI(core, listed.BoardSlug));
  Detail detail;
  TRY(core.getJSON(context, address + "/" + pathEscaped(listed.ExternalID), detail));
  // True for an explicit false alone; an empty optional doesn't equal false.
  if (detail.Active == false) return fail(ErrPostingClosed);
  // Starts from the listed job, so what the details leave out keeps its earlier value.
  jobs::Job job = listed;
  std::vector<std::string> parts;
  const Sections& sections = detail.Ad.Sections;
  // The job itself comes first and the company's description last, whatever order the service
  // sends.
  for (const Section* section : {&sections.Job, &sections.Qualifications, &sections.Additional, &sections.Company}) {
    std::string text = judge::HTMLToText(section->Text);
    // A section without text is left out together with its title.
    if (text.empty()) continue;
    const std::string title = trimmed(section->Title);
    parts.push_back(title.empty() ? std::move(text) : title + "\n" + text);
  }
  job.DescriptionText = trimmed(text::join(parts, "\n\n"));
  job.Title = firstFilled({detail.Name, job.Title});
  if (detail.Pay) job.Pay = payOf(*detail.Pay);
  job.URL = firstFilled({detail.PostingURL, job.URL});
  // Set after the URL, so that the fallback is the posting's own page if there is one.
  job.ApplyURL = firstFilled({detail.ApplyURL, job.URL});
  return job;
}

}  // namespace quillon::ats
