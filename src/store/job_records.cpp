/*
 * Holds the rules about a job's record that need no database: which statuses a view covers,
 * whether a dry run still counts, and what of the record is shown.
 */
#include "store/job_records.h"

#include "store/set_aside.h"

namespace quillon::store {

// An unknown or empty view gives no statuses, which ListJobs takes as no restriction.
std::vector<std::string_view> ViewStatuses(std::string_view view) {
  if (view == ViewMatches)
    return {StatusNew, StatusScored, StatusTailored, StatusQueued, StatusApplying, StatusFailed, StatusTailorFailed};
  if (view == ViewApplied) return {StatusApplied};
  if (view == ViewSetAside) return {StatusFiltered, StatusSkipped};
  return {};
}

// Both limits are inclusive. At noon on 10 March a dry run of noon on 3 March still counts, one a
// minute older doesn't, and neither does one from before the documents.
bool DryRunValid(const Time& dryRun, const Time& tailored, const Time& now) {
  return !dryRun.isZero() && dryRun >= now - 7 * 24h && dryRun >= tailored;
}

JobView JobRecord::View() const {
  JobView view;
  view.ID = Job.ID;
  view.Source = Job.Source;
  view.Company = Job.Company;
  view.Title = Job.Title;
  view.Location = Job.Location;
  view.WorkMode = Job.WorkMode;
  view.URL = Job.URL;
  view.ApplyURL = Job.ApplyURL;
  view.PostedAt = Job.PostedAt;
  view.FirstSeenAt = FirstSeenAt;
  view.Compensation = Job.Pay;
  view.Status = Status;
  view.Score = Score;
  view.Dealbreaker = Dealbreaker;
  view.Reasons = Reasons;
  view.Concerns = Concerns;
  view.FilteredReason = FilteredReason;
  view.SkipReason = SkipReason;
  view.FailReason = FailReason;
  view.FailKind = FailKind;
  Aside aside = store::SetAside(Status, FilteredReason, SkipReason);
  view.SetAsideKind = std::move(aside.Kind);
  view.SetAside = std::move(aside.Text);
  view.HasTailored = HasTailored;
  view.LastApplyMode = LastApplyMode;
  view.LastApplyOK = LastApplyOK;
  // Tells only that a click was recorded, not when.
  view.MayHaveBeenSent = SubmitClickedAt.has_value();
  // A zero time means no successful dry run and leaves the field unset.
  if (!DryRunOKAt.isZero()) view.LastDryRunAt = DryRunOKAt;
  return view;
}

}  // namespace quillon::store
