#include <algorithm>

#include "base/text.h"
#include "pipeline/jobs_internal.h"
#include "pipeline/runs_internal.h"
#include "pipeline/scoring_internal.h"
#include "pipeline/service.h"
#include "pipeline/settings_internal.h"
#include "pipeline/tailoring_internal.h"
#include "sites/postings.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// What the hooks of the options judge a posting by.
jobs::Job shownJob(const store::JobView& view) {
  jobs::Job job;
  job.ID = view.ID;
  job.Source = view.Source;
  job.Company = view.Company;
  job.Title = view.Title;
  job.URL = view.URL;
  job.ApplyURL = view.ApplyURL;
  return job;
}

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

// ---- the dashboard ------------------------------------------------------------------------------------------------

Result<store::Dashboard> ReadDashboard(const Context& context, store::Store& store, const ProfileSource& profiles,
                                       const Time& now) {
  store::Dashboard dashboard;
  dashboard.Counts = TRY(store.CountByStatus());
  dashboard.ApplicationsByStatus = TRY(store.ApplicationsByStatus());
  dashboard.AppliedToday = TRY(store.AppliedToday(now));
  const auto profile = profiles ? profiles(context) : profile::New();
  const profile::Automation limits = automation(profile.value_or(profile::New()));
  dashboard.DailyCap = limits.DailyApplyCap;
  dashboard.ApprovalMode = limits.ApprovalMode;
  dashboard.AutoThreshold = limits.AutoThreshold;
  dashboard.LastRun = TRY(store.LastPipelineRun());
  return dashboard;
}

Result<store::Dashboard> JobDesk::GetDashboard(const Context& context) {
  const Time now = parts_.now();
  store::Dashboard dashboard = TRY(ReadDashboard(context, parts_.store, parts_.options.Profiles, now));
  // As they are stored: the page asks often, and only the boards are worth waiting for the service.
  const store::Settings settings = TRY(parts_.settings->loadStored());
  dashboard.NextRunAt = nextRunAt(dashboard.LastRun, now, settings);
  dashboard.Running = parts_.runs->Running();
  return dashboard;
}

// ---- lists and details --------------------------------------------------------------------------------------------

bool JobDesk::canTryApply(const jobs::Job& job) const {
  const Options& options = parts_.options;
  return (options.CanAutoApply && options.CanAutoApply(job)) || (options.CanTryApply && options.CanTryApply(job));
}

bool JobDesk::reviewValid(const Time& now, const store::JobRecord& job) const {
  return job.ReviewValid(now, parts_.options.NeedsAdapterPin && parts_.options.NeedsAdapterPin(job.Job));
}

void JobDesk::refresh(std::vector<store::JobView>& views) const {
  const Time now = parts_.now();
  for (store::JobView& view : views) {
    view.TailorActivity = parts_.tailoring->tailorActivity(view.ID);
    view.URL = sites::InhirePostingURL(view.URL, view.Title);
    view.ApplyURL = sites::InhirePostingURL(view.ApplyURL, view.Title);
    const jobs::Job job = shownJob(view);
    view.RefreshRequiresReview(now, parts_.options.NeedsAdapterPin && parts_.options.NeedsAdapterPin(job));
    view.AutoApply = canTryApply(job);
  }
}

store::JobView JobDesk::view(const store::JobRecord& job) const {
  std::vector<store::JobView> views{job.View()};
  refresh(views);
  return std::move(views[0]);
}

Result<store::JobPage> JobDesk::ListJobs(store::JobFilter filter) {
  filter.Limit = filter.Limit <= 0 ? 50 : std::min<int64_t>(filter.Limit, 500);
  store::JobPage page = TRY(parts_.store.ListJobs(filter));
  refresh(page.Items);
  return page;
}

Result<std::vector<store::JobView>> JobDesk::ListQueue() {
  store::JobPage page = TRY(parts_.store.ListJobs({.Statuses = {std::string(store::StatusQueued)}, .Sort = "score"}));
  refresh(page.Items);
  return std::move(page.Items);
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
  return detail;
}

Result<std::vector<store::JobView>> JobDesk::AutoEligible(const Context& context) {
  const profile::Automation rules = automation(TRY(parts_.profile(context)));
  if (rules.ApprovalMode != "auto_above_threshold") return std::vector<store::JobView>();
  store::JobPage page = TRY(parts_.store.ListJobs({.Statuses = {std::string(store::StatusQueued)},
                                                   .MinScore = std::max<int64_t>(1, rules.AutoThreshold),
                                                   .Sort = "score"}));
  refresh(page.Items);
  std::erase_if(page.Items, [&](const store::JobView& view) {
    if (!view.TailorActivity.empty()) return true;
    if (!parts_.options.CanAutoApply || !parts_.options.CanAutoApply(shownJob(view))) return true;
    const auto tailored = parts_.store.Tailored(view.ID);
    return tailored && *tailored && (*tailored)->Untailored;  // a plain résumé is sent only by the user himself
  });
  return std::move(page.Items);
}

// ---- the user's moves ---------------------------------------------------------------------------------------------

Result<void> JobDesk::SkipJob(std::string_view id, std::string_view reason) {
  const store::JobRecord job = TRY(parts_.store.Job(id));
  if (job.Status == store::StatusApplied || job.Status == store::StatusApplying)
    return fail("pipeline: job {} is already {}", id, job.Status);
  reason = text::trim(reason);
  TRY(parts_.moveStatus(job, store::StatusSkipped, reason.empty() ? "skipped by user" : reason));
  parts_.changed();
  return {};
}

Result<void> JobDesk::SetApplicationStatus(std::string_view id, std::string_view status, std::string_view note) {
  if (std::ranges::find(store::AppStatuses, status) == std::end(store::AppStatuses))
    return fail("pipeline: unknown application status {}", text::quoted(status));
  return parts_.store.SetApplicationStatus(id, status, note, parts_.now());
}

}  // namespace quillon::pipeline
