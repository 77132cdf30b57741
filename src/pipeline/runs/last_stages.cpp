/*
 * Takes the best scored jobs to the review queue in two steps. tailorStage lists the jobs that are
 * due, makes documents for one after the other and returns the IDs that it moved from scored to
 * tailored; queueStage takes these IDs and moves them on to queued. Each status change names the
 * status that it expects, so a job that the user moves in between keeps what he chose. A problem
 * with one job becomes a line of the run's record, and the loop goes on to the next.
 */
#include <algorithm>

#include "i18n/i18n.h"
#include "pipeline/judging/scoring_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/queue/views_internal.h"
#include "pipeline/runs/last_stages_internal.h"
#include "store/store.h"

namespace quillon::pipeline {
namespace {

// Whoever has no documents because they couldn't be made is shown as such. Other failures are tried again by the next
// run.
void noteFailure(const Common& common, store::PipelineRun& run, const std::string& id, const Error& error) {
  noteProblem(common, run, error);
  // Only a failed rendering that wasn't cancelled changes the status. After any other failure the
  // job stays scored, which is what keeps it eligible for the next listing.
  if (!error.as<RenderError>() || wasCancelled(error)) return;
  (void)common.store.SetJobStatusIf(id, {store::StatusScored}, store::StatusTailorFailed, error.text());
  common.changed();
}

}  // namespace

Result<std::vector<std::string>> tailorStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                                             const profile::Profile& profile, const store::Settings& settings,
                                             Duration limit) {
  const Common& common = uses.common;
  const auto listed = common.store.ToTailor(settings.MinScoreToTailor, settings.MaxTailorPerRun);
  if (!listed) return i18n::Errorf("list jobs to tailor: {}", "listar vagas para adaptar: {}", listed.error());
  std::vector<std::string> ids;
  for (const store::JobRecord& job : *listed) ids.push_back(job.Job.ID);
  const auto total = int64_t(ids.size());

  // Marks the whole list before the first job starts, so that tailorActivity tells "queued" for
  // those whose turn hasn't come. Marks that are left when the function returns early go with the
  // vector.
  std::vector<Tailoring::Mark> waiting = uses.tailoring.trackWaiting(ids);
  std::vector<std::string> done;
  for (size_t i = 0; i < ids.size(); ++i) {
    if (context.ended()) return done;
    const auto job = common.store.Job(ids[i]);
    // Given up before the check below, so that a job that is passed over loses its mark too.
    waiting[i].release();
    // somebody has changed the job meanwhile
    if (!job || job->Status != store::StatusScored || job->HasTailored) continue;
    progress(common, run, "tailor", int64_t(i), total, fmt::format("{} at {}", job->Job.Title, job->Job.Company));

    // The profile is read for each job, because the stage takes long. Nothing may be written in the user's name from
    // facts that he has corrected since.
    const profile::Profile current = common.profile(context).value_or(profile);
    // This limit holds for one job; `context` goes on for the others.
    const Context limited = context.withTimeout(limit);
    if (const auto tailored = uses.tailoring.tailor(limited, current, *job, &run.AICalls); !tailored) {
      // The run's own end is asked about first. A job that was broken off by it must not be noted
      // as too slow or as failed.
      if (context.ended()) return done;
      if (limited.ended())
        noteProblem(common, run,
                    errorf("tailor {}: no result after {}, skipped this run: {}", ids[i], durationText(limit),
                           tailored.error()));
      else
        noteFailure(common, run, ids[i], tailored.error());
      continue;
    }
    const auto moved = common.store.SetJobStatusIf(ids[i], {store::StatusScored}, store::StatusTailored, "");
    if (!moved) noteProblem(common, run, moved.error());
    // False also when the job left the scored list while its documents were made. Then it is
    // neither counted nor queued.
    if (!moved.value_or(false)) continue;
    ++run.Tailored;
    done.push_back(ids[i]);
    common.changed();
    // Gets its own two minutes from `context`, so what the documents took of `limit` doesn't
    // shorten it. The outcome isn't looked at: the job is tailored already.
    uses.scoring.fetchReasons(context.withTimeout(120s), ids[i], current, &run.AICalls);
  }
  progress(common, run, "tailor", total, total, fmt::format("{} tailored", run.Tailored));
  common.changed();
  return done;
}

void queueStage(const RunUses& uses, const Context& context, store::PipelineRun& run,
                const std::vector<std::string>& ids) {
  const Common& common = uses.common;
  for (const std::string& id : ids) {
    const auto moved = common.store.SetJobStatusIf(id, {store::StatusTailored}, store::StatusQueued, "");
    if (!moved) noteProblem(common, run, moved.error());
    run.Queued += moved.value_or(false);
  }
  std::string message = fmt::format("{} queued for review", run.Queued);
  const auto queue = uses.views.ListQueue();
  // Counts over the whole queue, including jobs of earlier runs. If it can't be read or nothing is
  // ready, the message just lacks this part.
  if (!queue) {
    if (!context.ended()) noteProblem(common, run, queue.error());
  } else if (const auto ready = std::ranges::count_if(*queue, &store::JobView::Ready)) {
    message += fmt::format("; {} ready to send", ready);
  }
  progress(common, run, "queue", run.Queued, int64_t(ids.size()), std::move(message));
  common.changed();
}

}  // namespace quillon::pipeline
