#pragma once
// Jobs that the user has found on LinkedIn. A search creates an incomplete job that waits for its description. When its
// posting was read, it is replaced by the employer's own posting if that can be found, and completed otherwise.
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
  // The stored job that belongs to a posting on LinkedIn.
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
                      const Time& now) const;  // returns how many were set aside at once
  Result<void> becomeBoardJob(const Context& context, const LinkedInPosting& posting, const ManualJobInput& input,
                              const std::string& placeholder, const profile::Profile& profile, bool chosen,
                              LinkedInUpgrade& upgrade);
  Result<void> complete(const store::JobRecord& stored, const LinkedInPosting& posting, const ManualJobInput& input,
                        const profile::Profile& profile, bool chosen, LinkedInUpgrade& upgrade);
  // Judges the whole posting: sets the job aside if something excludes it, and rates it otherwise.
  Result<bool> judge(const jobs::Job& job, const profile::Profile& profile) const;

  const Common& common_;
  ManualJobs& manualJobs_;
  const Rules& rules_;
  TitleBook& titles_;
  const JobViews& views_;
  std::mutex mutex_;  // held from reading the records until they are saved
};

}  // namespace quillon::pipeline
