#pragma once
// One run from the boards to scored jobs:
//
//   judge the stored jobs anew  →  read the boards, store what is new (discovery.cpp)
//     →  the best new jobs: read their descriptions (descriptions.cpp), triage them (triage.cpp), score them
//        (screening.cpp)
//
// Everything is decided and stored on the run's own thread, which alone touches the run's record. Threads beside it
// only read: boards while others are being stored, and descriptions.
#include "judge/relevance.h"
#include "judge/screening.h"
#include "pipeline/runs/stages_internal.h"

namespace quillon::pipeline {

class Run {
 public:
  Run(const RunUses& uses, const Context& context, store::PipelineRun& record, const std::optional<FollowUp>& followUp,
      const profile::Profile& profile, const store::Settings& settings);

  // An error only when the jobs that were found can't be stored; everything else becomes a line of the record.
  Result<void> discoverAndScreen();

 private:
  // A problem with one board or one job: the run goes on.
  template <class... Args>
  void problem(fmt::format_string<const Args&...> format, const Args&... args) {
    if (!context_.ended())
      noteProblem(common_, record_, errorf(format, args...));  // what a cancellation breaks is none
  }
  void report(std::string_view stage, int64_t done, int64_t total, std::string message) const {
    progress(common_, record_, stage, done, total, std::move(message));
  }

  // discovery.cpp
  struct Stored {
    int64_t fresh = 0, aside = 0;
  };
  Result<void> discover(const std::vector<jobs::Board>& boards);
  Result<void> addBoardJobs(ats::BoardResult read);
  void reportDiscovered() const;
  Result<Stored> storeNewJobs(std::vector<jobs::Job> jobs);
  Result<Stored> storePortion(std::vector<jobs::Job> jobs);
  Result<std::vector<jobs::Job>> dropCrossRunDuplicates(std::vector<jobs::Job> jobs) const;

  void tellResting();
  // As he is now, with what he wants now: a run takes long, and what the service says of a job stays.
  profile::Profile candidate() const;

  // screening.cpp
  void screen();
  bool triageNext();
  bool scoreNext();
  bool scoreAnew();
  bool scoreOne(const store::JobRecord& job, bool stays = false);  // where it is, whatever the score says
  void noteFailures();
  void noteVain(const Error& error);

  // descriptions.cpp
  struct Dropped {  // left out of this run
    std::set<std::string, std::less<>> ids;
    int64_t aside = 0;  // of them set aside for good
  };
  // Those that can be judged now: they have their descriptions, and the rules still let them through.
  std::vector<store::JobRecord> withDetails(std::vector<store::JobRecord> jobs);
  bool readMissing(std::vector<store::JobRecord>& jobs, const Time& now, Dropped& dropped);  // false: the run ended
  bool takeDetails(jobs::Job& job, Result<jobs::Job> read, const Time& now, Dropped& dropped);
  std::vector<Result<jobs::Job>> readDetails(const std::vector<jobs::Job>& jobs);
  void drop(Dropped& dropped, const std::string& id, bool setAside);

  // triage.cpp
  // How many of the jobs may be scored.
  Result<int64_t> triageBatch(const std::vector<store::JobRecord>& jobs);

  const RunUses& uses_;
  const Common& common_;
  const Context& context_;
  store::PipelineRun& record_;
  const std::optional<FollowUp>& followUp_;
  const profile::Profile& profile_;
  const store::Settings& settings_;
  const std::string person_;                    // what is found and judged for him isn't kept for the next one
  const std::vector<std::string> targetRoles_;  // of the rules
  const judge::Screening rules_;
  const judge::Relevance relevance_;
  std::vector<std::string> queries_;      // search words of the board picks
  std::vector<jobs::Board> knownBoards_;  // of the settings, as the user spells them
  struct Resting {
    int64_t boards = 0, postings = 0;
  };
  std::map<std::string, Resting> resting_;  // what busy sites left for the next run, by source

  // Of the screening:
  const int64_t budget_;  // jobs that may be scored
  int64_t scored_ = 0, expected_ = 0;
  std::optional<int64_t> waiting_;  // jobs to score that nobody has looked at yet
  bool triaging_ = false;
  int64_t triaged_ = 0, kept_ = 0;                          // sent to triage; let through by it
  std::vector<std::string> skip_;                           // not to be listed again in this run
  std::vector<std::string> sent_;                           // to triage
  std::vector<std::pair<Error, store::JobRecord>> failed_;  // jobs that couldn't be scored
  int inVain_ = 0;                                          // jobs in a row that couldn't be scored
  bool serviceFails_ = false;                               // for every job, as it seems
  int64_t unread_ = 0;                                      // descriptions that couldn't be read
  std::optional<Error> firstUnread_;
};

}  // namespace quillon::pipeline
