// Notes to recruiters and to people who posted a job, and the log of what came of them. Events outlive their draft and
// are never tied to it by a key: what was sent was sent.
#include <algorithm>

#include "store/connection_internal.h"
#include "store/job_rows_internal.h"
#include "store/linkedin_records.h"
#include "store/store.h"
#include "store/via_internal.h"

namespace quillon::store {
namespace {

// How far a contact got. What has no rank was never sent, or doesn't count as such.
struct Stage {
  std::string_view status;
  int rank;
};
// The names serve twice: as statuses of a draft and as kinds of events, which SetOutreachStatusVia
// deletes by these names. Drafted and skipped share rank 0, so moving between them neither logs
// nor forgets a sending.
constexpr Stage stages[] = {{"drafted", 0}, {"skipped", 0},      {"sent", 1},  {"accepted", 2},
                            {"replied", 3}, {"interviewing", 4}, {"closed", 5}};
int rankOf(std::string_view status) {
  const auto stage = std::ranges::find(stages, status, &Stage::status);
  return stage == std::end(stages) ? -1 : stage->rank;
}

// A macro, so that the callers' WHERE and ORDER BY join it as one string literal. readDraft takes
// the columns by number in this order. The LEFT JOIN keeps drafts that have no outreach_jobs row.
#define DRAFTS                                                                              \
  "SELECT d.id, d.recruiter, d.note, d.status, d.created_at, d.updated_at, "                \
  "x.job_id, x.job_title, x.job_company, x.kind, x.message, x.without_note, x.messaged_at " \
  "FROM outreach_drafts d LEFT JOIN outreach_jobs x ON x.draft_id = d.id "

Result<OutreachDraft> readDraft(const Rows& row) {
  OutreachDraft draft;
  draft.ID = row.integer(0);
  // A recruiter that can't be read fails the draft and names its id, instead of returning it half
  // filled.
  if (auto read = json::readOver(draft.Recruiter, row.text(1)); !read)
    return fail("outreach draft {}: {}", draft.ID, read.error());
  draft.Note = row.text(2);
  draft.Status = row.text(3);
  draft.CreatedAt = row.time(4);
  draft.UpdatedAt = row.time(5);
  draft.Job = {row.string(6), row.string(7), row.string(8)};
  draft.Kind = row.text(9);
  draft.Message = row.text(10);
  draft.WithoutNote = row.flag(11);
  // Both a missing row and the empty text that ClearOutreachMessaged stores mean that no message
  // went out.
  if (!row.text(12).empty()) draft.MessagedAt = row.time(12);
  return draft;
}

Result<OutreachDraft> loadDraft(Session& session, int64_t id) {
  Rows rows = TRY(session.query(DRAFTS "WHERE d.id = ?", id));
  if (!TRY(rows.next())) return fail(ErrNotFound);
  return readDraft(rows);
}

// Works on the caller's session, so that SetOutreachStatusVia can log an event within the same
// change as the status.
Result<void> addEvent(Session& session, int64_t id, std::string_view kind, std::string_view via, const Time& now) {
  TRY(session.run("INSERT INTO outreach_events (draft_id, kind, via, at) VALUES (?, ?, ?, ?)", id, kind, via, now));
  return {};
}

// One column of the draft's outreach_jobs row, which is made when it is missing. Without a time the draft's own stays.
template <class Value>
Result<void> setExtra(Connection& connection, int64_t id, std::string_view column, const Value& value,
                      const std::optional<Time>& now) {
  return connection.change([&](Session& session) -> Result<void> {
    // Runs even without a time, writing updated_at back to itself: SQLite counts the row all the
    // same, so oneRow can check that the draft exists before a row is made for it.
    TRY(oneRow(session.run("UPDATE outreach_drafts SET updated_at = COALESCE(?, updated_at) WHERE id = ?", now, id)));
    // A placeholder can't stand for a column name, so it is put into the text. It must be a fixed
    // name from the code, as the callers below pass, and never input.
    TRY(session.run(fmt::format(R"(
INSERT INTO outreach_jobs (draft_id, {0}) VALUES (?, ?) ON CONFLICT (draft_id) DO UPDATE SET {0} = excluded.{0})",
                                column),
                    id, value));
    return {};
  });
}

// Drafts that got this far, by their status now or by their log. `stages` is a list inside SQL's brackets.
Result<int64_t> countDrafts(Session& session, std::string_view reached) {
  // UNION drops duplicates, so a draft found in the log and by its status counts once. A deleted
  // draft still counts through its events.
  return session.number(
      fmt::format("SELECT COUNT(*) FROM (SELECT draft_id FROM outreach_events WHERE kind IN ({0}) "
                  "UNION SELECT id FROM outreach_drafts WHERE status IN ({0}))",
                  reached));
}

}  // namespace

