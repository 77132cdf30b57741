/*
 * Fetches all postings of a Workable board in one JSON answer and makes one job of each. A
 * callback handles the postings as they are read and joins repeated ones by their shortcode,
 * collecting their places. Company, location and work mode are set only after the whole answer is
 * in, because the board's name and further places can come late.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Place {
  std::string City, Region, Country;
  bool Hidden = false;
  static void fields(auto& self, auto&& field) {
    field("country", self.Country);
    field("city", self.City);
    field("region", self.Region);
    field("hidden", self.Hidden);
  }
};
struct Posting {
  std::string Title, Shortcode, EmploymentType, Department, URL, ApplyURL, PublishedOn, CreatedAt, City, State, Country,
      Description;
  bool Telecommuting = false;
  Few<Place> Locations;
  static void fields(auto& self, auto&& field) {
    field("title", self.Title);
    field("shortcode", self.Shortcode);
    field("employment_type", self.EmploymentType);
    field("telecommuting", self.Telecommuting);
    field("department", self.Department);
    field("url", self.URL);
    field("application_url", self.ApplyURL);
    field("published_on", self.PublishedOn);
    field("created_at", self.CreatedAt);
    field("country", self.Country);
    field("city", self.City);
    field("state", self.State);
    field("description", self.Description);
    field("locations", self.Locations);
  }
};
struct Response {
  std::string Name;
  Each<Posting> Postings;
  static void fields(auto& self, auto&& field) {
    field("name", self.Name);
    field("jobs", self.Postings);
  }
};

// Each place once, in the order they came.
class Places {
 public:
  // The set decides whether a place is new and the list keeps the order; empty places are ignored,
  // so empty() means that nothing could be told.
  void add(std::string place) {
    if (!place.empty() && known_.insert(place).second) list_.push_back(std::move(place));
  }
  bool empty() const { return list_.empty(); }
  std::string text() const { return text::join(list_, "; "); }

 private:
  std::vector<std::string> list_;
  std::unordered_set<std::string> known_;
};

}  // namespace

Result<Jobs> fetchWorkable(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  struct Read {
    jobs::Job job;
    bool remote = false;
    Places shown, hidden;  // the hidden ones are told only when there are no others
    // Called once for each time the posting appears, so places add up over its repeats.
    void addPlaces(const Posting& posting) {
      bool any = false;
      for (const auto& place : posting.Locations) {
        // A hidden location gives an empty text, so it neither counts as a place nor appears in
        // the list.
        std::string text = place.Hidden ? "" : judge::JoinPlace({place.City, place.Region, place.Country});
        any |= !text.empty();
        shown.add(std::move(text));
      }
      // Without a usable location the posting's own city, state and country step in. They are
      // shown if there were no locations at all, but kept as hidden if the listed ones were hidden
      // or blank, since they could tell what was meant to be withheld.
      if (!any)
        (posting.Locations.empty() ? shown : hidden)
            .add(judge::JoinPlace({posting.City, posting.State, posting.Country}));
    }
  };
  std::vector<Read> read;
  std::unordered_map<std::string, size_t> byCode;
  Response response;
  // Must be set before the request, as it runs while the answer is read. byCode stores positions
  // in read rather than pointers, because the vector moves its entries when it grows. A repeated
  // shortcode adds only its places, and everything else stays as the first posting had it.
  // Postings without a shortcode can't be matched, so each gets its own entry.
  response.Postings.use = [&](const Posting& posting) {
    // A posting with several places can stand in the answer once for each of them.
    if (const auto [known, fresh] = byCode.try_emplace(posting.Shortcode, read.size());
        !fresh && !posting.Shortcode.empty())
      return read[known->second].addPlaces(posting);
    Read& entry = read.emplace_back();
    entry.remote = posting.Telecommuting;
    entry.addPlaces(posting);
    jobs::Job& job = entry.job;
    job.Source = "workable";
    job.BoardSlug = board.Slug;
    job.ExternalID = posting.Shortcode;
    job.ID = sites::JobID(job.Source, job.BoardSlug, job.ExternalID);
    job.Title = trimmed(posting.Title);
    job.Department = trimmed(posting.Department);
    job.EmploymentType = trimmed(posting.EmploymentType);
    job.DescriptionText = judge::HTMLToText(posting.Description);
    job.URL = posting.URL;
    job.ApplyURL = firstFilled({posting.ApplyURL, posting.URL});
    // The publishing date goes first; the creation date is used only when that one is blank.
    job.PostedAt = parseTime(firstFilled({posting.PublishedOn, posting.CreatedAt}));
  };
  TRY(core.getJSON(context, core.hostBase("workable") + filled(sites::workable::Listing, {{"slug", board.Slug}}),
                   response));

  Jobs jobs;
  const std::string company = firstFilled({board.Company, response.Name, board.Slug});
  for (auto& [job, remote, shown, hidden] : read) {
    job.Company = company;
    // The hidden places are used only if no repeat of the posting brought a shown one, which is
    // why this waits until all are read.
    job.Location = (shown.empty() ? hidden : shown).text();
    // The remote flag gives the mode to start from; without it, InferWorkMode has only the
    // location and the title.
    job.WorkMode = judge::InferWorkMode(remote ? judge::Remote : "", {job.Location, job.Title});
    jobs.push_back(std::move(job));
  }
  return jobs;
}

}  // namespace quillon::ats
