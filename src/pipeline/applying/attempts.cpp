/*
 * Runs batches of dry runs and submits, one job after the other. A batch begins by taking the turn
 * and repairing what an interrupted one has left; then each job is checked, gets its documents and
 * an order, and goes to the applier. What goes wrong with a single job becomes a run with an
 * error, so the rest of the batch goes on. Runs that got past the first checks are passed to
 * finishRun, while refusals are only reported and returned.
 */
#include <set>

#include "adapters/outcomes.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/applying/form_answers_internal.h"
#include "pipeline/applying/page_texts_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

Attempts::Attempts(const Uses& uses)
    : common_(uses.common),
      applier_(uses.applier),
      autoMode_(uses.autoMode),
      brain_(uses.brain),
      forms_(uses.forms),
      formAnswers_(uses.formAnswers),
      review_(uses.review),
      tailoring_(uses.tailoring),
      tasks_(uses.tasks),
      turn_(uses.common),
      late_(uses.common, uses.background) {}

// ---- batches ------------------------------------------------------------------------------------------------------

// When a computer without a battery for its clock starts, it believes for a moment that it is years ago. If all later
// applications were dated anew then, the daily limits would be forgotten as soon as it knows the time. So only a clock
// that stays behind is believed.
Result<void> Attempts::settleSends() {
  constexpr std::string_view noticedKey = "apply.aheadSince";
  const Time now = common_.now();
  Time noticed;
  // A missing or unreadable entry counts as not noticed yet, which at worst starts the wait anew.
  if (!common_.store.GetJSON(noticedKey, noticed)) noticed = {};
  // Asks for applications dated later than now, with a second of tolerance. If there are none, the
  // clock is plausible and an earlier notice is cleared.
  if (TRY(common_.store.CompaniesAppliedSince(now + 1s)).empty())
    return noticed.isZero() ? Result<void>() : common_.store.Set(noticedKey, "");
  // A notice from the future means that the clock has gone back once more, so the wait starts
  // again from the present time.
  if (noticed.isZero() || noticed > now) return common_.store.SetJSON(noticedKey, now);
  // If the clock was first noticed behind at 10:00, a batch at 09:00 the next day changes nothing,
  // and one at 10:00 or later settles the dates.
  return now - noticed < 24h ? Result<void>() : common_.store.SettleSends(now);
}

// Must run only while no batch is at work, because it takes every job in StatusApplying for a
// leftover.
Result<void> Attempts::repair() {
  late_.retry();
  TRY(settleSends());
  if (TRY(common_.store.JobsWithStatus(store::StatusApplying)).empty()) return {};
  // Automatic mode is paused before the jobs are repaired: if the program ends in between, the next start pauses again.
  TRY(autoMode_.recoveredClicks(TRY(common_.store.ClickedApplying())));
  TRY(common_.store.RecoverApplying(PerhapsSent, common_.now()));
  return {};
}

Result<void> Attempts::repairAfterStart() {
  // Jobs in StatusApplying may belong to the batch that the other program is running at this
  // moment.
  if (TRY(turn_.heldByOther())) return {};  // the next batch repairs them
  return repair();
}

// The repair comes after the turn is taken, so no running batch can own the jobs it changes. If it
// fails, the batch is destroyed and the turn is free again.
Result<std::unique_ptr<ApplyTurn::Batch>> Attempts::begin(const Context& context) {
  auto batch = TRY(turn_.begin(context));
  TRY(repair());
  return batch;
}

// Returns one run for each id, in the same order. An unknown id or mode fails the whole call
// before any form is opened.
Result<std::vector<store::ApplyRun>> Attempts::ApplyJobs(const Context& context, const std::vector<std::string>& ids,
                                                         std::string_view mode) {
  const bool submits = mode == store::ApplySubmit;
  if (!submits && mode != store::ApplyDryRun) return fail("{} {}", ErrUnknownMode, text::quoted(mode));
  if (!applier_) return fail("pipeline: no applier configured");
  // These are read before the turn is taken, so that startable can notice a job that was set aside
  // after the user chose it.
  std::map<std::string, std::string> chosen, forms;  // for each job, its status and its form
  for (const std::string& id : ids) {
    const store::JobRecord job = TRY(common_.store.Job(id));
    chosen[id] = job.Status;
    forms[id] = formOf(job.Job);
  }

  const auto batch = TRY(begin(context));
  const Context& own = batch->context();
  profile::Profile profile = TRY(common_.profile(context));
  int64_t sent = TRY(common_.store.AppliedToday(common_.now()));

  std::vector<store::ApplyRun> runs;
  std::set<std::string> clicked;  // forms that were sent in this batch
  for (const std::string& id : ids) {
    // Changes that the user makes during a long batch count for the following forms.
    if (auto now = common_.profile(own)) profile = *std::move(now);
    const int64_t cap = automation(profile).DailyApplyCap;
    // After a cancellation the loop still goes on, so that the remaining jobs get a refused run
    // each.
    if (own.ended()) {
      runs.push_back(refused(id, mode, ErrStopped));
    } else if (!submits) {
      // Dry runs send nothing, so neither the daily cap nor the check for openings already applied
      // to concerns them.
      runs.push_back(applyOne(own, id, DryRunOptions{.Chosen = chosen[id]}, profile));
    } else if (sent >= cap) {
      runs.push_back(
          refused(id, mode, adapters::EndsAs(adapters::Kind("cap"), fmt::format("daily apply cap reached ({})", cap))));
    } else if (!forms[id].empty() && clicked.contains(forms[id])) {
      runs.push_back(refused(id, mode,
                             Error(i18n::T("you applied to this opening a moment ago, through another posting of it",
                                           "você acabou de se candidatar a esta vaga, por outro anúncio dela"))));
    } else if (auto prepared = submitNeedsAccount(own, id, profile)) {
      // A returned run takes the place of the submit: the account had to be dealt with first, and
      // the user has yet to review the form.
      runs.push_back(*std::move(prepared));
    } else {
      runs.push_back(applyOne(own, id, SubmitOptions{.Chosen = chosen[id]}, profile).Run);
      // Clicks count, not confirmed applications. With a cap of 5 and 4 sent today, one click
      // makes it 5 and the next submit in the batch is refused.
      sent += runs.back().Clicked;
      const auto now = common_.store.Job(id);
      // When in doubt the form counts as sent: also if the job can't be read, or if it still has a
      // click on record. An empty form may get into the set, but the check above ignores those.
      if (runs.back().Clicked || !now || now->SubmitClickedAt) clicked.insert(forms[id]);
    }
  }
  return runs;
}

