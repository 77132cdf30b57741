#include <algorithm>
#include <unordered_map>

#include "adapters/outcomes.h"
#include "base/text.h"
#include "jobs/listed.h"
#include "judge/eligibility.h"
#include "judge/normalise.h"
#include "judge/screening.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/queue/wishes_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view marksKey = "auto.applyYourself";
constexpr Duration companyRest = 30 * 24h;

// The fields that kept this form from being complete were blank, and the profile tells them all by now.
bool isMended(const store::ApplyRun& run, const jobs::Job& job, const profile::Profile& profile) {
  if (!run.Error.empty()) return false;
  std::vector<store::FieldResult> open;
  for (const auto* fields : {&run.Fields, &run.Unfilled})
    for (const store::FieldResult& field : *fields)
      if (field.Required && (field.NeedsReview || !field.Err.empty() || text::isBlank(field.Value)))
        open.push_back(field);
  return !open.empty() &&
         std::ranges::all_of(open, [](const auto& field) { return text::isBlank(field.Value) && field.Err.empty(); }) &&
         std::ranges::all_of(answers::AnswersNow(open, profile, job), [](const auto& now) { return now.Answered; });
}

}  // namespace

// ---- whether a job is open to the candidate -----------------------------------------------------------------------

// Reading a posting for it takes a while, and the page wants to know at every change: what was found holds as long as
// neither the job nor the profile has changed.
class AutoJobs::Doubts {
 public:
  explicit Doubts(const profile::Profile& profile) : profile_(profile), preferences_(screenPrefs(profile)) {}
  bool isOf(const profile::Profile& profile) const { return profile_ == profile; }

  // Why an application shouldn't be sent without asking; empty when it may be.
  std::string about(const store::JobRecord& job) {
    {
      std::lock_guard lock(mutex_);
      if (const auto known = known_.find(job.Job.ID); known != known_.end() && known->second.updated == job.UpdatedAt)
        return known->second.reason;
    }
    std::string reason(judge::EligibilityDoubt(job.Job, preferences_));
    if (reason.empty() && !job.Job.DetailsPending) reason = judge::RequirementsReason(job.Job, profile_);
    std::lock_guard lock(mutex_);
    known_[job.Job.ID] = {job.UpdatedAt, reason};
    return reason;
  }

 private:
  struct Known {
    Time updated;
    std::string reason;
  };
  const profile::Profile profile_;
  const profile::Preferences preferences_;
  std::mutex mutex_;
  std::unordered_map<std::string, Known> known_;
};

std::shared_ptr<AutoJobs::Doubts> AutoJobs::doubts(const profile::Profile& profile) {
  std::lock_guard lock(mutex_);
  if (!doubts_ || !doubts_->isOf(profile)) doubts_ = std::make_shared<Doubts>(profile);
  return doubts_;
}

Result<std::vector<store::JobRecord>> AutoJobs::queue(const profile::Profile& profile) const {
  return std::move(TRY(common_.store.ListJobs({.Statuses = {std::string(store::StatusQueued)},
                                               .MinScore = autoSettings(profile).AutoThreshold,
                                               .Sort = "score"}))
                       .Jobs);
}

bool AutoJobs::wanted(store::JobRecord job, const profile::Profile& profile) {
  job.Status = store::StatusQueued;
  return eligible(job, profile) && !companyFull(job.Job, profile) && wishes_.against({job}, profile).empty();
}

// ---- the next one -------------------------------------------------------------------------------------------------

std::optional<store::JobRecord> AutoJobs::next(const profile::Profile& profile, const std::set<std::string>& tried) {
  auto queued = queue(profile);
  const auto left = marks();
  const auto applied = companies();
  if (!queued || !left || !applied) return std::nullopt;
  const int64_t limit = autoSettings(profile).CompanyLimit;
  const Wishes::Notes against = wishes_.against(*queued, profile);
  for (store::JobRecord& job : *queued) {
    const std::string& id = job.Job.ID;
    if (tried.contains(id) || against.contains(id)) continue;
    if (const auto mark = left->find(id); mark != left->end()) {
      if (!overcome(job.Job, mark->second, profile)) continue;
      (void)changeMarks([&, reason = mark->second](Marks& all) {
        if (const auto now = all.find(id); now != all.end() && now->second == reason) all.erase(now);
      });
    }
    if (eligible(job, profile) && !waits(job, profile) && !companyFull(job.Job, *applied, limit)) return std::move(job);
  }
  return std::nullopt;
}

