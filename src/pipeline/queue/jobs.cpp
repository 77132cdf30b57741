#include <algorithm>

#include "base/text.h"
#include "i18n/i18n.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/byhand/inbox_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "pipeline/service.h"
#include "pipeline/settings_internal.h"
#include "sites/postings.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

std::optional<Time> nextRunAt(const std::optional<store::PipelineRun>& last, const Time& now,
                              const store::Settings& settings) {
  if (!settings.AutoRun) return std::nullopt;
  // As the scheduler reckons: a run that lies ahead doesn't count.
  return last && last->StartedAt <= now ? std::max(now, last->StartedAt + settings.RunEveryHours * 1h) : now;
}

}  // namespace

profile::Automation automation(const profile::Profile& profile) {
  if (profile.Automation == profile::Automation()) return profile::New().Automation;
  profile::Automation automation = profile.Automation;
  if (automation.DailyApplyCap <= 0) automation.DailyApplyCap = 10;
  return automation;
}

std::string titleAtCompany(const jobs::Job& job) {
  return i18n::Sprintf("{} at {}", "{} na {}", job.Title, job.Company);
}

// ---- the dashboard ------------------------------------------------------------------------------------------------

Result<store::Dashboard> JobDesk::GetDashboard(const Context& context) {
  const Time now = parts_.now();
  store::Store& store = parts_.store;
  store::Dashboard dashboard;
  dashboard.Counts = TRY(store.CountByStatus());
  dashboard.ApplicationsByStatus = TRY(store.ApplicationsByStatus());
  dashboard.AppliedToday = TRY(store.AppliedToday(now));
  const profile::Automation limits = automation(parts_.profile(context).value_or(profile::New()));
  dashboard.DailyCap = limits.DailyApplyCap;
  dashboard.ApprovalMode = limits.ApprovalMode;
  dashboard.AutoThreshold = limits.AutoThreshold;
  dashboard.LastRun = TRY(store.LastPipelineRun());
  // As they are stored: the page asks often, and only the boards are worth waiting for the service.
  const store::Settings settings = TRY(parts_.settings->loadStored());
  dashboard.NextRunAt = nextRunAt(dashboard.LastRun, now, settings);
  dashboard.Running = parts_.runs->Running();
  TRY(tellLately(dashboard, now));
  return dashboard;
}

// What happened while he slept: a failed job has left the queue, and "sent today" begins anew at midnight.
Result<void> JobDesk::tellLately(store::Dashboard& dashboard, const Time& now) const {
  constexpr size_t most = 5;
  std::vector<store::JobRecord> failed = TRY(parts_.store.JobsWithStatus(store::StatusFailed)), sent;
  std::ranges::stable_sort(failed, std::greater(), &store::JobRecord::UpdatedAt);
  if (failed.size() > most) failed.resize(most);
  for (const auto& [id, company] : TRY(parts_.store.CompaniesAppliedSince((now.startOfDay() - 12h).startOfDay())))
    if (auto job = parts_.store.Job(id); job && job->Status == store::StatusApplied) sent.push_back(*std::move(job));
  std::ranges::stable_sort(sent, std::greater(), &store::JobRecord::UpdatedAt);
  dashboard.Failed = views(failed);
  dashboard.SentLately = views(sent);
  return {};
}

// ---- lists and details --------------------------------------------------------------------------------------------

bool JobDesk::reviewValid(const Time& now, const store::JobRecord& job) const {
  return job.ReviewValid(now, parts_.needsAdapterPin(job.Job));
}

std::vector<store::JobView> JobDesk::views(const std::vector<store::JobRecord>& jobs) const {
  const Time now = parts_.now();
  const auto awaitingAccounts = parts_.attempts->awaitingAccounts(jobs);
  std::optional<ToldNow> told;
  std::vector<const jobs::Job*> queued;
  for (const store::JobRecord& job : jobs)
    if (job.Status == store::StatusQueued) queued.push_back(&job.Job);
  const auto twins = twinsOf(parts_, queued);
  const auto toBeSent = [](const store::JobRecord& job) {
    return job.HasTailored && (job.Status == store::StatusQueued || job.Status == store::StatusTailored ||
                               job.Status == store::StatusFailed);
  };
  std::optional<profile::Profile> profile;  // only the queue and documents that are still to be sent need it
  if (!queued.empty() || std::ranges::any_of(jobs, toBeSent))
    if (auto own = parts_.profile(Context())) profile = *std::move(own);
  const Wishes::Notes against = profile ? parts_.wishes->against(jobs, *profile) : Wishes::Notes();
  std::vector<store::JobView> views;
  views.reserve(jobs.size());
  for (const store::JobRecord& job : jobs) {
    store::JobView& view = views.emplace_back(job.View());
    view.TailorActivity = parts_.tailoring->tailorActivity(view.ID);
    view.URL = sites::InhirePostingURL(view.URL, view.Title);
    view.ApplyURL = sites::InhirePostingURL(view.ApplyURL, view.Title);
    const bool reviewed = reviewValid(now, job);
    view.RequiresDryRun = !reviewed && !awaitingAccounts.contains(view.ID);
    view.AutoApply = parts_.canTryApply(job.Job);
    view.AutoSend = parts_.canAutoSend(job.Job);
    if (profile && toBeSent(job)) {
      if (!told) told.emplace(parts_, *profile);
      describeDocuments(view, *told);
      if (reviewed) describeReview(view, job, *profile);
    }
    if (const auto notes = against.find(view.ID); notes != against.end()) view.Against = notes->second;
    if (twins)
      if (const auto found = twins->find(view.ID); found != twins->end())
        for (const store::JobRecord& twin : found->second)
          if (twin.Status == store::StatusApplied) view.AppliedThrough = twin.Job.Source;
    view.Ready = profile && isReady(view, automation(*profile));
  }
  return views;
}

