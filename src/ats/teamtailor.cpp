/*
 * Reads a company's Teamtailor feed, an XML list that comes in several answers, into jobs.
 * fetchTeamtailor asks for each answer by the number of items read so far, and teamtailorPosting
 * turns an item into a job or refuses it. The company's name may come from the feed's title, so it
 * is set on all jobs after the last answer. Limits on answers, postings and text bound the work,
 * and reaching one is reported through listing.Ended.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/rss_internal.h"
#include "ats/values_internal.h"
#include "base/text.h"
#include "base/url.h"
#include "judge/brazil.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "sites/postings.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

constexpr int mostAnswers = 20;
constexpr size_t mostText = 64 << 20;  // of all descriptions, as much as one answer may have

// Any word but these three gives the unknown mode, which leaves the decision to InferWorkMode.
std::string_view teamtailorWorkMode(std::string_view status) {
  const std::string word = text::lower(text::trim(status));
  return word == "fully"    ? judge::Remote
         : word == "hybrid" ? judge::Hybrid
         : word == "none"   ? judge::Onsite
                            : judge::UnknownMode;
}

// Mail dates are tried first, then the notations of parseTime; a text that fits neither gives the
// zero time.
Time teamtailorTime(std::string_view text) {
  const auto date = mailDate(text);
  return date ? *date : parseTime(text);
}

// A place without city and country falls back to the location's name. Equal places are listed
// once, in the feed's order.
std::string placesOf(const Element& item) {
  std::vector<std::string> places;
  const Element* locations = item.child("locations");
  if (!locations) return {};
  for (const auto& location : locations->Children) {
    if (location.Name != "location") continue;
    const auto city = location.text("city"), country = location.text("country");
    const std::string place = isBrazil(country) ? judge::BrazilPlace(city, "") : judge::JoinPlace({city, country});
    std::string shown = firstFilled({place, location.text("name")});
    if (!shown.empty() && std::find(places.begin(), places.end(), shown) == places.end())
      places.push_back(std::move(shown));
  }
  return text::join(places, "; ");
}

// The company is filled in when the feed's title is known.
std::optional<jobs::Job> teamtailorPosting(const std::string& slug, const Element& item) {
  jobs::Job job;
  job.Title = text::squash(item.text("title"));
  auto link = Url::parse(text::trim(item.text("link")));
  if (job.Title.empty() || !link || link->Scheme != "https" || link->Host.empty() || link->HasUser) return {};
  // The number in the link's path is the posting's identity, so an item without one is refused.
  job.ExternalID = sites::TeamtailorNumber(link->Path);
  if (job.ExternalID.empty()) return {};
  // Query and fragment are dropped before the link becomes the job's address.
  link->HasQuery = false;
  link->RawFragment.clear();
  job.Source = "teamtailor";
  job.BoardSlug = slug;
  job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
  job.URL = job.ApplyURL = link->text();
  const auto mode = teamtailorWorkMode(item.text("remoteStatus"));
  job.Location = placesOf(item);
  if (mode == judge::Remote) job.Location = judge::JoinPlace({"Remote", job.Location});
  job.WorkMode = judge::InferWorkMode(mode, {job.Location, job.Title});
  job.Department = trimmed(item.text("department"));
  job.DescriptionText = judge::HTMLToText(item.text("description"));
  job.PostedAt = teamtailorTime(item.text("pubDate"));
  return job;
}

}  // namespace

// The feed comes in pages of a size that nobody promises. Whoever misses a page would take its postings for closed.
Result<Jobs> fetchTeamtailor(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  const std::string slug = TRY(sites::TeamtailorBoardSlug(board.Slug));
  const std::string address = core.hostBase("teamtailor", slug, slug) + std::string(sites::teamtailor::Listing);
  Taken taken(mostPostings);
  std::string title;
  size_t read = 0, text = 0;
  for (int answer = 0;; ++answer) {
    // Checked before each request, so a single answer may still overshoot the text limit. Ended
    // becomes false because the feed may go on beyond this point.
    if (answer == mostAnswers || taken.full() || text > mostText) {
      if (listing.Ended) *listing.Ended = false;
      break;
    }
    size_t items = 0, fresh = 0;
    title = TRY(core.getXML(context,
                            read == 0 ? address : fmt::format("{}?{}={}", address, sites::teamtailor::OffsetKey, read),
                            [&](const Element& item) {
                              // Refused items count too, because the offset of the next request is
                              // a position in the feed and not a number of jobs.
                              ++items;
                              if (taken.full()) return;
                              auto job = teamtailorPosting(slug, item);
                              if (!job) return;
                              text += job->DescriptionText.size();
                              fresh += taken.add(std::move(*job));
                            }));
    read += items;
    // With a page size of 50, answers of 50, 50 and 20 items are asked for at 0, 50 and 100, and
    // the third ends the loop. An answer that adds nothing new ends it as well, or a feed that
    // repeats itself would be read up to the limit.
    if (items < size_t(jobs::SourceNamed("teamtailor").PageSize) || fresh == 0) break;
  }
  const std::string company = firstFilled({board.Company, title, slug});
  for (auto& job : taken.jobs) job.Company = company;
  return std::move(taken.jobs);
}

}  // namespace quillon::ats
