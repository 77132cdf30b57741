#pragma once
// One reader for each source. Each asks for one board and maps every posting that can be used to a job; client.cpp
// chooses it from the table here, and adds what all jobs get.
#include "ats/core_internal.h"

namespace quillon::ats {

Result<Jobs> fetchGreenhouse(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchLever(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchAshby(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchWorkable(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchRecruitee(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchTeamtailor(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listWorkday(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listSmartRecruiters(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listGupy(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listSolides(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listQuickin(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listInhire(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listRecrutei(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listRemoteOK(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listWeWorkRemotely(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listJobicy(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> listHimalayas(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<Jobs> fetchGoogleJobs(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);

Result<jobs::Job> workdayDetails(Core& core, const Context& context, const jobs::Job& job);
Result<jobs::Job> srDetails(Core& core, const Context& context, const jobs::Job& job);
Result<jobs::Job> inhireDetails(Core& core, const Context& context, const jobs::Job& job);
Result<jobs::Job> recruteiDetails(Core& core, const Context& context, const jobs::Job& job);

// The whole board, and when that was known to be incomplete, up to three searches for the candidate's roles on it.
using Reader = Result<Jobs> (*)(Core&, const Context&, const jobs::Board&, const Listing&);
Result<Jobs> listSearched(Core& core, const Context& context, const jobs::Board& board, const Listing& listing,
                          Reader reader);
template <Reader reader>
Result<Jobs> searched(Core& core, const Context& context, const jobs::Board& board, const Listing& listing) {
  return listSearched(core, context, board, listing, reader);
}

struct SourceReader {
  std::string_view source;  // of the table in jobs/sources.h
  Reader list;
  // Of a posting that the listing left without its description; none: listings have everything.
  Result<jobs::Job> (*details)(Core&, const Context&, const jobs::Job&) = nullptr;
};
inline constexpr SourceReader readers[] = {{"greenhouse", fetchGreenhouse},
                                           {"lever", fetchLever},
                                           {"ashby", fetchAshby},
                                           {"workable", fetchWorkable},
                                           {"recruitee", fetchRecruitee},
                                           {"teamtailor", fetchTeamtailor},
                                           {"workday", searched<listWorkday>, workdayDetails},
                                           {"smartrecruiters", searched<listSmartRecruiters>, srDetails},
                                           {"google_jobs", fetchGoogleJobs},
                                           {"gupy", listGupy},
                                           {"solides", listSolides},
                                           {"quickin", listQuickin},
                                           {"inhire", listInhire, inhireDetails},
                                           {"recrutei", listRecrutei, recruteiDetails},
                                           {"himalayas", listHimalayas},
                                           {"jobicy", listJobicy},
                                           {"remoteok", listRemoteOK},
                                           {"weworkremotely", listWeWorkRemotely}};

// The reader that the source asks for, and what all jobs get: the work of the client, also for its posting checks.
Result<Jobs> list(Core& core, const Context& context, const jobs::Board& board, const Listing& listing);
Result<jobs::Job> details(Core& core, const Context& context, const jobs::Job& job);

// A job with what tells it from all others: its source, the board, and its id there.
jobs::Job newJob(std::string_view source, std::string_view board, std::string externalID);

// Collects the jobs of one board: each id once, at most so many.
class Taken {
 public:
  explicit Taken(int64_t most) : most_(most) {}
  bool full() const { return int64_t(jobs.size()) >= most_; }
  bool add(jobs::Job job) {  // false when it was there already, or there is no room
    if (full() || !ids_.insert(job.ID).second) return false;
    jobs.push_back(std::move(job));
    return true;
  }
  Jobs jobs;

 private:
  int64_t most_;
  std::unordered_set<std::string> ids_;
};

// Brazilian portals name a contract: "CLT" is "Full-time". Empty when the text names none.
std::string solidesEmployment(std::string_view contract);
bool isBrazil(std::string_view country);

}  // namespace quillon::ats
