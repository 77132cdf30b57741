#pragma once
// The frame of a run: admits one at a time, opens and closes its record, calls its stages, and tells how it ended.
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
  // An exception in a stage is thrown on, after the run was closed as failed.
  Result<store::PipelineRun> runPipeline(const Context& context, const std::optional<FollowUp>& followUp);
  void CancelPipeline();
  bool Running() const;

  std::shared_ptr<Scheduler> NewScheduler(const Clock* clock);
  void kickScheduler();  // the settings changed
  void stopScheduler();
  const RunUses& uses() const { return uses_; }  // for tests of single stages

 private:
  void goOn(const store::PipelineRun& run, bool followedUp);  // with what a run that wasn't cancelled leaves to do
  Result<void> stages(const Context& context, store::PipelineRun& run, const std::optional<FollowUp>& followUp);

  const RunUses uses_;
  const Common& common_;
  mutable std::mutex mutex_;
  std::optional<Context> running_;
  std::shared_ptr<Scheduler> scheduler_;
};

}  // namespace quillon::pipeline
