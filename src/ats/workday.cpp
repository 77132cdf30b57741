// Workday has no public interface: these are the requests that its career sites send themselves.
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "base/pattern.h"
#include "base/phrases.h"
#include "base/task.h"
#include "base/url.h"
#include "jobs/sources.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/work_mode.h"
#include "sites/postings.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

// Serves as the limit of a request, as the step between offsets, and as the measure of a full
// page: a page with fewer postings ends the listing.
constexpr int pageSize = jobs::SourceNamed("workday").PageSize;

// The body that listWorkday posts. It sets only the offset and the search text, so the facets go
// out empty and the limit stays one page.
struct PageRequest {
  std::map<std::string, std::vector<std::string>> Facets;
  int64_t Limit = pageSize, Offset = 0;
  std::string SearchText;
  static void fields(auto& self, auto&& field) {
    field("appliedFacets", self.Facets);
    field("limit", self.Limit);
    field("offset", self.Offset);
    field("searchText", self.SearchText);
  }
};
struct Posting {
  std::string Title, ExternalPath, Locations, PostedOn, RemoteType;
  Few<std::string> Bullets;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("externalPath", self.ExternalPath);
    field("locationsText", self.Locations);
    field("postedOn", self.PostedOn);
    field("remoteType", self.RemoteType);
    field("bulletFields", self.Bullets);
  }
};
struct Page {
  int64_t Total = 0;
  Few<Posting> Postings;
  static void fields(auto& self, auto&& field) {
    field("total", self.Total);
    field("jobPostings", self.Postings);
  }
};
struct Country {
  std::string Descriptor, Code;
  static void fields(auto& self, auto&& field) {
    field("descriptor", self.Descriptor);
    field("alpha2Code", self.Code);
  }
};
struct RequisitionLocation {
  std::string Descriptor;
  // Written with its namespace because the member takes the type's own name, which would otherwise
  // change its meaning inside the struct.
  ats::Country Country;
  static void fields(auto& self, auto&& field) {
    field("descriptor", self.Descriptor);
    field("country", self.Country);
  }
};
struct PostingInfo {
  std::string Title, Description, Location, PostedOn, StartDate, TimeType, RemoteType, ExternalURL;
  Few<std::string> AdditionalLocations;
  // Optional, so that a reply without the field differs from an explicit false. Only the latter
  // makes workdayDetails report the posting as closed.
  std::optional<bool> CanApply;
  ats::Country Country;
  ats::RequisitionLocation Requisition;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("jobDescription", self.Description);
    field("location", self.Location);
    field("additionalLocations", self.AdditionalLocations);
    field("postedOn", self.PostedOn);
    field("startDate", self.StartDate);
    field("timeType", self.TimeType);
    field("remoteType", self.RemoteType);
    field("externalUrl", self.ExternalURL);
    field("canApply", self.CanApply);
    field("country", self.Country);
    field("jobRequisitionLocation", self.Requisition);
  }
};
struct Detail {
  PostingInfo Info;
  static void fields(auto& self, auto&& field) { field("jobPostingInfo", self.Info); }
};

struct Address {
  sites::WorkdaySlug slug;
  std::string api;   // what requests for this board begin with
  std::string site;  // what its postings' pages begin with
};
// Splits the slug into tenant, label and site and builds both prefixes from them. Tenant "acme"
// and label "wd5" give the host "acme.wd5". The API prefix goes through core.hostBase, while the
// pages' prefix is put together here, so the two need not share a host.
Result<Address> workdayAPI(const Core& core, std::string_view slug) {
  Address address;
  address.slug = TRY(sites::ParseWorkdaySlug(slug));
  const auto& [tenant, label, site] = address.slug;
  const std::string host = tenant + "." + label;
  address.api =
      core.hostBase("workday", host, slug) + filled(sites::workday::Board, {{"tenant", tenant}, {"site", site}});
  address.site = fmt::format("https://{}.{}/{}", host, sites::workday::Domain, site);
  return address;
}

