// Some sites show their form only to candidates with an account there. A submit makes the account first, and then a new
// dry run for the user to review.
#include "adapters/outcomes.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view needsAccount = adapters::Kind("needs_account");

}  // namespace

store::ApplyRun Attempts::accountFirst(const Context& context, const DryRunOptions& options,
                                       const profile::Profile& profile, const store::JobRecord& job,
                                       const store::ApplyRun& before) {
  if (before.ErrorKind != needsAccount) return before;
  const Time start = parts_.now();
  const std::string& id = job.Job.ID;
  ApplicantFiles files;
  files.Profile = profile;
  files.Job = job.Job;
  files.Watched = !options.Auto;
  files.Progress = [&](std::string_view stage, std::string_view message) { report(id, stage, message); };
  Result<void> made;
  if (const auto done =
          guarded("pipeline.applier", [&] { made = parts_.options.Applier->SetUpAccount(context, files); });
      !done)
    made = done;
  if (context.ended()) return before;
  if (!made && adapters::KindOf(made.error()) != adapters::Kind("verify_email")) {
    return finishRun(job, failedRun(id, store::ApplyDryRun, start, made.error()), {.Ran = false, .Auto = options.Auto});
  }
  return applyOne(context, id, options, profile);
}

std::optional<store::ApplyRun> Attempts::submitNeedsAccount(const Context& context, std::string_view id,
                                                            const profile::Profile& profile) {
  const auto job = parts_.store.Job(id);
  if (!job || job->SubmitClickedAt || parts_.desk->reviewValid(parts_.now(), *job) || !parts_.canAutoApply(job->Job))
    return std::nullopt;
  const auto runs = parts_.store.LatestDryRuns({std::string(id)});
  if (!runs || runs->empty() || runs->begin()->second.ErrorKind != needsAccount) return std::nullopt;
  return accountFirst(context, DryRunOptions(), profile, *job, runs->begin()->second);
}

std::set<std::string, std::less<>> Attempts::awaitingAccounts(const std::vector<store::JobRecord>& jobs) const {
  const Time now = parts_.now();
  std::vector<std::string> failed;
  for (const store::JobRecord& job : jobs)
    if (job.LastApplyMode == store::ApplyDryRun && !job.LastApplyOK && parts_.canTryApply(job.Job) &&
        !parts_.desk->reviewValid(now, job))
      failed.push_back(job.Job.ID);
  std::set<std::string, std::less<>> awaiting;
  if (failed.empty()) return awaiting;
  if (const auto kinds = parts_.store.LatestDryRunErrorKinds(failed))
    for (const auto& [id, kind] : *kinds)
      if (kind == needsAccount) awaiting.insert(id);
  return awaiting;
}

}  // namespace quillon::pipeline
