#pragma once
// Searches whose results the service is still collecting when a run asks: a few minutes later a short run reads just
// those boards again.
#include <map>
#include <mutex>
#include <optional>

#include "pipeline/common_internal.h"
#include "pipeline/runs/stages_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class Background;

class Rechecks {
 public:
  Rechecks(const Common& common, Background& background) : common_(common), background_(background) {}

  void notePending(const jobs::Board& board);  // in a full run only
  bool hasPending() const;
  // At the end of a full run; `follow` makes the short one.
  void scheduleRecheck(const store::PipelineRun& run, std::function<void(const Context&, const FollowUp&)> follow);
  void dropRecheck();  // forgets the boards and the recheck that waits

 private:
  struct Pending {
    jobs::Board board;
    Time at;  // first seen
  };
  const Common& common_;
  Background& background_;
  mutable std::mutex mutex_;
  std::map<std::string, Pending> pending_;
  std::shared_ptr<const Context> waiting_;  // of the recheck that is scheduled; cancelled when it is dropped
};

}  // namespace quillon::pipeline
