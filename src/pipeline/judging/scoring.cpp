/*
 * Gets scores from the service and lets them set a job's status, unless the user or an application
 * has already settled it. A quick score can leave its reasons pending; they are fetched later, and
 * the claims in reasons_ keep two fetches for one job apart. The person is noted before each
 * request and checked before the answer is stored, so an answer for one person isn't kept for the
 * next. Failures that speak against a job are counted in the store until the job is filtered.
 */
#include <algorithm>

#include "base/task.h"
#include "i18n/i18n.h"
#include "pipeline/background_internal.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/views_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

Result<store::JobView> Scoring::ScoreJobNow(const Context& context, std::string_view id) {
  const store::JobRecord job = TRY(common_.store.Job(id));
  const profile::Profile profile = TRY(common_.profile(context));
  // Out of these four states an ordinary score may move the job to "scored". In others, such as
  // queued or failed, it keeps its place and reason, and only a dealbreaker can still skip it.
  // Applied and applying jobs stay even then.
  const bool undecided = job.Status == store::StatusNew || job.Status == store::StatusScored ||
                         job.Status == store::StatusSkipped || job.Status == store::StatusFiltered;
  TRY(score(context, profile, job, {.KeepStatus = !undecided}));
  common_.changed();
  return views_.view(TRY(common_.store.Job(id)));
}

Result<void> Scoring::score(const Context& context, const profile::Profile& profile, const store::JobRecord& given,
                            const How& how) {
  const std::string person = common_.person();
  const store::JobRecord record = ensureDetails(common_, discoverer_, context, given);
  const jobs::Job& job = record.Job;
  // Comes before the request, so a posting whose details are still missing fails without costing
  // one.
  TRY(checkRead(job));

  const auto answer = how.Quick ? brain_.ScoreQuick(context, profile, job) : brain_.Score(context, profile, job);
  if (!answer) return fail("score {}: {}", job.ID, answer.error());
  // Counted before the person is checked, because the request has been made even if its answer is
  // then thrown away.
  common_.recordUsage("score_job", how.AICalls);
  TRY(common_.checkPerson(person));

  // If these fail, only the service has more work later; the score counts in any case.
  (void)common_.store.ClearScoreFailures(job.ID);
  (void)common_.store.SetReasonsPending(job.ID, how.Quick && answer->Reasons.empty() && answer->Concerns.empty());

  // The reason starts empty, so a filtered or skipped job that becomes scored also loses its old
  // reason.
  std::string status = record.Status, reason;
  if (how.Stay || status == store::StatusApplied || status == store::StatusApplying) {
    // He has put the job there himself, or the application is under way. So the score doesn't move it.
    reason = reasonOf(record);
  } else if (answer->Dealbreaker) {
    // This comes before KeepStatus is looked at, so a queued job is skipped too. With the concerns
    // "night shifts" and "far", the reason is "dealbreaker: night shifts".
    status = store::StatusSkipped;
    reason = answer->Concerns.empty() ? "dealbreaker" : "dealbreaker: " + answer->Concerns[0];
  } else if (!how.KeepStatus) {
    status = store::StatusScored;
  } else {
    reason = reasonOf(record);
  }
  // The service's number may lie outside the range: 130 is stored as 100, and -5 as 0. The wishes
  // are kept with the score so that bringUpToDate can tell later whether they have changed.
  const store::Scored scored{.Score = std::clamp<int64_t>(answer->Score, 0, 100),
                             .Dealbreaker = answer->Dealbreaker,
                             .Reasons = answer->Reasons,
                             .Concerns = answer->Concerns,
                             .Wishes = wishesOf(profile)};
  TRY(common_.store.SetScoreIf(job.ID, scored, record.Status, status, reason));
  return {};
}

Result<void> Scoring::bringUpToDate(const Context& context, const profile::Profile& profile,
                                    const store::JobRecord& job) {
  const std::string& id = job.Job.ID;
  // Pending reasons also lead to a full new score, not to fetchReasons. Stay keeps the job where
  // it is, even after a dealbreaker.
  if (TRY(common_.store.IsScoredByOtherWishes(id, wishesOf(profile))) || TRY(common_.store.ReasonsPending(id)))
    return score(context, profile, job, {.Stay = true});
  return {};
}

