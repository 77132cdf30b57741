#pragma once
// Which postings' forms can be filled in, and which dry runs still hold.
#include <string>
#include <vector>

#include "pipeline/applier.h"
#include "store/job_records.h"

namespace quillon::pipeline {

class FillableForms {
 public:
  explicit FillableForms(const Applier* applier) : applier_(applier) {}  // null: none can

  bool canAutoApply(const jobs::Job& job) const { return applier_ && applier_->CanAutoApply(job); }  // by an adapter
  bool canAutoSend(const jobs::Job& job) const { return canAutoApply(job) && applier_->AutoReady(job); }  // without him
  bool canTryApply(const jobs::Job& job) const {  // perhaps: nobody knows the site
    return canAutoApply(job) || (applier_ && applier_->CanTryApply(job));
  }
  std::vector<std::string> autoSources() const {  // on whose sites canAutoSend can hold
    return applier_ ? applier_->AutoSources() : std::vector<std::string>();
  }

  // Whether the job's last clean dry run still allows a submit.
  bool reviewValid(const Time& now, const store::JobRecord& job) const {
    return job.ReviewValid(now, applier_ && applier_->NeedsAdapterPin(job.Job));
  }
  // Whether the dry run was made with a newer adapter that isn't the installed one yet: the user has to look at it.
  bool updateNeedsReview(const store::ApplyRun& run) const {
    return run.RetryOf && !run.AdapterID.empty() && !(applier_ && applier_->AdapterActive(run));
  }

 private:
  const Applier* applier_;
};

}  // namespace quillon::pipeline
