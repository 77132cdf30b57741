// Reads descriptions that a board's list doesn't contain, when it is the job's turn. Then the rules are applied again.
#include "judge/closed.h"
#include "judge/described_mode.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/runs/run_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

// Jobs that were set aside won't be listed again, so they needn't be remembered. There may be thousands, and each
// listing would have to read all their ids.
void Run::drop(Dropped& dropped, const std::string& id, bool setAside) {
  // The id is noted in both cases, so that withDetails() leaves the job out of its result even if
  // its status couldn't be changed.
  dropped.ids.insert(id);
  if (setAside)
    ++dropped.aside;
  else
    skip_.push_back(id);
}

// The results stand at the same index as their jobs. Each slot begins as ErrCancelled, so a job
// that isn't reached reads as cancelled. Each call writes just its own slot, so no lock is needed.
std::vector<Result<jobs::Job>> Run::readDetails(const std::vector<jobs::Job>& jobs) {
  std::vector<Result<jobs::Job>> read(jobs.size(), fail(ErrCancelled));
  inParallel(context_, "details", jobs.size(), 8,
             [&](size_t i) { read[i] = uses_.discoverer.Details(context_, jobs[i]); });
  return read;
}

// Returns true if the description was read and saved, and only then replaces the job. Otherwise
// the job is dropped from this run.
bool Run::takeDetails(jobs::Job& job, Result<jobs::Job> read, const Time& now, Dropped& dropped) {
  if (!read && read.error().is(ats::ErrPostingClosed)) {
    // Applies only while the job is still new. If its status has changed meanwhile, that stays,
    // and the job is dropped without being counted as set aside.
    const auto moved = common_.store.SetJobStatusIf(job.ID, {store::StatusNew}, store::StatusFiltered, ClosedReason);
    if (!moved) problem("filter {}: {}", job.ID, moved.error());
    drop(dropped, job.ID, moved.value_or(false));
    return false;
  }
  if (!read) {
    drop(dropped, job.ID, false);
    // Missing answers are counted per source. Other errors are counted together, and the first is
    // kept.
    if (read.error().is(ats::ErrNoAnswer)) {
      ++resting_[job.Source].postings;
    } else {
      ++unread_;
      if (!firstUnread_) firstUnread_ = read.error();
    }
    return false;
  }
  // The job keeps its stored id whatever was read. The flag must be cleared, or withDetails()
  // would pass over the job when it applies the rules.
  read->ID = job.ID;
  read->DetailsPending = false;
  jobs::Job described = judge::WithDescribedWorkMode(*std::move(read));
  if (const auto saved = common_.store.SaveJobDetails(described, now); !saved) {
    problem("save details {}: {}", job.ID, saved.error());
    drop(dropped, job.ID, false);
    return false;
  }
  job = std::move(described);
  return true;
}

// Returns false only if the run has ended. The pointers in missing point into jobs, so that vector
// mustn't grow or shrink here; pending has the same order.
bool Run::readMissing(std::vector<store::JobRecord>& jobs, const Time& now, Dropped& dropped) {
  std::vector<jobs::Job*> missing;
  std::vector<jobs::Job> pending, complete;
  for (store::JobRecord& record : jobs) {
    if (!record.Job.DetailsPending) continue;
    if (record.Job.Source == "linkedin") {
      drop(dropped, record.Job.ID, false);  // these postings can only be read in the user's own window
    } else {
      missing.push_back(&record.Job);
      pending.push_back(record.Job);
    }
  }
  if (missing.empty()) return true;
  report("details", scored_, expected_, fmt::format("Reading {} job descriptions", missing.size()));
  auto read = readDetails(pending);
  for (size_t i = 0; i < missing.size(); ++i) {
    // Checked before each result, so that after a cancellation the unread slots aren't counted as
    // reading errors.
    if (context_.ended()) return false;
    if (takeDetails(*missing[i], std::move(read[i]), now, dropped)) complete.push_back(*missing[i]);
  }
  if (const auto rated = uses_.rules.storeRelevance(complete, relevance_); !rated)
    problem("rate jobs: {}", rated.error());
  record_.Details += int64_t(complete.size());
  report("details", scored_, expected_, fmt::format("Read {} job descriptions", complete.size()));
  return true;
}

std::vector<store::JobRecord> Run::withDetails(std::vector<store::JobRecord> jobs) {
  const Time now = common_.now();
  Dropped dropped;
  if (!readMissing(jobs, now, dropped)) return {};
  for (const store::JobRecord& record : jobs) {
    const jobs::Job& job = record.Job;
    // Jobs whose description was there before are judged again too, not just those read now. Jobs
    // that the user entered himself are exempt from the rules.
    if (dropped.ids.contains(job.ID) || job.Source == "manual" || job.DetailsPending || context_.ended()) continue;
    // A posting that says it is over gets ClosedReason, and the rules aren't asked.
    const bool over = judge::SaysItIsOver(job, now);
    const std::string reason = over ? std::string() : rules_.Reason(job, now);
    if (reason.empty() && !over) continue;
    const auto moved =
        over ? common_.store.SetJobStatusIf(job.ID, {store::StatusNew}, store::StatusFiltered, ClosedReason)
             : common_.store.SetPrefiltered(job.ID, reason);
    if (!moved) problem("filter {}: {}", job.ID, moved.error());
    drop(dropped, job.ID, moved.value_or(false));
  }
  // Covers both steps, because readMissing() and the loop above count in the same object.
  record_.Filtered += dropped.aside;
  if (context_.ended()) return {};
  std::erase_if(jobs, [&](const store::JobRecord& job) { return dropped.ids.contains(job.Job.ID); });
  return jobs;
}

}  // namespace quillon::pipeline
