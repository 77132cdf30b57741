// Sent applications and their interviews.
#include <algorithm>

#include "store/attempt_rows_internal.h"
#include "store/job_rows_internal.h"
#include "store/store.h"

namespace quillon::store {
namespace {

// The empty string is a member on purpose of the check in SaveInterview: an interview without a
// kind passes and is stored with "".
constexpr std::string_view interviewKinds[] = {"",       "phone_screen",   "technical", "system_design", "behavioral",
                                               "onsite", "hiring_manager", "final",     "other"};
// The order matters: SaveInterview takes the first entry as the outcome when none is given.
// UpcomingInterviews spells the same "pending" in its SQL, so the two have to change together.
constexpr std::string_view interviewOutcomes[] = {"pending", "passed", "failed", "cancelled"};

// readApplication takes these columns by position, so a column added or moved here has to be added
// or moved there too. The trailing space lets a WHERE or ORDER BY literal be joined on directly.
#define APPLICATIONS \
  "SELECT job_id, company, title, url, applied_at, status, notes, updated_at, method FROM applications "
// Columns 9 and 10 come from the application, not from the interview. As this is an inner join, an
// interview without an application row is in none of the lists.
#define INTERVIEWS                                                                                                 \
  "SELECT i.id, i.job_id, i.scheduled_at, i.kind, i.interviewer, i.notes, i.outcome, i.created_at, i.updated_at, " \
  "a.company, a.title "                                                                                            \
  "FROM interviews i JOIN applications a ON a.job_id = i.job_id "

Application readApplication(const Rows& row) {
  return {row.string(0), row.string(1), row.string(2), row.string(3), row.time(4),
          row.string(5), row.string(6), row.time(7),   row.string(8)};
}

Interview readInterview(const Rows& row) {
  Interview interview;
  interview.ID = row.integer(0);
  interview.JobID = row.text(1);
  // An empty text stands for "no date yet", and ScheduledAt then stays unset instead of holding a
  // zero time.
  if (!row.text(2).empty()) interview.ScheduledAt = row.time(2);
  interview.Kind = row.text(3);
  interview.Interviewer = row.text(4);
  interview.Notes = row.text(5);
  interview.Outcome = row.text(6);
  interview.CreatedAt = row.time(7);
  interview.UpdatedAt = row.time(8);
  interview.Company = row.text(9);
  interview.Title = row.text(10);
  return interview;
}

// Makes an answer out of the number of rows an UPDATE changed. An error is passed on, and zero
// rows mean that no application has this job id, which reads as "application b: store: not found".
Result<void> oneApplication(std::string_view jobID, const Result<int64_t>& changed) {
  if (!changed) return fail(changed.error());
  return *changed ? Result<void>() : fail("application {}: {}", jobID, ErrNotFound);
}

}  // namespace

// ---- applications -------------------------------------------------------------------------------------------------

Result<void> Store::SaveApplication(const store::Application& application) {
  Session session(*connection_);
  return saveApplication(session, application);
}

// Checks the job's status, marks the job and saves the application in one change, so a failed save
// leaves the job's status as it was. False is not an error: the job is not in the status `from`,
// or does not exist, and nothing was written. A job that is "new" answers false when `from` is
// "queued".
Result<bool> Store::RecordSentByHand(const store::Application& application, std::string_view from) {
  return connection_->change([&](Session& session) -> Result<bool> {
    if (!TRY(session.number("SELECT COUNT(*) FROM jobs WHERE id = ? AND status = ?", application.JobID, from)))
      return false;
    TRY(setApplied(session, application.JobID));
    TRY(saveApplication(session, application));
    return true;
  });
}

Result<std::vector<store::Application>> Store::Applications() {
  Session session(*reading_);
  return session.list<store::Application>(readApplication, APPLICATIONS "ORDER BY applied_at DESC");
}

Result<store::Application> Store::Application(std::string_view jobID) {
  Session session(*reading_);
  Rows rows = TRY(session.query(APPLICATIONS "WHERE job_id = ?", jobID));
  if (!TRY(rows.next())) return fail("application {}: {}", jobID, ErrNotFound);
  return readApplication(rows);
}

// The notes are replaced as well, even by an empty text. SetApplicationStatusOnly is the one that
// leaves them alone.
Result<void> Store::SetApplicationStatus(std::string_view jobID, std::string_view status, std::string_view notes,
                                         const Time& now) {
  Session session(*connection_);
  return oneApplication(
      jobID, session.run("UPDATE applications SET status = ?, notes = ?, updated_at = ? WHERE job_id = ?", status,
                         notes, now, jobID));
}

Result<void> Store::SetApplicationStatusOnly(std::string_view jobID, std::string_view status, const Time& now) {
  Session session(*connection_);
  return oneApplication(
      jobID, session.run("UPDATE applications SET status = ?, updated_at = ? WHERE job_id = ?", status, now, jobID));
}

Result<std::map<AppStatus, int64_t>> Store::ApplicationsByStatus() {
  std::map<AppStatus, int64_t> counts;
  // GROUP BY answers only statuses that have rows, so each known status starts at zero and stays
  // in the map when nothing has it.
  for (std::string_view status : AppStatuses) counts.emplace(status, 0);
  Session session(*reading_);
  Rows rows = TRY(session.query("SELECT status, COUNT(*) FROM applications GROUP BY status"));
  while (TRY(rows.next())) counts[rows.string(0)] = rows.integer(1);
  return counts;
}

Result<int64_t> Store::AppliedToday(const Time& now) {
  Session session(*reading_);
  // Adds today's clicked submit runs to those of today's applications, manual ones aside, whose
  // job has no such run. Without NOT EXISTS a sending that left both a run and an application
  // would count twice. One job with both, one with only a run and one with only an application
  // give 2 + 1 = 3. All three comparisons share ?1, the start of the day.
  return session.number(R"(
SELECT (SELECT COUNT(*) FROM apply_runs WHERE mode = 'submit' AND clicked = 1 AND started_at >= ?1)
  + (SELECT COUNT(*) FROM applications a WHERE applied_at >= ?1 AND method <> 'manual' AND NOT EXISTS (
      SELECT 1 FROM apply_runs r WHERE r.job_id = a.job_id AND r.mode = 'submit' AND r.clicked = 1 AND r.started_at >= ?1)))",
                        StartOfDay(now));
}