// The strong matches that the user wants marked. He still sends each of them himself, so the marks mean nothing where
// the program does.
bool JobDesk::isReady(const store::JobView& view, const profile::Automation& rules) const {
  if (rules.Mode == "auto" || rules.ApprovalMode != "auto_above_threshold") return false;
  if (view.Status != store::StatusQueued || view.Score.value_or(0) < std::max<int64_t>(1, rules.AutoThreshold) ||
      view.Dealbreaker || !view.AutoApply || !view.TailorActivity.empty() || view.MayHaveBeenSent ||
      !view.Against.empty() || !view.AppliedThrough.empty())
    return false;
  const auto tailored = parts_.store.Tailored(view.ID);
  return !tailored || !*tailored || !(*tailored)->Untailored;  // a plain résumé: not tailored yet, or not wanted so
}

// Whether they still say what the profile does.
void JobDesk::describeDocuments(store::JobView& view, const ToldNow& told) const {
  const auto tailored = parts_.store.Tailored(view.ID);
  if (!tailored || !*tailored) return;
  if (told.outdates(**tailored)) {
    view.Documents = "outdated";
    view.RequiresDryRun = true;
  } else if (originUnknown(**tailored)) {
    view.Documents = "unknown";
  }
}

// What a submit would find out only after it has filled in the form.
void JobDesk::describeReview(store::JobView& view, const store::JobRecord& job, const profile::Profile& profile) const {
  const auto dryRun = parts_.store.LatestDryRun(view.ID);
  if (dryRun && *dryRun) view.ToConfirm = toConfirm(**dryRun, job.Job, profile);
}

store::JobView JobDesk::view(const store::JobRecord& job) const { return std::move(views({job})[0]); }

Result<store::JobPage> JobDesk::ListJobs(store::JobFilter filter) {
  filter.Limit = filter.Limit <= 0 ? 50 : std::min<int64_t>(filter.Limit, 500);
  store::JobList list = TRY(parts_.store.ListJobs(filter));
  return store::JobPage{.Items = views(list.Jobs), .Total = list.Total, .Kinds = std::move(list.Kinds)};
}

Result<std::vector<store::JobView>> JobDesk::ListQueue() {
  return views(TRY(parts_.store.JobsWithStatus(store::StatusQueued)));
}

Result<store::JobDetail> JobDesk::GetJob(const Context& context, std::string_view id) {
  const store::JobRecord job = parts_.ensureDetails(context, TRY(parts_.store.Job(id)));
  store::JobDetail detail;
  detail.View = view(job);
  detail.DescriptionText = job.Job.DescriptionText;
  detail.Department = job.Job.Department;
  detail.EmploymentType = job.Job.EmploymentType;
  detail.ReasonsPending = parts_.scoring->fetchReasonsLater(job);
  detail.Tailored = TRY(parts_.store.Tailored(id));
  detail.ApplyRuns = TRY(parts_.store.ApplyRuns(id));
  parts_.questions->describe(context, job.Job, detail.ApplyRuns);
  return detail;
}

// ---- the user's moves ---------------------------------------------------------------------------------------------

Result<void> JobDesk::SkipJob(std::string_view id, std::string_view reason) {
  reason = text::trim(reason);
  if (reason.empty()) reason = "skipped by user";
  const store::JobRecord job = TRY(parts_.store.Job(id));
  // While its form is being filled in, there is still time.
  if (job.Status != store::StatusApplying || !TRY(parts_.attempts->discard(id, reason))) {
    if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
      return fail("pipeline: job {} is already {}", id, job.Status);
    TRY(parts_.moveStatus(job, store::StatusSkipped, reason));
  }
  if (job.Status != store::StatusSkipped) {
    std::lock_guard lock(mutex_);
    const bool stopped = job.Status == store::StatusApplying;  // it waited before that
    skipped_.insert_or_assign(
        job.Job.ID, std::pair(stopped ? std::string(store::StatusQueued) : job.Status, std::string(reasonOf(job))));
  }
  parts_.changed();
  return {};
}

Result<void> JobDesk::UndoSkip(std::string_view id) {
  std::pair<std::string, std::string> before;
  {
    std::lock_guard lock(mutex_);
    const auto found = skipped_.find(id);
    if (found == skipped_.end()) return fail("pipeline: nobody knows where job {} was before it was skipped", id);
    before = found->second;
  }
  const store::JobRecord now = TRY(parts_.store.Job(id));
  if (now.Status != store::StatusSkipped) return fail("pipeline: job {} is {}, not skipped", id, now.Status);
  TRY(parts_.moveStatus(now, before.first, before.second));
  parts_.changed();
  return {};
}

Result<void> JobDesk::SetApplicationStatus(std::string_view id, std::string_view status, std::string_view note) {
  if (std::ranges::find(store::AppStatuses, status) == std::end(store::AppStatuses))
    return fail("pipeline: unknown application status {}", text::quoted(status));
  return parts_.store.SetApplicationStatus(id, status, note, parts_.now());
}

}  // namespace quillon::pipeline
