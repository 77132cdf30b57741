#include <unistd.h>

#include "base/digest.h"
#include "i18n/i18n.h"
#include "pipeline/common_internal.h"
#include "store/state_keys.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

Common::Common(const Options& options)
    : store(*options.Store),
      clock(*options.Clock),
      program(*options.Program),
      filesDir(options.FilesDir),
      owner(fmt::format("{}:{}", getpid(), randomHex(8))) {}

std::string Common::person() const {
  return fmt::format("{}\n{}", program.Account(), store.Get(store::PersonKey).value_or(""));
}

Result<void> Common::checkPerson(std::string_view before) const {
  if (person() == before) return {};
  return i18n::Errorf("the account changed meanwhile: start this again",
                      "a conta mudou enquanto isso: comece isto de novo");
}

void Common::recordUsage(std::string_view task, int64_t* calls) const {
  (void)store.AddUsage({std::string(task), now()});  // only for local statistics, so a failure doesn't matter
  if (calls) ++*calls;
}

Result<void> Common::moveStatus(const store::JobRecord& job, std::string_view to, std::string_view reason) const {
  if (TRY(store.SetJobStatusIf(job.Job.ID, {job.Status}, to, reason))) return {};
  const store::JobRecord current = TRY(store.Job(job.Job.ID));
  return fail("pipeline: job {} changed to {} meanwhile; not moving it to {}", job.Job.ID, current.Status, to);
}

store::JobRecord ensureDetails(const Common& common, Discoverer& discoverer, const Context& context,
                               store::JobRecord job) {
  if (!job.Job.DetailsPending || job.Job.Source == "linkedin") return job;
  auto read = discoverer.Details(context.withTimeout(15s), job.Job);
  if (!read) return job;  // also if the posting has closed: the caller gets what is known of the job
  read->ID = job.Job.ID;
  read->DetailsPending = false;
  if (common.store.SaveJobDetails(*read, common.now())) job.Job = *std::move(read);
  return job;
}

std::string_view reasonOf(const store::JobRecord& job) {
  if (job.Status == store::StatusSkipped) return job.SkipReason;
  if (job.Status == store::StatusFiltered) return job.FilteredReason;
  if (job.Status == store::StatusFailed || job.Status == store::StatusTailorFailed) return job.FailReason;
  return {};
}

std::string titleAtCompany(const jobs::Job& job) {
  return i18n::Sprintf("{} at {}", "{} na {}", job.Title, job.Company);
}

bool signedOut(const Error& error) {
  if (error.is(tasks::ErrNotSignedIn) || error.is(tasks::ErrSignedOut)) return true;
  const auto* refusal = error.as<tasks::Error>();
  return refusal && refusal->Status == 401;
}

}  // namespace quillon::pipeline
