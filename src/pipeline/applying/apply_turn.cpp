/*
 * Gives one batch at a time the right to apply. A batch first takes the turn within this process,
 * then waits for the gate that keeps installations away, and then takes a lease in the database
 * that other programs respect. A keeper renews the lease on its own thread and cancels the batch's
 * context when it is lost. Destroying the batch gives everything back.
 */
#include <signal.h>
#include <unistd.h>

#include "pipeline/applying/apply_turn_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

constexpr std::string_view lease = "apply";
const LeaseKeeper::Times times;

}  // namespace

// ---- the keeper ---------------------------------------------------------------------------------------------------

LeaseKeeper::LeaseKeeper(Times times, std::function<Result<void>()> renew, std::function<void()> lost)
    : times_(times), renew_(std::move(renew)), lost_(std::move(lost)) {
  task_.run("pipeline.applyLease", [this] {
    Finally unwatched(lost_);  // after an exception nobody renews the lease any more
    Time renewed = times_.Clock->now();
    // The sleep ends early when the destructor cancels life_, and then the loop ends normally and
    // lost_ isn't called.
    while (times_.Clock->sleep(life_, times_.Interval)) {
      const auto done = renew_();
      const Time now = times_.Clock->now();
      // A failed renewal is tried again until one more interval could outlast the lease. With 30 s
      // and 120 s the limit is 90 s after the last success, so about the third failure in a row
      // gives up. A lease held by somebody else ends it at once.
      if (done)
        renewed = now;
      else if (done.error().is(store::ErrLeaseHeld) || now - renewed >= times_.TimeToLive - times_.Interval)
        return;
    }
    unwatched.dismiss();
  });
}

LeaseKeeper::~LeaseKeeper() {
  life_.cancel();
  task_.wait();
}

// ---- a batch ------------------------------------------------------------------------------------------------------

ApplyTurn::Batch::Batch(ApplyTurn& turn, const Context& context, Turn::Hold process)
    : turn_(turn), context_(context.child()), process_(std::move(process)) {
  std::lock_guard lock(turn_.mutex_);
  turn_.running_ = context_;
}

ApplyTurn::Batch::~Batch() {
  {
    std::lock_guard lock(turn_.mutex_);
    turn_.running_.reset();
  }
  if (keeper_) {
    // The thread must have ended before the release, or a late renewal could take the lease again.
    // A batch that got no keeper releases nothing.
    keeper_.reset();
    (void)turn_.common_.store.ReleaseLease(lease, turn_.common_.owner);  // if this fails, the lease ends by itself
  }
  context_.cancel();
}

Result<std::unique_ptr<ApplyTurn::Batch>> ApplyTurn::begin(const Context& context) {
  Turn::Hold process = process_.tryTake();
  if (!process) return fail(ErrApplyBusy);
  std::unique_ptr<Batch> batch(new Batch(*this, context, std::move(process)));

  // Waits while something is being installed. If it is cancelled meanwhile, the batch has already ended.
  if (auto gate = common_.program.BeginApply(batch->context_))
    batch->gate_ = *std::move(gate);
  else if (!batch->context_.ended() || context.ended())
    return fail(gate.error());

  auto taken = stillOurs();
  // The holder may have died without releasing its lease. In that case heldByOther frees it and
  // returns 0, and the second try can succeed.
  if (!taken && taken.error().is(store::ErrLeaseHeld)) {
    if (const int64_t holder = TRY(heldByOther())) return fail(Error::of(AppliesElsewhere{holder}, {ErrApplyBusy}));
    taken = stillOurs();
  }
  TRY(taken);
  // The context is captured by value, so the keeper's thread has its own handle to cancel the
  // batch with.
  batch->keeper_.emplace(
      times, [this] { return stillOurs(); }, [own = batch->context_] { own.cancel(); });
  return batch;
}

void ApplyTurn::cancel() {
  std::lock_guard lock(mutex_);
  if (running_) running_->cancel();
}

Result<int64_t> ApplyTurn::heldByOther() const {
  const store::LeaseState held = TRY(common_.store.LeaseHeldByOther(lease, common_.owner, Time::now()));
  if (!held.HeldByOther) return 0;
  // Signal 0 sends nothing and only checks for the process. Just ESRCH proves that it is gone; a
  // process that may not be signalled (EPERM) still counts as running.
  if (kill(pid_t(held.PID), 0) == 0 || errno != ESRCH) return held.PID;
  TRY(common_.store.ReleaseLease(lease, held.Owner));
  return 0;
}

// Leases use the computer's time, even if this pipeline has another clock.
Result<void> ApplyTurn::stillOurs() const {
  return common_.store.AcquireLease(lease, common_.owner, getpid(), times.TimeToLive, Time::now());
}

}  // namespace quillon::pipeline
