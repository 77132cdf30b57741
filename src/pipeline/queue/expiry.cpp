/*
 * Finds queued jobs whose postings have expired and moves them to the filtered ones under a fixed
 * reason, by which they can be brought back later. A check of the whole queue keeps its context in
 * running_, which both refuses a second such check and lets another call cancel the first. A
 * single job is checked without taking that place. Both ways change the status through the same
 * conditional step.
 */
#include "base/task.h"
#include "i18n/i18n.h"
#include "pipeline/queue/expiry_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

const Error errChecking = i18n::E("a check for expired postings is already running",
                                  "uma verificação de vagas encerradas já está em andamento");

}  // namespace

// Changes the status only if the job is still queued, so one that the user applied to during the
// check stays as it is. A store error also counts as not set aside.
bool ExpiryChecks::setAside(std::string_view id) const {
  if (!common_.store.SetJobStatusIf(id, {store::StatusQueued}, store::StatusFiltered, ExpiredReason).value_or(false))
    return false;
  common_.changed();
  return true;
}

Result<ExpiryCheck> ExpiryChecks::CheckQueueExpiry(const Context& context) {
  // A child context, so cancelling the check doesn't cancel the caller's.
  const Context own = context.child();
  {
    std::lock_guard lock(mutex_);
    if (running_) return fail(errChecking);
    running_ = own;
  }
  // Created only after running_ was taken, so a refused call can't release the place of the
  // running check. It also releases it when reading the queue fails.
  const Finally ended([&] {
    std::lock_guard lock(mutex_);
    running_.reset();
  });

  std::vector<jobs::Job> jobs;
  for (store::JobRecord& queued : TRY(common_.store.JobsWithStatus(store::StatusQueued)))
    jobs.push_back(std::move(queued.Job));
  ExpiryCheck check{.Running = true, .Total = int64_t(jobs.size())};
  const auto tell = [&] { common_.emit("queue:expiry", check); };
  tell();
  discoverer_.CheckPostings(own, jobs, {}, [&](const ats::PostingCheck& posting) {
    ++check.Checked;
    if (posting.State == ats::Unknown) ++check.Unknown;
    if (posting.State == ats::Expired && setAside(posting.ID)) {
      ++check.Expired;
      check.ExpiredIDs.push_back(posting.ID);
    }
    tell();
  });
  check.Running = false;
  // A cancellation that comes after the last posting doesn't count, as the result is complete.
  check.Cancelled = own.ended() && check.Checked < check.Total;
  tell();
  return check;
}

void ExpiryChecks::CancelExpiryCheck() {
  std::lock_guard lock(mutex_);
  if (running_) running_->cancel();
}

Result<std::vector<std::string>> ExpiryChecks::RestoreExpired(const std::vector<std::string>& ids) {
  auto restored = TRY(common_.store.RequeueFiltered(ids, ExpiredReason));
  if (!restored.empty()) common_.changed();
  return restored;
}

bool ExpiryChecks::postingExpired(const Context& context, const store::JobRecord& job) {
  std::string state;
  discoverer_.CheckPostings(context.withTimeout(15s), {job.Job}, {.BoardTimeout = 15s, .Listings = &listings_},
                            [&](const ats::PostingCheck& posting) {
                              // If no answer arrives in time, state stays empty and the job counts
                              // as not expired.
                              if (posting.ID == job.Job.ID) state = posting.State;
                            });
  if (state != ats::Expired) return false;
  setAside(job.Job.ID);
  return true;
}

}  // namespace quillon::pipeline
