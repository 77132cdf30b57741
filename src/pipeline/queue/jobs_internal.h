#pragma once
// Jobs as the page shows them, the user's moves, and the dashboard.
#include <map>
#include <mutex>

#include "pipeline/parts_internal.h"
#include "store/page_records.h"

namespace quillon::pipeline {

class ToldNow;

class JobDesk {
 public:
  explicit JobDesk(Parts& parts) : parts_(parts) {}

  Result<store::Dashboard> GetDashboard(const Context& context);
  Result<store::JobPage> ListJobs(store::JobFilter filter);
  Result<store::JobDetail> GetJob(const Context& context, std::string_view id);
  Result<std::vector<store::JobView>> ListQueue();
  Result<void> SkipJob(std::string_view id, std::string_view reason);
  Result<void> UndoSkip(std::string_view id);  // as it was before SkipJob; known until the program ends
  Result<void> SetApplicationStatus(std::string_view id, std::string_view status, std::string_view note);

  // Jobs as the page sees them: with what only the pipeline knows.
  std::vector<store::JobView> views(const std::vector<store::JobRecord>& jobs) const;
  store::JobView view(const store::JobRecord& job) const;
  // Whether the job's last clean dry run still allows a submit.
  bool reviewValid(const Time& now, const store::JobRecord& job) const;

 private:
  bool isReady(const store::JobView& view, const profile::Automation& rules) const;
  void describeDocuments(store::JobView& view, const ToldNow& told) const;
  Result<void> tellLately(store::Dashboard& dashboard, const Time& now) const;
  void describeReview(store::JobView& view, const store::JobRecord& job, const profile::Profile& profile) const;
  Parts& parts_;
  std::mutex mutex_;                                                                 // of:
  std::map<std::string, std::pair<std::string, std::string>, std::less<>> skipped_;  // their former status, and why
};

// "Engineer at Acme", in the interface's language.
std::string titleAtCompany(const jobs::Job& job);

// The profile's automation settings with the defaults in place of what isn't set.
profile::Automation automation(const profile::Profile& profile);

}  // namespace quillon::pipeline
