// Between discovery and scoring: rules, relevance, triage, and the queues that screening works through.
#include <algorithm>

#include "base/text.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// The queues: new jobs without a score, but for those that the caller has in hand.
constexpr std::string_view waiting =
    "FROM job_list WHERE status = 'new' AND score IS NULL AND id NOT IN (SELECT value FROM json_each(?1))";

// Puts the shared condition, the caller's own and the common order into one query for ids, which
// loadJobs makes into records. The condition is pasted in as SQL and has to begin with AND, so it
// must be fixed text and not input. The ids to leave out go in as one JSON array, so any number of
// them needs a single parameter. That parameter is ?1 within "waiting", which is why it is passed
// before the limit.
Result<std::vector<JobRecord>> queued(Connection& connection, std::string_view condition, int64_t limit,
                                      const std::vector<std::string>& except) {
  Session session(connection);
  return loadJobs(session, fmt::format("SELECT id {} {} {} LIMIT ?2", waiting, condition, bestFirst),
                  json::write(except), limit);
}

// Set aside by a rule of the prefilter, and not by anything since: the reason is still the rule's.
constexpr std::string_view byRule =
    "status = 'filtered' AND EXISTS (SELECT 1 FROM job_prefilter p WHERE p.job_id = id AND p.reason = filtered_reason)";

// The same for a row of job_list under the name "l", beside which others stand.
constexpr std::string_view listedByRule =
    "l.status = 'filtered' AND "
    "EXISTS (SELECT 1 FROM job_prefilter p WHERE p.job_id = l.id AND p.reason = l.filtered_reason)";

// Both only within a change, which takes back what a failure leaves half done: so the database needn't prepare for that
// with each row (OR FAIL).
Result<bool> setPrefiltered(Session& session, std::string_view id, std::string_view reason) {
  // True when the job was changed. A new job is taken, and so is one that a rule set aside, whose
  // reason may thus be replaced; one set aside for another reason or in another status isn't
  // touched. The order of the two statements matters: byRule compares filtered_reason with the row
  // in job_prefilter, so writing that row first would make the two differ, and the job would no
  // longer be recognized.
  if (!TRY(session.run(fmt::format(R"(
UPDATE OR FAIL jobs SET status = 'filtered', filtered_reason = ?1, skip_reason = '', fail_reason = '', updated_at = ?2
WHERE id = ?3 AND (status = 'new' OR ({})))",
                                   byRule),
                       reason, Time::now(), id)))
    return false;
  // The same text as in filtered_reason, since the equality of the two is what marks the job as
  // set aside by a rule.
  TRY(session.run(R"(
INSERT INTO job_prefilter (job_id, reason) VALUES (?, ?) ON CONFLICT (job_id) DO UPDATE SET reason = excluded.reason)",
                  id, reason));
  return true;
}

Result<bool> unfilter(Session& session, std::string_view id) {
  // A job that has a score, or whose reason is no longer the rule's, stays as it is. The row in
  // job_prefilter goes last, because this condition needs it.
  if (!TRY(session.run(fmt::format(R"(
UPDATE OR FAIL jobs SET status = 'new', filtered_reason = '', updated_at = ? WHERE id = ? AND score IS NULL AND {})",
                                   byRule),
                       Time::now(), id)))
    return false;
  TRY(session.run("DELETE FROM job_prefilter WHERE job_id = ?", id));
  return true;
}

Result<void> setRelevance(Session& session, const std::map<std::string, int64_t>& relevance) {
  // Values are held to 0 to 100: 130 is stored as 100 and -5 as 0. Selecting from jobs makes an
  // unknown id insert nothing instead of failing, and the WHERE of that SELECT also keeps SQLite
  // from reading ON as part of a join. An equal value isn't written again.
  for (const auto& [id, value] : relevance)
    TRY(session.run(
        "INSERT INTO job_relevance (job_id, relevance) SELECT id, ?1 FROM jobs WHERE id = ?2 "
        "ON CONFLICT (job_id) DO UPDATE SET relevance = excluded.relevance WHERE relevance <> excluded.relevance",
        std::clamp<int64_t>(value, 0, 100), id));
  return {};
}

}  // namespace

// ---- queues -------------------------------------------------------------------------------------------------------