bool AutoJobs::eligible(const store::JobRecord& job, const profile::Profile& profile) {
  if (job.Status != store::StatusQueued || job.Score.value_or(-1) < autoSettings(profile).AutoThreshold ||
      job.Dealbreaker || !job.HasTailored || job.SubmitClickedAt)
    return false;
  // No dry run counts for documents that were made while the clock was ahead.
  if (job.TailoredAt > common_.now() || !tailoring_.tailorActivity(job.Job.ID).empty()) return false;
  const auto tailored = common_.store.Tailored(job.Job.ID);
  if (tailored && *tailored && (*tailored)->Untailored) return false;  // a plain résumé is sent only by the user
  return forms_.canAutoSend(job.Job) && doubts(profile)->about(job).empty();
}

// ---- companies ----------------------------------------------------------------------------------------------------

Result<AutoJobs::Companies> AutoJobs::companies() const {
  Companies companies;
  for (const auto& [id, company] : TRY(common_.store.CompaniesAppliedSince(common_.now() - companyRest)))
    companies[companyKey(company)].insert(id);
  return companies;
}

bool AutoJobs::companyFull(const jobs::Job& job, const profile::Profile& profile) const {
  const auto applied = companies();
  return !applied || companyFull(job, *applied, autoSettings(profile).CompanyLimit);
}

bool AutoJobs::companyFull(const jobs::Job& job, const Companies& companies, int64_t limit) const {
  const std::string key = companyKey(job.Company);
  if (key.empty()) return true;
  const auto found = companies.find(key);
  const auto others = found == companies.end() ? 0 : found->second.size() - found->second.count(job.ID);
  return int64_t(others) >= limit || settledElsewhere(job);
}

// Once an opening was applied to or turned down on one board, that holds for all. Each board writes its place in a way
// of its own, so the town is enough.
bool AutoJobs::settledElsewhere(const jobs::Job& job) const {
  const std::string title = judge::NormText(job.Title), name = judge::NormText(job.Company);
  const auto alike =
      common_.store.ListJobs({.Statuses = {std::string(store::StatusSkipped), std::string(store::StatusFailed)},
                              .Search = fmt::format("{} {}", title, text::cut(name, " ").before)});
  const auto twins = twinsOf(common_.store, {&job});
  if (!alike || !twins) return true;
  const auto settled = [](const store::JobRecord& twin) {
    return twin.SubmitClickedAt || twin.Status == store::StatusApplied || twin.Status == store::StatusSkipped;
  };
  const auto found = twins->find(job.ID);
  return (found != twins->end() && std::ranges::any_of(found->second, settled)) ||
         std::ranges::any_of(
             alike->Jobs, [&](const store::JobRecord& other) { return settled(other) && sameOpening(other.Job, job); });
}

// ---- dry runs -----------------------------------------------------------------------------------------------------

// What may stay blank keeps no application back.
bool AutoJobs::asks(const jobs::Job& job, const store::ApplyRun& dryRun, const profile::Profile& profile) const {
  std::vector<store::FieldResult> open = dryRun.Fields;
  std::erase_if(open, [](const store::FieldResult& field) { return field.IsQuietBlank(); });
  return !answers::Inbox({{job, std::move(open)}}, profile).empty();
}

