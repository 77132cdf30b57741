/*
 * Builds a full job record from one wide query and holds the small row changes that several parts
 * of the store share. loadJob runs the query and copies its columns by position, so the select
 * list and the reading code have to change together. The writers go through oneRow, which turns a
 * statement that changed nothing into ErrNotFound. setApplied relies on setClicked to drop the
 * click and its pins, and backfillDedupeKeys reads all keyless rows before it writes any.
 */
#include "judge/normalise.h"
#include "store/attempt_rows_internal.h"
#include "store/job_rows_internal.h"

namespace quillon::store {
namespace {

// A clean dry run that counts; used inside the query below.
#define CLEAN_DRY_RUN                                                                                                \
  "FROM apply_runs r LEFT JOIN apply_run_meta m ON m.run_id = r.id WHERE r.job_id = jobs.id AND r.mode = 'dry_run' " \
  "AND r.error = '' AND " EMPTY_LIST("r.unfilled") " AND m.review_invalidated_at IS NULL"

// Columns count from 0: tailored.created_at is 12, the clean dry run's end 15 and its complete
// identity 16. Column 17 is filled for failed jobs, from the newest submit run whose error equals
// fail_reason; 18 belongs to the newest run that wasn't cancelled, whatever its mode.
constexpr std::string_view oneJob = R"(
SELECT json, status, score, dealbreaker, reasons, concerns, filtered_reason, skip_reason, fail_reason,
  first_seen_at, updated_at, submit_clicked_at,
  (SELECT created_at FROM tailored WHERE job_id = jobs.id),
  (SELECT mode FROM apply_runs WHERE job_id = jobs.id AND error <> 'cancelled' ORDER BY id DESC LIMIT 1),
  (SELECT error = '' AND )" EMPTY_LIST("unfilled") R"( FROM apply_runs
    WHERE job_id = jobs.id AND error <> 'cancelled' ORDER BY id DESC LIMIT 1),
  (SELECT r.finished_at )" CLEAN_DRY_RUN R"( ORDER BY r.id DESC LIMIT 1),
  (SELECT m.adapter_id <> '' AND m.adapter_version <> '' AND m.adapter_digest <> '' AND m.adapter_variant <> ''
    AND m.adapter_policy <> '' )" CLEAN_DRY_RUN R"( ORDER BY r.id DESC LIMIT 1),
  CASE WHEN status = 'failed' THEN (SELECT error_kind FROM apply_runs
    WHERE job_id = jobs.id AND mode = 'submit' AND error = fail_reason ORDER BY id DESC LIMIT 1) END,
  (SELECT error_kind FROM apply_runs WHERE job_id = jobs.id AND error <> 'cancelled' ORDER BY id DESC LIMIT 1)
FROM jobs WHERE id = ?)";
#undef CLEAN_DRY_RUN

}  // namespace

Result<void> oneRow(const Result<int64_t>& changed) {
  if (!changed) return fail(changed.error());
  return *changed ? Result<void>() : fail(ErrNotFound);
}

// A posting that can't be parsed fails the whole load, with the id in the message.
Result<JobRecord> loadJob(Session& session, std::string_view id) {
  Rows row = TRY(session.query(oneJob, id));
  if (!TRY(row.next())) return fail("job {}: {}", id, ErrNotFound);
  JobRecord job;
  if (auto read = json::readOver(job.Job, row.text(0)); !read) return fail("job {}: {}", id, read.error());
  job.Status = row.text(1);
  // NULL stays absent, so that an unscored job differs from one with score 0.
  if (!row.isNull(2)) job.Score = row.integer(2);
  job.Dealbreaker = row.flag(3);
  job.Reasons = row.texts(4);
  job.Concerns = row.texts(5);
  job.FilteredReason = row.text(6);
  job.SkipReason = row.text(7);
  job.FailReason = row.text(8);
  job.FirstSeenAt = row.time(9);
  job.UpdatedAt = row.time(10);
  if (!row.text(11).empty()) job.SubmitClickedAt = row.time(11);
  // Column 12 serves twice: its presence tells that documents exist, its value when they were
  // made.
  job.HasTailored = !row.isNull(12);
  job.TailoredAt = row.time(12);
  job.LastApplyMode = row.text(13);
  job.LastApplyOK = row.flag(14);
  job.DryRunOKAt = row.time(15);
  job.DryRunPinned = row.flag(16);
  job.LastApplyKind = row.text(18);
  if (job.Status == StatusFailed) job.FailKind = errorKind(row, 17, job.FailReason);
  return job;
}

// The submit pins go whether the click is noted or taken away.
Result<void> setClicked(Session& session, std::string_view jobID, const std::optional<Time>& at) {
  TRY(oneRow(
      session.run("UPDATE jobs SET submit_clicked_at = ?, updated_at = ? WHERE id = ?", at, Time::now(), jobID)));
  TRY(session.run("DELETE FROM submit_pins WHERE job_id = ?", jobID));
  return {};
}

// The status changes first, so an unknown job ends in ErrNotFound before its click or pins are
// touched.
Result<void> setApplied(Session& session, std::string_view jobID) {
  TRY(oneRow(session.run(R"(
UPDATE jobs SET status = 'applied', filtered_reason = '', skip_reason = '', fail_reason = '', updated_at = ? WHERE id = ?)",
                         Time::now(), jobID)));
  return setClicked(session, jobID, std::nullopt);
}

// The inner block ends the reading session before the change begins. Rows whose JSON can't be
// parsed are passed over and keep their empty key.
Result<void> backfillDedupeKeys(Connection& connection) {
  std::vector<std::pair<std::string, std::string>> keys;
  {
    Session session(connection);
    Rows rows = TRY(session.query("SELECT id, json FROM jobs WHERE dedupe_key = ''"));
    while (TRY(rows.next()))
      if (auto posting = json::read<jobs::Job>(rows.text(1)))
        keys.emplace_back(rows.text(0), judge::DedupeKey(*posting));
  }
  if (keys.empty()) return {};
  return connection.change([&](Session& session) -> Result<void> {
    for (const auto& [id, key] : keys) TRY(session.run("UPDATE jobs SET dedupe_key = ? WHERE id = ?", key, id));
    return {};
  });
}

}  // namespace quillon::store
