/*
 * Collects boards whose search wasn't ready and plans one later run for them. notePending gathers
 * them during a full run, scheduleRecheck takes them at its end and sleeps in the background, and
 * dropRecheck forgets the boards and the plan. `waiting_` stands for the current plan, and
 * replacing or dropping it wakes its sleeper.
 */
#include "pipeline/background_internal.h"
#include "pipeline/runs/rechecks_internal.h"

namespace quillon::pipeline {
namespace {

constexpr Duration recheckAfter = 6min;  // the time that the service needs for its slowest searches

}  // namespace

void Rechecks::notePending(const jobs::Board& board) {
  const Time now = common_.now();
  std::lock_guard lock(mutex_);
  // A board that is noted twice keeps its first time.
  pending_.try_emplace(boardKey(board), Pending{board, now});
}

bool Rechecks::hasPending() const {
  std::lock_guard lock(mutex_);
  return !pending_.empty();
}

void Rechecks::scheduleRecheck(const store::PipelineRun& run,
                               std::function<void(const Context&, const FollowUp&)> follow) {
  FollowUp followUp{.Scored = run.Scored, .Tailored = run.Tailored};
  Time first;
  // Cancelled when the planned run is dropped or replaced.
  const auto waiting = std::make_shared<const Context>();
  {
    std::lock_guard lock(mutex_);
    if (pending_.empty()) return;
    for (const auto& [key, pending] : std::exchange(pending_, {})) {
      followUp.Boards.push_back(pending.board);
      if (first.isZero() || pending.at < first) first = pending.at;
    }
    if (waiting_) waiting_->cancel();
    waiting_ = waiting;
  }
  // Counts from the earliest note: if that was four minutes ago, two are left; after six or more
  // there is no wait.
  const Duration wait = std::max(Duration(0), first + recheckAfter - common_.now());
  (void)background_.run(
      [this, waiting, wait, follow = std::move(follow), followUp = std::move(followUp)](const Context& context) {
        // The sleeper watches `waiting` alone, so the end of the background work must be passed on
        // to it.
        const auto ending = context.onCancel([waiting] { waiting->cancel(); });
        if (!common_.clock.sleep(*waiting, wait)) return;
        {
          std::lock_guard lock(mutex_);
          // The plan may have been dropped or replaced between waking and taking the lock.
          if (waiting_ != waiting) return;
          waiting_ = nullptr;
        }
        follow(context, followUp);
      });
}

void Rechecks::dropRecheck() {
  std::lock_guard lock(mutex_);
  pending_.clear();
  if (waiting_) waiting_->cancel();
  waiting_ = nullptr;
}

}  // namespace quillon::pipeline
