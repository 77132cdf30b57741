/*
 * Answers what the page asks about jobs and carries out the user's moves on them. Records are read
 * from the store and pass through views_ before the page gets them, and the dashboard adds the
 * limits from the profile and the time of the next run. Skipping a job notes its former status and
 * reason in skipped_, in memory and under mutex_, and undoing the skip reads them from there. Both
 * announce the change only after the status has been written.
 */
#include <algorithm>

#include "adapters/outcomes.h"
#include "base/text.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/byhand/inbox_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/stored_settings.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// With a run every 6 hours, a last run that started 2 hours ago gives now + 4h. One from 10 hours
// ago is overdue and gives now, never a time in the past. The same holds when there was no run
// yet.
std::optional<Time> nextRunAt(const std::optional<store::PipelineRun>& last, const Time& now,
                              const store::Settings& settings) {
  if (!settings.AutoRun) return std::nullopt;
  // Computed as the scheduler does: a run with a date in the future doesn't count.
  return last && last->StartedAt <= now ? std::max(now, last->StartedAt + settings.RunEveryHours * 1h) : now;
}

}  // namespace

// ---- the dashboard ------------------------------------------------------------------------------------------------

Result<store::Dashboard> JobDesk::GetDashboard(const Context& context) {
  const Time now = common_.now();
  store::Store& store = common_.store;
  store::Dashboard dashboard;
  dashboard.Counts = TRY(store.CountByStatus());
  dashboard.ApplicationsByStatus = TRY(store.ApplicationsByStatus());
  dashboard.AppliedToday = TRY(store.AppliedToday(now));
  // If the profile can't be read, the limits of a new one are shown, and the dashboard doesn't
  // fail for it.
  const profile::Automation limits = automation(common_.profile(context).value_or(profile::New()));
  dashboard.DailyCap = limits.DailyApplyCap;
  dashboard.ApprovalMode = limits.ApprovalMode;
  dashboard.AutoThreshold = limits.AutoThreshold;
  dashboard.LastRun = TRY(store.LastPipelineRun());
  // The settings are read as they are stored, because the page asks often. Only the list of boards is worth waiting for
  // the service.
  const store::Settings settings = TRY(StoredSettings(common_.store));
  dashboard.NextRunAt = nextRunAt(dashboard.LastRun, now, settings);
  dashboard.Running = runs_.Running();
  TRY(tellLately(dashboard, now));
  return dashboard;
}

// What has happened while the user was away: failed jobs have left the queue, and "sent today" begins again at
// midnight.
Result<void> JobDesk::tellLately(store::Dashboard& dashboard, const Time& now) const {
  constexpr size_t most = 5;
  std::vector<store::JobRecord> failed = TRY(common_.store.JobsWithStatus(store::StatusFailed)), sent;
  // Newest first. The partition below is stable, so the jobs left for the user to finish come to
  // the front with that order kept. Cutting the list comes last, so they aren't dropped in favour
  // of newer failures.
  std::ranges::stable_sort(failed, std::greater(), &store::JobRecord::UpdatedAt);
  // some sites give him only a day for that step
  std::ranges::stable_partition(
      failed, [](const store::JobRecord& job) { return job.FailKind == adapters::Kind("left_to_finish"); });
  if (failed.size() > most) failed.resize(most);
  // Goes back to the start of yesterday. On 3 November at 08:00, the day's start less 12 hours is
  // noon on the 2nd, whose day began at 00:00. Taking off 12 hours and not 24 lands within
  // yesterday even when a clock change makes it 23 or 25 hours long. Jobs that can't be read or
  // are no longer applied are left out.
  for (const auto& [id, company] : TRY(common_.store.CompaniesAppliedSince((now.startOfDay() - 12h).startOfDay())))
    if (auto job = common_.store.Job(id); job && job->Status == store::StatusApplied) sent.push_back(*std::move(job));
  std::ranges::stable_sort(sent, std::greater(), &store::JobRecord::UpdatedAt);
  dashboard.Failed = views_.views(failed);
  dashboard.SentLately = views_.views(sent);
  return {};
}