Result<std::vector<JobRecord>> Store::Screenable(int64_t limit, const std::vector<std::string>& except) {
  // Jobs that still await details are left to AwaitingLinkedIn, so no job is in both queues.
  return queued(*connection_, "AND NOT awaits_details", limit, except);
}
Result<std::vector<JobRecord>> Store::Untriaged(int64_t limit, const std::vector<std::string>& except) {
  // The part of Screenable without a verdict, whatever a verdict would say. In the inner query the
  // bare id is that of job_list, as job_triage calls its own column job_id.
  return queued(*connection_, "AND NOT awaits_details AND NOT EXISTS (SELECT 1 FROM job_triage WHERE job_id = id)",
                limit, except);
}
Result<std::vector<JobRecord>> Store::AwaitingLinkedIn(int64_t limit, const std::vector<std::string>& except) {
  return queued(*connection_, "AND awaits_details", limit, except);
}

Result<int64_t> Store::CountScreenable(const std::vector<std::string>& except) {
  Session session(*connection_);
  // The same conditions as in Screenable, so the number fits that queue when the same ids are left
  // out.
  return session.number(fmt::format("SELECT COUNT(*) {} AND NOT awaits_details", waiting), json::write(except));
}

Result<int64_t> Store::CountAwaitingLinkedIn() {
  Session session(*connection_);
  // "waiting" expects a list in ?1 even when no job is to be left out, hence the empty array.
  return session.number(fmt::format("SELECT COUNT(*) {} AND awaits_details", waiting), "[]");
}

Result<bool> Store::DeleteAwaitingLinkedIn(std::string_view id) {
  // Goes by the beginning of the id and spares jobs that have a score, an application or a status
  // beyond filtering. False covers these as well as an id that isn't there.
  Session session(*connection_);
  return TRY(session.run(R"(
DELETE FROM jobs WHERE id = ?1 AND id LIKE 'linkedin:%' AND score IS NULL AND status IN ('new', 'filtered')
  AND NOT EXISTS (SELECT 1 FROM applications WHERE job_id = ?1))",
                         id)) > 0;
}

// ---- rules of the local prefilter ---------------------------------------------------------------------------------

Result<bool> Store::SetPrefiltered(std::string_view id, std::string_view reason) {
  return connection_->change([&](Session& session) -> Result<bool> {
    if (TRY(setPrefiltered(session, id, reason))) return true;
    // Nothing was changed: loading the job tells an unknown id, which is an error, from a job that
    // a rule may not touch, which is false. The record itself isn't used.
    TRY(loadJob(session, id));
    return false;
  });
}

Result<std::vector<std::string>> Store::SetPrefiltered(const std::vector<PrefilterReason>& reasons) {
  // Nothing to do, so no transaction is begun.
  if (reasons.empty()) return std::vector<std::string>();
  return connection_->change([&](Session& session) -> Result<std::vector<std::string>> {
    std::vector<std::string> changed;
    // Unlike with a single job, an unknown id is no error here and is just missing from the
    // result. An id given twice is listed twice and keeps the later reason.
    for (const auto& [id, reason] : reasons)
      if (TRY(setPrefiltered(session, id, reason))) changed.push_back(id);
    return changed;
  });
}

Result<bool> Store::Unfilter(std::string_view id) {
  return connection_->change([&](Session& session) -> Result<bool> {
    if (TRY(unfilter(session, id))) return true;
    // As in SetPrefiltered: an error for an unknown id, false for a job that has to stay where it
    // is.
    TRY(loadJob(session, id));
    return false;
  });
}

Result<std::vector<std::string>> Store::SaveJudged(const Judged& judged) {
  return connection_->changeUnconfirmed([&](Session& session) -> Result<std::vector<std::string>> {
    // Holds both the jobs set aside and those brought back, without telling which is which; a new
    // relevance alone doesn't put a job here. Aside is worked through before Back, so an id in
    // both ends as new and is listed twice.
    std::vector<std::string> changed;
    for (const auto& [id, reason] : judged.Aside)
      if (TRY(setPrefiltered(session, id, reason))) changed.push_back(id);
    for (const std::string& id : judged.Back)
      if (TRY(unfilter(session, id))) changed.push_back(id);
    TRY(setRelevance(session, judged.Relevance));
    return changed;
  });
}

