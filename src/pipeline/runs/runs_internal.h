#pragma once
// Starts and ends runs. It lets only one run at a time, writes its record, calls its stages, and reports how it has
// ended.
#include <mutex>
#include <optional>

#include "pipeline/runs/stages_internal.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class Scheduler;

class Runs {
 public:
  explicit Runs(const RunUses& uses) : uses_(uses), common_(uses.common) {}

  Result<store::PipelineRun> RunPipeline(const Context& context) { return runPipeline(context, std::nullopt); }
  // If a stage throws an exception, the run is recorded as failed and the exception is thrown again.
  Result<store::PipelineRun> runPipeline(const Context& context, const std::optional<FollowUp>& followUp);
  void CancelPipeline();
  bool Running() const;

  std::shared_ptr<Scheduler> NewScheduler(const Clock* clock);
  void kickScheduler();  // called when the settings have changed
  void stopScheduler();
  const RunUses& uses() const { return uses_; }  // for tests of single stages

 private:
  void goOn(const store::PipelineRun& run, bool followedUp);  // starts what must follow a run that wasn't cancelled
  Result<void> stages(const Context& context, store::PipelineRun& run, const std::optional<FollowUp>& followUp);

  const RunUses uses_;
  const Common& common_;
  mutable std::mutex mutex_;
  std::optional<Context> running_;
  std::shared_ptr<Scheduler> scheduler_;
};

}  // namespace quillon::pipeline
