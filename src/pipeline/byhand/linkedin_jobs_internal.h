#pragma once
// Jobs that the user found on LinkedIn. A search gives a placeholder that waits for its description; once the posting
// was read, it becomes the employer's own posting where that can be found, or a complete job by itself.
#include <map>
#include <mutex>

#include "pipeline/byhand/linkedin_records.h"
#include "pipeline/common_internal.h"

namespace quillon::pipeline {

class JobViews;
class ManualJobs;
class Rules;
class TitleBook;

class LinkedInJobs {
 public:
  LinkedInJobs(const Common& common, ManualJobs& manualJobs, const Rules& rules, TitleBook& titles,
               const JobViews& views)
      : common_(common), manualJobs_(manualJobs), rules_(rules), titles_(titles), views_(views) {}

  Result<LinkedInImport> ImportLinkedInJobs(const Context& context, const std::vector<LinkedInCard>& cards);
  Result<int64_t> LinkedInWaiting();
  Result<std::optional<LinkedInNext>> NextLinkedInJob(const std::vector<std::string>& tried);
  Result<std::optional<LinkedInUpgrade>> UpgradeLinkedInJob(const Context& context, const LinkedInPosting& posting,
                                                            bool chosen);
  Result<void> NoteLinkedInJob(std::string_view linkedInID, std::string_view jobID);

 private:
  // Which job here a posting on LinkedIn is.
  struct Known {
    std::string Job;
    bool EasyApply = false;
    Time At;
    static void fields(auto& self, auto&& field) {
      field("job", self.Job);
      field("easyApply", self.EasyApply, json::omitEmpty);
      field("at", self.At);
    }
  };
  using Records = std::map<std::string, Known>;  // by LinkedIn's number
  Result<Records> records() const;
  Result<void> save(Records records) const;

  Result<bool> isKnown(const Records& records, const jobs::Job& job) const;
  Result<int64_t> add(const Context& context, const profile::Profile& profile, const std::vector<jobs::Job>& jobs,
                      const Time& now) const;  // answers how many were set aside at once
  Result<void> becomeBoardJob(const Context& context, const LinkedInPosting& posting, const ManualJobInput& input,
                              const std::string& placeholder, const profile::Profile& profile, bool chosen,
                              LinkedInUpgrade& upgrade);
  Result<void> complete(const store::JobRecord& stored, const LinkedInPosting& posting, const ManualJobInput& input,
                        const profile::Profile& profile, bool chosen, LinkedInUpgrade& upgrade);
  // Sets the job aside when the whole posting speaks against it, and rates it.
  Result<bool> judge(const jobs::Job& job, const profile::Profile& profile) const;

  const Common& common_;
  ManualJobs& manualJobs_;
  const Rules& rules_;
  TitleBook& titles_;
  const JobViews& views_;
  std::mutex mutex_;  // from reading the records to saving them
};

}  // namespace quillon::pipeline
