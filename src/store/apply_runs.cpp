// Attempts to apply. What can still be said of one after its end stands in apply_run_meta; runs from before that table
// have no row there and read as if it held its defaults.
#include "store/attempt_rows_internal.h"
#include "store/files_internal.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// readRun takes these by position: 0 to 11 from the run, 12 to 16 its adapter, 17 to 21 the
// reviewed adapter, 22 to 26 the rest of the meta row, 27 the error kind. The LEFT JOIN keeps runs
// that have no meta row; an inner join would drop them.
#define RUNS                                                                                                        \
  "SELECT r.id, r.job_id, r.mode, r.started_at, r.finished_at, r.submitted, r.confirmation, r.fields, r.unfilled, " \
  "r.screenshot_path, r.error, r.clicked, "                                                                         \
  "m.adapter_id, m.adapter_version, m.adapter_digest, m.adapter_variant, m.adapter_policy, "                        \
  "m.pin_adapter_id, m.pin_adapter_version, m.pin_adapter_digest, m.pin_adapter_variant, m.pin_adapter_policy, "    \
  "m.retry_of, m.retry_reason, m.side_effects, m.review_invalidated_at, m.review_invalidated_reason, "              \
  "r.error_kind "                                                                                                   \
  "FROM apply_runs r LEFT JOIN apply_run_meta m ON m.run_id = r.id "
// Needs the aliases r and m, with m joined by LEFT JOIN: a run without a meta row then has NULL in
// review_invalidated_at and still counts as clean.
#define CLEAN "r.mode = 'dry_run' AND r.error = '' AND " EMPTY_LIST("r.unfilled") " AND m.review_invalidated_at IS NULL"

// Damaged lists read as far as they go.
void readFields(std::vector<FieldResult>& fields, std::string_view text) {
  (void)json::readOver(fields, text);
  // Fields stored with an error text but no kind get both kind and subject worked out from that
  // text. A field that has its kind already keeps it.
  for (FieldResult& field : fields) {
    if (field.Err.empty() || !field.ErrKind.empty()) continue;
    adapters::FieldErrorInfo old = adapters::FieldErrorOfOldText(field.Err);
    field.ErrKind = std::move(old.Kind);
    field.ErrAbout = std::move(old.About);
  }
}

ApplyRun readRun(const std::filesystem::path& folder, const Rows& row) {
  ApplyRun run;
  // Assigns only the Identity base of the run, the adapter that made the attempt. The reviewed
  // adapter further down is a member of its own.
  static_cast<adapters::Identity&>(run) = readIdentity(row, 12);
  run.ID = row.integer(0);
  run.JobID = row.text(1);
  run.Mode = row.text(2);
  run.StartedAt = row.time(3);
  run.FinishedAt = row.time(4);
  run.Submitted = row.flag(5);
  run.Confirmation = row.text(6);
  readFields(run.Fields, row.text(7));
  readFields(run.Unfilled, row.text(8));
  run.ScreenshotPath = pathOf(folder, row.text(9));
  run.Error = row.text(10);
  run.Clicked = row.flag(11);
  run.ReviewedAdapter = readIdentity(row, 17);
  run.RetryOf = row.integer(22);
  run.RetryReason = row.text(23);
  // NULL leaves SideEffects unset, meaning that nobody knows what the run did. Any stored list
  // sets it, even an empty one, which says that the run did nothing.
  if (!row.isNull(24)) (void)json::readOver(run.SideEffects.emplace(), row.text(24));
  if (!row.text(25).empty()) run.ReviewInvalidatedAt = row.time(25);
  run.ReviewInvalidatedReason = row.text(26);
  run.ErrorKind = errorKind(row, 27, run.Error);
  return run;
}

// Takes the query's Result as it is, so that callers can hand over session.query directly and its
// error comes out here. No row is not an error but nullopt; ApplyRun makes ErrNotFound of it,
// while LatestDryRun passes it on.
Result<std::optional<ApplyRun>> firstRun(const std::filesystem::path& folder, Result<Rows> query) {
  Rows rows = TRY(std::move(query));
  if (!TRY(rows.next())) return std::nullopt;
  return readRun(folder, rows);
}