bool Scoring::noteScoreFailure(const Error& error, const store::JobRecord& job) {
  // score() wraps the service's error in a text of its own, so it is looked for inside the given
  // one. Being offline or a status of 500 doesn't count against the job.
  const auto* refusal = error.as<tasks::Error>();
  if (!refusal || (refusal->Status != 422 && refusal->Status != 502)) return false;  // otherwise the job isn't to blame
  const auto failures = common_.store.AddScoreFailure(job.Job.ID, error.text(), common_.now());
  if (!failures || *failures < 2) return false;
  // Only a new job is filtered. One that has been scored or moved in the meantime keeps its place,
  // and the result is false.
  const auto moved = common_.store.SetJobStatusIf(job.Job.ID, {store::StatusNew}, store::StatusFiltered,
                                                  "Filtered: couldn't be scored: the AI failed on it twice");
  if (!moved.value_or(false)) return false;
  common_.changed();
  return true;
}

// ---- reasons that come later --------------------------------------------------------------------------------------

bool Scoring::claimReasons(std::string_view id) {
  std::lock_guard lock(mutex_);
  // An existing entry refuses the claim whatever its value: true means a fetch is running, false
  // that one has failed.
  return reasons_.emplace(id, true).second;
}

void Scoring::releaseReasons(std::string_view id, bool again) {
  std::lock_guard lock(mutex_);
  // Needs an earlier successful claimReasons for this id, since the entry is used without a check.
  const auto claim = reasons_.find(id);
  if (again)
    reasons_.erase(claim);
  else
    claim->second = false;
}

void Scoring::fetchReasons(const Context& context, std::string_view id, const profile::Profile& profile,
                           int64_t* aiCalls) {
  // The claim is tried last, so a job without pending reasons leaves no entry behind.
  if (!common_.store.ReasonsPending(id).value_or(false) || !claimReasons(id)) return;
  bool again = false;  // after a failure they aren't asked for again each time the job is opened
  // Runs at each return below and reads `again` only then, so every path has to set it before it
  // leaves.
  const Finally released([&] { releaseReasons(id, again); });

  const std::string person = common_.person();
  const auto job = common_.store.Job(id);
  if (!job || !job->Score) return;
  const auto answer = brain_.Score(context, profile, job->Job);
  if (!answer) {
    // A fetch that was ended, for example by cancelling its context, may be tried again; one that
    // failed may not.
    again = givenUp(context, answer.error());
    return;
  }
  common_.recordUsage("score_job", aiCalls);
  // If the person has changed, the answer is dropped but the claim is freed, because the same
  // posting may now be a job of the next person.
  again = !common_.checkPerson(person);
  if (again) return;
  // Stores reasons and concerns only. The score of this second answer is ignored, so the job keeps
  // the one it was ranked by.
  again = common_.store.SetReasons(id, answer->Reasons, answer->Concerns).has_value();
  if (again) common_.changed();
}

bool Scoring::fetchReasonsLater(const store::JobRecord& job) {
  const std::string& id = job.Job.ID;
  if (!job.Score || !common_.store.ReasonsPending(id).value_or(false)) return false;
  {
    std::lock_guard lock(mutex_);
    // No new task is started when there is an entry: the result is true while a fetch runs and
    // false after a failure.
    if (const auto claim = reasons_.find(id); claim != reasons_.end()) return claim->second;
  }
  // The task captures its own copy of the id, since the job record may be gone when it runs. The
  // lock is already released here, so two tasks can be started for one job; claimReasons then lets
  // only one of them ask.
  return background_.run([this, id](const Context& life) {
    const Context context = life.withTimeout(120s);
    const auto profile = common_.profile(context);
    if (!profile) return;
    fetchReasons(context, id, *profile);
    // Needed after a failure too, where fetchReasons reports no change itself although the reasons
    // are no longer being fetched.
    common_.changed();
  });
}

}  // namespace quillon::pipeline
