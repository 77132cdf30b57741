// Moving jobs without overrunning anybody, and completing their postings.
#include "pipeline/parts_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

std::string_view reasonOf(const store::JobRecord& job) {
  if (job.Status == store::StatusSkipped) return job.SkipReason;
  if (job.Status == store::StatusFiltered) return job.FilteredReason;
  if (job.Status == store::StatusFailed || job.Status == store::StatusTailorFailed) return job.FailReason;
  return {};
}

Result<void> Parts::moveStatus(const store::JobRecord& job, std::string_view to, std::string_view reason) const {
  if (TRY(store.SetJobStatusIf(job.Job.ID, {job.Status}, to, reason))) return {};
  const store::JobRecord current = TRY(store.Job(job.Job.ID));
  return fail("pipeline: job {} changed to {} meanwhile; not moving it to {}", job.Job.ID, current.Status, to);
}

store::JobRecord Parts::ensureDetails(const Context& context, store::JobRecord job) const {
  if (!job.Job.DetailsPending || job.Job.Source == "linkedin") return job;
  auto read = options.Discoverer->Details(context.withTimeout(15s), job.Job);
  if (!read) return job;  // also of a closed posting: who asks for this one job gets what is known of it
  read->ID = job.Job.ID;
  read->DetailsPending = false;
  if (store.SaveJobDetails(*read, now())) job.Job = *std::move(read);
  return job;
}

}  // namespace quillon::pipeline
