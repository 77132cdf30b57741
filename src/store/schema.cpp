// The schema, as the steps that lead to it. A database of any earlier version must open, so a step is never changed
// once a program that has it was given to users: what is to change becomes a further step.
#include "store/schema_internal.h"

namespace quillon::store {
namespace {

constexpr const char* steps[] = {
    // 1
    R"(
CREATE TABLE profile_sources (source TEXT PRIMARY KEY, json TEXT NOT NULL, updated_at TEXT NOT NULL);
CREATE TABLE app_state (key TEXT PRIMARY KEY, value TEXT NOT NULL);
CREATE TABLE files (
  id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, path TEXT NOT NULL, sha256 TEXT NOT NULL,
  created_at TEXT NOT NULL);
CREATE INDEX files_kind ON files(kind, created_at);
)",
    // 2
    R"(
CREATE TABLE jobs (
  id TEXT PRIMARY KEY,
  json TEXT NOT NULL,
  posted_at TEXT NOT NULL,
  status TEXT NOT NULL DEFAULT 'new',
  score INTEGER,
  dealbreaker INTEGER NOT NULL DEFAULT 0,
  reasons TEXT NOT NULL DEFAULT '[]',
  concerns TEXT NOT NULL DEFAULT '[]',
  filtered_reason TEXT NOT NULL DEFAULT '',
  first_seen_at TEXT NOT NULL,
  updated_at TEXT NOT NULL);
CREATE INDEX jobs_status ON jobs(status);
CREATE INDEX jobs_score ON jobs(score);
CREATE TABLE tailored (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  resume TEXT NOT NULL, cover_letter TEXT NOT NULL,
  pdf_path TEXT NOT NULL, docx_path TEXT NOT NULL, cl_pdf_path TEXT NOT NULL,
  created_at TEXT NOT NULL);
CREATE TABLE apply_runs (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  job_id TEXT NOT NULL REFERENCES jobs(id) ON DELETE CASCADE,
  mode TEXT NOT NULL,
  started_at TEXT NOT NULL,
  finished_at TEXT NOT NULL,
  submitted INTEGER NOT NULL,
  confirmation TEXT NOT NULL,
  fields TEXT NOT NULL,
  unfilled TEXT NOT NULL,
  screenshot_path TEXT NOT NULL,
  error TEXT NOT NULL);
CREATE INDEX apply_runs_job ON apply_runs(job_id, id);
CREATE TABLE applications (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  company TEXT NOT NULL, title TEXT NOT NULL, url TEXT NOT NULL,
  applied_at TEXT NOT NULL, status TEXT NOT NULL, notes TEXT NOT NULL, updated_at TEXT NOT NULL);
CREATE INDEX applications_applied_at ON applications(applied_at);
CREATE TABLE pipeline_runs (
  id INTEGER PRIMARY KEY AUTOINCREMENT, started_at TEXT NOT NULL, finished_at TEXT, json TEXT NOT NULL);
CREATE TABLE usage (
  id INTEGER PRIMARY KEY AUTOINCREMENT, task TEXT NOT NULL, model TEXT NOT NULL,
  tokens_in INTEGER NOT NULL, tokens_out INTEGER NOT NULL, cost_usd REAL NOT NULL, at TEXT NOT NULL);
CREATE INDEX usage_at ON usage(at);
)",
    // 3: reasons for skipping get a column of their own
    R"(
ALTER TABLE jobs ADD COLUMN skip_reason TEXT NOT NULL DEFAULT '';
UPDATE jobs SET skip_reason = filtered_reason, filtered_reason = '' WHERE status = 'skipped';
UPDATE jobs SET filtered_reason = '' WHERE status <> 'filtered';
)",
    // 4
    R"(
CREATE TABLE outreach_drafts (
  id INTEGER PRIMARY KEY AUTOINCREMENT, recruiter TEXT NOT NULL, note TEXT NOT NULL,
  status TEXT NOT NULL DEFAULT 'drafted' CHECK (status IN ('drafted', 'sent', 'skipped')),
  created_at TEXT NOT NULL, updated_at TEXT NOT NULL);
