// Sends one application automatically: from the chosen job to its result.
#include "adapters/field_errors.h"
#include "adapters/outcomes.h"
#include "i18n/i18n.h"
#include "judge/closed.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/expiry_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

// The third failure in a row pauses automatic mode, the first two only move on to another job.
constexpr int mostFailures = 3;       // failures in a row
constexpr int mostConfirmErrors = 2;  // errors after a click, since the last confirmed application
constexpr int mostBusyForms = 3;      // dry runs in a row, in one batch, for which the service was too busy

using adapters::Obstacle;

}  // namespace

// Takes one queued job through all its stages: closing check, score, dry run, submission. Each
// slow stage is followed by a new reading of the job or the profile, because the user may change
// either meanwhile.
AutoLoop::Sent AutoLoop::send(const Context& context, const std::string& id) {
  const auto turn = attempts_.begin(context);
  if (!turn) return turn.error().is(ErrApplyBusy) ? Sent::busy : Sent::stop;
  // From here on the context of the attempt counts, not that of the caller.
  const Context& own = (*turn)->context();

  const auto profile = common_.profile(own);
  if (!profile || !autoMode_.maySend(*profile)) return Sent::stop;
  // Asked before postingClosed, which may have to fetch the posting.
  auto job = stillWanted(id, *profile);
  if (!job || postingClosed(own, *job)) return Sent::next;
  // A failed scoring ends the loop only if the context has ended. An unreachable service gives
  // busy, and any other error skips just this job.
  if (const auto judged = scoring_.bringUpToDate(own, *profile, *job); !judged)
    return own.ended() ? Sent::stop : judged.error().is(tasks::ErrUnreachable) ? Sent::busy : Sent::next;
  // The copy from above is older than the scoring, so the job must prove itself wanted again.
  job = stillWanted(id, *profile);
  if (!job) return Sent::next;

  // A recent clean dry run is used again, which saves filling the form a second time.
  std::optional<store::ApplyRun> dryRun = attempts_.recentCleanDryRun(*profile, *job);
  if (!dryRun) {
    const DryRunOptions options{.Auto = true};
    autoMode_.fills("dry_run", job->Job);
    dryRun = attempts_.applyOne(own, id, options, *profile);
    // Creating the account has taken time, so the profile is read again. An account can't be undone.
    const auto now = common_.profile(own);
    if (!now || !autoMode_.maySend(*now)) return Sent::stop;
    if (!stillWanted(id, *now)) return Sent::next;
    dryRun = attempts_.accountFirst(own, options, *now, *job, *dryRun);
  }
  // A run cut short by the end of the context mustn't reach readDryRun, which could count it as a
  // failure.
  if (own.ended()) return Sent::stop;
  if (const auto outcome = readDryRun(*job, *dryRun, *profile)) return *outcome;
  return submit(own, *job, *dryRun);
}

// Gives a fresh copy of the job, or nothing if it can't be read, has left the queue or no longer
// meets the user's wishes.
std::optional<store::JobRecord> AutoLoop::stillWanted(std::string_view id, const profile::Profile& profile) {
  auto job = common_.store.Job(id);
  if (!job || job->Status != store::StatusQueued || !autoJobs_.wanted(*job, profile)) return std::nullopt;
  return *std::move(job);
}