// Another dry run would end like the last one.
bool AutoJobs::waits(const store::JobRecord& job, const profile::Profile& profile) const {
  const auto newest = common_.store.LatestDryRuns({job.Job.ID});
  if (!newest) return true;
  if (newest->empty()) return false;
  const store::ApplyRun& run = newest->begin()->second;
  if (run.FinishedAt < job.TailoredAt || run.ErrorKind == adapters::Kind("cancelled") || cleanDryRun(run)) return false;
  // Whatever the site or the service failed by isn't over a moment later, unless the user says so.
  constexpr Duration rest = 1h;
  const Time now = common_.now();
  std::unique_lock lock(mutex_);
  const Time resumed = resumed_;
  lock.unlock();
  if (!run.Error.empty() && run.FinishedAt <= now && now - run.FinishedAt < rest && run.FinishedAt > resumed)
    return true;
  return !serviceWasBusy(run) && asks(job.Job, run, profile);
}

// The user reviewed what was in the way, a dry run has got past it since, or his profile tells what was missing.
bool AutoJobs::overcome(const jobs::Job& job, std::string_view reason, const profile::Profile& profile) const {
  if (reason == YourselfReview) {
    const auto newest = common_.store.LatestDryRuns({job.ID});
    return newest && !newest->empty() && !forms_.updateNeedsReview(newest->begin()->second);
  }
  const auto attempts = common_.store.ApplyRuns(job.ID);
  return attempts && !attempts->empty() && attempts->front().Mode == store::ApplyDryRun &&
         (cleanDryRun(attempts->front()) || (reason == YourselfForm && isMended(attempts->front(), job, profile)));
}

// ---- what is left to the user -------------------------------------------------------------------------------------

Result<AutoJobs::Marks> AutoJobs::marks() const {
  Marks marks;
  TRY(common_.store.GetJSON(marksKey, marks));
  return marks;
}

Result<void> AutoJobs::changeMarks(const std::function<void(Marks&)>& change) {
  std::lock_guard lock(mutex_);
  Marks all = TRY(marks());
  change(all);
  return common_.store.SetJSON(marksKey, all);
}

void AutoJobs::leaveToUser(std::string_view id, std::string_view reason) {
  (void)changeMarks([&](Marks& all) { all[std::string(id)] = reason; });
}

void AutoJobs::signedIn(std::string_view source) {
  (void)changeMarks([&](Marks& all) {
    std::erase_if(all, [&](const auto& mark) {
      return mark.second == YourselfLogin && text::cut(mark.first, ":").before == source;
    });
  });
}

void AutoJobs::retryNow() {
  std::lock_guard lock(mutex_);
  resumed_ = common_.now();
}

Result<std::vector<AutoJobs::Left>> AutoJobs::leftToUser(const profile::Profile& profile) {
  const Marks marked = TRY(marks());
  const auto open = doubts(profile);
  std::vector<Left> left;
  for (store::JobRecord& job : TRY(queue(profile))) {
    if (job.Dealbreaker) continue;
    std::string reason;
    // Some sites can be filled in, but are sent only by the user.
    if (!forms_.canAutoSend(job.Job))
      reason = forms_.canAutoApply(job.Job) && !jobs::IsListed(job.Job) ? YourselfUnlisted : YourselfUnsupported;
    else if (const auto mark = marked.find(job.Job.ID);
             mark != marked.end() && (mark->second == YourselfReview || !overcome(job.Job, mark->second, profile)))
      reason = mark->second;
    else if (const std::string doubt = open->about(job); !doubt.empty())
      reason = doubt == judge::DoubtLevel ? YourselfLevel
               : doubt == judge::DoubtPay ? YourselfPay
                                          : YourselfEligibility;
    if (!reason.empty()) left.push_back({std::move(job), std::move(reason)});
  }
  return left;
}

Result<std::vector<YourselfJob>> AutoJobs::ApplyYourselfJobs(const Context& context) {
  std::vector<Left> left = TRY(leftToUser(TRY(common_.profile(context))));
  std::vector<store::JobRecord> jobs;
  for (Left& one : left) jobs.push_back(std::move(one.Job));
  std::vector<store::JobView> views = views_.views(jobs);
  std::vector<YourselfJob> listed;
  for (size_t i = 0; i < views.size(); ++i) listed.push_back({std::move(views[i]), std::move(left[i].Reason)});
  return listed;
}

}  // namespace quillon::pipeline
