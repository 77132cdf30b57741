// For sites that show their form only to candidates with an account. A submit creates the account, and then makes a new
// dry run for the user to review.
#include "adapters/outcomes.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/awaiting_accounts_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// Needs `before` to have ended with needsAccount; otherwise it is handed back untouched. On
// success the result is a fresh dry run from applyOne(), not the submit that led here.
store::ApplyRun Attempts::accountFirst(const Context& context, const DryRunOptions& options,
                                       const profile::Profile& profile, const store::JobRecord& job,
                                       const store::ApplyRun& before) {
  if (before.ErrorKind != needsAccount) return before;
  const Time start = common_.now();
  const std::string& id = job.Job.ID;
  ApplyOrder order;
  order.Profile = profile;
  order.Job = job.Job;
  order.Watched = !options.Auto;
  order.Progress = [&](std::string_view stage, std::string_view message) { report(id, stage, message); };
  // Set inside the lambda. A failure that guarded() reports itself replaces it, so both kinds are
  // handled alike below.
  Result<void> made;
  if (const auto done = guarded("pipeline.applier", [&] { made = applier_->SetUpAccount(context, order); }); !done)
    made = done;
  // After a cancellation no failed run is stored, and the earlier result stands.
  if (context.ended()) return before;
  // An error of the kind "verify_email" doesn't end it here: the dry run is still tried. Other
  // errors are stored as a failed dry run.
  if (!made && adapters::KindOf(made.error()) != adapters::Kind("verify_email")) {
    return finishRun(job, failedRun(id, store::ApplyDryRun, start, made.error()), {.Ran = false, .Auto = options.Auto});
  }
  return applyOne(context, id, options, profile);
}

// Empty if the account step doesn't apply: the job can't be read, a click is stored, a valid
// review exists, or the last dry run didn't end with needsAccount.
std::optional<store::ApplyRun> Attempts::submitNeedsAccount(const Context& context, std::string_view id,
                                                            const profile::Profile& profile) {
  const auto job = common_.store.Job(id);
  if (!job || job->SubmitClickedAt || forms_.reviewValid(common_.now(), *job) || !forms_.canAutoApply(job->Job))
    return std::nullopt;
  const auto runs = common_.store.LatestDryRuns({std::string(id)});
  if (!runs || runs->empty() || runs->begin()->second.ErrorKind != needsAccount) return std::nullopt;
  return accountFirst(context, DryRunOptions(), profile, *job, runs->begin()->second);
}

}  // namespace quillon::pipeline
