// How an attempt is written down, and what it means for its job.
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

// 20260105T134501.123-dry_run.png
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
  TRY(files::writeAtomic(path, std::exchange(run.Screenshot, {})));  // a batch keeps its runs to the end
  run.ScreenshotPath = path;
  return {};
}

store::ApplyRun Attempts::finishRun(const store::JobRecord& job, store::ApplyRun run, const Ending& ending) {
  const std::string& id = job.Job.ID;
  const auto note = [&](const auto& result) {
    if (!result) appendError(run, result.error().text());
  };
  const bool submit = run.Mode == store::ApplySubmit, clicked = submit && run.Clicked;
  // Then the site's own words say how it stands.
  const bool unsure = clicked && run.ErrorKind != adapters::Kind("left_to_finish");
  if (!run.Screenshot.empty()) note(saveScreenshot(run));
  if (clicked) {
    run = run.WithSideEffect(store::EffectClick);
    if (!run.ReviewedAdapter.IsZero() && run.ReviewedAdapter != run)
      appendError(run, fmt::format("submitted with another adapter than the reviewed one: reviewed {}, ran {}",
                                   run.ReviewedAdapter.String(), run.String()));
    if (unsure && ending.Ran && !ending.Applied) {
      run.Error = fmt::format("{} ({})", PerhapsSent, run.Error.empty() ? "no confirmation seen" : run.Error);
      run.ErrorKind = adapters::Kind("unconfirmed");
    }
  }

  // The click is forgotten together with the job being applied to: until then it is all that keeps a second application
  // from being sent.
  const Time now = common_.now();
  const store::Application application{.JobID = id,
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
  if (const auto stored = store(run)) {
    run.ID = *stored;
  } else {
    if (clicked)  // the limits of sending count by the runs
      late_.later([store, run]() -> Result<void> {
        TRY(store(run));
        return {};
      });
    appendError(run, stored.error().text());
  }

  if (!ending.Applied && ending.Ran && submit) {
    // Before the click another program may have taken the job over; after it, it may have been sent whatever happened.
    const auto from = clicked ? allBut(store::StatusApplied) : std::vector{store::StatusApplying};
    note(late_.write([this, id, from, reason = unsure ? std::string(PerhapsSent) : run.Error]() -> Result<void> {
      TRY(common_.store.SetJobStatusIf(id, from, store::StatusFailed, reason));
      return {};
    }));
  }

  if (!ending.Quiet) {
    const std::string& done = ending.DoneNote;
    if (run.Error.empty() && done.empty() && !submit && !cleanDryRun(run))
      report(id, "done", i18n::T("Filled in, with fields to check", "Preenchida, com campos a conferir"));
    else if (run.Error.empty())
      report(id, "done", done.empty() ? run.Confirmation : done);
    else
      report(id, "error", done.empty() ? run.Error : fmt::format("{} — {}", run.Error, done), run.ErrorKind);
  }
  common_.changed();
  return run;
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
