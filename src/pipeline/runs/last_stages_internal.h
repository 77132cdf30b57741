#pragma once
// The end of a run: documents for the best jobs, and the review queue. Both run on the run's thread, which alone
// touches the run's record.
#include "pipeline/runs/stages_internal.h"

namespace quillon::pipeline {

// Answers the jobs that got their documents. An error only when the jobs can't be listed. A job that takes longer than
// `limit` is left to the next run.
Result<std::vector<std::string>> tailorStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                                             const profile::Profile& profile, const store::Settings& settings,
                                             Duration limit = 10min);
void queueStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                const std::vector<std::string>& ids);

}  // namespace quillon::pipeline
