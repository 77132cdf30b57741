// Runs of the pipeline, and the AI tasks that the service did.
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

Result<void> finishRun(Session& session, const PipelineRun& run) {
  return oneRow(session.run("UPDATE pipeline_runs SET started_at = ?, finished_at = ?, json = ? WHERE id = ?",
                            run.StartedAt, run.FinishedAt, json::write(run), run.ID));
}

}  // namespace

Result<int64_t> Store::StartPipelineRun(const Time& start) {
  Session session(*connection_);
  TRY(session.run("INSERT INTO pipeline_runs (started_at, json) VALUES (?, '{}')", start));
  return session.lastID();
}

Result<void> Store::FinishPipelineRun(const PipelineRun& run) {
  Session session(*connection_);
  return finishRun(session, run);
}

Result<int64_t> Store::InterruptUnfinishedRuns(const Time& at) {
  return connection_->change([&](Session& session) -> Result<int64_t> {
    const auto open = TRY(session.list<PipelineRun>(
        [&](const Rows& row) {
          PipelineRun run;
          (void)json::readOver(run, row.text(2));  // usually still "{}"
          run.ID = row.integer(0);
          run.StartedAt = row.time(1);
          run.FinishedAt = at;
          run.Interrupted = true;
          return run;
        },
        "SELECT id, started_at, json FROM pipeline_runs WHERE finished_at IS NULL"));
    for (const PipelineRun& run : open) {
      // It may have ended between storing a job's documents and moving the job on. A run passes over jobs that have
      // documents: this one would stay where it is for good.
      TRY(session.run(R"(
UPDATE jobs SET status = 'tailored', updated_at = ? WHERE status = 'scored' AND id IN
  (SELECT job_id FROM tailored WHERE created_at >= ? AND job_id NOT IN (SELECT job_id FROM untailored)))",
                      at, run.StartedAt));
      TRY(finishRun(session, run));
    }
    return int64_t(open.size());
  });
}

Result<std::optional<PipelineRun>> Store::LastPipelineRun() {
  Session session(*reading_);
  Rows rows = TRY(session.query(R"(
SELECT json FROM pipeline_runs
WHERE finished_at IS NOT NULL AND NOT COALESCE(CASE WHEN json_valid(json) THEN json_extract(json, '$.followUp') END, 0)
ORDER BY started_at DESC, id DESC LIMIT 1)"));
  if (!TRY(rows.next())) return std::nullopt;
  return TRY(json::read<PipelineRun>(rows.text(0)));
}

Result<void> Store::AddUsage(const Usage& usage) {
  Session session(*connection_);
  TRY(session.run("INSERT INTO usage (task, at) VALUES (?, ?)", usage.Task, usage.At));
  return {};
}

}  // namespace quillon::store
