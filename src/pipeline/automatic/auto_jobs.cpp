#include <algorithm>
#include <array>
#include <unordered_map>

#include "adapters/outcomes.h"
#include "base/text.h"
#include "judge/eligibility.h"
#include "judge/normalise.h"
#include "judge/screening.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/twins_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view marksKey = "auto.applyYourself", rulesKey = "auto.rules";
constexpr Duration companyRest = 30 * 24h;

// Each kind of rule for itself: who queued a job against one of them has said nothing of the others.
std::array<profile::Preferences, 4> apart(const profile::Preferences& rules) {
  return {{{.ExcludedCompanies = rules.ExcludedCompanies},
           {.WorkMode = rules.WorkMode},
           {.Locations = rules.Locations},
           {.TargetRoles = rules.TargetRoles}}};
}

}  // namespace

std::string companyKey(std::string_view name) {
  // Legal forms without their dots; of several that fit, the first is taken off.
  // clang-format off
  static constexpr std::string_view forms[] = {
      "s a s", "s r l", "s p a", "l l c", "l l p", "s a", "b v", "n v", "l p", "de cv", "pty ltd",
      "sas", "sa", "ltda", "llc", "llp", "lp", "inc", "incorporated", "bv", "nv", "gmbh", "kg", "ag", "se", "plc", "ltd",
      "limited", "corp", "corporation", "co", "company", "srl", "spa", "sarl", "pbc", "pty", "me", "epp", "eireli", "mei"};
  // clang-format on
  std::string key = judge::NormalizeCompany(name);
  for (bool shorter = true; shorter;) {
    const auto form = std::ranges::find_if(forms, [&](std::string_view one) {
      return key.size() > one.size() + 1 && key.ends_with(one) && key[key.size() - one.size() - 1] == ' ';
    });
    shorter = form != std::end(forms);
    if (shorter) key.resize(key.size() - form->size() - 1);
  }
  return key;
}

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
  return std::move(TRY(parts_.store.ListJobs({.Statuses = {std::string(store::StatusQueued)},
                                              .MinScore = autoSettings(profile).AutoThreshold,
                                              .Sort = "score"}))
                       .Jobs);
}

// ---- filters ------------------------------------------------------------------------------------------------------
// The queue holds what the user put there, also against his own filters. But when he changes them afterwards, that is
// his newer word. Before the first choice nobody knows which came later: then no company hears of him that he has ruled
// out.

// Why these rules exclude jobs that those before them let pass, by job id.
std::map<std::string, std::string> AutoJobs::excluded(const std::vector<store::JobRecord>& jobs,
                                                      const profile::Preferences& rules) const {
  std::map<std::string, std::string> reasons;
  profile::Preferences before;
  if (!parts_.store.GetJSON(rulesKey, before).value_or(false)) {
    before = rules;
    before.ExcludedCompanies.clear();
  }
  if (before == rules) return reasons;
  std::vector<jobs::Job> postings;
  for (const store::JobRecord& job : jobs)
    if (job.Job.Source != "manual") postings.push_back(job.Job);
  const auto judged = [&](const profile::Preferences& some) {
    return judge::PrefilterAt(postings, Time(), parts_.titles.get(), some);  // whatever their age
  };
  const auto earlier = apart(before), newer = apart(rules);
  for (size_t i = 0; i < newer.size(); ++i) {
    const auto old = judged(earlier[i]);
    for (auto& [id, reason] : judged(newer[i]))
      if (!old.contains(id)) reasons.emplace(id, reason);
  }
  return reasons;
}

void AutoJobs::followRules(const profile::Preferences& rules) {
  profile::Preferences before;
  const auto known = parts_.store.GetJSON(rulesKey, before);
  if (!known || (*known && before == rules)) return;
  const auto queued = parts_.store.JobsWithStatus(store::StatusQueued);
  if (!queued) return;
  bool changed = false, followed = true;
  for (const auto& [id, reason] : excluded(*queued, rules)) {
    const auto moved = parts_.store.SetJobStatusIf(id, {store::StatusQueued}, store::StatusFiltered, reason);
    followed &= moved.has_value();
    changed |= moved.value_or(false);
  }
  if (followed) (void)parts_.store.SetJSON(rulesKey, rules);
  if (changed) parts_.changed();
}

bool AutoJobs::wanted(store::JobRecord job, const profile::Profile& profile) {
  job.Status = store::StatusQueued;
  return eligible(job, profile) && !companyFull(job.Job, profile) && excluded({job}, screenPrefs(profile)).empty();
}

// ---- the next one -------------------------------------------------------------------------------------------------

