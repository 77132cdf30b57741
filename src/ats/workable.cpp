#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/values.h"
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
  std::vector<Place> Locations;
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

std::vector<std::string> placesOf(const Posting& posting) {
  std::vector<std::string> places;
  for (const auto& place : posting.Locations) {
    if (place.Hidden) continue;
    if (auto text = judge::JoinPlace({place.City, place.Region, place.Country}); !text.empty())
      places.push_back(std::move(text));
  }
  if (places.empty()) places.push_back(judge::JoinPlace({posting.City, posting.State, posting.Country}));
  return places;
}

}  // namespace

Result<Jobs> fetchWorkable(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  struct Read {
    jobs::Job job;
    std::vector<std::string> places;
    bool remote;
  };
  std::vector<Read> read;
  std::unordered_map<std::string, size_t> byCode;
  Response response;
  response.Postings.use = [&](const Posting& posting) {
    // A posting with several places can stand in the answer once for each of them.
    if (const auto [known, fresh] = byCode.try_emplace(posting.Shortcode, read.size());
        !fresh && !posting.Shortcode.empty()) {
      auto& places = read[known->second].places;
      for (auto& place : placesOf(posting))
        if (std::find(places.begin(), places.end(), place) == places.end()) places.push_back(std::move(place));
      return;
    }
    Read& entry = read.emplace_back(Read{{}, placesOf(posting), posting.Telecommuting});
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
    job.PostedAt = judge::ParseTime(firstFilled({posting.PublishedOn, posting.CreatedAt}));
  };
  TRY(core.getJSON(context, core.hostBase("workable") + filled(sites::workable::Listing, {{"slug", board.Slug}}),
                   response));

  Jobs jobs;
  const std::string company = firstFilled({board.Company, response.Name, board.Slug});
  for (auto& [job, places, remote] : read) {
    job.Company = company;
    job.Location = text::join(places, "; ");
    job.WorkMode = judge::InferWorkMode(remote ? judge::Remote : "", {job.Location, job.Title});
    jobs.push_back(std::move(job));
  }
  return jobs;
}

}  // namespace quillon::ats
