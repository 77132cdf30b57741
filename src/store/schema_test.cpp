/*
 * Brings databases of earlier versions up to date and opens new, damaged, locked and newer ones,
 * on files in temporary folders. A test of an old database first takes it to a chosen version with
 * migrate, fills it with plain SQL in the shape that the tables had then, and lets Store::Open do
 * the remaining steps. The outcome is read back through the store or through a new connection to
 * the same file. The newest version, 26, and the one after it are written out as numbers in the
 * expectations, so a further migration has to change them as well.
 */
#include <sys/wait.h>
#include <unistd.h>

#include "base/manual_clock.h"
#include "store/fixture_internal.h"
#include "store/schema_internal.h"

namespace quillon::store {
namespace {

// The database as a program of an earlier version left it.
class OldDatabase : public testing::Test {
 protected:
  // Declared before the connection, so it is destroyed after it: members go in reverse order, and
  // the folder is still there when the file is closed.
  files::TemporaryFolder folder = must(files::TemporaryFolder::create());
  // Opened without the store, so no migration runs until a test calls migrate or Store::Open.
  std::unique_ptr<Connection> old = must(Connection::open(folder.path() / "quillon.db"));

  void run(const std::string& sql) { must(Session(*old).script(sql)); }
  // Joins the first column of all rows with "|", so one comparison checks values, order and
  // number: the rows "y" and "" give "y|". An empty first row leaves no trace, and no rows at all
  // give "" too.
  std::string text(std::string_view sql) {
    Session session(*old);
    Rows rows = must(session.query(sql));
    std::string all;
    while (must(rows.next())) all += (all.empty() ? "" : "|") + rows.string(0);
    return all;
  }
  // Names its columns, so the same statement fits the table at versions 2, 22 and 23. The reason
  // is stored whatever the status is, which lets a test make rows that later versions wouldn't
  // write.
  void addJob(std::string_view id, std::string_view status, std::string_view filteredReason) {
    must(Session(*old).run(
        "INSERT INTO jobs (id, json, posted_at, status, filtered_reason, first_seen_at, updated_at) "
        "VALUES (?1, json_object('id', ?1, 'title', 'Engineer', 'company', 'Acme'), '', ?2, ?3, '', '')",
        id, status, filteredReason));
  }
};

TEST_F(OldDatabase, OpensFromEveryVersion) {
  std::string expected;
  // Counts down, so the first round gives the schema to compare with: that of a database already
  // at the newest version, with no step left to do. The last round begins with an empty file at
  // version 0.
  for (int version = schemaVersion(); version >= 0; --version) {
    auto at = must(files::TemporaryFolder::create());
    {
      // Goes away at the end of this block, so the store below doesn't share the file with it.
      auto connection = must(Connection::open(at.path() / "quillon.db"));
      must(migrate(*connection, version));
      // From version 2 on, one job goes through all the later steps, and its title is read back
      // below.
      if (version >= 2)
        must(Session(*connection)
                 .script("INSERT INTO jobs (id, json, posted_at, first_seen_at, updated_at) VALUES ('a', "
                         "'{\"id\":\"a\",\"title\":\"T\"}', '', '', '')"));
    }
    auto store = Store::Open(at.path());
    ASSERT_TRUE(store) << "version " << version << ": " << store.error().text();
    if (version >= 2) { EXPECT_EQ(must((*store)->Job("a")).Job.Title, "T"); }
    // Every road leads to the same schema.
    auto connection = must(Connection::open(at.path() / "quillon.db"));
    Session session(*connection);
    std::string schema;
    // Compares columns by name, type, NOT NULL, default and place in the key rather than by the
    // stored CREATE text, which differs between a table made at once and one altered later. Both
    // COALESCE are needed because joining with NULL gives NULL: one missing default, or an entry
    // without columns such as a trigger, would blank out its whole line.
    Rows rows = must(session.query(
        "SELECT m.type || ' ' || m.name || ' ' || m.tbl_name || ' ' || COALESCE((SELECT group_concat(name || ' ' || "
        "type || \"notnull\" || "
        "COALESCE(dflt_value, 'none') || pk) FROM pragma_table_info(m.name)), '') FROM sqlite_master m ORDER BY 1"));
    while (must(rows.next())) schema += rows.string(0) + "\n";
    if (expected.empty()) expected = schema;
    EXPECT_EQ(schema, expected) << "from version " << version;
    EXPECT_EQ(must(session.number("PRAGMA user_version")), 26);
  }
}

TEST_F(OldDatabase, KeepsWhatItHolds) {
  // The rows go in at versions 2, 4 and 11, where the tables take them, and are checked together
  // after the last step.
  must(migrate(*old, 2));
  addJob("skipped", "skipped", "dealbreaker: salary");
  // A reason on a job that isn't filtered: it is expected to be emptied, while the one of the
  // skipped job above moves to skip_reason.
  addJob("queued", "queued", "left over");
  addJob("failed", "failed", "");
  addJob("never-run", "failed", "");
  // Of the three filtered jobs just this one has the bare words of a rule, and it alone is
  // expected in job_prefilter; the other two begin with "Filtered".
  addJob("by-rule", "filtered", "location Lisbon is outside preferred locations");
  addJob("by-ai", "filtered", "Filtered by AI: too senior");
  addJob("closed", "filtered", "Filtered: the posting is closed");
  // Three attempts for one job, the last without an error. Its fail_reason should become "y", the
  // last error that isn't empty; never-run has no attempts and stays without a reason.
  for (const char* error : {"x", "y", ""})
    must(
        Session(*old).run("INSERT INTO apply_runs (job_id, mode, started_at, finished_at, submitted, confirmation, "
                          "fields, unfilled, screenshot_path, error) "
                          "VALUES ('failed', 'submit', '', '', 1, '', '[]', '[]', '', ?)",
                          error));
  // The first record should lose costUsd and keep the rest. The second holds the same word but
  // isn't JSON, so it must come through unchanged and mustn't stop the migration.
  run("INSERT INTO pipeline_runs (started_at, json) VALUES ('1', '{\"id\":1,\"costUsd\":0.5,\"scored\":3}'), ('2', "
      "'not json \"costUsd\"')");
  run("INSERT INTO usage (task, model, tokens_in, tokens_out, cost_usd, at) VALUES ('score_job', 'm', 1, 2, 0.1, "
      "'2026')");
  // The first key is expected to be gone afterwards and the second to stay.
  run("INSERT INTO app_state VALUES ('boards.community', 'x'), ('auto.state', 'y')");

  // Migration 4 makes outreach_drafts, so drafts can't be added earlier.
  must(migrate(*old, 4));
  run("INSERT INTO outreach_drafts (recruiter, note, created_at, updated_at) VALUES ('{}', 'kept', '', ''), ('{}', "
      "'deleted', '', '')");
  // Leaves 1 as the highest id in the table although 2 was given out. An ordinary rowid table
  // would take the highest plus one and hand out 2 again.
  run("DELETE FROM outreach_drafts WHERE note = 'deleted'");
  must(migrate(*old, 11));
  // Afterwards the verdict of "gpt" should stand as that of "ai", the user's should stay, and both
  // lists of answers should be empty.
  run("INSERT INTO job_triage VALUES ('queued', 'keep', '', 'user', '[1]', ''), ('failed', 'keep', '', 'gpt', '[1]', "
      "'')");
  must(old->close());
  must(Store::Open(folder.path()));
  // A new connection in the same member, so that text and run now work on the migrated file.
  old = must(Connection::open(folder.path() / "quillon.db"));

  EXPECT_EQ(text("SELECT skip_reason || '/' || filtered_reason FROM jobs WHERE id = 'skipped'"),
            "dealbreaker: salary/");
  EXPECT_EQ(text("SELECT filtered_reason FROM jobs WHERE id = 'queued'"), "");
  // Sorted by id, "failed" comes before "never-run": "y", then nothing.
  EXPECT_EQ(text("SELECT fail_reason FROM jobs WHERE id IN ('failed', 'never-run') ORDER BY id"), "y|");
  EXPECT_EQ(text("SELECT clicked FROM apply_runs"), "1|1|1");
  EXPECT_EQ(text("SELECT job_id || ': ' || reason FROM job_prefilter"),
            "by-rule: location Lisbon is outside preferred locations");
  EXPECT_EQ(text("SELECT json FROM pipeline_runs ORDER BY id"), "{\"id\":1,\"scored\":3}|not json \"costUsd\"");
  EXPECT_EQ(text("SELECT task || at FROM usage"), "score_job2026");
  EXPECT_EQ(text("SELECT decided_by || answers FROM job_triage ORDER BY job_id"), "ai[]|user[]");
  EXPECT_EQ(text("SELECT key FROM app_state"), "auto.state");
  // The id of a deleted draft isn't given out again: its events would pass to the new one.
  run("INSERT INTO outreach_drafts (recruiter, note, created_at, updated_at) VALUES ('{}', 'new', '', '')");
  EXPECT_EQ(text("SELECT id || note FROM outreach_drafts ORDER BY id"), "1kept|3new");
  // The narrow table knows what was there before it.
  EXPECT_EQ(text("SELECT COUNT(*) FROM job_list WHERE title = 'Engineer' AND company = 'Acme'"), "7");
  // The insert above gave no dedupe_key, so one that isn't empty was filled in on the way.
  EXPECT_NE(text("SELECT dedupe_key FROM jobs WHERE id = 'queued'"), "");
}

TEST_F(OldDatabase, RefusesANewerOne) {
  // One version past the newest. The table stands for data that this program knows nothing of.
  run("CREATE TABLE tomorrow (x); PRAGMA user_version = 27");
  auto store = Store::Open(folder.path());
  ASSERT_FALSE(store);
  EXPECT_TRUE(store.error().is(ErrNewerData));
  EXPECT_THAT(
      store.error().text(),
      testing::AllOf(testing::StartsWith("A newer version of Quillon has used your data in " + folder.path().string()),
                     testing::HasSubstr("database version 27 is newer than this app (26)")));
  // The refusal has to come before anything is written: the version and the single table are as
  // they were.
  EXPECT_EQ(text("PRAGMA user_version"), "27");
  EXPECT_EQ(text("SELECT name FROM sqlite_master"), "tomorrow");
}

TEST_F(OldDatabase, StaysBesideTheNewOneAsACopy) {
  must(migrate(*old, 22));
  addJob("a", "queued", "");
  // This opening migrates and leaves the copy. The key is written afterwards, so it can tell the
  // new database from the copy. The store is a temporary that ends with the statement, and the
  // next line opens the file anew.
  must(must(Store::Open(folder.path()))->Set("pipeline.unjudged", "change"));
  must(Store::Open(folder.path()));  // nothing to change: the copy stays
  const auto copy = folder.path() / "quillon-before-update.db";
  EXPECT_EQ(std::filesystem::status(copy).permissions(), std::filesystem::perms(0600));
  old = must(Connection::open(copy));
  // Three answers in a row: version "22", job "a", and no key. A copy made again at the second
  // opening would show 26 and the key.
  EXPECT_EQ(text("PRAGMA user_version") + text("SELECT id FROM jobs") + text("SELECT key FROM app_state"), "22a");

  // A new database leaves none.
  auto fresh = must(files::TemporaryFolder::create());
  must(Store::Open(fresh.path()));
  EXPECT_FALSE(files::exists(fresh.path() / "quillon-before-update.db"));
}

// Before version 23 the whole paths were kept, of a folder that may have moved since.
TEST_F(OldDatabase, FindsItsDocumentsWhereverItLies) {
  // The inserts below name no columns, so their values have to match the tables exactly as they
  // are at version 22.
  must(migrate(*old, 22));
  addJob("a", "queued", "");
  // A folder that isn't the one under test: what follows "files/" has to be enough to find a
  // document.
  const std::string before = "/home/ana/.config/quillon/files/";
  must(Session(*old).run("INSERT INTO tailored VALUES ('a', '{}', '', ?, ?, '', '')", before + "tailored/a/R.pdf",
                         before + "tailored/a/R.docx"));
  must(Session(*old).run("INSERT INTO apply_runs VALUES (1, 'a', 'submit', '', '', 1, '', '[]', '[]', ?, '', 1)",
                         before + "screenshots/a/1.png"));
  must(Session(*old).run("INSERT INTO files VALUES (1, 'resume', ?, 'c0ffee', '')", before + "c0ffee.pdf"));
  must(old->close());
  must(Store::Open(folder.path()));

  auto elsewhere = must(files::TemporaryFolder::create());
  for (const auto& at : {folder.path(), elsewhere.path()}) {
    // Takes quillon.db alone, so nothing may be left in a journal beside it. The store of the
    // first round is gone by now, being local to the loop's body.
    if (at != folder.path()) files::fs::copy_file(folder.path() / "quillon.db", at / "quillon.db");
    auto store = must(Store::Open(at));
    const Tailored tailored = *must(store->Tailored("a"));
    EXPECT_EQ(tailored.PDFPath, at / "files/tailored/a/R.pdf");
    EXPECT_EQ(tailored.DOCXPath, at / "files/tailored/a/R.docx");
    // No path stays no path, rather than becoming the folder itself.
    EXPECT_EQ(tailored.CoverLetterPDFPath, "");
    EXPECT_EQ(must(store->ApplyRun(1)).ScreenshotPath, at / "files/screenshots/a/1.png");
    EXPECT_EQ(must(store->Files("resume"))[0].Path, at / "files/c0ffee.pdf");
  }
}

// Before version 24 there was only the text of what an attempt ended with; fields had no more for a while.
TEST_F(OldDatabase, TellsHowItsAttemptsEnded) {
  must(migrate(*old, 23));
  addJob("a", "failed", "");
  const std::string error = "apply: application form not found: the posting is closed or gone";
  // Run 1 is a dry run with one field that failed, run 2 a later submission without fields. Both
  // share the error through ?1.
  must(
      Session(*old).run("INSERT INTO apply_runs VALUES (1, 'a', 'dry_run', '', '', 0, '', ?2, '[]', '', ?1, 0), "
                        "(2, 'a', 'submit', '', '', 0, '', '[]', '[]', '', ?1, 0)",
                        error, R"([{"label":"Size","err":"\"L\" matches no option"}])"));
  must(Session(*old).run("UPDATE jobs SET fail_reason = ?", error));
  must(old->close());
  auto store = must(Store::Open(folder.path()));
  EXPECT_EQ(must(store->ApplyRun(1)).ErrorKind, "closed");
  EXPECT_EQ(must(store->ApplyRun(1)).Fields.at(0).ErrKind, "no_option");
  // Run 2 is newer but no dry run, so run 1 has to be found; the empty list of run 2 would make
  // at(0) throw. The "L" comes from the quoted part of the field's error.
  EXPECT_EQ(must(store->LatestDryRunFields({"a"})).at("a").at(0).ErrAbout, "L");
  EXPECT_EQ(must(store->LatestDryRunErrorKinds({"a"})).at("a"), "closed");
  EXPECT_EQ(must(store->Job("a")).FailKind, "closed");
}

TEST_F(OldDatabase, StopsAtAStepThatFails) {
  must(migrate(*old, 3));
  // Takes the name that migration 4 needs for its own table, which makes exactly that step fail.
  run("CREATE TABLE outreach_drafts (x)");
  auto store = Store::Open(folder.path());
  ASSERT_FALSE(store);
  EXPECT_EQ(store.error().text(), "migrate: migration 4: table outreach_drafts already exists");
  // The version still names the last step that was completed, so a later opening begins again with
  // step 4.
  EXPECT_EQ(text("PRAGMA user_version"), "3");
}

TEST(Opening, NobodyElseReadsWhatItHolds) {
  const auto folder = must(files::TemporaryFolder::create());
  const auto file = folder.path() / "quillon.db";
  // SQLite takes an empty file for a new database, so the wrong permissions are there before it is
  // opened.
  must(files::writeAtomic(file, "", 0644));  // as earlier versions left it
  const auto connection = must(Connection::open(file));
  must(Session(*connection).run("CREATE TABLE x (y)"));
  // The connection is still open, so files that SQLite keeps beside the database while it is in
  // use are checked as well.
  for (const auto& entry : files::fs::directory_iterator(folder.path()))
    EXPECT_EQ(entry.status().permissions() & files::fs::perms::all, files::fs::perms(0600)) << entry.path();
}

TEST(Opening, MakesTheFolderAndTakesAnyPath) {
  auto at = must(files::TemporaryFolder::create());
  // Two levels that don't exist yet, with characters that mean something in an SQLite URI: "%"
  // begins an escape, "?" the parameters and "#" a fragment.
  const auto folder = at.path() / "50% off?" / "#1";
  must(must(Store::Open(folder))->Set("pipeline.levels", "value"));
  EXPECT_TRUE(files::exists(folder / "quillon.db"));
  EXPECT_EQ(std::filesystem::status(folder).permissions(), std::filesystem::perms::owner_all);
  auto store = must(Store::Open(folder));
  EXPECT_EQ(must(store->Get("pipeline.levels")), "value");
  must(store->Close());
  // After Close, reading and writing give errors instead of crashing.
  EXPECT_FALSE(store->Get("pipeline.levels"));
  EXPECT_FALSE(store->UpsertJobs({posting("a")}, Time::now()));
}

TEST(Opening, TellsOfADamagedFile) {
  auto at = must(files::TemporaryFolder::create());
  // Long enough to be a database, but without the header that SQLite looks for.
  must(files::writeAtomic(at.path() / "quillon.db", std::string(8192, 'x')));
  auto store = Store::Open(at.path());
  ASSERT_FALSE(store);
  EXPECT_TRUE(store.error().is(ErrDamagedData));
  EXPECT_THAT(store.error().text(), testing::AllOf(testing::StartsWith("Your data in " + at.path().string()),
                                                   testing::HasSubstr("file is not a database")));

  // Damage further in: the file opens, or doesn't, but nothing is made up and nothing crashes.
  must(files::remove(at.path() / "quillon.db"));
  std::vector<jobs::Job> postings;
  // Enough jobs for the file to reach well past the 4096 bytes that are kept below.
  for (int i = 0; i < 200; ++i) postings.push_back(posting("a:" + std::to_string(i)));
  must(must(Store::Open(at.path()))->UpsertJobs(postings, Time::now()));
  std::string content = must(files::read(at.path() / "quillon.db"));
  // The beginning with SQLite's header stays, so the file still passes for a database.
  std::fill(content.begin() + 4096, content.end(), 'x');
  must(files::writeAtomic(at.path() / "quillon.db", content));
  auto damaged = Store::Open(at.path());
  // Either outcome of opening will do, but if it succeeds, the write has to fail with the same
  // message.
  EXPECT_THAT(damaged ? (*damaged)->UpsertJobs(postings, Time::now()).error().text() : damaged.error().text(),
              testing::HasSubstr("database disk image is malformed"));
}

TEST(Calendar, DaysBeginWhereTheTimeWasRead) {
  // 05:30 in Tokyo is 20:30 UTC on February 28, so a day reckoned in UTC would begin on the wrong
  // date.
  const Time tokyo = Time::fromCivil(2026, 3, 1, 5, 30, 0, 0, 9 * 3600);
  EXPECT_EQ(StartOfDay(tokyo).rfc3339(), "2026-03-01T00:00:00+09:00");
  // Compared with another local time rather than with text, so it holds in whatever zone the test
  // runs.
  const Time local = Time::fromLocal(2026, 3, 15, 18);
  EXPECT_EQ(StartOfDay(local), Time::fromLocal(2026, 3, 15));
}

// A program that keeps the file to itself, as some tools for databases do.
TEST_F(OldDatabase, SaysThatAnotherProgramHoldsIt) {
  run("PRAGMA locking_mode = EXCLUSIVE; CREATE TABLE held (x)");
  EXPECT_TRUE(isQuick(5s, [&] {
    const auto connection = Connection::open(folder.path() / "quillon.db", 100ms);
    EXPECT_THAT(connection ? "" : connection.error().text(), testing::EndsWith("database is locked"));
  }));
}

// Two copies of the program started at the same moment, on a new folder.
TEST(Opening, WorksForSeveralAtOnce) {
  // Several rounds, since the order in which the processes reach the file differs from one to the
  // next.
  for (int round = 0; round < 5; ++round) {
    auto at = must(files::TemporaryFolder::create());
    std::vector<pid_t> children;
    for (int i = 0; i < 4; ++i) {
      const pid_t child = fork();
      if (child == 0) {
        auto store = Store::Open(at.path() / "data");
        if (!store) fmt::print(stderr, "{}\n", store.error().text());
        // Ends the child here: it mustn't go on with the loop and fork in turn, nor run the exit
        // handlers that it has from its parent.
        _exit(store ? 0 : 1);
      }
      children.push_back(child);
    }
    // Waits for all four before the folder goes at the end of the round. A status of 0 means a
    // normal exit with code 0; a crash gives another value.
    for (pid_t child : children) {
      int status = 0;
      waitpid(child, &status, 0);
      EXPECT_EQ(status, 0);
    }
  }
}

}  // namespace
}  // namespace quillon::store
