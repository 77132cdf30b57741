/*
 * Reads an Ashby job board with one call and turns its listed postings into jobs. The structs
 * mirror the JSON answer, each tying its members to their keys in fields. Postings are handed to a
 * callback held by the response, which therefore has to be set before the request runs. A posting
 * that exists but isn't listed never becomes a job: only its id goes out, through the caller's
 * Unlisted hook if there is one.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "judge/markup.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Component {
  std::string Type, Interval, Currency;
  std::optional<double> Min, Max;
  static void fields(auto& self, auto&& field) {
    field("compensationType", self.Type);
    field("interval", self.Interval);
    field("currencyCode", self.Currency);
    field("minValue", self.Min);
    field("maxValue", self.Max);
  }
};
struct Tier {
  Few<Component> Components;
  static void fields(auto& self, auto&& field) { field("components", self.Components); }
};
struct Pay {
  Few<Component> Summary;
  Few<Tier> Tiers;
  static void fields(auto& self, auto&& field) {
    field("summaryComponents", self.Summary);
    field("compensationTiers", self.Tiers);
  }
};
struct Place {
  std::string Location;
  static void fields(auto& self, auto&& field) { field("location", self.Location); }
};
struct Posting {
  std::string ID, Title, Department, Team, EmploymentType, Location, WorkplaceType, URL, ApplyURL, Description,
      PublishedAt;
  Few<Place> Secondary;
  // IsListed starts as false, so a posting counts as unlisted until the answer says otherwise.
  bool IsListed = false, IsRemote = false;
  // The type is qualified because the member has the same name, and a name may not change its
  // meaning within a class.
  std::optional<ats::Pay> Pay;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("department", self.Department);
    field("team", self.Team);
    field("employmentType", self.EmploymentType);
    field("location", self.Location);
    field("isListed", self.IsListed);
    field("isRemote", self.IsRemote);
    field("workplaceType", self.WorkplaceType);
    field("secondaryLocations", self.Secondary);
    field("publishedAt", self.PublishedAt);
    field("jobUrl", self.URL);
    field("applyUrl", self.ApplyURL);
    field("descriptionPlain", self.Description);
    field("compensation", self.Pay);
  }
};
struct Response {
  Each<Posting> Postings;
  static void fields(auto& self, auto&& field) { field("jobs", self.Postings); }
};

// The lookup is exact and minds case: "FullTime" becomes "Full-time", while a value that isn't in
// the table is kept as it came, only trimmed.
std::string employment(const std::string& type) {
  static const std::map<std::string, std::string> names{{"FullTime", "Full-time"},
                                                        {"PartTime", "Part-time"},
                                                        {"Intern", "Internship"},
                                                        {"Contract", "Contract"},
                                                        {"Temporary", "Temporary"}};
  const auto found = names.find(type);
  return found != names.end() ? found->second : trimmed(type);
}

// The first "Salary" component with a maximum above zero wins, so other kinds of pay are passed
// over. A missing minimum counts as 0: no minimum with a maximum of 120000 gives 0 to 120000. A
// minimum of 90000 without a maximum is skipped and the search goes on.
std::optional<jobs::Compensation> ashbyPay(const Posting& posting) {
  if (!posting.Pay) return {};
  const auto salary = [](const std::vector<Component>& components) -> std::optional<jobs::Compensation> {
    for (const auto& part : components)
      if (part.Type == "Salary" && part.Max.value_or(0) > 0)
        return judge::PaidFor(part.Interval, {truncated(part.Min.value_or(0)), truncated(*part.Max), part.Currency});
    return {};
  };
  // The summary goes before the tiers, which are tried in the board's order; amounts of several
  // tiers are never merged.
  if (auto pay = salary(posting.Pay->Summary)) return pay;
  for (const auto& tier : posting.Pay->Tiers)
    if (auto pay = salary(tier.Components)) return pay;
  return {};
}

jobs::Job jobOf(const jobs::Board& board, const Posting& posting) {
  jobs::Job job = newJob("ashby", board.Slug, posting.ID);
  job.Company = firstFilled({board.Company, board.Slug});
  job.Title = trimmed(posting.Title);
  job.Department = firstFilled({posting.Department, posting.Team});
  job.EmploymentType = employment(posting.EmploymentType);
  job.Location = trimmed(posting.Location);
  // Secondary places join the main one in a single text: "Berlin" and "Paris" become "Berlin;
  // Paris".
  for (const auto& place : posting.Secondary) job.Location += "; " + trimmed(place.Location);
  job.DescriptionText = judge::Collapse(posting.Description);
  job.URL = posting.URL;
  job.ApplyURL = firstFilled({posting.ApplyURL, posting.URL});
  job.PostedAt = parseTime(posting.PublishedAt);
  // The remote flag counts only where the workplace type names no known mode; a recognised type
  // outweighs it.
  const bool remote = posting.IsRemote && judge::NormalizeWorkMode(posting.WorkplaceType) == judge::UnknownMode;
  // Location and Title serve as further hints, so both have to be filled in by now.
  job.WorkMode = judge::InferWorkMode(remote ? judge::Remote : posting.WorkplaceType, {job.Location, job.Title});
  job.Pay = ashbyPay(posting);
  return job;
}

}  // namespace

Result<Jobs> fetchAshby(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  Jobs jobs;
  Response response;
  response.Postings.use = [&](const Posting& posting) {
    if (posting.IsListed)
      jobs.push_back(jobOf(board, posting));
    else if (listing.Unlisted)
      listing.Unlisted(posting.ID);
  };
  // On failure this returns the error, and the jobs gathered so far are dropped with it.
  TRY(core.getJSON(context, core.hostBase("ashby") + filled(sites::ashby::Listing, {{"slug", board.Slug}}), response));
  return jobs;
}

}  // namespace quillon::ats
