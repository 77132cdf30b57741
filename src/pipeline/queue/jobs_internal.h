#pragma once
// Lists of jobs, the user's moves, and the dashboard.
#include <map>
#include <mutex>

#include "pipeline/common_internal.h"
#include "store/page_records.h"

namespace quillon::pipeline {

class Attempts;
class JobViews;
class QuestionDesk;
class Runs;
class Scoring;

class JobDesk {
 public:
  JobDesk(const Common& common, Attempts& attempts, Discoverer& discoverer, const QuestionDesk& questions,
          const Runs& runs, Scoring& scoring, const JobViews& views)
      : common_(common),
        attempts_(attempts),
        discoverer_(discoverer),
        questions_(questions),
        runs_(runs),
        scoring_(scoring),
        views_(views) {}

  Result<store::Dashboard> GetDashboard(const Context& context);
  Result<store::JobPage> ListJobs(store::JobFilter filter);
  Result<store::JobDetail> GetJob(const Context& context, std::string_view id);
  Result<void> SkipJob(std::string_view id, std::string_view reason);
  // restores the job as it was before SkipJob; possible until the program ends
  Result<void> UndoSkip(std::string_view id);
  Result<void> SetApplicationStatus(std::string_view id, std::string_view status, std::string_view note);

 private:
  Result<void> tellLately(store::Dashboard& dashboard, const Time& now) const;

  const Common& common_;
  Attempts& attempts_;
  Discoverer& discoverer_;
  const QuestionDesk& questions_;
  const Runs& runs_;
  Scoring& scoring_;
  const JobViews& views_;
  std::mutex mutex_;  // protects:
  // for each skipped job, its former status and reason
  std::map<std::string, std::pair<std::string, std::string>, std::less<>> skipped_;
};

}  // namespace quillon::pipeline
