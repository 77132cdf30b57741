#pragma once
// Gets the scores of jobs and their reasons, and handles jobs that can't be scored.
#include <map>
#include <mutex>

#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class Background;
class Brain;
class JobViews;

class Scoring {
 public:
  Scoring(const Common& common, const Brain& brain, Background& background, Discoverer& discoverer,
          const JobViews& views)
      : common_(common), brain_(brain), background_(background), discoverer_(discoverer), views_(views) {}

  Result<store::JobView> ScoreJobNow(const Context& context, std::string_view id);

  struct How {
    bool KeepStatus = false;     // the job's status doesn't become "scored"
    bool Stay = false;           // the job isn't moved to another list, whatever its score is
    bool Quick = false;          // asks for the score only; its reasons may come later
    int64_t* AICalls = nullptr;  // the run's counter of requests
  };
  // Asks the service and stores the score. After a failure nothing is stored.
  Result<void> score(const Context& context, const profile::Profile& profile, const store::JobRecord& job,
                     const How& how);
  // Scores a job again if it was scored with other wishes than the present ones, or gets missing reasons. Called before
  // automatic mode sends it.
  Result<void> bringUpToDate(const Context& context, const profile::Profile& profile, const store::JobRecord& job);
  // Counts a failure of the service for this job. True if it was the last allowed one, and the job was set aside.
  bool noteScoreFailure(const Error& error, const store::JobRecord& job);

  // Gets the reasons that a quick score has left out. For each job, only one request runs at a time.
  void fetchReasons(const Context& context, std::string_view id, const profile::Profile& profile,
                    int64_t* aiCalls = nullptr);
  // The same in the background. True if the reasons are being fetched.
  bool fetchReasonsLater(const store::JobRecord& job);

 private:
  bool claimReasons(std::string_view id);
  // `again`: they may be asked for once more before the program ends
  void releaseReasons(std::string_view id, bool again);

  const Common& common_;
  const Brain& brain_;
  Background& background_;
  Discoverer& discoverer_;
  const JobViews& views_;
  std::mutex mutex_;
  std::map<std::string, bool, std::less<>>
      // true while they are being fetched, and false after a failure; then they aren't asked for again until the next
      // start
      reasons_;
};

}  // namespace quillon::pipeline
