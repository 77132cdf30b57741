// What is kept beside the jobs themselves.
#include "base/digest.h"
#include "store/answer_records.h"
#include "store/board_records.h"
#include "store/fixture_internal.h"
#include "store/linkedin_records.h"
#include "store/profile_records.h"

namespace quillon::store {
namespace {

using Names = std::vector<std::string>;
// A call without must() is tested for success itself, so EXPECT_FALSE(store->Set(...)) expects a
// failure. Inside must() the call has to succeed, and the value that it returned is tested.
struct Records : StoreTest {};

// ---- app state ----------------------------------------------------------------------------------------------------

TEST_F(Records, ListsOfTextsTakeEachOnce) {
  constexpr std::string_view skipped = "inbox.skippedQuestions";
  for (const char* item : {"a", "b", "a"}) must(store->AddToList(skipped, item));
  EXPECT_EQ(must(store->Get(skipped)), R"(["a","b"])");
  // AddToList starts a new list when the stored text isn't a list, be it empty, null, an object, a
  // bare string or no JSON at all. Each round therefore ends with just "a".
  for (const char* damaged : {"", "null", "{\"a\":1}", "no json", "\"a\""}) {
    must(store->Set(skipped, damaged));
    must(store->AddToList(skipped, "a"));
    EXPECT_EQ(must(store->Get(skipped)), R"(["a"])") << damaged;
  }
  EXPECT_TRUE(must(store->List("missing")).empty());
  // Reading is stricter than adding: List reports text that it can't parse and names the key,
  // while a key that was never set gives an empty list.
  must(store->Set(skipped, "{"));
  EXPECT_THAT(store->List(skipped).error().text(), testing::StartsWith("app_state inbox.skippedQuestions: "));
  Settings settings{.RunEveryHours = 6};
  // With no settings stored the call returns false and leaves the caller's values as they were,
  // here 6 hours.
  EXPECT_FALSE(must(store->LoadSettings(settings)));
  EXPECT_EQ(settings.RunEveryHours, 6);
}

// Whose it is stands in one table: what is missing there can't be stored by any feature, nor its test pass.
TEST_F(Records, EachNameSaysWhoseItIs) {
  // All three ways of writing state refuse the unknown name, and the last line checks that none of
  // them left a value behind.
  EXPECT_FALSE(store->Set("inbox.new", "x"));
  EXPECT_FALSE(store->AddToList("inbox.new", "x"));
  EXPECT_FALSE(store->SaveLayers({}, {{"inbox.new", "x"}}));
  EXPECT_EQ(must(store->Get("inbox.new")), "");
}

TEST_F(Records, ALeaseHasOneOwner) {
  // A's lease runs for 2 minutes from now. At now + 2min B is still refused, so the last moment
  // belongs to the lease. A then renews at now + 1min, which moves the end to now + 3min.
  must(store->AcquireLease("apply", "A", 11, 2min, now));
  EXPECT_TRUE(store->AcquireLease("apply", "B", 22, 2min, now + 2min).error().is(ErrLeaseHeld));
  must(store->AcquireLease("apply", "A", 11, 2min, now + 1min));
  const auto asked = [&](std::string_view owner, Duration later) {
    const LeaseState state = must(store->LeaseHeldByOther("apply", owner, now + later));
    return std::pair(state.HeldByOther, state.PID);
  };
  // The owner itself is told that nobody else holds the lease, yet the process number is given all
  // the same.
  EXPECT_EQ(asked("A", 0s), std::pair(false, int64_t(11)));
  EXPECT_EQ(asked("B", 3min), std::pair(true, int64_t(11)));
  // One nanosecond past the end the lease no longer counts as held, though its row still names
  // process 11.
  EXPECT_EQ(asked("B", 3min + 1ns), std::pair(false, int64_t(11)));
  // Releasing somebody else's lease raises no error and changes nothing: B is refused right
  // afterwards and gets the lease only at now + 4min, when A's has run out.
  must(store->ReleaseLease("apply", "B"));
  EXPECT_TRUE(store->AcquireLease("apply", "B", 22, 2min, now).error().is(ErrLeaseHeld));
  must(store->AcquireLease("apply", "B", 22, 2min, now + 4min));
  must(store->ReleaseLease("apply", "B"));
  // After the owner's own release no process number is left, unlike after a lease that merely ran
  // out.
  EXPECT_EQ(asked("A", 0s), std::pair(false, int64_t(0)));
}

// ---- documents and runs -------------------------------------------------------------------------------------------

// The data folder may be somebody else's.
TEST_F(Records, DocumentsLieInTheFolder) {
  add("a");
  // The secret lies in the data folder but outside its files folder, which is where a document has
  // to be. The link has a proper place there, but leads out of it.
  const auto secret = folder() / "secret", link = folder() / "files/link.pdf";
  must(files::writeAtomic(secret, "a private key"));
  must(files::makeFolders(folder() / "files"));
  std::filesystem::create_symlink(secret, link);
  for (const std::string& path :
       {secret.string(), link.string(), (folder() / "files/../secret").string(), std::string("/etc/hostname")}) {
    // Saving succeeds for each of the four paths, but the path comes back empty: a plain file
    // elsewhere, a link leading out, a way out through "..", and a file of the system.
    must(store->SaveTailored("a", {.PDFPath = path, .CreatedAt = now}));
    EXPECT_EQ(must(store->Tailored("a"))->PDFPath, "") << path;
  }
}

TEST_F(Records, DocumentsKnowWhetherTheyWereTailored) {
  add("a");
  store::Tailored documents{.CoverLetter = "Dear",
                            .PDFPath = folder() / "files/a.pdf",
                            .CreatedAt = now,
                            .Untailored = true,
                            .DefaultChosen = true};
  documents.Resume.Name = "Ana";
  must(store->SaveTailored("a", documents));
  EXPECT_EQ(must(store->Tailored("a")), documents);
  // DefaultChosen is still true in the struct that is saved here, but it is read back as false
  // once the documents are tailored.
  documents.Untailored = false;
  documents.MadeFrom = {"position:1", "skill:2"};
  must(store->SaveTailored("a", documents));
  EXPECT_FALSE(must(store->Tailored("a"))->DefaultChosen);
  EXPECT_EQ(must(store->Tailored("a"))->MadeFrom, documents.MadeFrom);
  EXPECT_EQ(must(store->Job("a")).TailoredAt, now);
  // Asking for the documents of an unknown job gives nothing, while saving some fails, because the
  // row must refer to a job that exists.
  EXPECT_FALSE(must(store->Tailored("b")));
  EXPECT_EQ(store->SaveTailored("b", documents).error().text(), "FOREIGN KEY constraint failed");
  const store::TailorDraft draft{.CoverLetter = "Draft", .CreatedAt = now, .MadeFrom = resume::Facts()};
  must(store->SaveTailorDraft("a", draft));
  EXPECT_EQ(must(store->TailorDraft("a")), draft);
  must(store->DeleteTailorDraft("a"));
  // Deleting a draft that is already gone is no error.
  must(store->DeleteTailorDraft("a"));
  EXPECT_FALSE(must(store->TailorDraft("a")));
  // The two saves after this differ only in the cover letter. "Older" isn't what the draft says,
  // so the draft stays; "Draft" matches it, and saving that removes the draft.
  must(store->SaveTailorDraft("a", {.CoverLetter = "Draft", .CreatedAt = now}));
  must(store->SaveTailored("a", {.CoverLetter = "Older", .CreatedAt = now}));
  EXPECT_TRUE(must(store->TailorDraft("a")));
  must(store->SaveTailored("a", {.CoverLetter = "Draft", .CreatedAt = now}));
  EXPECT_FALSE(must(store->TailorDraft("a")));

  add("b");
  must(store->SetScoreIf("a", {90, false, {}, {}}, StatusNew, StatusScored, ""));
  must(store->SetScoreIf("b", {80, false, {}, {}}, StatusNew, StatusScored, ""));
  // Both jobs score above 50, but only one is offered. It must be b, since only b's score changes
  // before the list turns empty; a already has its documents.
  EXPECT_EQ(must(store->ToTailor(50, 10)).size(), 1u);
  must(store->SetScoreIf("b", {80, true, {}, {}}, StatusNew, StatusScored, ""));
  EXPECT_TRUE(must(store->ToTailor(50, 10)).empty());
}

TEST_F(Records, RunsEndOneWayOrAnother) {
  // Two runs start at the same moment and a third an hour later. They are then finished out of
  // order, so that neither the ID nor the start alone explains which one counts as the last.
  const int64_t first = must(store->StartPipelineRun(now)), second = must(store->StartPipelineRun(now)),
                followUp = must(store->StartPipelineRun(now + 1h));
  // A run that has only started isn't the last run yet.
  EXPECT_FALSE(must(store->LastPipelineRun()));
  must(store->FinishPipelineRun({.ID = followUp, .StartedAt = now + 1h, .FinishedAt = now + 2h, .FollowUp = true}));
  // The follow-up has ended, but it is passed over, so there is still no last run.
  EXPECT_FALSE(must(store->LastPipelineRun()));
  must(store->FinishPipelineRun({.ID = first, .StartedAt = now, .FinishedAt = now + 1h, .Scored = 3}));
  EXPECT_EQ(must(store->LastPipelineRun())->Scored, 3);
  // The second one ended just after it had stored a job's documents.
  add("a");
  must(store->SetScoreIf("a", {90, false, {}, {}}, StatusNew, StatusScored, ""));
  must(store->SaveTailored("a", {.CoverLetter = "Dear Acme", .CreatedAt = now + 1h}));
  // Only the second run is still open, hence 1. The first and the follow-up have ended and aren't
  // touched.
  EXPECT_EQ(must(store->InterruptUnfinishedRuns(now + 3h)), 1);
  // The job had its documents stored before the run was cut off, and it is found as tailored
  // afterwards, so the work isn't done twice.
  EXPECT_EQ(must(store->Job("a")).Status, StatusTailored);
  sql("INSERT INTO pipeline_runs (started_at, finished_at, json) VALUES ('2020', '2020', 'damaged')");  // no matter:
                                                                                                        // old
  const PipelineRun run = *must(store->LastPipelineRun());
  EXPECT_EQ(run, (PipelineRun{.ID = second, .StartedAt = now, .FinishedAt = now + 3h, .Interrupted = true}));
  EXPECT_TRUE(store->FinishPipelineRun({.ID = 99}).error().is(ErrNotFound));
  must(store->AddUsage({"score_job", now}));
  EXPECT_EQ(sql("SELECT task FROM usage"), "score_job");
}

// ---- answers ------------------------------------------------------------------------------------------------------

TEST_F(Records, QuestionsOfAJobAreAskedOnce) {
  add({posting("a"), posting("b")});
  // The result is the number of questions that were new, not the number that were passed in.
  EXPECT_EQ(must(store->AddManualQuestions("a", {{"Why us?", "long", 500}}, now)), 1);
  // Of these four, "WHY us?" is known from the first call and "notice period" repeats the first
  // one of this list, so 2 are added. Letter case, doubled spaces and the closing ": *" make no
  // difference.
  EXPECT_EQ(
      must(store->AddManualQuestions(
          "a", {{"Notice  period: *", "short"}, {"WHY us?", "short"}, {"Salary", "short"}, {"notice period", "short"}},
          now)),
      2);
  auto answers = must(store->ManualAnswers("a"));
  ASSERT_EQ(answers.size(), 3u);
  EXPECT_EQ(answers[2].Question, "Salary");
  // One unknown kind refuses the whole list: "New" would be fine by itself, but the count stays at
  // 3.
  EXPECT_FALSE(store->AddManualQuestions("a", {{"New", "short"}, {"Bad", "huge"}}, now));
  EXPECT_EQ(must(store->ManualAnswers("a")).size(), 3u);

  store::ManualAnswer answer = answers[0];
  answer.Answer = "Because";
  answer.Source = "user";
  // With true as the third argument an answer is stored only where there is none yet. The first
  // call returns true; the second returns false and "Because" stays. With false the answer is
  // replaced.
  EXPECT_TRUE(must(store->SaveManualAnswer("a", answer.ID, true, now, answer)));
  answer.Answer = "Drafted";
  EXPECT_FALSE(must(store->SaveManualAnswer("a", answer.ID, true, now, answer)));
  EXPECT_EQ(must(store->ManualAnswer("a", answer.ID)).Answer, "Because");
  EXPECT_TRUE(must(store->SaveManualAnswer("a", answer.ID, false, now, answer)));
  // The question belongs to job a. Asked for under job b, the same ID isn't found, neither to
  // delete it nor to read it.
  EXPECT_TRUE(store->DeleteManualQuestion("b", answer.ID).error().is(ErrNotFound));
  EXPECT_TRUE(store->ManualAnswer("b", answer.ID).error().is(ErrNotFound));

  must(store->SaveFormAnswers("a", "fingerprint", {"k"}, {{.Label = "Name", .Answer = "Ana"}}, now));
  EXPECT_EQ(must(store->FormAnswers("a"))->Answers[0].Answer, "Ana");
  // Form answers for an unknown job are dropped without an error, unlike tailored documents, whose
  // saving fails.
  must(store->SaveFormAnswers("nowhere", "", {}, {}, now));
  EXPECT_FALSE(must(store->FormAnswers("nowhere")));
}

// ---- the candidate ------------------------------------------------------------------------------------------------

profile::Profile named(std::string name) {
  profile::Profile profile;
  profile.Basics.Name = std::move(name);
  return profile;
}

TEST_F(Records, LayersChangeTogether) {
  must(store->SaveSource("resume", named("From the résumé")));
  must(store->Set("profile.resumeUndo", "x"));
  // One call adds the user's layer, deletes the résumé's, clears one key through an empty value
  // and sets another. The lines below check both layers and the cleared key.
  must(store->SaveLayers({{"user", named("Ana")}, {"resume", std::nullopt}},
                         {{"profile.resumeUndo", ""}, {"profile.seen", "{}"}}));
  const auto layers = must(store->Sources());
  ASSERT_EQ(layers.size(), 1u);
  EXPECT_EQ(layers.at("user").Basics.Name, "Ana");
  EXPECT_EQ(must(store->Get("profile.resumeUndo")), "");
  EXPECT_EQ(must(store->SourceRead("user"))->Profile.Basics.Name, "Ana");
  EXPECT_FALSE(must(store->SourceRead("resume")));
  // Thirty characters fit a date and time to the second (19), a dot, nine decimals and a Z.
  // Without the padding "05Z" would sort after "05.5Z", though it is earlier, because a dot sorts
  // before a letter.
  EXPECT_EQ(sql("SELECT length(updated_at) FROM profile_sources"), "30") << "orders as a text only at fixed width";
  // One damaged layer makes the whole reading fail, and the error says which source it was.
  sql("UPDATE profile_sources SET json = '{'");
  EXPECT_THAT(store->Sources().error().text(), testing::StartsWith("source user: "));
}

TEST_F(Records, ImportsTheSameDocumentOnce) {
  // The name has two dots and a capital ending, so the test shows that only the last part is kept,
  // and in small letters.
  const auto source = folder() / "CV.Final.PDF";
  must(files::writeAtomic(source, "content"));
  const File first = must(store->ImportFile("resume", source));
  EXPECT_EQ(first.Path, (folder() / "files" / (sha256Hex("content") + ".pdf")).string());
  EXPECT_EQ(must(files::read(first.Path)), "content");
  EXPECT_EQ(must(store->ImportFile("resume", source)).ID, first.ID);
  // With the copy gone the next import makes a new row. The path comes from the content and is
  // therefore the same, so first.Path exists again and both rows are listed.
  must(files::remove(first.Path));
  EXPECT_NE(must(store->ImportFile("resume", source)).ID, first.ID);
  EXPECT_TRUE(files::exists(first.Path));
  EXPECT_EQ(must(store->Files("resume")).size(), 2u);
  EXPECT_TRUE(store->ImportFile("resume", folder() / "missing").error().is(files::ErrNotFound));
}

// The source matters below: an entry from an interview can be held back after a deletion, one from
// the user isn't.
profile::Achievement achievement(std::string title, std::string source = "user") {
  profile::Achievement entry;
  entry.Title = std::move(title);
  entry.Source = std::move(source);
  return entry;
}

TEST_F(Records, DeletedAchievementsStayAway) {
  auto stored = must(store->MergeAchievements({achievement("Cut costs", "interview"), achievement("Led a team")}, now));
  ASSERT_EQ(stored.size(), 2u);
  EXPECT_EQ(stored[0].CreatedAt, now);
  const std::string before = sql("SELECT group_concat(json) FROM achievements");
  // The stored entry is merged unchanged at a later time. If that alone moved its update time, it
  // would climb to the top of the bank for no reason.
  must(store->MergeAchievements({stored[0]}, now + 1h));
  EXPECT_EQ(sql("SELECT group_concat(json) FROM achievements"), before) << "nothing changed, so nothing is written";
  stored[0].Result = "20% less";
  // Now that the result differs the entry is written: its update time becomes now + 2h, which puts
  // it first, and its creation time stays at now.
  must(store->MergeAchievements({stored[0]}, now + 2h));
  const auto bank = must(store->Achievements());
  EXPECT_EQ(bank[0].Title, "Cut costs") << "the newest change comes first";
  EXPECT_EQ(bank[0].CreatedAt, now);
  EXPECT_EQ(bank[0].UpdatedAt, now + 2h);

  // Spaces around the ID are ignored. The second deletion and the reading then fail with
  // ErrNoBankEntry, because the entry is gone.
  must(store->DeleteAchievement(" " + stored[0].ID + " "));
  EXPECT_TRUE(store->DeleteAchievement(stored[0].ID).error().is(ErrNoBankEntry));
  EXPECT_TRUE(store->Achievement(stored[0].ID).error().is(ErrNoBankEntry));
  // The interview brings up the deleted title again: it isn't stored, which the empty ID in the
  // result shows. The same title from the user is taken.
  EXPECT_EQ(must(store->MergeAchievements({achievement("Cut costs", "interview")}, now))[0].ID, "");
  EXPECT_EQ(must(store->MergeAchievements({achievement("Cut costs")}, now))[0].Title, "Cut costs");

  EXPECT_TRUE(must(store->LastInterview()).isZero());
  // The time is kept to the second, so the 250 ms are lost and now comes back.
  must(store->SetLastInterview(now + 250ms));
  EXPECT_EQ(must(store->LastInterview()), now);
}

TEST_F(Records, TheAccountsCopyReplacesTheLocalOne) {
  EXPECT_TRUE(must(store->SyncData({"onboarding.step"})).Empty());
  must(store->SaveSource("user", named("Ana")));
  must(store->MergeAchievements({achievement("Led a team")}, now));
  must(store->Set("onboarding.step", "done"));
  must(store->Set("auto.state", "local"));
  // A key without a value is left out of State, so "missing" doesn't appear there as an empty
  // text.
  const store::SyncData data = must(store->SyncData({"onboarding.step", "missing"}));
  EXPECT_EQ(data.State, (std::map<std::string, std::string>{{"onboarding.step", "done"}}));
  EXPECT_FALSE(data.UpdatedAt.isZero());

  store::SyncData other{.Sources = {{"linkedin", named("Bia")}},
                        .Achievements = {achievement("New")},
                        .State = {{"auto.state", "remote"}}};
  // The list of keys decides which state is replaced. "onboarding.step" is listed but has no value
  // in the copy, so it is cleared. "auto.state" isn't listed, so the local value stays although
  // the copy brings another.
  must(store->RestoreSyncData(other, {"onboarding.step"}));
  EXPECT_EQ(must(store->Sources()), other.Sources);
  EXPECT_EQ(must(store->Achievements())[0].Title, "New");
  EXPECT_TRUE(must(store->Achievements())[0].CreatedAt.isZero()) << "the entry's own text stays as the account has it";
  EXPECT_EQ(must(store->Get("onboarding.step")), "");
  EXPECT_EQ(must(store->Get("auto.state")), "local");

  // Taking back what was read earlier gives the same achievements again, so reading and restoring
  // fit together.
  must(store->RestoreSyncData(data, {"onboarding.step"}));
  EXPECT_EQ(must(store->SyncData({"onboarding.step"})).Achievements, data.Achievements);
}

TEST_F(Records, NothingMadeForOnePersonIsSentByTheNext) {
  // The four jobs get the same score, documents, two runs and an answer. What sets them apart
  // comes later: "applied" has its status, "perhaps sent" a clicked submit, "tracked" an
  // application record, and "queued" nothing that went out.
  for (const std::string id : {"queued", "applied", "perhaps sent", "tracked"}) {
    add(id);
    must(store->SetScore(id, {.Score = 90, .Reasons = {"knows C++"}}, "scored", ""));
    must(store->SaveTailored(id, {.CoverLetter = "Ana's", .CreatedAt = now}));
    must(store->AddApplyRun({.JobID = id, .Mode = "dry_run", .StartedAt = now, .FinishedAt = now}));
    must(store->AddApplyRun({.JobID = id, .Mode = "submit", .StartedAt = now, .FinishedAt = now}));
    must(store->AddManualQuestions(id, {{.Question = "Why us?", .Kind = "long"}}, now));
    const int64_t question = must(store->ManualAnswers(id))[0].ID;
    must(store->SaveManualAnswer(id, question, false, now, {.Answer = "Ana's", .Source = "user"}));
  }
  must(store->FinishPipelineRun({.ID = must(store->StartPipelineRun(now)), .StartedAt = now, .FinishedAt = now}));
  must(store->SetJobStatus("queued", "queued", ""));
  must(store->SetJobStatus("applied", "applied", ""));
  must(store->SetJobStatus("perhaps sent", "failed", "no confirmation"));
  // These four have no documents. They were ruled out by her dealbreaker, her filter, her own
  // choice or a closed posting, and none of them survives the change of person either.
  for (const std::string id : {"not for her", "too far for her", "unwanted", "closed"}) add(id);
  must(store->SetScore("not for her", {.Dealbreaker = true}, "skipped", "dealbreaker"));
  must(store->SetJobStatus("too far for her", "filtered", "Filtered by AI: too far"));
  must(store->SetJobStatus("unwanted", "skipped", "skipped by user"));
  must(store->SetJobStatus("closed", "filtered", "Filtered: the posting is closed"));
  must(store->MarkSubmitClicked("perhaps sent", now));
  must(store->SaveApplication({.JobID = "tracked"}));

  // AnotherPerson is false here, so the documents have to stay although the layers are replaced.
  must(store->RestoreSyncData({.Sources = {{"user", named("Ana")}}}, {}));
  EXPECT_TRUE(must(store->Tailored("queued"))) << "her own copy came back";

  for (const std::string_view key :
       {"inbox.skippedQuestions", "queue.wanted", "auto.state", "linkedin.signedInHere", "linkedin.jobs"})
    must(store->Set(key, "hers"));
  for (const std::string_view key : {"pipeline.levels", "lease.apply"}) must(store->Set(key, "{}"));
  sql("INSERT INTO app_state VALUES ('linkedin.former', 'hers')");  // an earlier version's
  must(store->RestoreSyncData({.Sources = {{"user", named("Bruno")}}, .AnotherPerson = true}, {}));
  // Of the keys set above only the lease and "pipeline.levels" are left. The test never sets
  // "data.person" and "files.forgotten" itself; they are there once the data has changed hands.
  EXPECT_EQ(sql("SELECT group_concat(key, ' ') FROM (SELECT key FROM app_state ORDER BY key)"),
            "data.person files.forgotten lease.apply pipeline.levels");
  // Eight jobs were added. The 3 that are left are "applied", "perhaps sent" and "tracked", those
  // with a sign that something went out.
  EXPECT_EQ(must(store->ListJobs({})).Total, 3) << "what was found for her isn't his";
  EXPECT_FALSE(must(store->LastPipelineRun()));
  EXPECT_EQ(status("applied"), "applied");
  EXPECT_EQ(status("perhaps sent"), "failed");
  EXPECT_TRUE(must(store->Job("perhaps sent")).SubmitClickedAt);
  for (const std::string id : {"applied", "perhaps sent", "tracked"}) {
    // Even where the job stays, her documents go. Of its two runs only one is left, and the
    // question is kept with its answer emptied.
    EXPECT_FALSE(must(store->Tailored(id)));
    EXPECT_EQ(must(store->ApplyRuns(id)).size(), 1u) << "what was sent stays on record";
    EXPECT_EQ(must(store->ManualAnswers(id))[0].Answer, "");
  }
}

// What had a name on it leaves the disk with its row; what was sent stays.
TEST_F(Records, ThePersonsFilesGoWithHisRows) {
  // Makes a file below the files folder, with the folders it needs, and returns its path. A place
  // that begins with "../" lands in the data folder itself.
  const auto file = [&](std::string_view place) {
    const auto path = folder() / "files" / place;
    must(files::makeFolders(path.parent_path()));
    must(files::writeAtomic(path, "Ana's"));
    return path;
  };
  add("a");
  must(store->SetJobStatus("a", "applied", ""));
  // No row ever refers to the file in former, so it can only be found by looking through the
  // folder, not by following the rows.
  const auto resume = file("tailored/a/Ana-Resume.pdf"), former = file("tailored/a/Ana-Maria-Resume.pdf"),
             filled = file("screenshots/a/1.png"), sent = file("screenshots/a/2.png"), outside = file("../notes.txt"),
             copy = file("../quillon-before-update.db");
  must(store->SaveTailored("a", {.PDFPath = resume, .CreatedAt = now}));
  for (const auto& [mode, shot] : {std::pair{"dry_run", filled}, {"submit", sent}})
    must(store->AddApplyRun({.JobID = "a", .Mode = mode, .ScreenshotPath = shot}));
  const std::filesystem::path imported = must(store->ImportFile("resume", outside)).Path;
  // One sign for each file in the order of the list, x for there and - for gone: resume, former,
  // filled, sent, outside, copy, imported.
  const auto remaining = [&] {
    std::string left;
    for (const auto& path : {resume, former, filled, sent, outside, copy, imported})
      left += files::exists(path) ? "x" : "-";
    return left;
  };
  must(store->RestoreSyncData({}, {}));
  EXPECT_EQ(remaining(), "xxxxxxx") << "his own data came back";
  must(store->RestoreSyncData({.AnotherPerson = true}, {}));
  // Only the screenshot of the real submission and the user's own original stay. The imported copy
  // of that original goes, and so does the database copy from before an update.
  EXPECT_EQ(remaining(), "---xx--");
  EXPECT_TRUE(must(store->Files("resume")).empty());

  // A file that turns up after the change of person is cleared away at the next opening. That
  // happens once: the same file made again outlives the second opening.
  file("tailored/a/Ana-Resume.pdf");  // was still being made
  reopen();
  EXPECT_EQ(remaining(), "---xx--");
  file("tailored/a/Ana-Resume.pdf");
  reopen();
  EXPECT_EQ(remaining(), "x--xx--") << "afterwards nothing is looked for";
}

// ---- boards and titles --------------------------------------------------------------------------------------------

TEST_F(Records, LearnsBoardsFromPostings) {
  // Because it asks the store itself, the classifier must be called while the store isn't holding
  // the database, or the two would get in each other's way.
  const judge::ClassifierFunc classifier([&](std::string_view title) -> std::optional<judge::TitleClass> {
    (void)must(store->Get("any"));  // a classifier may ask the database
    if (title == "Engineer") return judge::TitleClass{{"engineering"}, true};
    return std::nullopt;
  });
  // The first two are one board, since the key is made of the source and the slug. The company is
  // unknown in the first sighting and is filled in by the second.
  const jobs::Board acme{"lever", "acme", ""}, named{"lever", "acme", "Acme"}, other{"lever", "other", "Other"};
  // Three sightings make two boards, hence 2. The next call meets only a known board and returns
  // 0.
  EXPECT_EQ(must(store->RecordLearnedBoards(
                {{acme, "Engineer", "Lisbon, Portugal"}, {named, " Engineer ", "Remote"}, {other, "Cook", ""}}, now,
                &classifier)),
            2);
  EXPECT_EQ(must(store->RecordLearnedBoards({{{"lever", "acme", "Renamed"}, "Designer", ""}}, now + 1h, &classifier)),
            0);
  const LearnedBoard board = must(store->LearnedBoards())[0];
  EXPECT_EQ(board.Key(), "lever:acme");
  // A known company name isn't replaced, so "Renamed" has no effect.
  EXPECT_EQ(board.Company, "Acme");
  // " Engineer " is trimmed and counts as the same title, so two titles are left of three
  // sightings.
  EXPECT_EQ(board.Titles, (Names{"Designer", "Engineer"}));
  EXPECT_EQ(board.Families, Names{"engineering"});
  // "Remote" and the empty place add no country; only "Lisbon, Portugal" does.
  EXPECT_EQ(board.Countries, Names{"pt"});
  // Each sighting counts as a job: two from the first call and one from the second.
  EXPECT_EQ(board.Jobs, 3);
  EXPECT_EQ(board.FirstSeen, now);
  EXPECT_EQ(must(store->UnreportedLearnedBoards(5)).size(), 2u);
  // An unknown key among the reported ones is passed over without an error.
  must(store->MarkLearnedReported({"lever:acme", "unknown"}, now));
  EXPECT_EQ(must(store->UnreportedLearnedBoards(5))[0].Slug, "other");
  EXPECT_EQ(must(store->LearnedTitles({"lever:other", "lever:acme"})), (Names{"Cook", "Designer", "Engineer"}));

  std::vector<LearnedSighting> many;
  // With the two from before that makes 1001 boards, one more than are kept. "lever:other" was
  // last seen at now and "lever:acme" an hour later, so the former has to go.
  for (int i = 0; i < 999; ++i) many.push_back({{"ashby", std::to_string(i), "C"}, "T" + std::to_string(i), ""});
  must(store->RecordLearnedBoards(many, now + 2h, nullptr));
  EXPECT_EQ(must(store->LearnedBoards()).size(), 1000u);
  EXPECT_EQ(must(store->LearnedTitles({"lever:other"})).size(), 0u) << "the board not seen for longest goes first";
}

TEST_F(Records, ANewClassifierStartsAfresh) {
  must(store->SetClassifierVersion("1"));
  must(store->SaveTitleClasses({{"Engineer", {{"engineering"}, true}}, {"Cook", {}}}, now));
  // Setting the same version again keeps the stored classes; only another version clears them.
  must(store->SetClassifierVersion("1"));
  const auto classes = must(store->TitleClasses({"Engineer", "Cook", "Unknown"}));
  // "Cook" has an empty class but counts as classified. "Unknown" was never stored and is simply
  // absent from the result.
  EXPECT_EQ(classes.size(), 2u);
  EXPECT_TRUE(classes.at("Engineer").Software);
  must(store->SetClassifierVersion("2"));
  EXPECT_TRUE(must(store->TitleClasses({"Engineer"})).empty());

  std::map<std::string, judge::TitleClass> many;
  // Naming a key is enough to create its empty class. The names run from 00000 to 50000, which is
  // one more than are kept, so one of the three asked for below is missing.
  for (int i = 0; i < 50001; ++i) many[fmt::format("{:05}", i)];
  must(store->SaveTitleClasses(many, now));
  EXPECT_EQ(must(store->TitleClasses({"00000", "49999", "50000"})).size(), 2u);

  EXPECT_FALSE(must(store->Picks()));
  must(store->SavePicks({.Fingerprint = "f", .FetchedAt = now}));
  EXPECT_EQ(must(store->Picks())->Fingerprint, "f");
}

// ---- LinkedIn -----------------------------------------------------------------------------------------------------

TEST_F(Records, LinkedInKeepsFirstMarksAndGaps) {
  EXPECT_FALSE(must(store->LinkedInSuggestions()));
  must(store->SaveLinkedInSuggestions({{.Headline = "Engineer"}, now}));
  // Empty lists are written as [] and aren't left out, and the older text with null below must
  // come out in the same form.
  EXPECT_THAT(must(store->Get("linkedin.suggestions")),
              testing::HasSubstr(R"("skillsToAdd":[],"experienceEdits":[],"notes":[])"));
  must(store->Set("linkedin.suggestions", R"({"headline":"Engineer","skillsToAdd":null})"));  // of an older program
  EXPECT_THAT(json::write(*must(store->LinkedInSuggestions())),
              testing::HasSubstr(R"("skillsToAdd":[],"experienceEdits":[],"notes":[])"));
  must(store->SetSuggestionApplied("set", "headline", "assist", now));
  // The second mark for the same suggestion raises no error but is ignored: source and time stay
  // those of the first.
  must(store->SetSuggestionApplied("set", "headline", "manual", now + 1h));
  EXPECT_EQ(must(store->AppliedSuggestions("set")), (std::vector<AppliedSuggestion>{{"headline", "assist", now}}));
  EXPECT_EQ(store->SetSuggestionApplied("set", "x", "robot", now).error().text(),
            "unknown source \"robot\" (want assist or manual)");
  // A count of 0 and an unknown count are different things: the views come back as 0, while the
  // followers, never given, stay without a value.
  must(store->AddStatsSnapshot({.TakenAt = now, .ProfileViews = 0}));
  const StatsSnapshot snapshot = must(store->StatsSnapshots(now))[0];
  EXPECT_EQ(snapshot.ProfileViews, 0);
  EXPECT_FALSE(snapshot.Followers);
  EXPECT_EQ(must(store->LastStatsAt()), now);
  add("a");
  must(store->SaveJobPoster("a", {"Bia", "Recruiter", "https://example.com", now}));
  EXPECT_EQ(must(store->JobPoster("a"))->Name, "Bia");
}

TEST_F(Records, TheLogFollowsTheStatus) {
  // For each step the kinds of events that the draft then has, in order.
  const struct {
    std::vector<std::string_view> road;
    std::string_view events;
  } cases[] = {
      {{"sent"}, "sent"},
      {{"sent", "sent"}, "sent"},
      {{"accepted"}, "sent accepted"},
      {{"closed"}, "sent closed"},
      {{"sent", "accepted", "replied", "accepted"}, "sent accepted accepted"},
      {{"sent", "interviewing", "closed", "interviewing"}, "sent interviewing interviewing"},
      {{"sent", "accepted", "drafted"}, ""},
      {{"sent", "accepted", "skipped"}, "accepted skipped"},
      {{"sent", "accepted", "skipped", "drafted"}, "skipped"},
      {{"skipped", "sent"}, "skipped sent"},
  };
  for (const auto& c : cases) {
    // Each road gets a draft of its own, so the events of one case can't show up in another.
    const int64_t id = must(store->AddOutreachDraftFor({.Name = "Bia"}, "Hello", {}, now)).ID;
    std::string road;
    for (std::string_view status : c.road) {
      road += fmt::format("{} ", status);
      must(store->SetOutreachStatus(id, status, now));
    }
    // group_concat gives NULL when there are no rows, hence the COALESCE for the emptied log. The
    // inner query puts the events in the order of their IDs.
    EXPECT_EQ(sql(fmt::format("SELECT COALESCE(group_concat(kind, ' '), '') FROM (SELECT kind FROM outreach_events "
                              "WHERE draft_id = {} ORDER BY id)",
                              id)),
              c.events)
        << road;
  }
}

TEST_F(Records, OutreachCountsWhatWentOut) {
  const auto draft = must(
      store->AddOutreachDraftFor({.Name = "Bia"}, "Hello", {.Job = {"a", "Engineer", "Acme"}, .Kind = "applied"}, now));
  const auto plain = must(store->AddOutreachDraftFor({.Name = "Caio"}, "Hi", {}, now));
  EXPECT_EQ(must(store->OutreachDraftsForJob("a")), std::vector{draft});
  EXPECT_EQ(plain.Job, OutreachJob());
  // This draft was never marked as sent, yet its acceptance means that it went out, so it counts
  // among the two sent below.
  must(store->SetOutreachStatusVia(draft.ID, "accepted", "assist", now));
  must(store->SetOutreachWithoutNote(plain.ID, true));
  // Marking the draft as going without a note takes no time, and the update time stays as it was.
  EXPECT_EQ(must(store->OutreachDraft(plain.ID)).UpdatedAt, now);
  must(store->SetOutreachStatus(plain.ID, "sent", now));
  must(store->SetOutreachMessaged(plain.ID, now + 1h));
  EXPECT_EQ(must(store->OutreachDraft(plain.ID)).MessagedAt, now + 1h);
  EXPECT_EQ(must(store->OutreachSentSince(now)), 2);
  // Two went out, but the plain one without a note, which leaves 1.
  EXPECT_EQ(must(store->OutreachNotesSince(now)), 1);
  // Two sent and one accepted make the rate 1 / 2 = 0.5.
  EXPECT_EQ(must(store->OutreachStats()), (store::OutreachStats{2, 1, 0, 0.5}));

  // Taken back on another day, the sending stays in the log.
  must(store->SetOutreachStatus(plain.ID, "drafted", now + 48h));
  EXPECT_EQ(must(store->OutreachSentSince(now)), 2);
  // The count comes from the log and not from the drafts, so it is still 2 after the draft is
  // deleted.
  must(store->DeleteOutreachDraft(draft.ID));
  EXPECT_EQ(must(store->OutreachSentSince(now)), 2);
  EXPECT_GT(must(store->AddOutreachDraftFor({}, "", {}, now)).ID, plain.ID);
  EXPECT_TRUE(store->SetOutreachStatus(draft.ID, "sent", now).error().is(ErrNotFound));
  EXPECT_TRUE(store->UpdateOutreachMessage(draft.ID, "x", now).error().is(ErrNotFound));
  // The status is checked against the known ones, and the error repeats the word that was refused.
  EXPECT_EQ(store->SetOutreachStatus(plain.ID, "pending", now).error().text(), "unknown outreach status \"pending\"");
}

}  // namespace
}  // namespace quillon::store
