#include <algorithm>

#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/jobs_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/runs/last_stages_internal.h"
#include "pipeline/runs/runs_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

Result<std::vector<std::string>> tailorStage(Parts& parts, const Context& context, store::PipelineRun& run,
                                             const profile::Profile& profile, const store::Settings& settings,
                                             Duration limit) {
  const auto listed = parts.store.ToTailor(settings.MinScoreToTailor, settings.MaxTailorPerRun);
  if (!listed) return fail("list jobs to tailor: {}", listed.error());
  std::vector<std::string> ids;
  for (const store::JobRecord& job : *listed) ids.push_back(job.Job.ID);
  const auto total = int64_t(ids.size());

  std::vector<Tailoring::Mark> waiting = parts.tailoring->trackWaiting(ids);
  std::vector<std::string> done;
  for (size_t i = 0; i < ids.size(); ++i) {
    if (context.ended()) return done;
    const auto job = parts.store.Job(ids[i]);
    waiting[i].release();
    if (!job || job->Status != store::StatusScored || job->HasTailored) continue;  // somebody took care of it meanwhile
    progress(parts, run, "tailor", int64_t(i), total, fmt::format("{} at {}", job->Job.Title, job->Job.Company));

    // As it is now: the stage takes long, and nothing is written in the user's name from what he has corrected since.
    const profile::Profile current = parts.profile(context).value_or(profile);
    const Context limited = context.withTimeout(limit);
    if (const auto tailored = parts.tailoring->tailor(limited, current, *job, &run.AICalls); !tailored) {
      if (context.ended()) return done;
      const Error& error = tailored.error();
      if (limited.ended()) {
        noteProblem(parts, run,
                    errorf("tailor {}: no result after {}, skipped this run: {}", ids[i], durationText(limit), error));
        continue;
      }
      noteProblem(parts, run, error);
      if (error.as<RenderError>() && !wasCancelled(error)) {
        (void)parts.store.SetJobStatusIf(ids[i], {store::StatusScored}, store::StatusTailorFailed, error.text());
        parts.changed();
      }
      continue;
    }
    const auto moved = parts.store.SetJobStatusIf(ids[i], {store::StatusScored}, store::StatusTailored, "");
    if (!moved) noteProblem(parts, run, moved.error());
    if (!moved.value_or(false)) continue;
    ++run.Tailored;
    done.push_back(ids[i]);
    parts.changed();
    parts.scoring->fetchReasons(context.withTimeout(120s), ids[i], current, &run.AICalls);
  }
  progress(parts, run, "tailor", total, total, fmt::format("{} tailored", run.Tailored));
  parts.changed();
  return done;
}

void queueStage(Parts& parts, const Context& context, store::PipelineRun& run, const std::vector<std::string>& ids) {
  for (const std::string& id : ids) {
    const auto moved = parts.store.SetJobStatusIf(id, {store::StatusTailored}, store::StatusQueued, "");
    if (!moved) noteProblem(parts, run, moved.error());
    run.Queued += moved.value_or(false);
  }
  std::string message = fmt::format("{} queued for review", run.Queued);
  const auto queue = parts.desk->ListQueue();
  if (!queue) {
    if (!context.ended()) noteProblem(parts, run, queue.error());
  } else if (const auto ready = std::ranges::count_if(*queue, &store::JobView::Ready)) {
    message += fmt::format("; {} ready to send", ready);
  }
  progress(parts, run, "queue", run.Queued, int64_t(ids.size()), std::move(message));
  parts.changed();
}

}  // namespace quillon::pipeline
