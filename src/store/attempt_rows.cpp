/*
 * Writes attempts and applications as rows, and reads the error kind and adapter identity back out
 * of a row. An attempt is spread over two tables: its main row goes in first, and the id SQLite
 * gives it ties the second row to it. Everything runs on the caller's session and begins no
 * transaction, so the caller must hold one if both rows are to appear together or not at all.
 */
#include "store/attempt_rows_internal.h"
#include "store/files_internal.h"

namespace quillon::store {

// NULL reads as empty text too, so both fall back to the error's text. The answer may be a view
// into the current row: copy it before moving to the next.
std::string_view errorKind(const Rows& row, int column, std::string_view error) {
  return row.text(column).empty() ? adapters::KindOfOldText(error) : row.text(column);
}

// The query must select the five side by side, in the order of the struct's members: from column 3
// this reads 3 to 7.
adapters::Identity readIdentity(const Rows& row, int column) {
  return {row.string(column), row.string(column + 1), row.string(column + 2), row.string(column + 3),
          row.string(column + 4)};
}

Result<int64_t> addApplyRun(Session& session, const std::filesystem::path& folder, const ApplyRun& run) {
  TRY(session.run(R"(
INSERT INTO apply_runs (job_id, mode, started_at, finished_at, submitted, confirmation, fields, unfilled, screenshot_path, error, clicked,
  error_kind)
VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
                  run.JobID, run.Mode, run.StartedAt, run.FinishedAt, run.Submitted, run.Confirmation,
                  json::write(run.Fields), json::write(run.Unfilled), placeOf(folder, run.ScreenshotPath), run.Error,
                  run.Clicked, run.ErrorKind));
  // Read before the next insert, which may replace SQLite's last row id.
  const int64_t id = session.lastID();
  const adapters::Identity& pin = run.ReviewedAdapter;
  // An unset RetryOf or SideEffects becomes NULL, because an empty optional leaves its parameter
  // unbound.
  TRY(session.run(R"(
INSERT INTO apply_run_meta (run_id, adapter_id, adapter_version, adapter_digest, adapter_variant, adapter_policy,
  pin_adapter_id, pin_adapter_version, pin_adapter_digest, pin_adapter_variant, pin_adapter_policy,
  retry_of, retry_reason, side_effects, review_invalidated_at, review_invalidated_reason)
VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?))",
                  id, run.AdapterID, run.AdapterVersion, run.AdapterDigest, run.AdapterVariant, run.AdapterPolicy,
                  pin.AdapterID, pin.AdapterVersion, pin.AdapterDigest, pin.AdapterVariant, pin.AdapterPolicy,
                  run.RetryOf ? std::optional(run.RetryOf) : std::nullopt, run.RetryReason,
                  run.SideEffects ? std::optional(json::write(*run.SideEffects)) : std::nullopt,
                  run.ReviewInvalidatedAt, run.ReviewInvalidatedReason));
  return id;
}

Result<void> saveApplication(Session& session, const Application& a) {
  // One row per job: saving again overwrites every other column, applied_at included.
  TRY(session.run(R"(
INSERT INTO applications (job_id, company, title, url, applied_at, status, notes, updated_at, method) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)
ON CONFLICT (job_id) DO UPDATE SET company = excluded.company, title = excluded.title, url = excluded.url, applied_at = excluded.applied_at,
  status = excluded.status, notes = excluded.notes, updated_at = excluded.updated_at, method = excluded.method)",
                  a.JobID, a.Company, a.Title, a.URL, a.AppliedAt, a.Status, a.Notes, a.UpdatedAt,
                  a.Method.empty() ? MethodEngine : std::string_view(a.Method)));
  return {};
}

}  // namespace quillon::store