// ---- what all attempts have in common -----------------------------------------------------------------------------

void Attempts::report(std::string_view id, std::string_view stage, std::string_view message,
                      std::string_view errorKind) const {
  common_.emit("apply:progress",
               ApplyProgress{std::string(id), std::string(stage), std::string(message), std::string(errorKind)});
}

// Reports the failure and builds a run for the caller, but doesn't store it.
store::ApplyRun Attempts::refused(std::string_view id, std::string_view mode, const Error& why) const {
  report(id, "error", why.text(), adapters::KindOf(why));
  return failedRun(id, mode, common_.now(), why);
}

store::ApplyRun Attempts::failedRun(std::string_view id, std::string_view mode, const Time& start,
                                    const Error& error) const {
  store::ApplyRun run;
  run.JobID = id;
  run.Mode = mode;
  run.StartedAt = start;
  run.FinishedAt = common_.now();
  run.Fail(error);
  return run;
}

// Gives the job as it is now, or the reason why no attempt may start. With an empty chosen status,
// a job that was set aside is let through.
Result<store::JobRecord> Attempts::startable(std::string_view id, std::string_view chosen) const {
  store::JobRecord job = TRY(common_.store.Job(id));
  const bool aside = job.Status == store::StatusSkipped || job.Status == store::StatusFiltered;
  // A job that was already skipped when the user chose it may go on, because he meant it. One that
  // was queued then and is skipped now is refused.
  if (aside && !chosen.empty() && job.Status != chosen) return fail("it was set aside meanwhile; not applying");
  if (!forms_.canTryApply(job.Job))
    return fail(
        adapters::EndsAs(adapters::Kind("no_autofill"),
                         "the app can't fill this site's form — apply on the company site, then mark it applied"));
  // The documents are being written at this moment, so an attempt could send ones that are about
  // to be replaced.
  if (review_.preparingForReview(id) || tailoring_.tailorActivity(id) == "tailoring") return fail(ErrNoDocuments);
  return job;
}

void Attempts::opening(const store::JobRecord& job) const { report(job.Job.ID, "opening", titleAtCompany(job.Job)); }

void Attempts::fill(ApplyOrder& order, const store::JobRecord& job, const store::Tailored& tailored,
                    const profile::Profile& profile, bool watched) const {
  order.Profile = profile;
  order.Job = job.Job;
  order.Watched = watched;
  order.ResumePath = tailored.PDFPath;
  order.CoverLetterPath = tailored.CoverLetterPDFPath;
  order.CoverLetterText = tailored.CoverLetter;
  // The id is copied into the function, which therefore doesn't depend on the job record, but it
  // does need this object to outlive the attempt.
  order.Progress = [this, id = job.Job.ID](std::string_view stage, std::string_view message) {
    report(id, stage, message);
  };
  order.MapForm = formMapper(common_, tasks_, profile);
}

// Calls the applier and completes its run, whether it succeeded or not. The job, mode and ID are
// overwritten, while start and end times that the applier has set are kept.
Attempted Attempts::attempt(const store::JobRecord& job, std::string_view mode,
                            const std::function<Attempted()>& work) const {
  const Time start = common_.now();
  Attempted attempted;
  // An exception becomes the attempt's error. What had been filled in until then is lost, because
  // work has returned nothing.
  if (auto done = guarded("pipeline.applier", [&] { attempted = work(); }); !done) attempted = {.Err = done.error()};
  store::ApplyRun& run = attempted.Run;
  run.ID = 0;
  run.JobID = job.Job.ID;
  run.Mode = mode;
  if (run.StartedAt.isZero()) run.StartedAt = start;
  if (run.FinishedAt.isZero()) run.FinishedAt = common_.now();
  if (attempted.Err) run.Fail(*attempted.Err);
  return attempted;
}