// ---- drafts -------------------------------------------------------------------------------------------------------

Result<store::OutreachDraft> Store::AddOutreachDraftFor(const tasks::Recruiter& recruiter, std::string_view note,
                                                        const OutreachExtra& extra, const Time& now) {
  return connection_->change([&](Session& session) -> Result<store::OutreachDraft> {
    TRY(session.run(R"(
INSERT INTO outreach_drafts (recruiter, note, status, created_at, updated_at) VALUES (?1, ?2, 'drafted', ?3, ?3))",
                    json::write(recruiter), note, now));
    // Must be taken before the next INSERT, which would make it the id of another row.
    const int64_t id = session.lastID();
    if (extra != OutreachExtra())
      TRY(session.run(R"(
INSERT INTO outreach_jobs (draft_id, job_id, job_title, job_company, kind, message) VALUES (?, ?, ?, ?, ?, ?))",
                      id, extra.Job.JobID, extra.Job.Title, extra.Job.Company, extra.Kind, extra.Message));
    // Read back from the tables, so the caller gets the draft in the same form as from later
    // reads.
    return loadDraft(session, id);
  });
}

Result<store::OutreachDraft> Store::OutreachDraft(int64_t id) {
  Session session(*reading_);
  return loadDraft(session, id);
}

Result<std::vector<store::OutreachDraft>> Store::OutreachDrafts() {
  Session session(*reading_);
  return session.list<store::OutreachDraft>(readDraft, DRAFTS "ORDER BY d.created_at DESC, d.id DESC");
}

// The condition on x.job_id leaves out drafts without an outreach_jobs row, although the join
// keeps them.
Result<std::vector<store::OutreachDraft>> Store::OutreachDraftsForJob(std::string_view jobID) {
  Session session(*reading_);
  return session.list<store::OutreachDraft>(readDraft,
                                            DRAFTS "WHERE x.job_id = ? ORDER BY d.created_at DESC, d.id DESC", jobID);
}

Result<void> Store::UpdateOutreachNote(int64_t id, std::string_view note, const Time& now) {
  Session session(*connection_);
  return oneRow(session.run("UPDATE outreach_drafts SET note = ?, updated_at = ? WHERE id = ?", note, now, id));
}

Result<void> Store::UpdateOutreachMessage(int64_t id, std::string_view message, const Time& now) {
  return setExtra(*connection_, id, "message", message, now);
}
// Passes no time, so setting this flag doesn't make the draft look newly updated.
Result<void> Store::SetOutreachWithoutNote(int64_t id, bool withoutNote) {
  return setExtra(*connection_, id, "without_note", withoutNote, std::nullopt);
}
Result<void> Store::SetOutreachMessaged(int64_t id, const Time& now) {
  return setExtra(*connection_, id, "messaged_at", now, now);
}
// Stores an empty text instead of deleting the row, which also holds the job, kind and message.
Result<void> Store::ClearOutreachMessaged(int64_t id, const Time& now) {
  return setExtra(*connection_, id, "messaged_at", "", now);
}

// The draft's events stay, so it still counts in OutreachStats and OutreachSentSince. An id that
// doesn't exist is no error.
Result<void> Store::DeleteOutreachDraft(int64_t id) {
  Session session(*connection_);
  TRY(session.run("DELETE FROM outreach_drafts WHERE id = ?", id));
  return {};
}

// ---- what came of them --------------------------------------------------------------------------------------------

Result<void> Store::SetOutreachStatus(int64_t id, std::string_view status, const Time& now) {
  return SetOutreachStatusVia(id, status, "manual", now);
}