CREATE INDEX outreach_drafts_created ON outreach_drafts(created_at);
)",
    // 5: clicks on submit buttons, reasons for failing, keys of equal openings
    R"(
ALTER TABLE jobs ADD COLUMN submit_clicked_at TEXT;
ALTER TABLE jobs ADD COLUMN fail_reason TEXT NOT NULL DEFAULT '';
ALTER TABLE jobs ADD COLUMN dedupe_key TEXT NOT NULL DEFAULT '';
CREATE INDEX jobs_dedupe_key ON jobs(dedupe_key);
ALTER TABLE apply_runs ADD COLUMN clicked INTEGER NOT NULL DEFAULT 0;
UPDATE apply_runs SET clicked = submitted WHERE mode = 'submit';
UPDATE jobs SET fail_reason = COALESCE(
  (SELECT r.error FROM apply_runs r WHERE r.job_id = jobs.id AND r.error <> '' ORDER BY r.id DESC LIMIT 1), '')
  WHERE status = 'failed';
CREATE INDEX apply_runs_clicked ON apply_runs(mode, clicked, started_at);
CREATE TABLE tailor_drafts (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  resume TEXT NOT NULL, cover_letter TEXT NOT NULL, created_at TEXT NOT NULL);
)",
    // 6
    R"(
ALTER TABLE applications ADD COLUMN method TEXT NOT NULL DEFAULT 'engine';
)",
    // 7
    R"(
CREATE TABLE IF NOT EXISTS manual_answers (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  job_id TEXT NOT NULL REFERENCES jobs(id) ON DELETE CASCADE,
  question TEXT NOT NULL,
  qkey TEXT NOT NULL,
  kind TEXT NOT NULL DEFAULT 'short' CHECK (kind IN ('short', 'long')),
  max_length INTEGER NOT NULL DEFAULT 0,
  answer TEXT NOT NULL DEFAULT '',
  source TEXT NOT NULL DEFAULT '' CHECK (source IN ('', 'llm', 'user')),
  needs_review INTEGER NOT NULL DEFAULT 0,
  confidence REAL NOT NULL DEFAULT 0,
  position INTEGER NOT NULL,
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL,
  UNIQUE (job_id, qkey));
CREATE INDEX IF NOT EXISTS manual_answers_job ON manual_answers(job_id, position);
)",
    // 8
    R"(
CREATE TABLE IF NOT EXISTS linkedin_applied (
  suggestion_set TEXT NOT NULL, key TEXT NOT NULL, via TEXT NOT NULL CHECK (via IN ('assist', 'manual')),
  applied_at TEXT NOT NULL, PRIMARY KEY (suggestion_set, key));
CREATE TABLE IF NOT EXISTS outreach_events (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  draft_id INTEGER NOT NULL,
  kind TEXT NOT NULL CHECK (kind IN ('opened', 'sent', 'skipped', 'accepted', 'replied', 'interviewing', 'closed')),
  via TEXT NOT NULL CHECK (via IN ('assist', 'manual')),
  at TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS outreach_events_kind_at ON outreach_events(kind, at);
CREATE INDEX IF NOT EXISTS outreach_events_draft ON outreach_events(draft_id, kind);
)",
    // 9
    R"(
CREATE TABLE IF NOT EXISTS achievements (
  id TEXT PRIMARY KEY, json TEXT NOT NULL, source TEXT NOT NULL, created_at TEXT NOT NULL, updated_at TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS achievements_updated ON achievements(updated_at);
)",
    // 10: more states for outreach. The counter of ids moves along: events name drafts by their id, also deleted ones,
    // so an id must never be given out again.
    R"(
DROP TABLE IF EXISTS outreach_drafts_v2;
CREATE TABLE outreach_drafts_v2 (
  id INTEGER PRIMARY KEY AUTOINCREMENT, recruiter TEXT NOT NULL, note TEXT NOT NULL,
  status TEXT NOT NULL DEFAULT 'drafted'
    CHECK (status IN ('drafted', 'sent', 'accepted', 'replied', 'interviewing', 'closed', 'skipped')),
  created_at TEXT NOT NULL, updated_at TEXT NOT NULL);
