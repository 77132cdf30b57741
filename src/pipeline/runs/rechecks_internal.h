#pragma once
// Reads searches again whose results the service was still collecting when a run asked for them. A short run does that
// a few minutes later.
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

  void notePending(const jobs::Board& board);  // only called by full runs
  bool hasPending() const;
  // Called at the end of a full run. `follow` starts the short run.
  void scheduleRecheck(const store::PipelineRun& run, std::function<void(const Context&, const FollowUp&)> follow);
  void dropRecheck();  // forgets these boards and cancels the short run that is planned

 private:
  struct Pending {
    jobs::Board board;
    Time at;  // when the search first wasn't ready
  };
  const Common& common_;
  Background& background_;
  mutable std::mutex mutex_;
  std::map<std::string, Pending> pending_;
  std::shared_ptr<const Context> waiting_;  // of the planned run; cancelled when it is dropped
};

}  // namespace quillon::pipeline