// Judges a dry run. An empty result means that the job can be submitted, any other is what send()
// returns.
std::optional<AutoLoop::Sent> AutoLoop::readDryRun(const store::JobRecord& job, const store::ApplyRun& run,
                                                   const profile::Profile& profile) {
  const bool clean = cleanDryRun(run);
  // Two busy runs in a row skip their jobs, the third stops. Any other dry run sets the count back
  // to 0.
  if (!clean && serviceWasBusy(run)) return ++busyForms_ < mostBusyForms ? Sent::next : Sent::stop;
  busyForms_ = 0;
  if (clean) {
    // Even a clean run goes to the user if its form needs his review.
    if (forms_.updateNeedsReview(run)) return leave(job, YourselfReview);
    return std::nullopt;
  }

  // An error kind whose obstacle has no case here goes on to the questions below, like a run
  // without an error.
  if (!run.ErrorKind.empty()) switch (adapters::FindKind(run.ErrorKind).Means) {
      case Obstacle::Account:
        // the user must open a link in an e-mail
        if (run.ErrorKind == adapters::Kind("verify_email")) return Sent::next;
        return leave(job, YourselfLogin);
      // A login or captcha also pauses automatic mode, while leave() goes on with the next job.
      case Obstacle::Login: return wall(job, YourselfLogin);
      case Obstacle::Captcha: return wall(job, YourselfCaptcha);
      case Obstacle::Closed: autoMode_.tell(); return Sent::next;
      case Obstacle::Form: return leave(job, YourselfForm);
      case Obstacle::Fault: return failed();
    }

  // Questions that the user can answer are shown to him, and the job waits for that.
  if (!autoJobs_.asks(job.Job, run, profile)) return leave(job, YourselfForm);
  autoMode_.tell();
  return Sent::next;
}

// Submits after a last round of checks, then sorts the result by whether the final click was made.
// After a click nothing here returns Sent::again, since a second attempt could send the
// application twice.
AutoLoop::Sent AutoLoop::submit(const Context& context, const store::JobRecord& job, const store::ApplyRun& dryRun) {
  // The dry run has taken time, so the profile is read again.
  const auto profile = common_.profile(context);
  if (!profile || !autoMode_.maySend(*profile) || capReached(*profile)) return Sent::stop;
  const auto now = stillWanted(job.Job.ID, *profile);
  if (!now) return Sent::next;
  if (!autoMode_.confirmAccount(context)) return Sent::busy;

  // Runs on every way out, after the result has been recorded, and so also when lastLook refused
  // and no click began.
  const Finally clicked([&] { autoMode_.endClick(); });
  const SubmitOptions options{.Auto = true, .Chosen = now->Status, .DryRunID = dryRun.ID, .BeforeClick = [&] {
                                return lastLook(context, job.Job.ID);
                              }};
  autoMode_.fills("submit", job.Job);
  const Submitted submitted = attempts_.applyOne(context, job.Job.ID, options, *profile);
  // Set after every attempt, whether or not it clicked.
  lastSend_ = common_.now();
  const store::ApplyRun& run = submitted.Run;

  if (run.Clicked && run.Submitted && run.ErrorKind != adapters::Kind("unconfirmed")) {
    autoMode_.confirmed();
    return Sent::yes;
  }
  // Must stand before the general case for clicks, which would pause automatic mode.
  if (run.Clicked && run.ErrorKind == adapters::Kind("left_to_finish")) {  // some sites give him only a day for that
    common_.program.Notify(i18n::Sprintf("One more step for {}", "Falta um passo para {}", titleAtCompany(job.Job)),
                           run.Error);
    autoMode_.confirmed();
    return Sent::next;
  }
  // Any other click leaves it open whether the application arrived, so automatic mode pauses.
  if (run.Clicked) {
    std::string_view reason = "may_have_been_sent";
    // The first such error keeps the reason above, the second changes it. If the count can't be
    // stored, it is taken as 0.
    if (submitted.ConfirmError && autoMode_.addConfirmError().value_or(0) >= mostConfirmErrors)
      reason = "confirm_errors";
    if (submitted.Captcha) autoJobs_.leaveToUser(job.Job.ID, YourselfCaptcha);
    (void)autoMode_.pause(reason, titleAtCompany(job.Job));
    return Sent::stop;
  }
  // Nothing was clicked in the cases from here on, so the job may be tried again.
  if (context.ended()) return Sent::stop;
  if (submitted.ReviewInvalidated || submitted.TakenBack) {
    autoMode_.tell();
    return Sent::next;
  }
  if (!run.ID) return Sent::again;  // the attempt never began
  if (submitted.Captcha) return wall(job, YourselfCaptcha);
  if (run.ErrorKind == adapters::Kind("code")) return leave(job, YourselfCode);
  // Asked before the obstacle is read, so that a changed form isn't counted as a failure.
  if (changedSince(dryRun, run)) return Sent::again;
  const Obstacle obstacle = adapters::FindKind(run.ErrorKind).Means;
  if (obstacle == Obstacle::Login) return wall(job, YourselfLogin);
  return obstacle == Obstacle::Account ? Sent::next : failed();  // the user must open a link in an e-mail
}

