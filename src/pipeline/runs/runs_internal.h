#pragma once
// The frame of a run: admits one at a time, opens and closes its record, calls its stages, and tells how it ended.
#include <mutex>
#include <optional>

#include "pipeline/parts_internal.h"
#include "pipeline/records.h"
#include "store/run_records.h"

namespace quillon::pipeline {

class Scheduler;

inline const Error ErrRunning{"pipeline: a run is already in progress"};

// A run that continues another one, whose results were still being collected.
struct FollowUp {
  std::vector<jobs::Board> Boards;
  int64_t Scored = 0, Tailored = 0;  // by the run before, from the same budgets
};

class Runs {
 public:
  explicit Runs(Parts& parts) : parts_(parts) {}

  Result<store::PipelineRun> RunPipeline(const Context& context) { return runPipeline(context, std::nullopt); }
  // An exception in a stage is thrown on, after the run was closed as failed.
  Result<store::PipelineRun> runPipeline(const Context& context, const std::optional<FollowUp>& followUp);
  void CancelPipeline();
  bool Running() const;

  std::shared_ptr<Scheduler> NewScheduler(const Clock* clock);
  void kickScheduler();  // the settings changed
  void stopScheduler();

 private:
  Result<void> stages(const Context& context, store::PipelineRun& run, const std::optional<FollowUp>& followUp);

  Parts& parts_;
  mutable std::mutex mutex_;
  std::optional<Context> running_;
  std::shared_ptr<Scheduler> scheduler_;
};

// A line of the run's record, and a report of it unless only the network is to blame.
void noteProblem(const Parts& parts, store::PipelineRun& run, const Error& error);

// Tells the page how far the run is. The run's own counters go along.
void progress(const Parts& parts, const store::PipelineRun& run, std::string_view stage, int64_t done, int64_t total,
              std::string message);

}  // namespace quillon::pipeline