INSERT INTO outreach_drafts_v2 (id, recruiter, note, status, created_at, updated_at)
  SELECT id, recruiter, note, status, created_at, updated_at FROM outreach_drafts;
DELETE FROM sqlite_sequence WHERE name = 'outreach_drafts_v2';
INSERT INTO sqlite_sequence (name, seq)
  SELECT 'outreach_drafts_v2', seq FROM sqlite_sequence WHERE name = 'outreach_drafts';
DROP TABLE outreach_drafts;
ALTER TABLE outreach_drafts_v2 RENAME TO outreach_drafts;
CREATE INDEX IF NOT EXISTS outreach_drafts_created ON outreach_drafts(created_at);
CREATE TABLE IF NOT EXISTS interviews (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  job_id TEXT NOT NULL REFERENCES applications(job_id) ON DELETE CASCADE,
  scheduled_at TEXT NOT NULL DEFAULT '',
  kind TEXT NOT NULL DEFAULT '',
  interviewer TEXT NOT NULL DEFAULT '',
  notes TEXT NOT NULL DEFAULT '',
  outcome TEXT NOT NULL DEFAULT 'pending' CHECK (outcome IN ('pending', 'passed', 'failed', 'cancelled')),
  created_at TEXT NOT NULL,
  updated_at TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS interviews_job ON interviews(job_id, scheduled_at);
CREATE INDEX IF NOT EXISTS interviews_scheduled ON interviews(scheduled_at);
CREATE TABLE IF NOT EXISTS linkedin_stats (
  id INTEGER PRIMARY KEY AUTOINCREMENT, taken_at TEXT NOT NULL,
  profile_views INTEGER, search_appearances INTEGER, post_impressions INTEGER, connections INTEGER, followers INTEGER);
CREATE INDEX IF NOT EXISTS linkedin_stats_taken ON linkedin_stats(taken_at);
)",
    // 11
    R"(
CREATE TABLE IF NOT EXISTS job_triage (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  verdict TEXT NOT NULL, reason TEXT NOT NULL, decided_by TEXT NOT NULL, answers TEXT NOT NULL, at TEXT NOT NULL);
)",
    // 12
    R"(
CREATE TABLE IF NOT EXISTS board_fetches (board TEXT PRIMARY KEY, fetched_at TEXT NOT NULL);
)",
    // 13: which jobs the local prefilter set aside; until now only the wording told
    R"(
CREATE TABLE IF NOT EXISTS job_prefilter (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE, reason TEXT NOT NULL);
INSERT OR IGNORE INTO job_prefilter (job_id, reason)
  SELECT id, filtered_reason FROM jobs
  WHERE status = 'filtered' AND filtered_reason <> ''
    AND substr(filtered_reason, 1, 10) <> 'Filtered: ' AND substr(filtered_reason, 1, 16) <> 'Filtered by AI: ';
)",
    // 14
    R"(
CREATE TABLE IF NOT EXISTS job_relevance (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE, relevance INTEGER NOT NULL);
)",
    // 15
    R"(
CREATE TABLE IF NOT EXISTS score_failures (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  failures INTEGER NOT NULL, last_error TEXT NOT NULL, updated_at TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS score_reasons_pending (job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE);
CREATE TABLE IF NOT EXISTS form_answer_cache (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  inputs TEXT NOT NULL, answer_keys TEXT NOT NULL, answers TEXT NOT NULL, updated_at TEXT NOT NULL);
)",
    // 16
    R"(
CREATE TABLE IF NOT EXISTS untailored (job_id TEXT PRIMARY KEY REFERENCES tailored(job_id) ON DELETE CASCADE);
)",
    // 17
    R"(
CREATE TABLE IF NOT EXISTS learned_boards (
  board TEXT PRIMARY KEY,
  source TEXT NOT NULL,
  slug TEXT NOT NULL,
  company TEXT NOT NULL,
  titles TEXT NOT NULL DEFAULT '[]',
  locations TEXT NOT NULL DEFAULT '[]',
  families TEXT NOT NULL DEFAULT '[]',
  countries TEXT NOT NULL DEFAULT '[]',
  jobs INTEGER NOT NULL DEFAULT 0,
  first_seen TEXT NOT NULL,
  last_seen TEXT NOT NULL,
  reported_at TEXT);
