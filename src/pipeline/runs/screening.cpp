// Decides which new jobs the service scores, and in which order. Triage looks at many jobs at once. Then the best
// remaining one is scored, one after the other, until the limit is reached.
#include "pipeline/judging/rules_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/run_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

void Run::screen() {
  triaging_ = settings_.AITriage && budget_ > 0;
  while (!context_.ended() && (triageNext() || scoreNext() || scoreAnew())) {}
  if (context_.ended()) return;
  noteFailures();
  if (unread_)
    problem("details: {} postings could not be read (they are tried again next run): {}", unread_, *firstUnread_);
  report("score", scored_, scored_, fmt::format("{} scored", scored_));
  common_.changed();
}

bool Run::triageNext() {
  const int64_t most = std::clamp<int64_t>(2 * budget_, 20, 200);
  if (!triaging_ || triaged_ >= most || kept_ >= budget_) return triaging_ = false;
  std::vector<std::string> except = skip_;
  except.insert(except.end(), sent_.begin(), sent_.end());
  auto batch = common_.store.Untriaged(std::min<int64_t>(20, most - triaged_), except);
  if (!batch) problem("AI triage: list jobs: {}", batch.error());
  if (!batch || batch->empty()) return triaging_ = false;

  const std::vector<store::JobRecord> jobs = withDetails(*std::move(batch));
  if (jobs.empty()) return true;
  const auto kept = triageBatch(jobs);
  if (!kept) triaging_ = false;
  triaged_ += int64_t(jobs.size());
  kept_ += kept.value_or(0);
  return true;
}

bool Run::scoreNext() {
  if (scored_ >= budget_ || serviceFails_) return false;
  auto best = common_.store.Screenable(1, skip_);
  if (!best) problem("list unscored: {}", best.error());
  if (!best || best->empty()) return false;
  // Counted only once, because there may be tens of thousands.
  if (!waiting_) waiting_ = common_.store.CountScreenable(skip_).value_or(0);
  expected_ = std::min(scored_ + (*waiting_)--, budget_);
  const std::vector<store::JobRecord> jobs = withDetails(*std::move(best));
  if (jobs.empty()) return true;
  if (scoreOne(jobs[0]))
    ++scored_;
  else
    skip_.push_back(jobs[0].Job.ID);
  return true;
}

bool Run::scoreAnew() {
  // Boards that are still being collected will bring new jobs. These get the rest of the limit, and older jobs what
  // remains after that.
  if (scored_ >= budget_ || serviceFails_ || uses_.rechecks.hasPending()) return false;
  auto old = common_.store.ScoredByOtherWishes(wishesOf(candidate()), 1, skip_);
  if (!old) problem("list jobs scored by other wishes: {}", old.error());
  if (!old || old->empty()) return false;
  const store::JobRecord& job = old->front();
  expected_ = std::max(expected_, scored_ + 1);
  skip_.push_back(job.Job.ID);  // each job only once in a run
  scored_ += scoreOne(job, job.Status == store::StatusQueued || job.Status == store::StatusTailored);
  return true;
}

bool Run::scoreOne(const store::JobRecord& job, bool stays) {
  report("score", scored_, expected_, fmt::format("{} at {}", job.Job.Title, job.Job.Company));
  const auto done =
      uses_.scoring.score(context_, candidate(), job, {.Stay = stays, .Quick = true, .AICalls = &record_.AICalls});
  if (!done) {
    if (context_.ended()) return false;
    problem("{}", done.error());
    failed_.emplace_back(done.error(), job);
    noteVain(done.error());
    return false;
  }
  inVain_ = 0;
  ++record_.Scored;
  common_.changed();
  return true;
}

// A job is only to blame if others could be scored in the same run. While the service is down, all jobs fail, the best
// ones first, and they would all be set aside.
void Run::noteFailures() {
  if (record_.Scored == 0 || serviceFails_) return;
  for (const auto& [error, job] : failed_)
    if (uses_.scoring.noteScoreFailure(error, job))
      problem("{}: set aside, it couldn't be scored after 2 tries (Score now tries again)", job.Job.ID);
}

// If several jobs in a row fail, the service is to blame. Thousands of others would fail in the same way or wait for
// their time limits.
void Run::noteVain(const Error& error) {
  const int most = signedOut(error) ? 1 : error.is(tasks::ErrUnreachable) ? 3 : 10;
  if (++inVain_ < most) return;
  serviceFails_ = true;
  problem("scoring stopped: {} (the service fails for every job, the others are scored by the next run)", error);
}

}  // namespace quillon::pipeline
