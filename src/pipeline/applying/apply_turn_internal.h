#pragma once
// Makes sure that only one batch of applications runs at a time, in this process and in all programs that use the same
// database.
//
//   const auto batch = TRY(turn.begin(context));     // ErrApplyBusy while another one runs
//   ... everything under batch->context(), which ends when the user cancels or another program takes over ...
//
// A program that was suspended or hung may have lost its turn without noticing. So call stillOurs() before anything
// that can't be undone.
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

#include "base/task.h"
#include "pipeline/common_internal.h"
#include "pipeline/refusals.h"

namespace quillon::pipeline {

// Renews a lease in the database on a thread of its own for as long as it lives. That thread calls `lost` once if
// somebody else has taken the lease, or if it couldn't be renewed until shortly before its end.
class LeaseKeeper {
 public:
  struct Times {
    Duration Interval = 30s, TimeToLive = 120s;
    const quillon::Clock* Clock = &quillon::Clock::system();
  };
  LeaseKeeper(Times times, std::function<Result<void>()> renew, std::function<void()> lost);
  ~LeaseKeeper();  // waits for the thread

 private:
  const Times times_;
  const std::function<Result<void>()> renew_;
  const std::function<void()> lost_;
  const Context life_;
  TaskGroup task_;
};

class ApplyTurn {
 public:
  explicit ApplyTurn(const Common& common) : common_(common) {}

  class Batch {
   public:
    ~Batch();
    const Context& context() const { return context_; }
    Batch(const Batch&) = delete;
    Batch& operator=(const Batch&) = delete;

   private:
    friend class ApplyTurn;
    Batch(ApplyTurn& turn, const Context& context, Turn::Hold process);
    ApplyTurn& turn_;
    const Context context_;
    const Turn::Hold process_;           // keeps other batches of this process out
    Gate::Hold gate_;                    // keeps updates from replacing what applying uses
    std::optional<LeaseKeeper> keeper_;  // keeps other processes out
  };
  // Fails at once if another batch is running.
  Result<std::unique_ptr<Batch>> begin(const Context& context);
  void cancel();  // cancels the running batch, if there is one

  // The process id of another running program that applies at this moment, or 0. The turn of a program that has died is
  // free.
  Result<int64_t> heldByOther() const;
  Result<void> stillOurs() const;  // fails if another program has the turn, or if that can't be found out

 private:
  const Common& common_;
  Turn process_;
  std::mutex mutex_;
  std::optional<Context> running_;
};

}  // namespace quillon::pipeline