// Keeps the log in step with the status. From drafted straight to accepted logs both "sent" and
// "accepted". From interviewing back to accepted deletes the events for replied, interviewing and
// closed, then logs "accepted" once more; such repeats do no harm, because the counts take each
// draft once.
Result<void> Store::SetOutreachStatusVia(int64_t id, std::string_view status, std::string_view via, const Time& now) {
  const int rank = rankOf(status);
  if (rank < 0) return fail("unknown outreach status {}", text::quoted(status));
  TRY(checkVia(via));
  return connection_->change([&](Session& session) -> Result<void> {
    // Loaded inside the change and before the update, because the old status decides what happens
    // to the log. An unknown id ends here with ErrNotFound.
    const std::string before = TRY(loadDraft(session, id)).Status;
    TRY(session.run("UPDATE outreach_drafts SET status = ?, updated_at = ? WHERE id = ?", status, now, id));
    // Setting the same status again renews updated_at but adds no second event.
    if (before == status) return {};

    // Taking a sending back forgets it only on the day it was made: an earlier one is known to have gone out.
    const bool contacted = rankOf(before) > 0;
    if (rank > 0 && !contacted) TRY(addEvent(session, id, "sent", via, now));
    // Sent yesterday and set back to drafted today, the event stays; sent this morning, it goes.
    // Only "sent" is treated here: the loop below starts above rank 1 and never touches it.
    if (rank == 0 && contacted)
      TRY(session.run("DELETE FROM outreach_events WHERE draft_id = ? AND kind = 'sent' AND at >= ?", id,
                      StartOfDay(now)));

    // A step back undoes the later steps. Closing and skipping are no steps back.
    if (status != "closed" && status != "skipped")
      for (const Stage& stage : stages)
        if (stage.rank > std::max(rank, 1))
          TRY(session.run("DELETE FROM outreach_events WHERE draft_id = ? AND kind = ?", id, stage.status));
    // "sent" was logged above if it was due, and going back to drafted is no event. Skipping is
    // logged, though it has rank 0.
    if (status != "drafted" && status != "sent") TRY(addEvent(session, id, status, via, now));
    return {};
  });
}

// Unlike the status, the kind isn't checked against the stages: "opened", which LastOutreachOpened
// looks for, is none of them.
Result<void> Store::AddOutreachEvent(int64_t id, std::string_view kind, std::string_view via, const Time& now) {
  TRY(checkVia(via));
  Session session(*connection_);
  return addEvent(session, id, kind, via, now);
}

// A draft that was sent, taken back on a later day and sent again has two events but counts once.
Result<int64_t> Store::OutreachSentSince(const Time& since) {
  Session session(*reading_);
  return session.number("SELECT COUNT(DISTINCT draft_id) FROM outreach_events WHERE kind = 'sent' AND at >= ?", since);
}

// Leaves out invitations that went without their note. A draft with no outreach_jobs row counts as
// sent with one.
Result<int64_t> Store::OutreachNotesSince(const Time& since) {
  Session session(*reading_);
  return session.number(
      "SELECT COUNT(DISTINCT draft_id) FROM outreach_events e WHERE kind = 'sent' AND at >= ? "
      "AND NOT EXISTS (SELECT 1 FROM outreach_jobs x WHERE x.draft_id = e.draft_id AND x.without_note <> 0)",
      since);
}

Result<Time> Store::LastOutreachOpened() {
  Session session(*reading_);
  // MAX returns a row even when nothing was opened; it then holds null.
  Rows rows = TRY(session.query("SELECT MAX(at) FROM outreach_events WHERE kind = 'opened'"));
  return TRY(rows.next()) ? rows.time(0) : Time();
}

Result<store::OutreachStats> Store::OutreachStats() {
  store::OutreachStats stats;
  Session session(*reading_);
  // The list includes all later stages, so whoever is accepted is also contacted and the rate
  // can't exceed 1. Closed appears only here: a closed draft counts as accepted or replied only if
  // its log says so.
  stats.Contacted = TRY(countDrafts(session, "'sent', 'accepted', 'replied', 'interviewing', 'closed'"));
  stats.Accepted = TRY(countDrafts(session, "'accepted', 'replied', 'interviewing'"));
  stats.Replied = TRY(countDrafts(session, "'replied', 'interviewing'"));
  // With nobody contacted the rate stays 0 instead of dividing by zero; 4 contacted and 1 accepted
  // give 0.25.
  if (stats.Contacted) stats.AcceptRate = double(stats.Accepted) / double(stats.Contacted);
  return stats;
}

}  // namespace quillon::store