Result<std::vector<store::Unjudged>> Store::Unjudged(int64_t place, int64_t limit) {
  Session session(*reading_);
  // Pages by rowid: the first value of the last row is the place to pass for the next page, so
  // jobs that leave the list in between don't shift it. In SQLite, CROSS JOIN keeps job_list as
  // the outer table and NOT INDEXED has it walked by rowid, so rows come in order without a sort
  // and LIMIT can stop early.
  return session.list<store::Unjudged>(
      [](const Rows& row) {
        // The namespace is needed: within the class, the bare name means this method. The values
        // follow the order of the selected columns, and the reason is empty for a new job.
        return store::Unjudged{row.integer(0), row.string(1), row.string(2), row.string(3), row.integer(4)};
      },
      fmt::format(R"(
SELECT l.rowid, l.id, CASE l.status WHEN 'new' THEN '' ELSE l.filtered_reason END, j.json, l.relevance
FROM job_list l NOT INDEXED CROSS JOIN jobs j ON j.id = l.id
WHERE l.rowid > ? AND l.score IS NULL AND (l.status = 'new' OR ({})) ORDER BY l.rowid LIMIT ?)",
                  listedByRule),
      place, limit);
}

Result<std::vector<std::string>> Store::UnjudgedTitles() {
  Session session(*connection_);
  // Wider than Unjudged: filtered jobs count whatever set them aside. A title that several jobs
  // share comes once.
  return session.list<std::string>([](const Rows& row) { return row.string(0); },
                                   "SELECT DISTINCT title FROM job_list NOT INDEXED "
                                   "WHERE score IS NULL AND status IN ('new', 'filtered')");
}

// ---- relevance, triage, boards ------------------------------------------------------------------------------------

Result<void> Store::SetRelevance(const std::map<std::string, int64_t>& relevance) {
  if (relevance.empty()) return {};
  // All values in one transaction, so a failure halfway leaves none of them.
  return connection_->change([&](Session& session) { return setRelevance(session, relevance); });
}

Result<int64_t> Store::Relevance(std::string_view id) {
  Session session(*reading_);
  // Reads the copy in job_list, whereas SetRelevance writes to job_relevance. A job that isn't
  // there is an error and not a relevance of 0.
  Rows rows = TRY(session.query("SELECT relevance FROM job_list WHERE id = ?", id));
  if (!TRY(rows.next())) return fail("job {}: {}", id, ErrNotFound);
  return rows.integer(0);
}

Result<void> Store::SaveTriage(const Triage& triage) {
  Session session(*connection_);
  // One row for each job: a later verdict replaces the earlier one whoever decided it, and the
  // answers go back to an empty list.
  TRY(session.run(R"(
INSERT INTO job_triage (job_id, verdict, reason, decided_by, answers, at) VALUES (?, ?, ?, ?, '[]', ?)
ON CONFLICT (job_id) DO UPDATE SET verdict = excluded.verdict, reason = excluded.reason, decided_by = excluded.decided_by,
  answers = excluded.answers, at = excluded.at)",
                  triage.JobID, triage.Verdict, triage.Reason, triage.DecidedBy, triage.At));
  return {};
}

Result<std::map<std::string, Time, std::less<>>> Store::BoardFetches(const std::vector<std::string>& boards) {
  std::map<std::string, Time, std::less<>> fetches;
  Session session(*connection_);
  for (const std::string& board : boards) {
    Rows rows = TRY(session.query("SELECT fetched_at FROM board_fetches WHERE board = ?", board));
    // A board without a row gets no entry, so callers have to look for a missing key instead of an
    // empty time.
    if (TRY(rows.next())) fetches.emplace(board, rows.time(0));
  }
  return fetches;
}

Result<void> Store::SetBoardFetched(std::string_view board, const Time& time) {
  Session session(*connection_);
  // The given time replaces the stored one even when it is earlier.
  TRY(session.run(R"(
INSERT INTO board_fetches (board, fetched_at) VALUES (?, ?) ON CONFLICT (board) DO UPDATE SET fetched_at = excluded.fetched_at)",
                  board, time));
  return {};
}

// ---- by which wishes jobs were scored -----------------------------------------------------------------------------

