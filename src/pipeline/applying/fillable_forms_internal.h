#pragma once
// Tells which postings' forms can be filled in, and whether the review of a dry run is still valid.
#include <string>
#include <vector>

#include "pipeline/applier.h"
#include "store/job_records.h"

namespace quillon::pipeline {

class FillableForms {
 public:
  explicit FillableForms(const Applier* applier) : applier_(applier) {}  // null when no form can be filled in

  // there is an adapter for the site
  bool canAutoApply(const jobs::Job& job) const { return applier_ && applier_->CanAutoApply(job); }
  // automatic mode may send it too
  bool canAutoSend(const jobs::Job& job) const { return canAutoApply(job) && applier_->AutoReady(job); }
  bool canTryApply(const jobs::Job& job) const {  // no adapter knows the site, but it may work
    return canAutoApply(job) || (applier_ && applier_->CanTryApply(job));
  }
  std::vector<std::string> autoSources() const {  // the job sources for which canAutoSend may be true
    return applier_ ? applier_->AutoSources() : std::vector<std::string>();
  }

  // Whether a submit may still use the job's last complete dry run.
  bool reviewValid(const Time& now, const store::JobRecord& job) const {
    return job.ReviewValid(now, applier_ && applier_->NeedsAdapterPin(job.Job));
  }
  // Whether the dry run used a newer adapter that isn't installed yet. Then the user must review it.
  bool updateNeedsReview(const store::ApplyRun& run) const {
    return run.RetryOf && !run.AdapterID.empty() && !(applier_ && applier_->AdapterActive(run));
  }

 private:
  const Applier* applier_;
};

}  // namespace quillon::pipeline
