#include <algorithm>
#include <unordered_map>

#include "adapters/outcomes.h"
#include "base/text.h"
#include "jobs/companies.h"
#include "jobs/listed.h"
#include "judge/eligibility.h"
#include "judge/normalise.h"
#include "judge/screening.h"
#include "pipeline/applying/dry_runs_internal.h"
#include "pipeline/applying/fillable_forms_internal.h"
#include "pipeline/applying/skipped_questions.h"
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

// Whether the profile now answers all questions because of which this form wasn't complete.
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

// Doubts about whether he may apply for a job. They are kept until the job or the profile changes, because reading a
// posting takes a while and the page asks at every change.
class AutoJobs::Doubts {
 public:
  explicit Doubts(const profile::Profile& profile) : profile_(profile), preferences_(screenPrefs(profile)) {}
  bool isOf(const profile::Profile& profile) const { return profile_ == profile; }

  // Whether he must be asked before the application is sent.
  bool concern(const store::JobRecord& job) {
    {
      std::lock_guard lock(mutex_);
      if (const auto known = known_.find(job.Job.ID); known != known_.end() && known->second.updated == job.UpdatedAt)
        return known->second.doubtful;
    }
    const bool doubtful = !judge::EligibilityDoubt(job.Job, preferences_).empty() ||
                          (!job.Job.DetailsPending && !judge::RequirementsReason(job.Job, profile_).empty());
    std::lock_guard lock(mutex_);
    known_[job.Job.ID] = {job.UpdatedAt, doubtful};
    return doubtful;
  }

