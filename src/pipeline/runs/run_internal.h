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

  // Fails only if the jobs that were found can't be stored. All other problems become lines of the run's record.
  Result<void> discoverAndScreen();

 private:
  // Records a problem with one board or one job. The run goes on.
  template <class... Args>
  void problem(fmt::format_string<const Args&...> format, const Args&... args) {
    if (!context_.ended())
      // errors that only come from a cancellation aren't problems
      noteProblem(common_, record_, errorf(format, args...));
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
  // The candidate's present profile. A run takes long, and he may change his wishes meanwhile.
  profile::Profile candidate() const;

  // screening.cpp
  void screen();
  bool triageNext();
  bool scoreNext();
  bool scoreAnew();
  // `stays`: the job isn't moved to another list, whatever its score is
  bool scoreOne(const store::JobRecord& job, bool stays = false);
  void noteFailures();
  void noteVain(const Error& error);

  // descriptions.cpp
  struct Dropped {  // left out of this run
    std::set<std::string, std::less<>> ids;
    int64_t aside = 0;  // those of them that were set aside for good
  };
  // The jobs that can be judged now: their descriptions were read, and the rules still let them through.
  std::vector<store::JobRecord> withDetails(std::vector<store::JobRecord> jobs);
  // false when the run has ended
  bool readMissing(std::vector<store::JobRecord>& jobs, const Time& now, Dropped& dropped);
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
  const std::string person_;                    // results for one person aren't stored for another one
  const std::vector<std::string> targetRoles_;  // from the rules
  const judge::Screening rules_;
  const judge::Relevance relevance_;
  std::vector<std::string> queries_;      // what to search for, from the board picks
  std::vector<jobs::Board> knownBoards_;  // as the user has written them in his settings
  struct Resting {
    int64_t boards = 0, postings = 0;
  };
  std::map<std::string, Resting> resting_;  // boards of busy sites that were left to the next run, by source

  // For the screening:
  const int64_t budget_;  // how many jobs may be scored
  int64_t scored_ = 0, expected_ = 0;
  std::optional<int64_t> waiting_;  // how many jobs are left that should be scored
  bool triaging_ = false;
  int64_t triaged_ = 0, kept_ = 0;  // how many jobs were sent to triage, and how many it has let through
  std::vector<std::string> skip_;   // jobs that shouldn't be listed again in this run
  std::vector<std::string> sent_;   // jobs that were sent to triage
  std::vector<std::pair<Error, store::JobRecord>> failed_;  // jobs that couldn't be scored
  int inVain_ = 0;                                          // how many jobs in a row couldn't be scored
  bool serviceFails_ = false;                               // the service seems to fail for every job
  int64_t unread_ = 0;                                      // how many descriptions couldn't be read
  std::optional<Error> firstUnread_;
};

}  // namespace quillon::pipeline
