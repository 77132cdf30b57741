#pragma once
// Who may apply: one batch at a time, in this process and among all programs that use the same database.
//
//   const auto batch = TRY(turn.begin(context));     // ErrApplyBusy while another one runs
//   ... everything under batch->context(), which ends when the user cancels or another program takes over ...
//
// A program that slept or hung may have lost its turn without noticing: before anything that can't be undone, ask
// stillOurs().
#include <functional>
#include <memory>
#include <mutex>
#include <optional>

#include "base/task.h"
#include "pipeline/common_internal.h"
#include "pipeline/refusals.h"

namespace quillon::pipeline {

// Renews a lease on a thread of its own, as long as it lives. Calls `lost` once, from that thread, when somebody else
// has the lease or when it couldn't be renewed until shortly before it lapses.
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
    const Turn::Hold process_;           // against other batches of this process
    Gate::Hold gate_;                    // nothing that applying uses is updated meanwhile
    std::optional<LeaseKeeper> keeper_;  // against other processes
  };
  // Never waits for another batch.
  Result<std::unique_ptr<Batch>> begin(const Context& context);
  void cancel();  // the batch that runs, if any

  // Another program that runs applies just now: its process id, else 0. What a program held that has died is free.
  Result<int64_t> heldByOther() const;
  Result<void> stillOurs() const;  // an error when another program has the turn, or when nobody can tell

 private:
  const Common& common_;
  Turn process_;
  std::mutex mutex_;
  std::optional<Context> running_;
};

}  // namespace quillon::pipeline
