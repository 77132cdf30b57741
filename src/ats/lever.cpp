/*
 * Asks a Lever board for its listing in one request and turns every posting into a job. The record
 * structs bind JSON keys to members through their fields functions; fetchLever gives core.getJSON
 * an Each<Posting>, whose callback passes each decoded posting to jobOf and appends the result.
 * Nothing is paged or filtered here, and a failed request returns its error in place of the jobs
 * gathered so far.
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

struct Section {
  std::string Title, Content;
  static void fields(auto& self, auto&& field) {
    field("text", self.Title);
    field("content", self.Content);
  }
};
struct Categories {
  std::string Location, Commitment, Team, Department;
  Few<std::string> AllLocations;
  static void fields(auto& self, auto&& field) {
    field("location", self.Location);
    field("allLocations", self.AllLocations);
    field("commitment", self.Commitment);
    field("team", self.Team);
    field("department", self.Department);
  }
};
struct Salary {
  double Min = 0, Max = 0;
  std::string Currency, Interval;
  static void fields(auto& self, auto&& field) {
    field("min", self.Min);
    field("max", self.Max);
    field("currency", self.Currency);
    field("interval", self.Interval);
  }
};
struct Posting {
  std::string ID, Title, HostedURL, ApplyURL, WorkplaceType, Description, Additional;
  int64_t CreatedAt = 0;  // milliseconds
  Few<Section> Lists;
  Categories Where;
  std::optional<Salary> Pay;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("text", self.Title);
    field("createdAt", self.CreatedAt);
    field("workplaceType", self.WorkplaceType);
    field("categories", self.Where);
    field("descriptionPlain", self.Description);
    field("lists", self.Lists);
    field("additionalPlain", self.Additional);
    field("hostedUrl", self.HostedURL);
    field("applyUrl", self.ApplyURL);
    field("salaryRange", self.Pay);
  }
};

jobs::Job jobOf(const jobs::Board& board, const Posting& posting) {
  jobs::Job job = newJob("lever", board.Slug, posting.ID);
  job.Company = firstFilled({board.Company, board.Slug});
  job.Title = trimmed(posting.Title);
  // The list replaces the single location only when it has at least two places, which are then
  // joined as in "Berlin; Lisbon"; with none or one, Where.Location is used.
  const auto& places = posting.Where.AllLocations;
  job.Location = trimmed(places.size() > 1 ? text::join(places, "; ") : posting.Where.Location);
  job.Department = firstFilled({posting.Where.Team, posting.Where.Department});
  job.EmploymentType = trimmed(posting.Where.Commitment);
  // Only the contents of the lists go through HTMLToText, since the texts before and after them
  // come from Lever's plain-text keys.
  std::vector<std::string> parts{posting.Description};
  for (const auto& list : posting.Lists) parts.push_back(trimmed(list.Title) + "\n" + judge::HTMLToText(list.Content));
  parts.push_back(posting.Additional);
  job.DescriptionText = judge::Collapse(text::join(parts, "\n\n"));
  job.URL = posting.HostedURL;
  job.ApplyURL = firstFilled({posting.ApplyURL, posting.HostedURL});
  job.WorkMode = judge::InferWorkMode(posting.WorkplaceType, {job.Location, job.Title});
  job.PostedAt = unixTimeMillis(posting.CreatedAt);
  // A maximum of 0 or less counts as no pay, while a minimum of 0 is let through. Amounts lose
  // their fraction: 50000.75 becomes 50000.
  if (posting.Pay && posting.Pay->Max > 0)
    job.Pay = judge::PaidFor(posting.Pay->Interval, {truncated(posting.Pay->Min), truncated(posting.Pay->Max),
                                                     text::upper(posting.Pay->Currency)});
  return job;
}

}  // namespace

Result<Jobs> fetchLever(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  Jobs jobs;
  Each<Posting> postings;
  // The callback holds jobs and board by reference, so both must live until getJSON returns.
  postings.use = [&](const Posting& posting) { jobs.push_back(jobOf(board, posting)); };
  TRY(core.getJSON(context, core.hostBase("lever") + filled(sites::lever::Listing, {{"slug", board.Slug}}), postings));
  return jobs;
}

}  // namespace quillon::ats
