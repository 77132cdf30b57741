#pragma once
// A job's score, the reasons that may come later, and jobs that can't be scored.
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
    bool KeepStatus = false;     // the job doesn't become "scored"
    bool Stay = false;           // the job doesn't move, whatever the score says
    bool Quick = false;          // its reasons may come later
    int64_t* AICalls = nullptr;  // of a run
  };
  // Asks the brain and stores the score. Nothing is stored after a failure.
  Result<void> score(const Context& context, const profile::Profile& profile, const store::JobRecord& job,
                     const How& how);
  // The same for a job that was scored by other wishes than he has now, or whose reasons are still to come: before it
  // is sent unasked.
  Result<void> bringUpToDate(const Context& context, const profile::Profile& profile, const store::JobRecord& job);
  // Counts a failure of the service on this job. True when it was the last that the job gets: it is set aside now.
  bool noteScoreFailure(const Error& error, const store::JobRecord& job);

  // Fetches the reasons that a quick score left out, once for each job at a time.
  void fetchReasons(const Context& context, std::string_view id, const profile::Profile& profile,
                    int64_t* aiCalls = nullptr);
  // The same in the background. True while reasons are on their way.
  bool fetchReasonsLater(const store::JobRecord& job);

 private:
  bool claimReasons(std::string_view id);
  void releaseReasons(std::string_view id, bool again);  // whether they may be asked for again before the program ends

  const Common& common_;
  const Brain& brain_;
  Background& background_;
  Discoverer& discoverer_;
  const JobViews& views_;
  std::mutex mutex_;
  std::map<std::string, bool, std::less<>>
      reasons_;  // being fetched; false after a failure, until the program starts anew
};

}  // namespace quillon::pipeline