CREATE INDEX IF NOT EXISTS learned_boards_seen ON learned_boards(last_seen);
)",
    // 18
    R"(
CREATE TABLE IF NOT EXISTS outreach_jobs (
  draft_id INTEGER PRIMARY KEY,
  job_id TEXT NOT NULL DEFAULT '',
  job_title TEXT NOT NULL DEFAULT '',
  job_company TEXT NOT NULL DEFAULT '',
  kind TEXT NOT NULL DEFAULT '',
  message TEXT NOT NULL DEFAULT '',
  without_note INTEGER NOT NULL DEFAULT 0,
  messaged_at TEXT NOT NULL DEFAULT '');
CREATE INDEX IF NOT EXISTS outreach_jobs_job ON outreach_jobs(job_id);
CREATE TABLE IF NOT EXISTS job_posters (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  name TEXT NOT NULL, headline TEXT NOT NULL, profile_url TEXT NOT NULL, captured_at TEXT NOT NULL);
)",
    // 19: which adapter did what, and which one the user reviewed
    R"(
CREATE TABLE IF NOT EXISTS apply_run_meta (
  run_id INTEGER PRIMARY KEY REFERENCES apply_runs(id) ON DELETE CASCADE,
  adapter_id TEXT NOT NULL DEFAULT '',
  adapter_version TEXT NOT NULL DEFAULT '',
  adapter_digest TEXT NOT NULL DEFAULT '',
  adapter_variant TEXT NOT NULL DEFAULT '',
  adapter_policy TEXT NOT NULL DEFAULT '',
  pin_adapter_id TEXT NOT NULL DEFAULT '',
  pin_adapter_version TEXT NOT NULL DEFAULT '',
  pin_adapter_digest TEXT NOT NULL DEFAULT '',
  pin_adapter_variant TEXT NOT NULL DEFAULT '',
  pin_adapter_policy TEXT NOT NULL DEFAULT '',
  retry_of INTEGER REFERENCES apply_runs(id) ON DELETE SET NULL,
  retry_reason TEXT NOT NULL DEFAULT '',
  side_effects TEXT,
  review_invalidated_at TEXT,
  review_invalidated_reason TEXT NOT NULL DEFAULT '');
CREATE INDEX IF NOT EXISTS apply_run_meta_retry_of ON apply_run_meta(retry_of) WHERE retry_of IS NOT NULL;
CREATE INDEX IF NOT EXISTS apply_run_meta_adapter ON apply_run_meta(adapter_id, run_id);
CREATE TABLE IF NOT EXISTS submit_pins (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE,
  dry_run_id INTEGER NOT NULL DEFAULT 0,
  adapter_id TEXT NOT NULL DEFAULT '',
  adapter_version TEXT NOT NULL DEFAULT '',
  adapter_digest TEXT NOT NULL DEFAULT '',
  adapter_variant TEXT NOT NULL DEFAULT '',
  adapter_policy TEXT NOT NULL DEFAULT '',
  pin_adapter_id TEXT NOT NULL DEFAULT '',
  pin_adapter_version TEXT NOT NULL DEFAULT '',
  pin_adapter_digest TEXT NOT NULL DEFAULT '',
  pin_adapter_variant TEXT NOT NULL DEFAULT '',
  pin_adapter_policy TEXT NOT NULL DEFAULT '',
  clicked_at TEXT NOT NULL);
)",
    // 20
    R"(
CREATE TABLE IF NOT EXISTS default_resume_choices (job_id TEXT PRIMARY KEY REFERENCES tailored(job_id) ON DELETE CASCADE);
)",
    // 21: models, tokens and costs are the service's business
    R"(
DROP TABLE IF EXISTS usage_calls;
CREATE TABLE usage_calls (id INTEGER PRIMARY KEY AUTOINCREMENT, task TEXT NOT NULL, at TEXT NOT NULL);
INSERT INTO usage_calls (id, task, at) SELECT id, task, at FROM usage;
DROP TABLE usage;
ALTER TABLE usage_calls RENAME TO usage;
CREATE INDEX IF NOT EXISTS usage_at ON usage(at);
UPDATE pipeline_runs SET json = json_remove(json, '$.costUsd')
  WHERE CASE WHEN json_valid(json) THEN instr(json, '"costUsd"') > 0 END;
