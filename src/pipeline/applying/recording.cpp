// Stores the result of an attempt, and decides what it means for the job.
#include <algorithm>

#include "adapters/outcomes.h"
#include "base/files.h"
#include "base/text.h"
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// For example 20260105T134501.123-dry_run.png.
std::string screenshotName(const store::ApplyRun& run) {
  const Time::Civil at = run.StartedAt.utc().civil();
  return fmt::format("{:04}{:02}{:02}T{:02}{:02}{:02}.{:03}-{}.png", at.year, at.month, at.day, at.hour, at.minute,
                     at.second, at.nanosecond / 1'000'000, run.Mode);
}

// Every status but one.
std::vector<std::string_view> allBut(std::string_view status) {
  std::vector<std::string_view> statuses(std::begin(store::JobStatuses), std::end(store::JobStatuses));
  std::erase(statuses, status);
  return statuses;
}

bool isClicked(const store::ApplyRun& run) { return run.Mode == store::ApplySubmit && run.Clicked; }
// Whether it is unknown if the application was sent. If the site has said something clear, it isn't.
bool isUnsure(const store::ApplyRun& run) {
  return isClicked(run) && run.ErrorKind != adapters::Kind("left_to_finish");
}

// Adds to a run that something was clicked, and that nothing has confirmed the application.
store::ApplyRun withClick(store::ApplyRun run, bool confirmed) {
  const bool unsure = isUnsure(run);
  run = run.WithSideEffect(store::EffectClick);
  if (!run.ReviewedAdapter.IsZero() && run.ReviewedAdapter != run)
    appendError(run, fmt::format("submitted with another adapter than the reviewed one: reviewed {}, ran {}",
                                 run.ReviewedAdapter.String(), run.String()));
  if (unsure && !confirmed) {
    run.Error = fmt::format("{} ({})", PerhapsSent, run.Error.empty() ? "no confirmation seen" : run.Error);
    run.ErrorKind = adapters::Kind("unconfirmed");
  }
  return run;
}

}  // namespace

void appendError(store::ApplyRun& run, std::string_view text) {
  if (!run.Error.empty()) run.Error += "; ";
  run.Error += text;
  if (run.ErrorKind.empty()) run.ErrorKind = adapters::Kind("failed");
}

Result<void> Attempts::saveScreenshot(store::ApplyRun& run) const {
  const auto folder = common_.filesDir / "screenshots" / safeName(run.JobID);
  TRY(files::makeFolders(folder));
  const auto path = folder / screenshotName(run);
  // moved out of the run, because a batch keeps its runs to the end
  TRY(files::writeAtomic(path, std::exchange(run.Screenshot, {})));
  run.ScreenshotPath = path;
  return {};
}

store::ApplyRun Attempts::finishRun(const store::JobRecord& job, store::ApplyRun run, const Ending& ending) {
  const bool clicked = isClicked(run), unsure = isUnsure(run);
  if (!run.Screenshot.empty())
    if (const auto saved = saveScreenshot(run); !saved) appendError(run, saved.error().text());
  if (clicked) run = withClick(std::move(run), ending.Applied || !ending.Ran);
  keepRun(job, run, ending);
  // Some sites count their own button "Apply now" as an application when they know the visitor.
  if (run.Mode == store::ApplyDryRun && run.ErrorKind == adapters::Kind("unconfirmed")) {
    const auto marked = late_.write([this, id = job.Job.ID]() -> Result<void> {
      TRY(common_.store.MarkSubmitClicked(id, common_.now()));
      TRY(common_.store.SetJobStatusIf(id, allBut(store::StatusApplied), store::StatusFailed,
                                       std::string(PerhapsSent)));
      return {};
    });
    if (!marked) appendError(run, marked.error().text());
  }
  if (!ending.Applied && ending.Ran && run.Mode == store::ApplySubmit) {
    // Before the click, another program may have taken over the job, so its status must still be "applying". After the
    // click, the application may have been sent in any case.
    const auto from = clicked ? allBut(store::StatusApplied) : std::vector{store::StatusApplying};
    const auto moved = late_.write(
        [this, id = job.Job.ID, from, reason = unsure ? std::string(PerhapsSent) : run.Error]() -> Result<void> {
          TRY(common_.store.SetJobStatusIf(id, from, store::StatusFailed, reason));
          return {};
        });
    if (!moved) appendError(run, moved.error().text());
  }
  if (!ending.Quiet) tellEnd(job.Job.ID, run, ending.DoneNote);
  common_.changed();
  return run;
}

// Stores the run. The note that a click has happened is removed in the same step as the job's status "applying": until
// then it is the only thing that prevents a second application.
void Attempts::keepRun(const store::JobRecord& job, store::ApplyRun& run, const Ending& ending) {
  const Time now = common_.now();
  const store::Application application{.JobID = job.Job.ID,
                                       .Company = job.Job.Company,
                                       .Title = job.Job.Title,
                                       .URL = job.Job.URL,
                                       .AppliedAt = now,
                                       .Status = std::string(store::AppApplied),
                                       .UpdatedAt = now,
                                       .Method = std::string(ending.Auto ? store::MethodAuto : store::MethodEngine)};
  const auto store = [this, application, applied = ending.Applied](const store::ApplyRun& run) {
    return applied ? common_.store.RecordSent(run, application) : common_.store.AddApplyRun(run);
  };
  const auto stored = store(run);
  if (stored) {
    run.ID = *stored;
    return;
  }
  if (isClicked(run))  // the daily limits are counted from the runs
    late_.later([store, run]() -> Result<void> {
      TRY(store(run));
      return {};
    });
  appendError(run, stored.error().text());
}

void Attempts::tellEnd(std::string_view id, const store::ApplyRun& run, const std::string& done) {
  if (!run.Error.empty())
    report(id, "error", done.empty() ? run.Error : fmt::format("{} — {}", run.Error, done), run.ErrorKind);
  else if (done.empty() && run.Mode != store::ApplySubmit && !cleanDryRun(run))
    report(id, "done", i18n::T("Filled in, with fields to check", "Preenchida, com campos a conferir"));
  else
    report(id, "done", done.empty() ? run.Confirmation : done);
}

bool isClosed(const Attempted& attempted) {
  return !attempted.Run.Clicked && attempted.Err &&
         adapters::FindKind(adapters::KindOf(*attempted.Err)).Means == adapters::Obstacle::Closed;
}

void Attempts::setAsideClosed(std::string_view id) const {
  const auto moved = common_.store.SetJobStatusIf(
      id,
      {store::StatusNew, store::StatusScored, store::StatusTailored, store::StatusTailorFailed, store::StatusQueued,
       store::StatusApplying, store::StatusFailed},
      store::StatusFiltered, ClosedReason);
  if (moved.value_or(false)) common_.changed();
}

void Attempts::restore(const store::JobRecord& job) {
  const auto moved = late_.write([this, job]() -> Result<void> {
    TRY(common_.store.SetJobStatusIf(job.Job.ID, {store::StatusApplying}, job.Status, reasonOf(job)));
    return {};
  });
  if (moved) common_.changed();
}

}  // namespace quillon::pipeline
