/*
 * Reads a Recruitee board with one request and turns its published offers into jobs. The answer
 * isn't kept as records: while the JSON is read, each offer goes through the callback in the
 * response to jobOf, which builds the whole job, description and pay included. The callback must
 * therefore be set before the request is made. When the request or the reading fails, the jobs
 * gathered so far are dropped and the error is returned.
 */
#include "ats/readers_internal.h"
#include "ats/records_internal.h"
#include "ats/values_internal.h"
#include "judge/markup.h"
#include "judge/normalise.h"
#include "judge/pay.h"
#include "judge/work_mode.h"
#include "sites/services.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

struct Place {
  std::string City, State, Country;
  static void fields(auto& self, auto&& field) {
    field("city", self.City);
    field("state", self.State);
    field("country", self.Country);
  }
};
struct Salary {
  FlexNumber Min, Max;
  std::string Period, Currency;
  static void fields(auto& self, auto&& field) {
    field("min", self.Min);
    field("max", self.Max);
    field("period", self.Period);
    field("currency", self.Currency);
  }
};
struct Offer {
  int64_t ID = 0;
  std::string Title, Status, Company, Description, Requirements, Location, City, State, Country, Department,
      EmploymentType, PublishedAt, CreatedAt, URL, ApplyURL;
  bool Remote = false, Hybrid = false, OnSite = false;
  Few<Place> Locations;
  Salary Pay;
  static void fields(auto& self, auto&& field) {
    field("id", self.ID);
    field("title", self.Title);
    field("status", self.Status);
    field("company_name", self.Company);
    field("description", self.Description);
    field("requirements", self.Requirements);
    field("location", self.Location);
    field("city", self.City);
    field("state_name", self.State);
    field("country", self.Country);
    field("remote", self.Remote);
    field("hybrid", self.Hybrid);
    field("on_site", self.OnSite);
    field("department", self.Department);
    field("employment_type_code", self.EmploymentType);
    field("published_at", self.PublishedAt);
    field("created_at", self.CreatedAt);
    field("careers_url", self.URL);
    field("careers_apply_url", self.ApplyURL);
    field("locations", self.Locations);
    field("salary", self.Pay);
  }
};
struct Response {
  // More than mostPostings offers make the reading fail instead of being cut off, and without a
  // callback the offers are read and lost.
  Each<Offer> Offers;
  static void fields(auto& self, auto&& field) { field("offers", self.Offers); }
};

// The first match wins, so the prefixes decide before the words within: "parttime_temporary"
// becomes "Part-time", not "Temporary". A code that fits nothing is handed on as it came.
std::string recruiteeEmployment(const std::string& code) {
  if (code.starts_with("fulltime")) return "Full-time";
  if (code.starts_with("parttime")) return "Part-time";
  if (text::contains(code, "intern")) return "Internship";
  if (text::contains(code, "freelance") || text::contains(code, "contract")) return "Contract";
  if (text::contains(code, "temporary")) return "Temporary";
  return code;
}

// The flags count only when exactly one is set. With remote and hybrid both true the sum is 2 and
// the result is empty, so InferWorkMode gets no declared mode, only the location and title.
std::string_view declaredMode(const Offer& offer) {
  if (int(offer.Remote) + int(offer.Hybrid) + int(offer.OnSite) != 1) return {};
  return offer.Remote ? judge::Remote : offer.Hybrid ? judge::Hybrid : judge::Onsite;
}

jobs::Job jobOf(const jobs::Board& board, const Offer& offer) {
  jobs::Job job = newJob("recruitee", board.Slug, std::to_string(offer.ID));
  job.Company = firstFilled({board.Company, offer.Company, board.Slug});
  job.Title = trimmed(offer.Title);
  std::vector<std::string> places;
  for (const auto& place : offer.Locations)
    if (auto text = judge::JoinPlace({place.City, place.State, place.Country}); !text.empty())
      places.push_back(std::move(text));
  // Used only when no entry of the list gave a place. If the offer's own fields are empty too, an
  // empty text is added and the location stays empty.
  if (places.empty())
    places.push_back(firstFilled({offer.Location, judge::JoinPlace({offer.City, offer.State, offer.Country})}));
  job.Location = text::join(places, "; ");
  job.Department = trimmed(offer.Department);
  job.EmploymentType = recruiteeEmployment(offer.EmploymentType);
  job.DescriptionText = judge::HTMLToText(offer.Description);
  // The heading is added only when there is text under it; trimming removes the blank lines that
  // an empty description would leave in front.
  if (const auto requirements = judge::HTMLToText(offer.Requirements); !requirements.empty())
    job.DescriptionText = trimmed(job.DescriptionText + "\n\nRequirements\n" + requirements);
  job.URL = offer.URL;
  job.ApplyURL = firstFilled({offer.ApplyURL, offer.URL});
  job.PostedAt = parseTime(firstFilled({offer.PublishedAt, offer.CreatedAt}));
  job.WorkMode = judge::InferWorkMode(declaredMode(offer), {job.Location, job.Title});
  // Missing or unreadable amounts are 0, and one above 0 is enough. A minimum of 4000 without a
  // maximum gives 4000 to 4000; a maximum of 5000 alone gives 0 to 5000.
  const double min = offer.Pay.Min.Value, max = offer.Pay.Max.Value;
  if (min > 0 || max > 0)
    job.Pay = judge::PaidFor(offer.Pay.Period,
                             {truncated(min), truncated(std::max(min, max)), text::upper(offer.Pay.Currency)});
  return job;
}

}  // namespace

Result<Jobs> fetchRecruitee(Core& core, const Context& context, const jobs::Board& board, const Listing&) {
  const std::string company = TRY(sites::RecruiteeCompany(board.Slug));
  Jobs jobs;
  Response response;
  response.Offers.use = [&](const Offer& offer) {
    // An offer without a status counts as published.
    if (offer.Status.empty() || offer.Status == "published") jobs.push_back(jobOf(board, offer));
  };
  TRY(core.getJSON(context, core.hostBase("recruitee", company, company) + std::string(sites::recruitee::Listing),
                   response));
  return jobs;
}

}  // namespace quillon::ats
