/*
 * Turns stored jobs into the views that are shown for them. What concerns the whole list, such as
 * accounts, twins, the profile and the user's wishes, is fetched once before the loop; each view
 * is then completed step by step, and Ready comes last because it depends on the other fields. A
 * failed lookup of twins, profile, documents or dry run only leaves its part out, so the list
 * still appears.
 */
#include <algorithm>
#include <ranges>

#include "pipeline/applying/awaiting_accounts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "sites/postings.h"
#include "store/store.h"

namespace quillon::pipeline {

// Returns one view for each job, in the same order; view() relies on that.
std::vector<store::JobView> JobViews::views(const std::vector<store::JobRecord>& jobs) const {
  const Time now = common_.now();
  const auto awaiting = awaitingAccounts(common_, forms_, jobs);
  // Made at the first job that needs it and then shared by the rest. It keeps a reference to the
  // profile, so the profile below must not be replaced while this is in use.
  std::optional<ToldNow> told;
  // These point into `jobs`, which stays unchanged during the call.
  std::vector<const jobs::Job*> queued;
  for (const store::JobRecord& job : jobs)
    if (job.Status == store::StatusQueued) queued.push_back(&job.Job);
  const auto twins = twinsOf(common_.store, queued);
  const auto toBeSent = [](const store::JobRecord& job) {
    return job.HasTailored && (job.Status == store::StatusQueued || job.Status == store::StatusTailored ||
                               job.Status == store::StatusFailed);
  };
  std::optional<profile::Profile> profile;  // only needed for queued jobs, and for documents that weren't sent yet
  if (!queued.empty() || std::ranges::any_of(jobs, toBeSent))
    if (auto own = common_.profile(Context())) profile = *std::move(own);
  const Wishes::Notes against = profile ? wishes_.against(jobs, *profile) : Wishes::Notes();
  std::vector<store::JobView> views;
  views.reserve(jobs.size());
  for (const store::JobRecord& job : jobs) {
    store::JobView& view = views.emplace_back(job.View());
    view.TailorActivity = tailoring_.tailorActivity(view.ID);
    view.URL = sites::InhirePostingURL(view.URL, view.Title);
    view.ApplyURL = sites::InhirePostingURL(view.ApplyURL, view.Title);
    const bool reviewed = forms_.reviewValid(now, job);
    // Has to come before describeDocuments, which may set it again: outdated documents need a new
    // dry run even if the old review is still valid.
    view.RequiresDryRun = !reviewed && !awaiting.contains(view.ID);
    view.AutoApply = forms_.canTryApply(job.Job);
    view.AutoSend = forms_.canAutoSend(job.Job);
    if (profile && toBeSent(job)) {
      if (!told) told.emplace(brain_, *profile);
      describeDocuments(view, *told);
      if (reviewed) describeReview(view, job, *profile);
    }
    // Puts the wishes before the notes already there and keeps their order. With A and B as wishes
    // and C present, B goes in first and then A, which gives A, B, C.
    if (const auto notes = against.find(view.ID); notes != against.end())
      for (const Wishes::Note& note : notes->second | std::views::reverse)
        view.Against.insert(view.Against.begin(), note.Text);
    if (twins)
      if (const auto found = twins->find(view.ID); found != twins->end())
        for (const store::JobRecord& twin : found->second)
          if (twin.Status == store::StatusApplied) view.AppliedThrough = twin.Job.Source;
    view.Ready = profile && isReady(view, automation(*profile));
  }
  return views;
}

// Whether to mark a job as a strong match, as the user wants. The marks are for jobs that he sends himself, so they
// don't appear where the program sends.
bool JobViews::isReady(const store::JobView& view, const profile::Automation& rules) const {
  if (rules.Mode == "auto" || rules.ApprovalMode != "auto_above_threshold") return false;
  // Taking at least 1 keeps out jobs without a score, which count as 0, even where the threshold
  // is 0.
  if (view.Status != store::StatusQueued || view.Score.value_or(0) < std::max<int64_t>(1, rules.AutoThreshold) ||
      view.Dealbreaker || !view.AutoApply || !view.TailorActivity.empty() || view.MayHaveBeenSent ||
      !view.Against.empty() || !view.AppliedThrough.empty())
    return false;
  // If there are no documents yet, or they can't be read, the job still counts as ready.
  const auto tailored = common_.store.Tailored(view.ID);
  // his own résumé, which the service hasn't tailored, doesn't count
  return !tailored || !*tailored || !(*tailored)->Untailored;
}

// Tells whether the documents still agree with the profile.
void JobViews::describeDocuments(store::JobView& view, const ToldNow& told) const {
  const auto tailored = common_.store.Tailored(view.ID);
  if (!tailored || !*tailored) return;
  // Asked first, because documents of unknown origin can be outdated too, by a changed name or
  // contact detail. Unknown origin alone doesn't demand another dry run.
  if (told.outdates(**tailored)) {
    view.Documents = "outdated";
    view.RequiresDryRun = true;
  } else if (originUnknown(**tailored)) {
    view.Documents = "unknown";
  }
}

// Tells in advance what a submit would only notice after filling in the form.
void JobViews::describeReview(store::JobView& view, const store::JobRecord& job,
                              const profile::Profile& profile) const {
  const auto dryRun = common_.store.LatestDryRun(view.ID);
  if (!dryRun || !*dryRun) return;
  view.ToConfirm = toConfirm(**dryRun, job.Job, profile);
  // Adds a single note, however many fields lack the résumé.
  if (std::ranges::any_of((*dryRun)->Fields,
                          [](const auto& field) { return field.ErrKind == adapters::FieldKind("no_resume"); }))
    view.Against.push_back(i18n::T("it would go without your resume", "iria sem o seu currículo"));
}

store::JobView JobViews::view(const store::JobRecord& job) const { return std::move(views({job})[0]); }

Result<std::vector<store::JobView>> JobViews::ListQueue() const {
  // Unlike the lookups within views(), a failure to read the queue itself is passed on to the
  // caller.
  return views(TRY(common_.store.JobsWithStatus(store::StatusQueued)));
}

}  // namespace quillon::pipeline