std::optional<store::JobRecord> AutoJobs::next(const profile::Profile& profile, const std::set<std::string>& tried) {
  followRules(screenPrefs(profile));
  auto queued = queue(profile);
  const auto left = marks();
  const auto applied = companies();
  if (!queued || !left || !applied) return std::nullopt;
  const int64_t limit = autoSettings(profile).CompanyLimit;
  for (store::JobRecord& job : *queued) {
    const std::string& id = job.Job.ID;
    if (tried.contains(id)) continue;
    if (const auto mark = left->find(id); mark != left->end()) {
      if (!overcome(id, mark->second)) continue;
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
  if (job.TailoredAt > parts_.now() || !parts_.tailoring->tailorActivity(job.Job.ID).empty()) return false;
  const auto tailored = parts_.store.Tailored(job.Job.ID);
  if (tailored && *tailored && (*tailored)->Untailored) return false;  // a plain résumé is sent only by the user
  return parts_.canAutoApply(job.Job) && parts_.options.Applier->AutoReady(job.Job) &&
         doubts(profile)->about(job).empty();
}

// ---- companies ----------------------------------------------------------------------------------------------------

Result<AutoJobs::Companies> AutoJobs::companies() const {
  Companies companies;
  for (const auto& [id, company] : TRY(parts_.store.CompaniesAppliedSince(parts_.now() - companyRest)))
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
      parts_.store.ListJobs({.Statuses = {std::string(store::StatusSkipped), std::string(store::StatusFailed)},
                             .Search = fmt::format("{} {}", title, text::cut(name, " ").before)});
  const auto twins = twinsOf(parts_, {&job});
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
  std::erase_if(open, [](const store::FieldResult& field) {
    return adapters::OptionalBlank(field.Required, field.Value, field.Err);
  });
  return !answers::Inbox({{job, std::move(open)}}, profile).empty();
}

// Another dry run would end like the last one.
bool AutoJobs::waits(const store::JobRecord& job, const profile::Profile& profile) const {
  const auto newest = parts_.store.LatestDryRuns({job.Job.ID});
  if (!newest) return true;
  if (newest->empty()) return false;
  const store::ApplyRun& run = newest->begin()->second;
  if (run.FinishedAt < job.TailoredAt || run.ErrorKind == adapters::Kind("cancelled") || cleanDryRun(run)) return false;
  // Whatever the site or the service failed by isn't over a moment later, unless the user says so.
  constexpr Duration rest = 1h;
  const Time now = parts_.now();
  if (!run.Error.empty() && run.FinishedAt <= now && now - run.FinishedAt < rest &&
      run.FinishedAt > parts_.autoMode->resumedAt())
    return true;
  return !serviceWasBusy(run) && asks(job.Job, run, profile);
}

// The user reviewed what was in the way, or a dry run has got past it since.
bool AutoJobs::overcome(std::string_view id, std::string_view reason) const {
  if (reason == YourselfReview) {
    const auto newest = parts_.store.LatestDryRuns({std::string(id)});
    return newest && !newest->empty() && !parts_.attempts->updateNeedsReview(newest->begin()->second);
  }
  const auto attempts = parts_.store.ApplyRuns(id);
  return attempts && !attempts->empty() && attempts->front().Mode == store::ApplyDryRun &&
         cleanDryRun(attempts->front());
}

// ---- what is left to the user -------------------------------------------------------------------------------------

Result<AutoJobs::Marks> AutoJobs::marks() const {
  Marks marks;
  TRY(parts_.store.GetJSON(marksKey, marks));
  return marks;
}

Result<void> AutoJobs::changeMarks(const std::function<void(Marks&)>& change) {
  std::lock_guard lock(mutex_);
  Marks all = TRY(marks());
  change(all);
  return parts_.store.SetJSON(marksKey, all);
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

Result<std::vector<AutoJobs::Left>> AutoJobs::leftToUser(const profile::Profile& profile) {
  const Marks marked = TRY(marks());
  const auto open = doubts(profile);
  std::vector<Left> left;
  for (store::JobRecord& job : TRY(queue(profile))) {
    if (job.Dealbreaker) continue;
    std::string reason;
    // Some sites can be filled in, but are sent only by the user.
    if (!parts_.canAutoApply(job.Job) || !parts_.options.Applier->AutoReady(job.Job))
      reason = YourselfUnsupported;
    else if (const auto mark = marked.find(job.Job.ID);
             mark != marked.end() && (mark->second == YourselfReview || !overcome(mark->first, mark->second)))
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
  std::vector<Left> left = TRY(leftToUser(TRY(parts_.profile(context))));
  std::vector<store::JobRecord> jobs;
  for (Left& one : left) jobs.push_back(std::move(one.Job));
  std::vector<store::JobView> views = parts_.desk->views(jobs);
  std::vector<YourselfJob> listed;
  for (size_t i = 0; i < views.size(); ++i) listed.push_back({std::move(views[i]), std::move(left[i].Reason)});
  return listed;
}

}  // namespace quillon::pipeline
