#pragma once
// What the job screen and the home screen receive; the pipeline puts them together.
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "store/document_records.h"
#include "store/job_records.h"
#include "store/run_records.h"

namespace quillon::store {

struct JobDetail {
  JobView View;
  std::string DescriptionText, Department, EmploymentType;
  std::optional<store::Tailored> Tailored;
  std::vector<ApplyRun> ApplyRuns;  // newest first
  bool ReasonsPending = false;      // the score is there, its reasons are still to come
  static void fields(auto& self, auto&& field) {
    field("view", self.View);
    field("descriptionText", self.DescriptionText);
    field("department", self.Department);
    field("employmentType", self.EmploymentType);
    field("tailored", self.Tailored);
    field("applyRuns", self.ApplyRuns);
    field("reasonsPending", self.ReasonsPending);
  }
  bool operator==(const JobDetail&) const = default;
};

struct Dashboard {
  std::map<JobStatus, int64_t> Counts;
  std::map<AppStatus, int64_t> ApplicationsByStatus;
  int64_t AppliedToday = 0, DailyCap = 0;
  std::string ApprovalMode;
  std::optional<PipelineRun> LastRun;
  bool Running = false;
  int64_t AutoThreshold = 0;
  std::optional<Time> NextRunAt;
  std::vector<JobView> Failed;      // the newest of those whose last attempt to apply failed
  std::vector<JobView> SentLately;  // since yesterday morning
  static void fields(auto& self, auto&& field) {
    field("counts", self.Counts);
    field("applicationsByStatus", self.ApplicationsByStatus);
    field("appliedToday", self.AppliedToday);
    field("dailyCap", self.DailyCap);
    field("approvalMode", self.ApprovalMode);
    field("lastRun", self.LastRun);
    field("running", self.Running);
    field("autoThreshold", self.AutoThreshold);
    field("nextRunAt", self.NextRunAt);
    field("failed", self.Failed);
    field("sentLately", self.SentLately);
  }
  bool operator==(const Dashboard&) const = default;
};

}  // namespace quillon::store
