#include "pipeline/background_internal.h"
#include "pipeline/runs/rechecks_internal.h"
#include "pipeline/runs/runs_internal.h"

namespace quillon::pipeline {
namespace {

constexpr Duration recheckAfter = 6min;  // what the service needs for its slowest searches

}  // namespace

void Rechecks::notePending(const jobs::Board& board) {
  const Time now = parts_.now();
  std::lock_guard lock(mutex_);
  pending_.try_emplace(boardKey(board), Pending{board, now});
}

void Rechecks::scheduleRecheck(const store::PipelineRun& run) {
  FollowUp followUp{.Scored = run.Scored, .Tailored = run.Tailored};
  Time first;
  // Cancelled when the recheck is dropped or replaced.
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
  const Duration wait = std::max(Duration(0), first + recheckAfter - parts_.now());
  (void)parts_.background->run([this, waiting, wait, followUp = std::move(followUp)](const Context& context) {
    const auto ending = context.onCancel([waiting] { waiting->cancel(); });
    if (!parts_.clock().sleep(*waiting, wait)) return;
    {
      std::lock_guard lock(mutex_);
      if (waiting_ != waiting) return;
      waiting_ = nullptr;
    }
    (void)parts_.runs->runPipeline(context,
                                   followUp);  // refused while another run reads the boards: that one does as well
  });
}

void Rechecks::dropRecheck() {
  std::lock_guard lock(mutex_);
  pending_.clear();
  if (waiting_) waiting_->cancel();
  waiting_ = nullptr;
}

}  // namespace quillon::pipeline
