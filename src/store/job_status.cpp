// Moving jobs from one status to the next. Conditions stand in the statement that makes the change, so that of two
// workers on one job only one wins.
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// A new status comes with its reason and clears those of the others: ?1 is the status, ?2 the reason.
constexpr std::string_view newStatus = R"(status = ?1,
  filtered_reason = CASE WHEN ?1 = 'filtered' THEN ?2 ELSE '' END,
  skip_reason = CASE WHEN ?1 = 'skipped' THEN ?2 ELSE '' END,
  fail_reason = CASE WHEN ?1 IN ('failed', 'tailor_failed') THEN ?2 ELSE '' END)";

// The numbers leave ?1 and ?2 to newStatus, while ?3 is the time and ?4 the id in the statements
// that use this. That lets SetScore put both fragments into one UPDATE with one list of
// parameters.
constexpr std::string_view newScore = "score = ?5, dealbreaker = ?6, reasons = ?7, concerns = ?8, updated_at = ?3";

}  // namespace

// Sets the status whatever it was before; a caller that competes with others needs SetJobStatusIf.
Result<void> Store::SetJobStatus(std::string_view id, std::string_view status, std::string_view reason) {
  Session session(*connection_);
  return oneRow(session.run(fmt::format("UPDATE jobs SET {}, updated_at = ?3 WHERE id = ?4", newStatus), status, reason,
                            Time::now(), id));
}

Result<bool> Store::SetJobStatusIf(std::string_view id, const std::vector<std::string_view>& from, std::string_view to,
                                   std::string_view reason) {
  // An empty list would match no row and look like a job that somebody else had moved, so it is an
  // error of its own.
  if (from.empty()) return fail("store: SetJobStatusIf needs a from status");
  Session session(*connection_);
  // The allowed statuses travel as one JSON array in ?5, so the statement stays the same for a
  // list of any length.
  if (TRY(session.run(
          fmt::format(
              "UPDATE jobs SET {}, updated_at = ?3 WHERE id = ?4 AND status IN (SELECT value FROM json_each(?5))",
              newStatus),
          to, reason, Time::now(), id, json::write(from))))
    return true;
  // No row changed: either the job doesn't exist, which loadJob reports as ErrNotFound, or its
  // status was not in the list, which is a plain false.
  TRY(loadJob(session, id));
  return false;
}

// The stored reason must equal the given one exactly. Jobs that are unknown, have another status
// or another reason are passed over without an error, and the answer holds the ids that did move.
Result<std::vector<std::string>> Store::RequeueFiltered(const std::vector<std::string>& ids, std::string_view reason) {
  return connection_->change([&](Session& session) -> Result<std::vector<std::string>> {
    std::vector<std::string> moved;
    for (const std::string& id : ids)
      if (TRY(session.run(R"(
UPDATE jobs SET status = 'queued', filtered_reason = '', skip_reason = '', fail_reason = '', updated_at = ?
WHERE id = ? AND status = 'filtered' AND filtered_reason = ?)",
                          Time::now(), id, reason)))
        moved.push_back(id);
    return moved;
  });
}

// The score is saved whatever the status is; the result tells just whether the status moved from
// the expected one.
Result<bool> Store::SetScoreIf(std::string_view id, const Scored& scored, std::string_view from, std::string_view to,
                               std::string_view reason) {
  return connection_->change([&](Session& session) -> Result<bool> {
    // The two empty strings fill ?1 and ?2, which newScore doesn't use, so that the time lands on
    // ?3 and the id on ?4.
    if (!TRY(session.run(fmt::format("UPDATE jobs SET {} WHERE id = ?4", newScore), "", "", Time::now(), id,
                         scored.Score, scored.Dealbreaker, json::write(scored.Reasons), json::write(scored.Concerns))))
      return fail("job {}: {}", id, ErrNotFound);
    // The old wishes go even when the new score names none; otherwise they would seem to belong to
    // it.
    TRY(session.run("DELETE FROM score_wishes WHERE job_id = ?", id));
    if (!scored.Wishes.empty()) TRY(session.run("INSERT INTO score_wishes VALUES (?, ?)", id, scored.Wishes));
    // Here ?3 is the id and ?4 the expected status. updated_at was set by the first statement
    // already.
    return TRY(session.run(fmt::format("UPDATE jobs SET {} WHERE id = ?3 AND status = ?4", newStatus), to, reason, id,
                           from)) > 0;
  });
}

// Score and status change in one statement, without a condition on the old status.
Result<void> Store::SetScore(std::string_view id, const Scored& scored, std::string_view status,
                             std::string_view reason) {
  Session session(*connection_);
  return oneRow(session.run(fmt::format("UPDATE jobs SET {}, {} WHERE id = ?4", newStatus, newScore), status, reason,
                            Time::now(), id, scored.Score, scored.Dealbreaker, json::write(scored.Reasons),
                            json::write(scored.Concerns)));
}

}  // namespace quillon::store
