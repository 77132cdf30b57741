// How an attempt is written down, and what it means for its job.
#include <algorithm>

#include "adapters/outcomes.h"
#include "base/files.h"
#include "base/text.h"
#include "pipeline/applying/attempts_internal.h"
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
}

Result<void> Attempts::saveScreenshot(store::ApplyRun& run) const {
  const auto folder = parts_.options.FilesDir / "screenshots" / safeName(run.JobID);
  TRY(files::makeFolders(folder));
  const auto path = folder / screenshotName(run);
  TRY(files::writeAtomic(path, std::exchange(run.Screenshot, {})));  // a batch keeps its runs to the end
  run.ScreenshotPath = path;
  return {};
}

// The click is forgotten only once the job is known to be applied to: until then it is all that keeps a second
// application from being sent.
Result<void> Attempts::recordApplied(const store::JobRecord& job, const Ending& ending) {
  const Time now = parts_.now();
  const store::Application application{.JobID = job.Job.ID,
                                       .Company = job.Job.Company,
                                       .Title = job.Job.Title,
                                       .URL = job.Job.URL,
                                       .AppliedAt = now,
                                       .Status = std::string(store::AppApplied),
                                       .UpdatedAt = now,
                                       .Method = std::string(ending.Auto ? store::MethodAuto : store::MethodEngine)};
  std::vector<Error> failures;
  const auto write = [&](std::function<Result<void>()> work) {
    if (const auto written = late_.write(std::move(work)); !written) failures.push_back(written.error());
  };
  write([this, application] { return parts_.store.SaveApplication(application); });
  write([this, id = job.Job.ID]() -> Result<void> {
    TRY(parts_.store.SetJobStatus(id, store::StatusApplied, ""));
    return parts_.store.ClearSubmitClicked(id);
  });
  if (failures.empty()) return {};
  std::vector<std::string> texts;
  for (const Error& failure : failures) texts.push_back(failure.text());
  return fail("{}", text::join(texts, "; "));
}

store::ApplyRun Attempts::finishRun(const store::JobRecord& job, store::ApplyRun run, const Ending& ending) {
  const std::string& id = job.Job.ID;
  const auto note = [&](const auto& result) {
    if (!result) appendError(run, result.error().text());
  };
  const bool submit = run.Mode == store::ApplySubmit, clicked = submit && run.Clicked;
  if (!run.Screenshot.empty()) note(saveScreenshot(run));
  if (clicked) {
    run = run.WithSideEffect(store::EffectClick);
    if (!run.ReviewedAdapter.IsZero() && run.ReviewedAdapter != run)
      appendError(run, fmt::format("submitted with another adapter than the reviewed one: reviewed {}, ran {}",
                                   run.ReviewedAdapter.String(), run.String()));
    if (ending.Ran && !ending.Applied)
      run.Error = fmt::format("{} ({})", PerhapsSent, run.Error.empty() ? "no confirmation seen" : run.Error);
  }

  if (const auto stored = parts_.store.AddApplyRun(run)) {
    run.ID = *stored;
  } else {
    appendError(run, stored.error().text());
    if (clicked)  // the limits of sending count by the runs
      late_.later([this, run]() -> Result<void> {
        TRY(parts_.store.AddApplyRun(run));
        return {};
      });
  }

  if (ending.Applied) {
    note(recordApplied(job, ending));
  } else if (ending.Ran && submit) {
    // Before the click another program may have taken the job over; after it, it may have been sent whatever happened.
    const auto from = clicked ? allBut(store::StatusApplied) : std::vector{store::StatusApplying};
    note(late_.write([this, id, from, reason = clicked ? std::string(PerhapsSent) : run.Error]() -> Result<void> {
      TRY(parts_.store.SetJobStatusIf(id, from, store::StatusFailed, reason));
      return {};
    }));
  }

  if (!ending.Quiet) {
    const std::string& done = ending.DoneNote;
    if (run.Error.empty())
      report(id, "done", done.empty() ? run.Confirmation : done);
    else
      report(id, "error", done.empty() ? run.Error : fmt::format("{} — {}", run.Error, done));
  }
  parts_.changed();
  return run;
}

bool isClosed(const Attempted& attempted) {
  return !attempted.Run.Clicked && ((attempted.Err && attempted.Err->is(adapters::ErrPostingClosed)) ||
                                    text::contains(attempted.Run.Error, adapters::ErrPostingClosed.text()));
}

void Attempts::setAsideClosed(std::string_view id) const {
  const auto moved = parts_.store.SetJobStatusIf(
      id,
      {store::StatusNew, store::StatusScored, store::StatusTailored, store::StatusTailorFailed, store::StatusQueued,
       store::StatusApplying, store::StatusFailed},
      store::StatusFiltered, ClosedReason);
  if (moved.value_or(false)) parts_.changed();
}

void Attempts::restore(const store::JobRecord& job) {
  const auto moved = late_.write([this, job]() -> Result<void> {
    TRY(parts_.store.SetJobStatusIf(job.Job.ID, {store::StatusApplying}, job.Status, reasonOf(job)));
    return {};
  });
  if (moved) parts_.changed();
}

}  // namespace quillon::pipeline