// The run's row for later additions, made when it is missing.
Result<void> ensureMeta(Session& session, int64_t id) {
  // Asked first so that an unknown run is answered with ErrNotFound. OR IGNORE then leaves a meta
  // row that is already there untouched.
  if (!TRY(session.number("SELECT COUNT(*) FROM apply_runs WHERE id = ?", id))) return fail(ErrNotFound);
  TRY(session.run("INSERT OR IGNORE INTO apply_run_meta (run_id) VALUES (?)", id));
  return {};
}

}  // namespace

Result<int64_t> Store::AddApplyRun(const store::ApplyRun& run) {
  return connection_->change([&](Session& session) { return addApplyRun(session, folder_, run); });
}

// The attempt, the application and the job's new state are written in one change: if one step
// fails, none of them stays.
Result<int64_t> Store::RecordSent(const store::ApplyRun& run, const store::Application& application) {
  return connection_->change([&](Session& session) -> Result<int64_t> {
    const int64_t id = TRY(addApplyRun(session, folder_, run));
    TRY(saveApplication(session, application));
    TRY(setApplied(session, run.JobID));
    return id;
  });
}

Result<std::vector<store::ApplyRun>> Store::ApplyRuns(std::string_view jobID) {
  Session session(*reading_);
  return session.list<store::ApplyRun>([&](const Rows& row) { return readRun(folder_, row); },
                                       RUNS "WHERE r.job_id = ? ORDER BY r.id DESC", jobID);
}

Result<store::ApplyRun> Store::ApplyRun(int64_t id) {
  Session session(*reading_);
  auto run = TRY(firstRun(folder_, session.query(RUNS "WHERE r.id = ?", id)));
  if (!run) return fail(ErrNotFound);
  return *std::move(run);
}

// Passes over failed, unfilled and invalidated dry runs and answers the newest clean one, even if
// later attempts went wrong. LatestDryRuns has no such condition.
Result<std::optional<store::ApplyRun>> Store::LatestDryRun(std::string_view jobID) {
  Session session(*reading_);
  return firstRun(folder_, session.query(RUNS "WHERE r.job_id = ? AND " CLEAN " ORDER BY r.id DESC LIMIT 1", jobID));
}

// Answers the newest dry run of each job however it ended. A job without one has no entry in the
// map.
Result<std::map<std::string, store::ApplyRun, std::less<>>> Store::LatestDryRuns(
    const std::vector<std::string>& jobIDs) {
  std::map<std::string, store::ApplyRun, std::less<>> latest;
  Session session(*reading_);
  for (const std::string& id : jobIDs)
    if (auto run = TRY(firstRun(
            folder_, session.query(RUNS "WHERE r.job_id = ? AND r.mode = 'dry_run' ORDER BY r.id DESC LIMIT 1", id))))
      latest.insert_or_assign(id, *std::move(run));
  return latest;
}

namespace {

// The query answers the fields of one job's attempt, if it has such a one.
Result<FieldsByJob> fieldsOf(Connection& reading, const std::vector<std::string>& jobIDs, std::string_view query) {
  FieldsByJob latest;
  // Work is done in two steps: the session only collects the raw texts, and they are parsed after
  // it has closed. Each text is kept with a pointer to its place in `latest`, which relies on the
  // map not moving its values as entries are added.
  std::vector<std::pair<std::vector<FieldResult>*, std::string>> stored;
  {
    Session session(reading);
    for (const std::string& id : jobIDs) {
      // An id given twice must not be stored twice, or two parallel parts could parse into the
      // same vector.
      if (latest.contains(id)) continue;
      Rows rows = TRY(session.query(query, id));
      if (TRY(rows.next())) stored.emplace_back(&latest[id], rows.string(0));
    }
  }
  // A thousand forms are megabytes of text.
  constexpr size_t portion = 50;
  // The number of parts is rounded up: 120 forms give (120 + 49) / 50 = 3, and the last part ends
  // at 120 instead of 150 through std::min. The parts share no entry, and the map itself no longer
  // changes, so they need no lock.
  inParallel(Context(), "stored forms", (stored.size() + portion - 1) / portion, 4, [&](size_t part) {
    for (size_t i = part * portion; i < std::min(stored.size(), (part + 1) * portion); ++i)
      readFields(*stored[i].first, stored[i].second);
  });
  return latest;
}

}  // namespace