// ---- dry runs -----------------------------------------------------------------------------------------------------

Attempted Attempts::dryRun(const Context& context, const store::JobRecord& job, const DryRunOrder& order) const {
  Attempted attempted = attempt(job, store::ApplyDryRun, [&] { return applier_->DryRun(context, order); });
  // a dry run can't have sent anything, whatever the applier says
  attempted.Run.Clicked = attempted.Run.Submitted = false;
  attempted.Run.ReviewedAdapter = {};
  flagModelAttestations(attempted.Run.Fields, order.Profile);
  return attempted;
}

// Checks the job, gets its documents, fills in the form, perhaps repeats that with a newer
// adapter, and stores the result. The checks after the attempt make sure that the result still
// belongs to the same person and documents.
store::ApplyRun Attempts::applyOne(const Context& context, std::string_view id, const DryRunOptions& options,
                                   const profile::Profile& profile) {
  const auto job = startable(id, options.Chosen);
  if (!job) return refused(id, store::ApplyDryRun, job.error());
  const Time start = common_.now();
  const std::string person = common_.person();
  opening(*job);

  Ending ending{.Auto = options.Auto};
  const auto tailored = options.Auto ? tailoring_.ensureCurrent(context, profile, *job)
                                     : tailoring_.ensureTailored(context, profile, *job);
  if (!tailored) {
    // The applier was never started, and finishRun has to know that this failure came before the
    // form.
    ending.Ran = false;
    const Error& error = context.ended() ? ErrStopped : tailored.error();
    return finishRun(*job, failedRun(id, store::ApplyDryRun, start, error), ending);
  }

  DryRunOrder order;
  fill(order, *job, *tailored, profile, !options.Auto);
  // These functions refer to local variables, which is fine because the applier may not call them
  // after the attempt has returned.
  order.Answer = [&](const Context& own, const tasks::AnswerQuestionRequest& request) {
    return formAnswers_.answer(own, job->Job, *tailored, request);
  };
  order.AnswerQuestions = [&](const Context& own, const tasks::AnswerQuestionsRequest& request) {
    return formAnswers_.answerAll(own, job->Job, *tailored, request);
  };
  Attempted attempted = retryAfterUpdate(context, options, *job, order, dryRun(context, *job, order), ending.DoneNote);
  // If the person has changed meanwhile, the filled form isn't his, so this result is refused
  // instead of going to finishRun.
  if (const auto same = common_.checkPerson(person); !same) return refused(id, store::ApplyDryRun, same.error());
  if (context.ended()) attempted.Run.Fail(ErrStopped);
  // If the documents have changed during the dry run, the user would review others than those that are sent.
  if (const auto now = common_.store.Tailored(id);
      attempted.Run.Error.empty() && now && *now && (*now)->CreatedAt != tailored->CreatedAt)
    attempted.Run.Fail(Error(i18n::T("its documents changed meanwhile — run the dry run again",
                                     "os documentos mudaram enquanto isso — simule de novo")));
  // This has to be found out before the run is moved away in the next line.
  const bool closed = isClosed(attempted);
  store::ApplyRun run = finishRun(*job, std::move(attempted.Run), ending);
  if (closed) setAsideClosed(id);
  return run;
}

// Returns the job's newest dry run if it can still stand for a fresh one, with nothing left to
// look at. Whatever can't be read counts as no such run.
std::optional<store::ApplyRun> Attempts::recentCleanDryRun(const profile::Profile& profile,
                                                           const store::JobRecord& job) const {
  const Time now = common_.now();
  const std::string& id = job.Job.ID;
  if (!forms_.reviewValid(now, job) || job.TailoredAt.isZero()) return std::nullopt;
  auto newest = common_.store.LatestDryRuns({id});
  if (!newest || !newest->contains(id)) return std::nullopt;
  store::ApplyRun& run = newest->at(id);
  // The run must have ended after the documents were made and less than an hour ago: one that
  // ended at 10:00 is good until just before 11:00. An end in the future means a changed clock and
  // is rejected.
  if (run.FinishedAt < job.TailoredAt || run.FinishedAt > now || now - run.FinishedAt >= 1h) return std::nullopt;
  // The newest run must also be the one that a review would show; otherwise an older one would be
  // what the user sees.
  const auto reviewable = common_.store.LatestDryRun(id);
  if (!reviewable || !*reviewable || (*reviewable)->ID != run.ID) return std::nullopt;
  // The flags follow the present profile, so they must be set before the run is judged.
  flagModelAttestations(run.Fields, profile);
  if (!cleanDryRun(run)) return std::nullopt;
  const auto tailored = common_.store.Tailored(id);
  // Documents of unknown origin, or made from what has changed since, would make the dry run
  // outdated as well.
  if (!tailored || !*tailored || originUnknown(**tailored) || ToldNow(brain_, profile).outdates(**tailored))
    return std::nullopt;
  if (answeredByService(run) && !formAnswers_.current(id, profile, **tailored)) return std::nullopt;
  return std::move(run);
}

}  // namespace quillon::pipeline