UPDATE job_triage SET answers = '[]',
  decided_by = CASE WHEN decided_by IN ('rules', 'user', 'ai') THEN decided_by ELSE 'ai' END;
)",
    // 22
    R"(
CREATE TABLE IF NOT EXISTS title_classes (
  title TEXT PRIMARY KEY, families TEXT NOT NULL DEFAULT '[]', software INTEGER NOT NULL DEFAULT 0, seen_at TEXT NOT NULL);
CREATE INDEX IF NOT EXISTS title_classes_seen ON title_classes(seen_at);
DELETE FROM app_state WHERE key = 'boards.community';
)",
    // 23: files by their place in the data folder, wherever that was when they were made
    R"(
UPDATE tailored SET
  pdf_path = substr(pdf_path, 1 + instr(pdf_path, '/files/tailored/')),
  docx_path = substr(docx_path, 1 + instr(docx_path, '/files/tailored/')),
  cl_pdf_path = substr(cl_pdf_path, 1 + instr(cl_pdf_path, '/files/tailored/'));
UPDATE apply_runs SET screenshot_path = substr(screenshot_path, 1 + instr(screenshot_path, '/files/screenshots/'))
  WHERE screenshot_path <> '';
UPDATE files SET path = substr(path, 1 + instr(path, '/files/' || sha256));
)",
    // 24: how an attempt ended; empty for those stored before
    R"(
ALTER TABLE apply_runs ADD COLUMN error_kind TEXT NOT NULL DEFAULT '';
)",
    // 25: what documents were made from; nobody knows it of those stored before
    R"(
ALTER TABLE tailored ADD COLUMN made_from TEXT;
ALTER TABLE tailor_drafts ADD COLUMN made_from TEXT;
)",
    // 26: by which wishes of his a job was scored; nobody knows it of those stored before
    R"(
CREATE TABLE IF NOT EXISTS score_wishes (
  job_id TEXT PRIMARY KEY REFERENCES jobs(id) ON DELETE CASCADE, wishes TEXT NOT NULL);
)",
};

// A job's row is five kilobytes of posting, and a screen of jobs is chosen among tens of thousands. So everything that
// jobs are chosen and ordered by stands once more in a narrow table. Triggers keep it, whichever program writes: it is
// no part of the schema that others must know, and is made anew from the jobs whenever it is missing. A step that
// rebuilds one of the tables below drops it.
constexpr std::string_view jobList = R"(
DROP TABLE IF EXISTS job_list;
DROP TABLE IF EXISTS job_list_changes;
DROP TRIGGER IF EXISTS job_list_added;
DROP TRIGGER IF EXISTS job_list_moved;
DROP TRIGGER IF EXISTS job_list_reworded;
DROP TRIGGER IF EXISTS job_list_removed;
DROP TRIGGER IF EXISTS job_list_rated;
DROP TRIGGER IF EXISTS job_list_rated_anew;
DROP TRIGGER IF EXISTS job_list_unrated;
CREATE TABLE job_list (
  id TEXT PRIMARY KEY,
  status TEXT NOT NULL,
  score INTEGER,
  relevance INTEGER NOT NULL,
  posted_at TEXT NOT NULL,
  first_seen_at TEXT NOT NULL,
  filtered_reason TEXT NOT NULL,
  skip_reason TEXT NOT NULL,
  title TEXT,
  company TEXT,
  awaits_details INTEGER NOT NULL,
  location TEXT);

CREATE TRIGGER job_list_added AFTER INSERT ON jobs BEGIN
  INSERT INTO job_list VALUES (new.id, new.status, new.score, -1, new.posted_at, new.first_seen_at, new.filtered_reason,
    new.skip_reason, {title}, {company}, {awaits}, {location});
END;
CREATE TRIGGER job_list_moved AFTER UPDATE OF status, score, filtered_reason, skip_reason ON jobs BEGIN
  UPDATE job_list SET status = new.status, score = new.score, filtered_reason = new.filtered_reason, skip_reason = new.skip_reason
    WHERE id = new.id;