Result<FieldsByJob> Store::LatestDryRunFields(const std::vector<std::string>& jobIDs) {
  return fieldsOf(*reading_, jobIDs,
                  "SELECT fields FROM apply_runs WHERE job_id = ? AND mode = 'dry_run' ORDER BY id DESC LIMIT 1");
}

// The inner query picks the job's newest run of any mode, and only then is it tested. A later dry
// run therefore hides an earlier stopped submit; with the conditions inside, the old one would
// come back.
Result<FieldsByJob> Store::StoppedSubmitFields(const std::vector<std::string>& jobIDs) {
  return fieldsOf(*reading_, jobIDs, R"(
SELECT fields FROM (SELECT * FROM apply_runs WHERE job_id = ? ORDER BY id DESC LIMIT 1)
  WHERE mode = 'submit' AND clicked = 0 AND error_kind IN ('unfilled', 'needs_review', 'not_sent', 'refused'))");
}

Result<std::map<std::string, std::string>> Store::LatestDryRunErrorKinds(const std::vector<std::string>& jobIDs) {
  std::map<std::string, std::string> kinds;
  Session session(*reading_);
  // The newest dry run of each job is chosen before its error is looked at, so a job that failed
  // once and then went well is not in the map. json_each lets the whole list of ids travel as one
  // parameter.
  Rows rows = TRY(session.query(R"(
SELECT job_id, error, error_kind FROM apply_runs WHERE error <> '' AND id IN (
  SELECT MAX(id) FROM apply_runs WHERE mode = 'dry_run' AND job_id IN (SELECT value FROM json_each(?)) GROUP BY job_id))",
                                json::write(jobIDs)));
  while (TRY(rows.next())) kinds.emplace(rows.string(0), errorKind(rows, 2, rows.text(1)));
  return kinds;
}

// Marks the clean dry runs up to and including upToID; newer ones stay valid. The insert makes the
// meta row where there is none, and the conflict clause fills in an existing one. Runs marked
// before are no longer clean, so they keep their first reason and are not counted: the same call
// made again answers 0.
Result<int64_t> Store::InvalidateDryRuns(std::string_view jobID, int64_t upToID, std::string_view reason,
                                         const Time& now) {
  Session session(*connection_);
  return session.run(R"(
INSERT INTO apply_run_meta (run_id, review_invalidated_at, review_invalidated_reason)
  SELECT r.id, ?1, ?2 FROM apply_runs r LEFT JOIN apply_run_meta m ON m.run_id = r.id WHERE r.job_id = ?3 AND r.id <= ?4 AND )" CLEAN
                     R"(
ON CONFLICT (run_id) DO UPDATE SET review_invalidated_at = excluded.review_invalidated_at, review_invalidated_reason = excluded.review_invalidated_reason
  WHERE review_invalidated_at IS NULL)",
                     now, reason, jobID, upToID);
}

Result<void> Store::AddApplyRunSideEffects(int64_t id, const std::vector<std::string_view>& effects) {
  return connection_->change([&](Session& session) -> Result<void> {
    // The UPDATE at the end needs a row to change, and a run may have none yet.
    TRY(ensureMeta(session, id));
    store::ApplyRun run;
    run.SideEffects.emplace();  // from here on it is known what the run did, even if that is nothing
    {
      // The block ends the SELECT before the same session runs the UPDATE. Effects stored earlier
      // are read first, since the whole list is written back.
      Rows rows = TRY(session.query("SELECT side_effects FROM apply_run_meta WHERE run_id = ?", id));
      if (TRY(rows.next()) && !rows.isNull(0)) (void)json::readOver(*run.SideEffects, rows.text(0));
    }
    // The run here is only a carrier for the list; WithSideEffect answers a changed run, so its
    // result has to be assigned.
    for (std::string_view effect : effects) run = run.WithSideEffect(effect);
    return oneRow(
        session.run("UPDATE apply_run_meta SET side_effects = ? WHERE run_id = ?", json::write(*run.SideEffects), id));
  });
}

}  // namespace quillon::store
