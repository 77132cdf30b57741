#include "base/log.h"
#include "base/task.h"
#include "i18n/i18n.h"
#include "pipeline/automatic/waker_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/runs/last_stages_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/run_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/runs/scheduler.h"
#include "pipeline/settings_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr int64_t autoBudget = 200;  // how many jobs a run scores if the user hasn't set a number
std::string crashed() {
  return i18n::T("internal error: the run stopped (a crash report was saved)",
                 "erro interno: a busca parou (um relatório de falha foi salvo)");
}

// The last message that the page gets about a run.
struct Ending {
  std::string_view Stage;
  int64_t Done = 0;
  std::string Message;
};

Ending endingOf(const store::PipelineRun& run, bool failed) {
  if (run.Cancelled) return {.Stage = "cancelled", .Message = "Run cancelled"};
  if (failed) return {.Stage = "error", .Message = run.Errors.back()};
  return {.Stage = "done",
          .Done = 1,
          .Message = fmt::format("{} new, {} scored, {} queued", run.NewJobs, run.Scored, run.Queued)};
}

}  // namespace

Result<store::PipelineRun> Runs::runPipeline(const Context& context, const std::optional<FollowUp>& followUp) {
  const Context own = context.child();
  {
    std::lock_guard lock(mutex_);
    if (running_) return fail(ErrRunning);
    running_ = own;
  }
  const auto leave = [this] {
    std::lock_guard lock(mutex_);
    running_.reset();
  };
  Finally ended(leave);

  if (!followUp) {
    uses_.rechecks.dropRecheck();  // this run reads every board anyway
    uses_.learned.startSyncLearned(context);
  }
  store::PipelineRun run{.StartedAt = common_.now(), .FollowUp = followUp.has_value()};
  run.ID = TRY(common_.store.StartPipelineRun(run.StartedAt));

  // The record is closed and the next run allowed before anybody is told that this run has ended. So everybody who then
  // looks finds it ended.
  const auto close = [&](bool failed) {
    run.FinishedAt = common_.now();
    const Result<void> stored = common_.store.FinishPipelineRun(run);
    leave();
    ended.dismiss();
    const Ending ending = endingOf(run, failed);
    progress(common_, run, ending.Stage, ending.Done, ending.Done, ending.Message);
    common_.changed();
    return stored;
  };

  Result<void> outcome;
  try {
    outcome = stages(own, run, followUp);
  } catch (...) {
    run.Errors.push_back(crashed());
    if (const auto stored = close(true); !stored) log::error("pipeline run {}: {}", run.ID, stored.error());
    throw;
  }
  run.Cancelled = own.ended();
  if (run.Cancelled) outcome = {};  // errors that only come from the cancellation aren't failures
  if (!outcome) noteProblem(common_, run, outcome.error());
  const Result<void> stored = close(!outcome);
  if (!run.Cancelled) goOn(run, followUp.has_value());
  TRY(outcome);
  TRY(stored);
  return run;
}

void Runs::goOn(const store::PipelineRun& run, bool followedUp) {
  uses_.waker.kick();
  if (followedUp) return;
  uses_.rechecks.scheduleRecheck(run, [this](const Context& later, const FollowUp& rest) {
    (void)runPipeline(later, rest);  // this fails while another run is reading the boards, which then does the same
  });
}

Result<void> Runs::stages(const Context& context, store::PipelineRun& run, const std::optional<FollowUp>& followUp) {
  auto profile = common_.profile(context);
  if (!profile) return i18n::Errorf("load profile: {}", "carregar perfil: {}", profile.error());
  auto settings = uses_.settings.GetSettings(context);
  if (!settings) return i18n::Errorf("load settings: {}", "carregar configurações: {}", settings.error());

  // A run that continues another one may only use what that has left of the limits.
  const FollowUp before = followUp.value_or(FollowUp());
  const int64_t budget =
      settings->ScoreBudgetMode == "auto" ? autoBudget : std::min<int64_t>(settings->MaxScorePerRun, 5000);
  settings->MaxScorePerRun = std::max<int64_t>(0, budget - before.Scored);
  settings->MaxTailorPerRun = std::max<int64_t>(0, settings->MaxTailorPerRun - before.Tailored);

  uses_.titles.ensureProfileClasses(context, *profile);  // the rules need these classes
  TRY(Run(uses_, context, run, followUp, *profile, *settings).discoverAndScreen());
  if (context.ended()) return {};
  // That may have taken long. If the user has changed his profile meanwhile, all jobs are judged again.
  if (const auto current = common_.profile(context); current && *current != *profile) {
    const auto judged = uses_.rules.Refilter(context);
    if (judged.Err && !context.ended()) noteProblem(common_, run, errorf("refilter jobs: {}", *judged.Err));
  }
  const std::vector<std::string> tailored = TRY(tailorStage(uses_, context, run, *profile, *settings));
  if (!context.ended()) queueStage(uses_, context, run, tailored);
  return {};
}

void Runs::CancelPipeline() {
  uses_.rechecks.dropRecheck();
  std::lock_guard lock(mutex_);
  if (running_) running_->cancel();
}

bool Runs::Running() const {
  std::lock_guard lock(mutex_);
  return running_.has_value();
}

// ---- the scheduler ------------------------------------------------------------------------------------------------

std::shared_ptr<Scheduler> Runs::NewScheduler(const Clock* clock) {
  auto scheduler = std::make_shared<Scheduler>(
      Scheduler::Options{.Run = [this](const Context& context) -> Result<void> {
                           TRY(RunPipeline(context));
                           return {};
                         },
                         .Settings = [this](const Context& context) { return uses_.settings.GetSettings(context); },
                         .LastRun = [this]() -> Result<Time> {
                           const auto run = TRY(common_.store.LastPipelineRun());
                           return run ? run->StartedAt : Time();
                         },
                         .Clock = clock ? clock : &common_.clock});
  std::lock_guard lock(mutex_);
  scheduler_ = scheduler;
  return scheduler;
}

void Runs::kickScheduler() {
  std::unique_lock lock(mutex_);
  const auto scheduler = scheduler_;
  lock.unlock();
  if (scheduler) scheduler->Kick();
}

void Runs::stopScheduler() {
  std::unique_lock lock(mutex_);
  const auto scheduler = std::exchange(scheduler_, nullptr);
  lock.unlock();
  if (scheduler) scheduler->Stop();
}

}  // namespace quillon::pipeline