// Tells whether the submission met a late question although the dry run reported no unseen steps.
// If so, it discards the old dry run and puts the failed job back into the queue, so that the form
// is filled anew.
bool AutoLoop::changedSince(const store::ApplyRun& dryRun, const store::ApplyRun& run) {
  const auto holds = [](const store::ApplyRun& one, std::string_view kind) {
    const auto is = [&](const store::FieldResult& field) { return field.ErrKind == kind; };
    return std::ranges::any_of(one.Fields, is) || std::ranges::any_of(one.Unfilled, is);
  };
  // If a dry run can't see a step, another one can't either.
  if (!holds(run, adapters::FieldKind("asked_late")) || holds(dryRun, adapters::FieldKind("unseen_steps")))
    return false;
  // Each job gets this chance once. A second time it counts as an ordinary failure, which prevents
  // an endless round of dry runs.
  if (!changedForms_.insert(run.JobID).second) return false;
  const auto outdated =
      common_.store.InvalidateDryRuns(run.JobID, dryRun.ID, "the form has changed since", common_.now());
  // Only a job that is still marked as failed is put back. A status set by someone else in the
  // meantime stays.
  return outdated &&
         common_.store.SetJobStatusIf(run.JobID, {store::StatusFailed}, store::StatusQueued, "").value_or(false);
}

// Called just before the final click, while the form is waiting.
Result<void> AutoLoop::lastLook(const Context& attempt, std::string_view id) {
  const auto profile = common_.profile(attempt);
  Result<void> may = profile ? autoMode_.maySend(*profile) : fail("auto mode: {}", profile.error());
  if (may) {
    const auto job = common_.store.Job(id);
    if (!job || !autoJobs_.wanted(*job, *profile)) return fail(ErrTakenBack);
  }
  if (may && capReached(*profile)) may = fail("the daily limit is reached");
  // Comes last, so that a click is announced only when nothing else forbids it.
  if (may) may = autoMode_.beginClick(attempt);
  if (!may) attempts_.CancelApply();  // the job then returns to the queue
  return may;
}

// Looks at the known expiry first and fetches the posting only if that says nothing.
bool AutoLoop::postingClosed(const Context& context, const store::JobRecord& job) {
  if (expiry_.postingExpired(context, job)) return true;
  const auto details = discoverer_.Details(context.withTimeout(15s), job.Job);
  const bool gone = !details && details.error().is(ats::ErrPostingClosed);
  // A failed fetch doesn't prove that the posting is closed. Unless the error says so, the stored
  // text is judged instead.
  if (!gone && !judge::SaysItIsOver(details.value_or(job.Job), common_.now())) return false;
  // The job is filtered only while it is queued, but the answer is true in any case, so send()
  // skips it.
  if (common_.store.SetJobStatusIf(job.Job.ID, {store::StatusQueued}, store::StatusFiltered, ClosedReason)
          .value_or(false))
    common_.changed();
  return true;
}

AutoLoop::Sent AutoLoop::leave(const store::JobRecord& job, std::string_view reason) {
  autoJobs_.leaveToUser(job.Job.ID, reason);
  autoMode_.tell();
  return Sent::next;
}

AutoLoop::Sent AutoLoop::wall(const store::JobRecord& job, std::string_view reason) {
  autoJobs_.leaveToUser(job.Job.ID, reason);
  (void)autoMode_.pause("wall", job.Job.Company);
  return Sent::stop;
}

AutoLoop::Sent AutoLoop::failed() {
  // With a limit of 3, counts 1 and 2 go on and 3 pauses. A count that can't be stored is taken as
  // 0 and goes on.
  if (autoMode_.addFailure().value_or(0) < mostFailures) return Sent::next;
  (void)autoMode_.pause("failures");
  return Sent::stop;
}

}  // namespace quillon::pipeline