// "Posted 3 Days Ago" as a date, or zero.
Time workdayPostedOn(std::string_view text, const Time& now) {
  // The optional plus sign lets "Posted 30+ Days Ago" match. It is then dated exactly 30 days
  // back, at the start of that UTC day.
  static const Pattern daysAgo(R"((?i)posted\s+(\d+)\+?\s+days?\s+ago)");
  const std::string lower = text::lower(text);
  const Time today = startOfUTCDay(now);
  if (text::contains(lower, "today")) return today;
  if (text::contains(lower, "yesterday")) return today - 24h;
  const auto match = daysAgo.find(text);
  const auto days = match ? text::integer((*match)[1]) : std::nullopt;
  // The bound keeps an absurd count from becoming a date. A text without a usable count gives the
  // zero time, which Reading::add treats as an unknown age, not as an old one.
  return days && *days < 36500 ? today - std::chrono::hours(24 * *days) : Time();
}

// The place between "job" and the title: "/job/New-York---Remote/Engineer_R1".
std::string workdayPathLocation(std::string_view path) {
  const auto segments = text::split(text::trimOf(path, "/"), "/");
  const auto job = std::find(segments.begin(), segments.end(), "job");
  // Exactly two segments must follow "job", the place and the title. "/job/Engineer_R1" leaves a
  // distance of 2 and a path without "job" one of 0, so both give an empty place.
  if (segments.end() - job != 3) return {};
  std::vector<std::string> parts;
  const std::string place = pathUnescaped(job[1]).value_or("");
  // The triple hyphen is split off before single hyphens become blanks, so "New-York---Remote"
  // ends as "New York - Remote".
  for (const auto part : text::split(place, "---")) parts.push_back(text::squash(text::replaceAll(part, "-", " ")));
  return text::join(parts, " - ");
}

// The path as it may stand in an address. Some boards list it with blanks, or with a "%" that escapes nothing.
std::string writtenPath(std::string_view path) {
  Url url;
  for (size_t i = 0; i < path.size(); ++i) {
    url.RawPath += path[i];
    // Tests the "%" with the two characters after it. "%20" stays as it is, while "50%-off"
    // becomes "50%25-off"; at the end of the path substr just returns less.
    if (path[i] == '%' && !pathUnescaped(path.substr(i, 3))) url.RawPath += "25";
  }
  return url.text();
}

// Adds the country only where judge::NamesPlace doesn't recognise the location by itself: an
// unrecognised "Building 4" with "Germany" becomes "Building 4, Germany". If either text is empty,
// the location comes back unchanged.
std::string workdayWithCountry(const std::string& location, std::string_view country) {
  return location.empty() || country.empty() || judge::NamesPlace(location) ? location
                                                                            : fmt::format("{}, {}", location, country);
}
// Each company has words of its own: "Flex", "Hybrid Remote", "On Campus/Onsite".
std::string_view workdayRemoteType(std::string_view text) {
  static const Phrases hybrid{"flex", "hybrid"};
  // Has to come before the general judgement: "Hybrid Remote" also holds the word "Remote", and
  // here hybrid wins.
  if (hybrid.in(judge::NormText(text))) return judge::Hybrid;
  return judge::InferWorkMode(text, {text});
}
// Brings three spellings each of full and part time to one form, whatever their case. Other
// values, such as "Contract", are kept with only the blanks around them removed.
std::string workdayTimeType(std::string_view text) {
  const std::string type = text::lower(text::trim(text));
  if (type == "full time" || type == "full-time" || type == "full_time") return "Full-time";
  if (type == "part time" || type == "part-time" || type == "part_time") return "Part-time";
  return trimmed(text);
}

// One listing while it is being read.
struct Reading {
  // The board and the address are held by reference, so both must outlive the reading. In
  // listWorkday they do.
  const jobs::Board& board;
  const Address& address;
  const Time now, cutoff;
  const int64_t limit;
  Jobs jobs = {};
  // Paths of the postings kept so far, so that a posting carried by two pages is listed once.
  std::unordered_set<std::string> paths = {};