// ---- lists and details --------------------------------------------------------------------------------------------

Result<store::JobPage> JobDesk::ListJobs(store::JobFilter filter) {
  // A limit of zero or less means 50, and 10,000 becomes 500.
  filter.Limit = filter.Limit <= 0 ? 50 : std::min<int64_t>(filter.Limit, 500);
  store::JobList list = TRY(common_.store.ListJobs(filter));
  return store::JobPage{.Items = views_.views(list.Jobs), .Total = list.Total, .Kinds = std::move(list.Kinds)};
}

Result<store::JobDetail> JobDesk::GetJob(const Context& context, std::string_view id) {
  // An unknown id ends here with the store's error. Everything below uses the record that
  // ensureDetails returns, so the description is there even if the stored job lacked it.
  const store::JobRecord job = ensureDetails(common_, discoverer_, context, TRY(common_.store.Job(id)));
  store::JobDetail detail;
  detail.View = views_.view(job);
  detail.DescriptionText = job.Job.DescriptionText;
  detail.Department = job.Job.Department;
  detail.EmploymentType = job.Job.EmploymentType;
  detail.ReasonsPending = scoring_.fetchReasonsLater(job);
  detail.Tailored = TRY(common_.store.Tailored(id));
  detail.ApplyRuns = TRY(common_.store.ApplyRuns(id));
  // Needs the runs loaded above, as it works on that list.
  questions_.describe(context, job.Job, detail.ApplyRuns);
  return detail;
}

// ---- the user's moves ---------------------------------------------------------------------------------------------

Result<void> JobDesk::SkipJob(std::string_view id, std::string_view reason) {
  reason = text::trim(reason);
  if (reason.empty()) reason = "skipped by user";
  const store::JobRecord job = TRY(common_.store.Job(id));
  // While its form is being filled in, the application can still be stopped.
  if (job.Status != store::StatusApplying || !TRY(attempts_.discard(id, reason))) {
    // An applying job gets here only if there was no attempt to discard. Neither it nor an applied
    // job may be skipped.
    if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
      return fail("pipeline: job {} is already {}", id, job.Status);
    TRY(common_.moveStatus(job, store::StatusSkipped, reason));
  }
  attempts_.forget(id);
  // A second skip must not replace the note, or undoing would lead back to the skipped status.
  if (job.Status != store::StatusSkipped) {
    std::lock_guard lock(mutex_);
    const bool stopped = job.Status == store::StatusApplying;  // before the attempt, the job was in the queue
    skipped_.insert_or_assign(
        job.Job.ID, std::pair(stopped ? std::string(store::StatusQueued) : job.Status, std::string(reasonOf(job))));
  }
  common_.changed();
  return {};
}

Result<void> JobDesk::UndoSkip(std::string_view id) {
  std::pair<std::string, std::string> before;
  {
    // The lock covers only the copying of the note, not the store calls that follow.
    std::lock_guard lock(mutex_);
    const auto found = skipped_.find(id);
    if (found == skipped_.end()) return fail("pipeline: nobody knows where job {} was before it was skipped", id);
    before = found->second;
  }
  const store::JobRecord now = TRY(common_.store.Job(id));
  // If the job has moved on since the skip, its newer status stands. The note isn't erased, so
  // this test is what keeps an old one from being used.
  if (now.Status != store::StatusSkipped) return fail("pipeline: job {} is {}, not skipped", id, now.Status);
  TRY(common_.moveStatus(now, before.first, before.second));
  common_.changed();
  return {};
}

Result<void> JobDesk::SetApplicationStatus(std::string_view id, std::string_view status, std::string_view note) {
  if (std::ranges::find(store::AppStatuses, status) == std::end(store::AppStatuses))
    return fail("pipeline: unknown application status {}", text::quoted(status));
  return common_.store.SetApplicationStatus(id, status, note, common_.now());
}

}  // namespace quillon::pipeline
