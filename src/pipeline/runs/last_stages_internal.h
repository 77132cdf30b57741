#pragma once
// The last stages of a run: making documents for the best jobs, and queueing them. Both run on the run's thread, the
// only one that changes the run's record.
#include "pipeline/runs/stages_internal.h"

namespace quillon::pipeline {

// Returns the jobs that got their documents. Fails only if the jobs can't be listed. A job that takes longer than
// `limit` is left to the next run.
Result<std::vector<std::string>> tailorStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                                             const profile::Profile& profile, const store::Settings& settings,
                                             Duration limit = 10min);
void queueStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                const std::vector<std::string>& ids);

}  // namespace quillon::pipeline