  struct Step {
    int added = 0;
    bool allOld = false;
  };
  Step add(const Page& page) {
    // A page can be all old only if there is a cutoff and the page has postings. One posting that
    // is recent or has no known date is enough to clear the flag.
    Step step{0, !cutoff.isZero() && !page.Postings.empty()};
    for (const auto& posting : page.Postings) {
      const Time posted = workdayPostedOn(posting.PostedOn, now);
      // Stands before the skip below, so postings that are repeated or over the limit still count
      // towards the page's age. The cutoff drops no single posting: old ones are kept too and only
      // help to end the paging.
      if (posted.isZero() || posted >= cutoff) step.allOld = false;
      // The order matters: a path is remembered only once the posting has a path and there is room
      // for it.
      if (posting.ExternalPath.empty() || int64_t(jobs.size()) >= limit || !paths.insert(posting.ExternalPath).second)
        continue;
      jobs.push_back(jobOf(posting, posted));
      ++step.added;
    }
    return step;
  }
  jobs::Job jobOf(const Posting& posting, const Time& posted) const {
    jobs::Job job = newJob("workday", board.Slug,
                           sites::WorkdayExternalID(posting.ExternalPath,
                                                    posting.Bullets.empty() ? std::string_view() : posting.Bullets[0]));
    job.Company = firstFilled({board.Company, address.slug.Tenant});
    job.Title = trimmed(posting.Title);
    // The listing's own text comes first. The place read from the path is used only when that text
    // is empty.
    job.Location = firstFilled({posting.Locations, workdayPathLocation(posting.ExternalPath)});
    job.WorkMode = judge::InferWorkMode(workdayRemoteType(posting.RemoteType), {job.Location, job.Title});
    job.URL = job.ApplyURL = address.site + writtenPath(posting.ExternalPath);
    job.PostedAt = posted;
    job.DetailsPending = true;
    return job;
  }
};

// The posting's path below the API's address. Links that people copied carry a language, an "apply", a query, or the
// host that companies share; addresses that the listing built are taken as they stand.
Result<std::string> pathOf(const jobs::Job& job, const Address& address) {
  // The slash is part of the test, so a site "Careers" doesn't match "Careers2". It also stays at
  // the front of the returned path, which workdayDetails appends straight to the API prefix.
  if (job.URL.starts_with(address.site + "/")) {
    std::string path = job.URL.substr(address.site.size());
    const auto names = text::split(path, "/");
    const bool plain =
        path.find_first_of("?#") == path.npos && std::find(names.begin(), names.end(), "apply") == names.end();
    // The path starts with a slash, so names[0] is empty and names[1] is its first real segment.
    // The size test refuses a bare "/".
    if (plain && path.size() > 1 && names[1] != sites::workday::DetailsWord) return path;
  }
  const auto posting = sites::ReadWorkdayURL(job.URL);
  // Tenant, label and site must all agree with the board, whatever their case. Otherwise the path
  // of another board's posting would be requested from this one.
  if (!posting || posting->Path.empty() || !text::equalFold(posting->Tenant, address.slug.Tenant) ||
      !text::equalFold(posting->Label, address.slug.Label) || !text::equalFold(posting->Site, address.slug.Site))
    return fail("ats: workday posting URL {} is not on {}", text::quoted(job.URL), address.site);
  return posting->Path;
}

}  // namespace

