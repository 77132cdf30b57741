#pragma once
// Searches whose results the service is still collecting when a run asks: a few minutes later a short run reads just
// those boards again.
#include <map>
#include <mutex>
#include <optional>

#include "pipeline/parts_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class Rechecks {
 public:
  explicit Rechecks(Parts& parts) : parts_(parts) {}

  void notePending(const jobs::Board& board);           // in a full run only
  void scheduleRecheck(const store::PipelineRun& run);  // at the end of a full run
  void dropRecheck();                                   // forgets the boards and the recheck that waits

 private:
  struct Pending {
    jobs::Board board;
    Time at;  // first seen
  };
  Parts& parts_;
  std::mutex mutex_;
  std::map<std::string, Pending> pending_;
  std::shared_ptr<const Context> waiting_;  // of the recheck that is scheduled; cancelled when it is dropped
};

}  // namespace quillon::pipeline
