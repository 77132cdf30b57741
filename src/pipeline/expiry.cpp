#include "base/task.h"
#include "i18n/i18n.h"
#include "pipeline/expiry_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Marks the jobs that RestoreExpired may bring back.
constexpr std::string_view expiredReason = "Filtered: the posting expired";

inline const Error ErrChecking = i18n::E("a check for expired postings is already running",
                                         "uma verificação de vagas expiradas já está em andamento");

}  // namespace

void checkWith(const Context& context, Discoverer* discoverer, const std::vector<jobs::Job>& jobs,
               const ats::CheckOptions& options, const std::function<void(const ats::PostingCheck&)>& report) {
  if (auto* checker = dynamic_cast<PostingChecker*>(discoverer))
    return checker->CheckPostings(context, jobs, options, report);
  for (const jobs::Job& job : jobs) {
    if (context.ended()) return;
    report({job.ID, std::string(ats::Unknown), "this reader can't check postings"});
  }
}

bool ExpiryChecks::setAside(std::string_view id) const {
  if (!parts_.store.SetJobStatusIf(id, {store::StatusQueued}, store::StatusFiltered, expiredReason).value_or(false))
    return false;
  parts_.changed();
  return true;
}

Result<ExpiryCheck> ExpiryChecks::CheckQueueExpiry(const Context& context) {
  const Context own = context.child();
  {
    std::lock_guard lock(mutex_);
    if (running_) return fail(ErrChecking);
    running_ = own;
  }
  const Finally ended([&] {
    std::lock_guard lock(mutex_);
    running_.reset();
  });

  std::vector<jobs::Job> jobs;
  for (store::JobRecord& queued : TRY(parts_.store.JobsWithStatus(store::StatusQueued)))
    jobs.push_back(std::move(queued.Job));
  ExpiryCheck check{.Running = true, .Total = int64_t(jobs.size())};
  const auto tell = [&] { parts_.emit("queue:expiry", check); };
  tell();
  checkWith(own, parts_.options.Discoverer.get(), jobs, {}, [&](const ats::PostingCheck& posting) {
    ++check.Checked;
    if (posting.State == ats::Unknown) ++check.Unknown;
    if (posting.State == ats::Expired && setAside(posting.ID)) {
      ++check.Expired;
      check.ExpiredIDs.push_back(posting.ID);
    }
    tell();
  });
  check.Running = false;
  check.Cancelled = own.ended() && check.Checked < check.Total;
  tell();
  return check;
}

void ExpiryChecks::CancelExpiryCheck() {
  std::lock_guard lock(mutex_);
  if (running_) running_->cancel();
}

Result<std::vector<std::string>> ExpiryChecks::RestoreExpired(const std::vector<std::string>& ids) {
  auto restored = TRY(parts_.store.RequeueFiltered(ids, expiredReason));
  if (!restored.empty()) parts_.changed();
  return restored;
}

ExpiryChecks::Verdict ExpiryChecks::postingExpired(const Context& context, const store::JobRecord& job) {
  auto* checker = dynamic_cast<PostingChecker*>(parts_.options.Discoverer.get());
  if (!checker) return {};
  std::string state;
  checker->CheckPostings(context.withTimeout(15s), {job.Job}, {.BoardTimeout = 15s, .Listings = &listings_},
                         [&](const ats::PostingCheck& posting) {
                           if (posting.ID == job.Job.ID) state = posting.State;
                         });
  if (state != ats::Expired) return {.Checked = true};
  setAside(job.Job.ID);
  return {.Expired = true, .Checked = true};
}

}  // namespace quillon::pipeline