// ---- interviews ---------------------------------------------------------------------------------------------------

Result<store::Interview> Store::SaveInterview(const store::Interview& interview, const Time& now) {
  if (std::ranges::find(interviewKinds, interview.Kind) == std::end(interviewKinds))
    return fail("unknown interview type {}", text::quoted(interview.Kind));
  // Only the local value gets the default; the caller's interview is const, and the one returned
  // shows what was stored.
  const std::string_view outcome =
      interview.Outcome.empty() ? interviewOutcomes[0] : std::string_view(interview.Outcome);
  if (std::ranges::find(interviewOutcomes, outcome) == std::end(interviewOutcomes))
    return fail("unknown interview outcome {}", text::quoted(outcome));
  // An unset time and a zero time are both stored as "", the value that the sorting and the
  // upcoming list look for.
  const std::string when =
      interview.ScheduledAt && !interview.ScheduledAt->isZero() ? interview.ScheduledAt->fixed() : "";

  return connection_->change([&](Session& session) -> Result<store::Interview> {
    // Looked up first so that a missing application is answered with ErrNotFound and its job id,
    // for new and changed interviews alike.
    if (!TRY(session.number("SELECT COUNT(*) FROM applications WHERE job_id = ?", interview.JobID)))
      return fail("application {}: {}", interview.JobID, ErrNotFound);
    int64_t id = interview.ID;
    // ID 0 means a new interview. With another id a row is only updated, never created.
    if (id == 0) {
      // ?7 is used twice, so a new interview starts with equal created_at and updated_at.
      TRY(session.run(
          "INSERT INTO interviews (job_id, scheduled_at, kind, interviewer, notes, outcome, created_at, updated_at) "
          "VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?7)",
          interview.JobID, when, interview.Kind, interview.Interviewer, interview.Notes, outcome, now));
      id = session.lastID();
    } else {
      // The job id in the WHERE keeps an interview from being changed through another application:
      // its id with a foreign job id matches no row. created_at is not in the list and so survives
      // each change.
      TRY(oneRow(session.run(
          "UPDATE interviews SET scheduled_at = ?, kind = ?, interviewer = ?, notes = ?, outcome = ?, updated_at = ? "
          "WHERE id = ? AND job_id = ?",
          when, interview.Kind, interview.Interviewer, interview.Notes, outcome, now, id, interview.JobID)));
    }
    // Read back within the same change, because company and title come from the join and the id of
    // a new row is known only now.
    Rows rows = TRY(session.query(INTERVIEWS "WHERE i.id = ?", id));
    if (!TRY(rows.next())) return fail(ErrNotFound);
    return readInterview(rows);
  });
}

// The number of deleted rows is dropped, so an id that does not exist is a success too.
Result<void> Store::DeleteInterview(int64_t id) {
  Session session(*connection_);
  TRY(session.run("DELETE FROM interviews WHERE id = ?", id));
  return {};
}

// The comparison with '' is 0 for dated interviews and 1 for the others, which puts those without
// a date last. Sorted by scheduled_at alone they would come first. The id settles equal times.
Result<std::vector<store::Interview>> Store::Interviews(std::string_view jobID) {
  Session session(*reading_);
  return session.list<store::Interview>(
      readInterview, INTERVIEWS "WHERE i.job_id = ? ORDER BY i.scheduled_at = '', i.scheduled_at, i.id", jobID);
}

Result<std::vector<store::Interview>> Store::AllInterviews() {
  Session session(*reading_);
  return session.list<store::Interview>(readInterview,
                                        INTERVIEWS "ORDER BY i.job_id, i.scheduled_at = '', i.scheduled_at, i.id");
}

// `from` itself is included. The test for '' leaves out interviews without a date, and those with
// an outcome other than "pending" are left out even if their time is still to come.
Result<std::vector<store::Interview>> Store::UpcomingInterviews(const Time& from, int64_t limit) {
  Session session(*reading_);
  return session.list<store::Interview>(readInterview,
                                        INTERVIEWS
                                        "WHERE i.outcome = 'pending' AND i.scheduled_at <> '' AND i.scheduled_at >= ? "
                                        "ORDER BY i.scheduled_at LIMIT ?",
                                        from, limit);
}

}  // namespace quillon::store