END;
CREATE TRIGGER job_list_reworded AFTER UPDATE OF json, posted_at ON jobs BEGIN
  UPDATE job_list SET posted_at = new.posted_at, title = {title}, company = {company}, awaits_details = {awaits},
      location = {location}
    WHERE id = new.id
      AND (posted_at <> new.posted_at OR title IS NOT {title} OR company IS NOT {company} OR awaits_details <> {awaits}
        OR location IS NOT {location});
END;
CREATE TRIGGER job_list_removed AFTER DELETE ON jobs BEGIN
  DELETE FROM job_list WHERE id = old.id;
END;
CREATE TRIGGER job_list_rated AFTER INSERT ON job_relevance BEGIN
  UPDATE job_list SET relevance = new.relevance WHERE id = new.job_id;
END;
CREATE TRIGGER job_list_rated_anew AFTER UPDATE ON job_relevance BEGIN
  UPDATE job_list SET relevance = new.relevance WHERE id = new.job_id;
END;
CREATE TRIGGER job_list_unrated AFTER DELETE ON job_relevance BEGIN
  UPDATE job_list SET relevance = -1 WHERE id = old.job_id;
END;

INSERT INTO job_list
  SELECT id, status, score, COALESCE((SELECT relevance FROM job_relevance WHERE job_id = id), -1), posted_at, first_seen_at,
    filtered_reason, skip_reason, {title}, {company}, {awaits}, {location}
  FROM jobs AS new;
-- A page of the best jobs is read from the beginning of this index, without sorting the rest. For other orders it is the
-- smallest thing to read.
CREATE INDEX job_list_best ON job_list(status, score DESC, relevance DESC, posted_at DESC, first_seen_at DESC, id);

-- The places of the rows that changed last: who remembers the others reads only these again.
CREATE TABLE job_list_changes (number INTEGER PRIMARY KEY, place INTEGER NOT NULL);
CREATE TRIGGER job_list_changes_end AFTER INSERT ON job_list_changes BEGIN
  DELETE FROM job_list_changes WHERE number <= new.number - 4000;
END;
CREATE TRIGGER job_list_notes_new AFTER INSERT ON job_list BEGIN
  INSERT INTO job_list_changes (place) VALUES (new.rowid);
END;
CREATE TRIGGER job_list_notes_changed
  AFTER UPDATE OF status, score, filtered_reason, skip_reason, title, company, location ON job_list BEGIN
  INSERT INTO job_list_changes (place) VALUES (new.rowid);
END;
CREATE TRIGGER job_list_notes_gone AFTER DELETE ON job_list BEGIN
  INSERT INTO job_list_changes (place) VALUES (old.rowid);
END;
)";

// A member of a posting; nothing where the text is damaged.
std::string member(std::string_view name) {
  // json_extract raises an error on malformed JSON, and inside a trigger that error would make the
  // write to jobs itself fail. CASE without ELSE gives NULL instead, which is why title, company
  // and location may be NULL in job_list and are compared with IS NOT rather than <>. The row is
  // called new because triggers call it so; the first fill reads "FROM jobs AS new" to use the
  // same text. The name goes into the quoted path as it is, so it must be a plain JSON key:
  // "title" gives '$.title'.
  return fmt::format("CASE WHEN json_valid(new.json) THEN json_extract(new.json, '$.{}') END", name);
}

}  // namespace

// Taken from the array's length, so a step appended to it raises the version by itself: 26 entries
// give 26, and the last one, labelled 26, stands at index 25. The position of a step is its
// number. New ones may therefore only go at the end; one put in the middle would shift those after
// it, and a database already past that place would not run it.
int schemaVersion() { return int(std::size(steps)); }