// Reads the first page alone, since its total tells how far to go, then the others in parallel
// batches that are added in page order. A failure of the first page fails the listing; after a
// later one, what was collected so far is returned.
Result<Jobs> listWorkday(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  const Address address = TRY(workdayAPI(core, board.Slug));
  const std::string search = trimmed(listing.SearchText);
  Reading reading{.board = board,
                  .address = address,
                  .now = core.now(),
                  .cutoff = search.empty() ? listCutoff(listing.Since) : Time(),
                  .limit = listing.Limit > 0 ? listing.Limit : core.mostJobs()};
  const auto request = [&](int64_t offset) -> Result<Page> {
    Page page;
    PageRequest body;
    body.Offset = offset;
    body.SearchText = search;
    TRY(core.doJSON(
        context,
        {.Method = "POST", .Address = address.api + std::string(sites::workday::Listing), .Body = json::write(body)},
        page));
    return page;
  };

  const Page first = TRY(request(0));
  // Runs on each return below, early ones included. Those returns copy reading.jobs and don't move
  // it, so the count is still right here.
  Finally covered([&] {
    if (!listing.Coverage) return;
    *listing.Coverage = {.Known = true,
                         .Total = first.Total,
                         .Listed = int64_t(reading.jobs.size()),
                         .Complete = int64_t(reading.jobs.size()) >= first.Total};
  });
  const auto step = reading.add(first);
  if (step.added == 0 || step.allOld || first.Postings.size() < pageSize) return reading.jobs;

  // Only the first page's total counts: later ones often say 0.
  const int64_t bound = std::min(reading.limit, first.Total);
  for (int64_t offset = pageSize; offset < bound && int64_t(reading.jobs.size()) < reading.limit;) {
    std::vector<std::optional<Result<Page>>> batch;
    for (; offset < bound && int64_t(batch.size()) < core.perHost(); offset += pageSize) batch.emplace_back();
    // The offset has already moved past the batch, so each task counts back from its end. With
    // pages of 20 and three tasks starting at 20, the offset is 80 and the tasks ask for 20, 40
    // and 60. Each writes only its own slot.
    inParallel(context, "workday page", batch.size(), batch.size(),
               [&](size_t i) { batch[i] = request(offset - int64_t(batch.size() - i) * pageSize); });
    bool allOld = true;
    for (const auto& page : batch) {
      if (!page || !*page) {
        // A cancelled run must end in an error, not in a list that merely looks short. For other
        // failures the check passes and the partial list is returned.
        TRY(context.check());
        return reading.jobs;
      }
      const auto next = reading.add(**page);
      if (next.added == 0 || (**page).Postings.size() < pageSize) return reading.jobs;
      allOld = allOld && next.allOld;
    }
    // Ends the paging only when each page of the batch was old, so one recent or undated posting
    // leads to another batch.
    if (allOld) break;
  }
  return reading.jobs;
}

Result<jobs::Job> workdayDetails(Core& core, const Context& context, const jobs::Job& listed) {
  const Address address = TRY(workdayAPI(core, listed.BoardSlug));
  const std::string path = TRY(pathOf(listed, address));
  Detail detail;
  TRY(core.getJSON(context, address.api + path, detail));
  const PostingInfo& info = detail.Info;
  // An optional without a value doesn't equal false, so a reply that leaves the field out goes on.
  if (info.CanApply == false) return fail(ErrPostingClosed);

  jobs::Job job = listed;
  const auto& requisition = info.Requisition;
  const std::string base = firstFilled({info.Location, requisition.Descriptor});
  const std::string country =
      firstFilled({requisition.Country.Descriptor, info.Country.Descriptor, requisition.Country.Code});
  // The listed location stays in use, also for the work mode, when the details name no place.
  std::vector<std::string> places{job.Location};
  if (!base.empty()) {
    places = {workdayWithCountry(base, country)};
    // Additional places are compared with the bare base, not with the form that carries the
    // country. "Berlin" with "Munich" and "Berlin" therefore adds only "Munich".
    for (const auto& additional : info.AdditionalLocations)
      if (std::string place = trimmed(additional); !place.empty() && place != base) places.push_back(std::move(place));
    job.Location = text::join(places, "; ");
  }
  job.Title = firstFilled({info.Title, job.Title});
  job.EmploymentType = workdayTimeType(info.TimeType);
  job.DescriptionText = judge::HTMLToText(info.Description);
  job.URL = job.ApplyURL = firstFilled({info.ExternalURL, job.URL});
  // The start date is preferred to the relative text. If neither can be read, the date from the
  // listing stays.
  if (const Time started = parseTime(info.StartDate); !started.isZero())
    job.PostedAt = started;
  else if (const Time posted = workdayPostedOn(info.PostedOn, core.now()); !posted.isZero())
    job.PostedAt = posted;
  // These views point into places and job.Title, so neither may change before the work mode has
  // been inferred.
  std::vector<std::string_view> texts(places.begin(), places.end());
  texts.push_back(job.Title);
  job.WorkMode = judge::InferWorkMode(workdayRemoteType(info.RemoteType), texts);
  return job;
}

}  // namespace quillon::ats
