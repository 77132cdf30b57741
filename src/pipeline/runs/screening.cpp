// Decides which new jobs are worth the service's work, and in which order: triage looks at many at once, then the best
// one left is scored, one after the other, until the budget is spent.
#include <array>

#include "judge/work_mode.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/runs/run_internal.h"
#include "store/store.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

void Run::screen() {
  triaging_ = settings_.AITriage && budget_ > 0;
  while (!context_.ended() && (triageNext() || scoreNext())) {}
  if (context_.ended()) return;
  if (unread_)
    problem("details: {} postings could not be read (they are tried again next run): {}", unread_, *firstUnread_);
  report("score", scored_, scored_, fmt::format("{} scored", scored_));
  parts_.changed();
}

bool Run::triageNext() {
  const int64_t most = std::clamp<int64_t>(2 * budget_, 20, 200);
  if (!triaging_ || triaged_ >= most || kept_ >= budget_) return triaging_ = false;
  std::vector<std::string> except = skip_;
  except.insert(except.end(), sent_.begin(), sent_.end());
  auto batch = parts_.store.Untriaged(std::min<int64_t>(20, most - triaged_), except);
  if (!batch) problem("AI triage: list jobs: {}", batch.error());
  if (!batch || batch->empty()) return triaging_ = false;

  const std::vector<store::JobRecord> jobs = withDetails(*std::move(batch));
  if (jobs.empty()) return true;
  for (const store::JobRecord& job : jobs) sent_.push_back(job.Job.ID);
  const auto kept = triageBatch(jobs);
  if (!kept) triaging_ = false;
  triaged_ += int64_t(jobs.size());
  kept_ += kept.value_or(0);
  return true;
}

bool Run::scoreNext() {
  if (scored_ >= budget_ || serviceFails_) return false;
  auto best = parts_.store.Screenable(1, skip_);
  if (!best) problem("list unscored: {}", best.error());
  if (!best || best->empty()) return false;
  // Counted once: there may be tens of thousands.
  if (!waiting_) waiting_ = parts_.store.CountScreenable(skip_).value_or(0);
  expected_ = std::min(scored_ + (*waiting_)--, budget_);
  const std::vector<store::JobRecord> jobs = withDetails(*std::move(best));
  if (jobs.empty()) return true;
  if (scoreOne(jobs[0]))
    ++scored_;
  else
    skip_.push_back(jobs[0].Job.ID);
  return true;
}

bool Run::scoreOne(const store::JobRecord& job) {
  report("score", scored_, expected_, fmt::format("{} at {}", job.Job.Title, job.Job.Company));
  const auto done =
      parts_.scoring->score(context_, screeningProfile_, job, {.Quick = true, .AICalls = &record_.AICalls});
  if (!done) {
    if (context_.ended()) return false;
    problem("{}", done.error());
    if (parts_.scoring->noteScoreFailure(done.error(), job))
      problem("{}: set aside, it couldn't be scored after 2 tries (Score now tries again)", job.Job.ID);
    noteVain(done.error());
    return false;
  }
  inVain_ = 0;
  ++record_.Scored;
  parts_.changed();
  return true;
}

// It is the service then, not the job: thousands of others would fail like this one, or wait for their time limits.
void Run::noteVain(const Error& error) {
  const int most = signedOut(error) ? 1 : error.is(tasks::ErrUnreachable) ? 3 : 10;
  if (++inVain_ < most) return;
  serviceFails_ = true;
  problem("scoring stopped: {} (the service fails for every job, the others are scored by the next run)", error);
}

// ---- descriptions -------------------------------------------------------------------------------------------------

std::vector<Result<jobs::Job>> Run::readDetails(const std::vector<jobs::Job>& jobs) {
  std::vector<Result<jobs::Job>> read(jobs.size(), fail(ErrCancelled));
  inParallel(context_, "details", jobs.size(), 8,
             [&](size_t i) { read[i] = parts_.options.Discoverer->Details(context_, jobs[i]); });
  return read;
}

std::vector<store::JobRecord> Run::withDetails(std::vector<store::JobRecord> jobs) {
  const Time now = parts_.now();
  int64_t aside = 0;
  std::set<std::string, std::less<>> dropped;
  // Leaves the job out of this run. One that was set aside isn't listed again anyway, and there may be thousands: each
  // listing would read all their names.
  const auto drop = [&](const std::string& id, bool setAside) {
    dropped.insert(id);
    if (setAside)
      ++aside;
    else
      skip_.push_back(id);
  };

  std::vector<size_t> missing;  // descriptions to read
  for (size_t i = 0; i < jobs.size(); ++i) {
    if (!jobs[i].Job.DetailsPending) continue;
    if (jobs[i].Job.Source == "linkedin")
      drop(jobs[i].Job.ID, false);  // only the user's own window reads these
    else
      missing.push_back(i);
  }
  if (!missing.empty()) {
    report("details", scored_, expected_, fmt::format("Reading {} job descriptions", missing.size()));
    std::vector<jobs::Job> pending;
    for (const size_t i : missing) pending.push_back(jobs[i].Job);
    auto read = readDetails(pending);
    std::vector<jobs::Job> complete;
    for (size_t at = 0; at < missing.size(); ++at) {
      jobs::Job& job = jobs[missing[at]].Job;
      auto& result = read[at];
      if (context_.ended()) return {};
      if (!result && result.error().is(ats::ErrPostingClosed)) {
        const auto moved = parts_.store.SetJobStatusIf(job.ID, {store::StatusNew}, store::StatusFiltered, ClosedReason);
        if (!moved) problem("filter {}: {}", job.ID, moved.error());
        drop(job.ID, moved.value_or(false));
      } else if (!result) {
        drop(job.ID, false);
        if (result.error().is(ats::ErrHostRests)) {
          ++resting_[job.Source].postings;
          continue;
        }
        ++unread_;
        if (!firstUnread_) firstUnread_ = result.error();
      } else {
        result->ID = job.ID;
        result->DetailsPending = false;
        jobs::Job described = judge::WithDescribedWorkMode(*std::move(result));
        if (const auto saved = parts_.store.SaveJobDetails(described, now); !saved) {
          problem("save details {}: {}", job.ID, saved.error());
          drop(job.ID, false);
          continue;
        }
        job = described;
        complete.push_back(std::move(described));
      }
    }
    if (const auto rated = parts_.rules->storeRelevance(complete, relevance_); !rated)
      problem("rate jobs: {}", rated.error());
    record_.Details += int64_t(complete.size());
    report("details", scored_, expected_, fmt::format("Read {} job descriptions", complete.size()));
  }

  for (const store::JobRecord& record : jobs) {
    const jobs::Job& job = record.Job;
    if (dropped.contains(job.ID) || job.Source == "manual" || job.DetailsPending || context_.ended()) continue;
    const std::string reason = rules_.Reason(job, now);
    if (reason.empty()) continue;
    const auto moved = parts_.store.SetPrefiltered(job.ID, reason);
    if (!moved) problem("filter {}: {}", job.ID, moved.error());
    drop(job.ID, moved.value_or(false));
  }
  record_.Filtered += aside;
  if (context_.ended()) return {};
  std::erase_if(jobs, [&](const store::JobRecord& job) { return dropped.contains(job.Job.ID); });
  return jobs;
}

}  // namespace quillon::pipeline