// Takes one step per round, each in a change of its own, so an error in a later step does not take
// back the count of the earlier ones. A fresh database has user_version 0: with target 26 it runs
// steps[0] to steps[25], and the 27th reading of the version ends the loop. The target must not
// exceed schemaVersion(), as there is no step beyond the last. The job list is not made here; that
// is left to prepareJobList.
Result<void> migrate(Connection& connection, int target) {
  while (true) {
    // Read anew in each round rather than counted up, because another process may have moved the
    // database on in the meantime. This reading stands outside of any change, so a database that
    // is already at its target costs one query and no write.
    const int64_t version = TRY(Session(connection).number("PRAGMA user_version"));
    // Measured against all the steps known here, not against target, and before the test of
    // target: a database at 27 opened with target 26 would otherwise count as finished, and a
    // program that does not know its tables would go on to use it. Such a database is left
    // untouched. ErrNewerData marks the error, so that this case can be told from a step that
    // failed without reading the text.
    if (version > schemaVersion())
      return fail(Error(fmt::format("database version {} is newer than this app ({})", version, schemaVersion()),
                        {ErrNewerData}));
    // There is no way back down: a database at 22 with target 20 stays at 22, and that counts as
    // success. A target below the newest version stops the climb halfway, so from 12 with target
    // 13 only steps[12] is run.
    if (version >= target) return {};
    // The step and its new number go through one change, because they have to stand or fall
    // together. With the step kept but not the number, the next opening would run the step again;
    // with the number kept but not the step, its tables would be missing for good. An error leaves
    // migrate at once through TRY, and no later step is tried on top of a failed one.
    TRY(connection.change([&](Session& session) -> Result<void> {
      // The version was read before the change began, so it may be out of date by now. Many steps
      // cannot run twice: a second step 2 would fail at CREATE TABLE jobs, a second step 3 at
      // adding skip_reason. Returning success here does not end migrate; the next round reads the
      // higher number and goes on from there.
      if (TRY(session.number("PRAGMA user_version")) != version) return {};  // another process has just taken this step
      // The index is one less than the step's label, hence the 1 added for the message: a database
      // at version 4 runs steps[4], and a failure there is reported as "migration 5", which is the
      // number in the comment above that step. Returning here also skips the raising of
      // user_version below.
      if (auto done = session.script(steps[version]); !done) return fail("migration {}: {}", version + 1, done.error());
      return session.script(fmt::format("PRAGMA user_version = {}", version + 1));
    }));
  }
}

// Call it after migrate and before jobs are written: if a step has dropped job_list, the triggers
// on jobs still point to it, and a write to jobs would fail until the list is back. Only the name
// of one trigger is looked for, not its wording. A change to jobList therefore does not reach
// databases that already have that trigger, unless a new step drops job_list or another name is
// looked for here.
Result<void> prepareJobList(Connection& connection) {
  // An earlier version's notes no changes.
  constexpr std::string_view exists =
      "SELECT COUNT(*) FROM sqlite_master WHERE type = 'trigger' AND name = 'job_list_notes_gone'";
  // The trigger looked for is the last thing the script creates, so finding it means that the
  // script came to its end. It belongs to job_list, and SQLite drops a table's triggers along with
  // the table, so a step that drops job_list also makes this count 0 and has the list built again.
  if (TRY(Session(connection).number(exists))) return {};
  // All of the script belongs in one change. The triggers on jobs are created before the list is
  // filled, so a job added by another process between the two would already be in job_list, and
  // the fill would fail on its primary key.
  return connection.change([&](Session& session) -> Result<void> {
    // Another process may have built the list since the first look. Without this second one it
    // would be dropped and filled again from all jobs, and the numbers in job_list_changes would
    // start over at 1.
    if (TRY(session.number(exists))) return {};
    // Every brace in jobList is a placeholder, so a literal one would have to be doubled. The
    // awaits expression needs COALESCE because awaits_details is NOT NULL: for a job 'linkedin:7'
    // without detailsPending, true AND NULL would be NULL and the insert would fail, while with 0
    // the result is 0. If detailsPending is true, it is 1. The outer parentheses keep the AND
    // together where the template writes "awaits_details <> {awaits}". The triggers that note
    // changes come after the fill, so the first filling leaves job_list_changes empty.
    return session.script(fmt::format(
        jobList, fmt::arg("title", member("title")), fmt::arg("company", member("company")),
        fmt::arg("location", member("location")),
        fmt::arg("awaits", fmt::format("(new.id LIKE 'linkedin:%' AND COALESCE({}, 0))", member("detailsPending")))));
  });
}

}  // namespace quillon::store