Result<std::vector<JobRecord>> Store::ScoredByOtherWishes(std::string_view wishes, int64_t limit,
                                                          const std::vector<std::string>& except) {
  Session session(*connection_);
  // Jobs without a row in score_wishes aren't found, as nothing tells what they were scored by.
  // Skipped ones count when the reason begins with "dealbreaker", but not when they were skipped
  // for something else. The common order is changed in its text: "ORDER BY x" becomes "ORDER BY
  // status = 'queued' DESC, x", and as the comparison gives 1 or 0, queued jobs come first. That
  // relies on bestFirst having these words exactly once.
  return loadJobs(session,
                  fmt::format(R"(
SELECT id FROM job_list WHERE id IN (SELECT job_id FROM score_wishes WHERE wishes <> ?1)
  AND (status IN ('scored', 'tailored', 'queued') OR (status = 'skipped' AND skip_reason LIKE 'dealbreaker%'))
  AND id NOT IN (SELECT value FROM json_each(?2))
{} LIMIT ?3)",
                              text::replaceAll(bestFirst, "ORDER BY", "ORDER BY status = 'queued' DESC,")),
                  wishes, json::write(except), limit);
}

Result<bool> Store::IsScoredByOtherWishes(std::string_view id, std::string_view wishes) {
  Session session(*reading_);
  // False also when no wishes were noted for the job.
  return TRY(session.number("SELECT COUNT(*) FROM score_wishes WHERE job_id = ? AND wishes <> ?", id, wishes)) > 0;
}

Result<void> Store::NoteWishes(std::string_view wishes) {
  Session session(*connection_);
  // Rows that exist keep their wishes; this fills in the scored jobs that have none. It therefore
  // has to be called with the wishes that those scores were made by: after a change, the new ones
  // would be noted for old scores.
  TRY(session.run("INSERT OR IGNORE INTO score_wishes SELECT id, ? FROM job_list WHERE score IS NOT NULL", wishes));
  return {};
}

// ---- after scoring ------------------------------------------------------------------------------------------------

Result<int64_t> Store::AddScoreFailure(std::string_view id, std::string_view error, const Time& now) {
  return connection_->change([&](Session& session) -> Result<int64_t> {
    // Stops at an unknown job before anything is counted.
    TRY(loadJob(session, id));
    // The first failure inserts 1. After that the bare "failures" is the stored number, so a
    // second makes it 2, and "excluded" holds the new error and time.
    TRY(session.run(R"(
INSERT INTO score_failures (job_id, failures, last_error, updated_at) VALUES (?, 1, ?, ?)
ON CONFLICT (job_id) DO UPDATE SET failures = failures + 1, last_error = excluded.last_error, updated_at = excluded.updated_at)",
                    id, error, now));
    // Read within the same change, so it is the number that this call has made.
    return session.number("SELECT failures FROM score_failures WHERE job_id = ?", id);
  });
}

Result<int64_t> Store::ScoreFailures(std::string_view id) {
  Session session(*reading_);
  return session.number("SELECT failures FROM score_failures WHERE job_id = ?", id);
}

Result<void> Store::ClearScoreFailures(std::string_view id) {
  Session session(*connection_);
  // Removes the whole row, so the next failure counts as the first again.
  TRY(session.run("DELETE FROM score_failures WHERE job_id = ?", id));
  return {};
}

Result<void> Store::SetReasonsPending(std::string_view id, bool pending) {
  Session session(*connection_);
  // Both directions can be repeated without harm, and an unknown id marks nothing because the
  // insert selects from jobs.
  TRY(session.run(pending ? "INSERT OR IGNORE INTO score_reasons_pending (job_id) SELECT id FROM jobs WHERE id = ?"
                          : "DELETE FROM score_reasons_pending WHERE job_id = ?",
                  id));
  return {};
}

Result<bool> Store::ReasonsPending(std::string_view id) {
  Session session(*reading_);
  return TRY(session.number("SELECT COUNT(*) FROM score_reasons_pending WHERE job_id = ?", id)) > 0;
}

Result<void> Store::SetReasons(std::string_view id, const std::vector<std::string>& reasons,
                               const std::vector<std::string>& concerns) {
  return connection_->change([&](Session& session) -> Result<void> {
    // The reasons and the removal of the mark succeed or fail together, so a job isn't left marked
    // as pending once its reasons are in.
    TRY(oneRow(session.run("UPDATE jobs SET reasons = ?, concerns = ? WHERE id = ?", json::write(reasons),
                           json::write(concerns), id)));
    TRY(session.run("DELETE FROM score_reasons_pending WHERE job_id = ?", id));
    return {};
  });
}

}  // namespace quillon::store
