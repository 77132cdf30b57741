/*
 * Reads Remote OK's one JSON feed and turns its entries into jobs. listRemoteOK hands each entry
 * to remoteOKPosting, which repairs the texts and fills a RemotePosting; that type's job() then
 * decides whether the entry can be used. Good jobs gather in Taken, which holds no more than the
 * core's limit.
 */
#include "ats/records_internal.h"
#include "ats/remote_posting_internal.h"
#include "ats/values_internal.h"
#include "judge/eligibility.h"
#include "judge/normalise.h"
#include "judge/places.h"
#include "judge/work_mode.h"

namespace quillon::ats {
namespace {

struct Posting {
  json::Raw ID;  // a text or a number
  std::string Legal, Date, Company, Position, Description, Location, ApplyURL, URL;
  double SalaryMin = 0, SalaryMax = 0;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("legal", self.Legal);
    field("date", self.Date);
    field("company", self.Company);
    field("position", self.Position);
    field("description", self.Description);
    field("location", self.Location);
    field("salary_min", self.SalaryMin);
    field("salary_max", self.SalaryMax);
    field("apply_url", self.ApplyURL);
    field("url", self.URL);
  }
};

// Texts go through fixMojibake before anything is judged by them, since the place tests below
// depend on readable names.
std::optional<jobs::Job> remoteOKPosting(const Posting& posting) {
  RemotePosting remote{.Source = "remoteok", .Page = posting.URL, .Apply = posting.ApplyURL};
  remote.ID = solidesJobID(posting.ID.text);
  remote.Company = fixMojibake(posting.Company);
  remote.Title = fixMojibake(posting.Position);
  remote.Description = fixMojibake(posting.Description);
  remote.Posted = parseTime(posting.Date);
  const std::string where = fixMojibake(posting.Location);
  const std::string place = judge::JoinPlace(text::split(where, ","));  // "Nassau, ", "Toronto, Toronto"
  // A place that merely says remote isn't kept. Places then stays empty and remoteLocation writes
  // "Remote".
  if (!place.empty() && judge::NormalizeWorkMode(place) != judge::Remote)
    remote.Places.push_back(judge::Worldwide(place) ? "Worldwide" : place);
  // A town, or a place that isn't recognised, may be an office, so job() will look for remote work
  // in the text. A known country or region, or worldwide, raises no such doubt.
  remote.MayBeOnSite =
      !remote.Places.empty() && !judge::Worldwide(place) && (judge::NamesTown(place) || !judge::NamesPlace(place));
  // Smaller amounts are an hour's or a month's, and the feed doesn't say which.
  if (std::max(posting.SalaryMin, posting.SalaryMax) >= 10000)
    remote.Pay = remotePay("USD", "year", posting.SalaryMin, posting.SalaryMax);
  return remote.job();
}

}  // namespace

Result<Jobs> listRemoteOK(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  if (text::trim(board.Slug) != "all")
    return fail("ats: remoteok board {}: the only board is {}", text::quoted(board.Slug), text::quoted("all"));
  Taken taken(core.mostJobs());
  Each<Posting> postings;
  postings.use = [&](const Posting& posting) {
    // An entry with a legal text is a notice and not a job. Once the limit is reached, later
    // entries are ignored.
    if (!posting.Legal.empty() || taken.full()) return;
    if (auto job = remoteOKPosting(posting)) taken.add(std::move(*job));
  };
  TRY(core.getJSON(context, core.hostBase("remoteok"), postings));
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