 private:
  struct Known {
    Time updated;
    bool doubtful;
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
  std::vector<store::JobRecord> jobs =
      std::move(TRY(common_.store.ListJobs({.Statuses = {std::string(store::StatusQueued)},
                                            .MinScore = autoSettings(profile).AutoThreshold,
                                            .Sort = "score"}))
                    .Jobs);
  std::erase_if(jobs, [](const store::JobRecord& job) { return job.Dealbreaker; });
  return jobs;
}

struct AutoJobs::Look {
  const profile::Profile& profile;
  std::shared_ptr<Doubts> doubts;
  Wishes::Notes against;
  Companies companies;
  Marks marks;
};

Result<AutoJobs::Look> AutoJobs::look(const std::vector<store::JobRecord>& jobs, const profile::Profile& profile) {
  return Look{profile, doubts(profile), wishes_.against(jobs, profile), TRY(companies()), TRY(marks())};
}

// ---- the next one -------------------------------------------------------------------------------------------------

std::optional<store::JobRecord> AutoJobs::next(const profile::Profile& profile, const std::set<std::string>& tried) {
  auto queued = queue(profile);
  if (!queued) return std::nullopt;
  auto now = look(*queued, profile);
  if (!now) return std::nullopt;
  std::erase_if(now->marks, [&](const auto& mark) {
    const auto job = std::ranges::find(*queued, mark.first, [](const auto& one) { return one.Job.ID; });
    if (job == queued->end() || !overcome(job->Job, mark.second, profile)) return false;
    (void)changeMarks([&](Marks& all) {
      if (const auto same = all.find(mark.first); same != all.end() && same->second == mark.second) all.erase(same);
    });
    return true;
  });
  for (store::JobRecord& job : *queued)
    if (!tried.contains(job.Job.ID) && yours(job, *now).empty() && !waits(job, *now)) return std::move(job);
  return std::nullopt;
}

bool AutoJobs::wanted(store::JobRecord job, const profile::Profile& profile) {
  if (job.Dealbreaker || job.Score.value_or(-1) < autoSettings(profile).AutoThreshold) return false;
  job.Status = store::StatusQueued;  // notes about contradicting wishes only exist for queued jobs
  auto now = look({job}, profile);
  if (!now) return false;
  now->marks.clear();  // ignores what stood in the way when it was chosen
  return yours(job, *now).empty() && !waitsForCompany(job.Job, *now) && tailoring_.tailorActivity(job.Job.ID).empty();
}

std::string AutoJobs::yours(const store::JobRecord& job, const Look& look) const {
  const std::string& id = job.Job.ID;
  // Some sites can be filled in, but only the user may send there.
  if (!forms_.canAutoSend(job.Job))
    return std::string(forms_.canAutoApply(job.Job) && !jobs::IsListed(job.Job) ? YourselfUnlisted
                                                                                : YourselfUnsupported);
  if (const auto mark = look.marks.find(id); mark != look.marks.end()) return mark->second;
  const auto against = look.against.find(id);
  const auto contradicts = [&](std::string_view wish) {
    return against != look.against.end() &&
           std::ranges::find(against->second, wish, &Wishes::Note::Wish) != against->second.end();
  };
  if (contradicts(Wishes::Level)) return std::string(YourselfLevel);
  if (contradicts(Wishes::Pay)) return std::string(YourselfPay);
  if (look.doubts->concern(job)) return std::string(YourselfEligibility);
  if (against != look.against.end()) return std::string(YourselfWishes);
  if (job.SubmitClickedAt) return std::string(YourselfSent);
  const auto tailored = common_.store.Tailored(id);
  return std::string(tailored && *tailored && (*tailored)->Untailored ? YourselfResume : "");
}

std::optional<AutoJobs::Wait> AutoJobs::waits(const store::JobRecord& job, const Look& look) const {
  // Missing documents are made by the dry run. Those that were made while the clock was ahead need a new dry run.
  if (!tailoring_.tailorActivity(job.Job.ID).empty() || job.TailoredAt > common_.now()) return Wait{WaitsDocuments};
  if (auto wait = waitsAfterDryRun(job, look.profile)) return wait;
  return waitsForCompany(job.Job, look);
}

// ---- companies ----------------------------------------------------------------------------------------------------

Result<AutoJobs::Companies> AutoJobs::companies() const {
  Companies companies;
  for (const auto& [id, company] : TRY(common_.store.CompaniesAppliedSince(common_.now() - companyRest)))
    companies[jobs::EmployerKey(company)].insert(id);
  return companies;
}

// Waits if the company has received too many applications lately, if he has already applied to this opening elsewhere,
// or if that can't be found out.
std::optional<AutoJobs::Wait> AutoJobs::waitsForCompany(const jobs::Job& job, const Look& look) const {
  const std::string key = jobs::EmployerKey(job.Company);
  if (key.empty()) return Wait{WaitsCompany};
  const auto found = look.companies.find(key);
  const auto others = found == look.companies.end() ? 0 : found->second.size() - found->second.count(job.ID);
  if (int64_t(others) >= autoSettings(look.profile).CompanyLimit) return Wait{WaitsCompany};
  return settledElsewhere(job) ? std::optional(Wait{WaitsElsewhere}) : std::nullopt;
}

// If he has applied to an opening on one board or was turned down there, that holds for all boards. Each one writes the
// place differently, so only the town is compared.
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

// Optional questions don't prevent an application.
bool AutoJobs::asks(const jobs::Job& job, const store::ApplyRun& dryRun, const profile::Profile& profile) const {
  std::vector<store::FieldResult> open = dryRun.Fields;
  std::erase_if(open, [](const store::FieldResult& field) { return field.IsQuietBlank(); });
  const SkippedQuestions skipped(common_.store);
  return !std::ranges::all_of(answers::Inbox({{job, std::move(open)}}, profile),
                              [&](const answers::InboxQuestion& question) { return skipped.Has(question); });
}

// Whether another dry run would only end like the last one.
std::optional<AutoJobs::Wait> AutoJobs::waitsAfterDryRun(const store::JobRecord& job,
                                                         const profile::Profile& profile) const {
  const auto newest = common_.store.LatestDryRuns({job.Job.ID});
  if (!newest) return Wait{WaitsAgain};
  if (newest->empty()) return std::nullopt;
  const store::ApplyRun& run = newest->begin()->second;
  if (run.FinishedAt < job.TailoredAt || run.ErrorKind == adapters::Kind("cancelled") || cleanDryRun(run))
    return std::nullopt;
  // After a failure of the site or the service, it is better to wait for a while, unless the user wants it to be tried
  // at once.
  const bool busy = serviceWasBusy(run);
  const Time now = common_.now(), again = run.FinishedAt + (busy ? Duration(10min) : Duration(1h));
  std::unique_lock lock(mutex_);
  const bool rests = run.FinishedAt <= now && now < again && run.FinishedAt > resumed_;
  lock.unlock();
  if (rests && (busy || !run.Error.empty()))
    return Wait{run.ErrorKind == adapters::Kind("verify_email") ? WaitsMail : WaitsAgain, again};
  return !busy && asks(job.Job, run, profile) ? std::optional(Wait{WaitsQuestions}) : std::nullopt;
}

// Whether the obstacle has gone: the user has reviewed it, a later dry run has succeeded, or his profile contains the
// missing answer.
bool AutoJobs::overcome(const jobs::Job& job, std::string_view reason, const profile::Profile& profile) const {
  if (reason == YourselfCode) return false;  // dry runs never get as far as the code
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
  std::vector<store::JobRecord> queued = TRY(queue(profile));
  Look now = TRY(look(queued, profile));
  std::vector<Left> left;
  for (store::JobRecord& job : queued) {
    const auto mark = now.marks.find(job.Job.ID);
    if (mark != now.marks.end() && mark->second != YourselfReview && overcome(job.Job, mark->second, profile))
      now.marks.erase(mark);
    if (std::string reason = yours(job, now); !reason.empty()) left.push_back({std::move(job), std::move(reason)});
  }
  return left;
}

Result<std::vector<WaitingJob>> AutoJobs::WaitingJobs(const Context& context) {
  return waiting(TRY(common_.profile(context)));
}

Result<std::vector<WaitingJob>> AutoJobs::waiting(const profile::Profile& profile) {
  const std::vector<store::JobRecord> queued = TRY(queue(profile));
  const Look now = TRY(look(queued, profile));
  std::vector<WaitingJob> waiting;
  for (const store::JobRecord& job : queued)
    if (yours(job, now).empty())
      if (const auto wait = waits(job, now))
        waiting.push_back({job.Job.ID, job.Job.Title, job.Job.Company, std::string(wait->reason), wait->until});
  return waiting;
}

std::optional<Time> AutoJobs::nextTry(const profile::Profile& profile) {
  std::optional<Time> next;
  for (const WaitingJob& job : waiting(profile).value_or(std::vector<WaitingJob>()))
    if (job.Until && (!next || *job.Until < *next)) next = job.Until;
  return next;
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
