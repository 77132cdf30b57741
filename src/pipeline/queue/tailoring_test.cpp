/*
 * Checks how a job's documents are made, stored, reused and shared between callers, partly through
 * the service and partly by calling the tailoring object directly. The fake client and renderer
 * have hooks, OnTailor and OnRender, that run in the middle of the work, so a test can change the
 * store, cancel, block or throw at exactly that point. Which collaborator was needed shows in the
 * counters: calls("tailor") for the writing service, Rendered for the renderer. The clock moves
 * only when a test advances it, which makes reused documents distinguishable from new ones.
 */
#include <sys/stat.h>

#include <thread>

#include "base/task.h"
#include "pipeline/judging/brain_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"
#include "store/profile_records.h"

namespace quillon::pipeline {
namespace {

using testing::EndsWith;
using testing::HasSubstr;

class TailoringTest : public testing::Test, protected TestPipeline {
 protected:
  TailoringTest() { open(); }
  std::string read(const std::string& path) { return files::read(path).value_or("none"); }
  // Goes past the service to the tailoring itself, with a job record that the test already holds.
  // Several threads can thus ask for the same job with equal arguments.
  Result<store::Tailored> tailor(const Context& context, const store::JobRecord& job) {
    return parts().tailoring->tailor(context, profile, job);
  }
};

TEST_F(TailoringTest, MakesTheDocumentsOfAJob) {
  const auto job = put(posting("lever", "acme", "1", "Backend Engineer"), store::StatusScored, 90);
  const auto tailored = service->TailorJob(Context(), job.Job.ID);
  ASSERT_OK(tailored);
  // The job's id is lever:acme:1; its colons become underscores, which gives the folder
  // lever_acme_1.
  const auto folder = store->Dir() / "files" / "tailored" / "lever_acme_1";
  EXPECT_EQ(tailored->PDFPath, folder / "Nora-Vale-Resume-acme.pdf");
  EXPECT_EQ(read(tailored->PDFPath), "PDF Nora Vale For acme");
  EXPECT_EQ(read(folder / "Nora-Vale-Resume-acme.docx"), "DOCX Nora Vale");
  EXPECT_EQ(read(folder / "Nora-Vale-Cover-Letter-acme.pdf"), "PDF Nora Vale Dear acme");
  struct stat info;
  // The mask 0777 drops the file type and leaves the permission bits. Résumés are private, so only
  // the owner may enter the folder (0700) or read and write the files (0600).
  EXPECT_TRUE(stat(folder.c_str(), &info) == 0 && (info.st_mode & 0777) == 0700);
  EXPECT_TRUE(stat(tailored->PDFPath.c_str(), &info) == 0 && (info.st_mode & 0777) == 0600);
  EXPECT_EQ(this->job(job.Job.ID).Status, store::StatusTailored);
  EXPECT_EQ(*store->Tailored(job.Job.ID), *tailored);
  // The service's answer is kept as a draft until the documents are stored. After a success none
  // may be left over.
  EXPECT_FALSE(*store->TailorDraft(job.Job.ID));

  // Without a name, and without a letter.
  client->OnTailor = [](const Context&, const jobs::Job&) {
    return tasks::TailorResumeResponse{.Resume = {.Headline = "x"}, .CoverLetter = "Hello"};
  };
  const auto nameless = service->TailorJob(Context(), job.Job.ID);
  ASSERT_OK(nameless);
  EXPECT_THAT(nameless->PDFPath, EndsWith("/Resume-acme.pdf"));
  EXPECT_THAT(nameless->CoverLetterPDFPath, EndsWith("/Cover-Letter-acme.pdf"));
  // A letter of nothing but white space counts as no letter, though the string isn't empty: no
  // file is named for it.
  client->OnTailor = [](const Context&, const jobs::Job&) {
    return tasks::TailorResumeResponse{.Resume = {.Headline = "x"}, .CoverLetter = " \n"};
  };
  EXPECT_EQ(service->TailorJob(Context(), job.Job.ID)->CoverLetterPDFPath, "");
}

// The account changes hands while documents are being made, once during the writing and then
// during the rendering. Neither the result nor the draft may end up with the new person.
TEST_F(TailoringTest, KeepsNothingThatWasMadeForSomebodyElse) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90).Job.ID;
  // He signed in long before, and only now takes the place of the one before. His own search finds the same job.
  const auto next = [&] {
    EXPECT_OK(store->RestoreSyncData({.AnotherPerson = true}, {}));
    // Puts a job with the same id back. A check that merely looks whether the job still exists
    // would therefore notice nothing.
    put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
  };
  const auto expectNothing = [&](const Result<store::Tailored>& made) {
    ASSERT_FALSE(made);
    EXPECT_THAT(made.error().text(), HasSubstr("the account changed"));
    EXPECT_FALSE(*store->Tailored(id) || *store->TailorDraft(id));
  };
  client->OnTailor = [&](const Context&, const jobs::Job&) {
    next();
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora Vale", .Headline = "Her own"}};
  };
  expectNothing(service->TailorJob(Context(), id));
  client->OnTailor = nullptr;
  // The comma runs next() first and then returns a success. The rendering itself thus goes well,
  // and the error can only come from the change of account.
  renderer->OnRender = [&](const Context&) -> Result<void> { return next(), Result<void>(); };
  expectNothing(service->TailorJob(Context(), id));
  // The profile's own résumé is rendered too, so this path needs the same check although it has no
  // answer from the service.
  expectNothing(service->PrepareResume(Context(), id, "default"));
}

TEST_F(TailoringTest, AFailedRenderingAsksTheServiceOnlyOnce) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90).Job.ID;
  renderer->OnRender = [](const Context&) -> Result<void> { return fail("no space left on device"); };
  EXPECT_THAT(service->TailorJob(Context(), id).error().text(), HasSubstr("render resume lever:acme:1: no space left"));
  EXPECT_EQ(job(id).Status, store::StatusTailorFailed);
  EXPECT_THAT(job(id).FailReason, HasSubstr("no space left"));

  // A document that can't take its place leaves the one before it whole.
  renderer->OnRender = nullptr;
  const auto blocked = store->Dir() / "files/tailored/lever_acme_1/Nora-Vale-Cover-Letter-acme.pdf";
  // Creates a folder, with another one in it, under the very name that the letter's PDF needs. The
  // file can't replace it, so the writing fails after the texts are there.
  ASSERT_OK(files::makeFolders(blocked / "in the way"));
  const auto failure = service->TailorJob(Context(), id);
  ASSERT_FALSE(failure);
  EXPECT_TRUE(failure.error().as<RenderError>());
  // The letter alone was blocked, but documents are stored as a whole or not at all.
  EXPECT_FALSE(*store->Tailored(id));

  ASSERT_OK(files::removeAll(blocked));
  EXPECT_OK(service->TailorJob(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusTailored);
  // Three attempts, one call: the second and third took the draft that the first one left.
  EXPECT_EQ(client->calls("tailor"), 1);
}

// He chose "my own résumé", not what it said on that day.
TEST_F(TailoringTest, TheProfilesOwnResumeFollowsTheProfile) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
  const auto chosen = service->PrepareResume(Context(), job.Job.ID, "default");
  ASSERT_OK(chosen);
  clock.advance(1h);
  // An hour has passed, so documents made anew would bear a later time than the chosen ones.
  EXPECT_EQ(*parts().tailoring->ensureTailored(Context(), profile, job), *chosen);
  profile.Experience[0].Start = "2021-01";  // it was wrong
  // The experience's start is one of the facts that the documents were made from. Changing it is
  // enough to outdate them, even for an untailored résumé.
  EXPECT_TRUE(ToldNow(*parts().brain, profile).outdates(*chosen));
  const auto now = parts().tailoring->ensureTailored(Context(), profile, job);
  ASSERT_OK(now);
  EXPECT_EQ(now->Resume.Experience[0].Start, "2021-01");
  EXPECT_TRUE(now->DefaultChosen && now->CreatedAt == clock.now()) << "new documents, to be reviewed";
  EXPECT_EQ(client->calls("tailor"), 0);
}

// Nobody knows what they were made from. He looks at them; what nobody looks at is made anew.
TEST_F(TailoringTest, DocumentsOfEarlierVersionsAreNotCalledOutdated) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
  store::Tailored old = *service->TailorJob(Context(), job.Job.ID);
  // Without MadeFrom the stored documents look like those of earlier versions, which don't name
  // their facts.
  old.MadeFrom = std::nullopt;
  ASSERT_OK(store->SaveTailored(job.Job.ID, old));
  profile.Experience[0].Start = "2021-01";
  EXPECT_EQ(service->ListQueue(Context())->at(0).Documents, "unknown");
  // The changed start date can't be held against documents of unknown origin, so they come back as
  // they are. ensureCurrent, which serves sending without a look, doesn't accept them.
  EXPECT_EQ(*parts().tailoring->ensureTailored(Context(), profile, job), old);
  EXPECT_TRUE(parts().tailoring->ensureCurrent(Context(), profile, job)->MadeFrom);
  EXPECT_EQ(service->ListQueue(Context())->at(0).Documents, "");
  // One call for the first documents and one for ensureCurrent; ensureTailored added none.
  EXPECT_EQ(client->calls("tailor"), 2);
}

// Each round first makes documents that are refused at the end, then some that are accepted. The
// fake PDF ends with the headline, so its content tells which version lies on the disk.
TEST_F(TailoringTest, ReviewedDocumentsStayUntilOthersTakeTheirPlace) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90).Job.ID;
  store::Tailored reviewed = *service->TailorJob(Context(), id);
  for (const char* headline : {"Second", "Third", "Fourth"}) {
    SCOPED_TRACE(headline);
    clock.advance(1h);
    const std::string before = *files::read(reviewed.PDFPath);
    client->OnTailor = [&](const Context&, const jobs::Job&) {
      return tasks::TailorResumeResponse{.Resume = {.Name = "Nora Vale", .Headline = headline}};
    };
    renderer->OnRender = [&](const Context&) -> Result<void> {  // what is made now won't be stored
      // The user changes while the renderer is at work, so the check before storing fails.
      program->User += "'";
      return {};
    };
    EXPECT_FALSE(service->TailorJob(Context(), id));
    EXPECT_EQ(*store->Tailored(id), reviewed);
    // Comparing the record isn't enough: if the renderer wrote straight over the old file, the
    // record would stay equal while its PDF already showed the refused text.
    EXPECT_EQ(*files::read(reviewed.PDFPath), before);

    renderer->OnRender = nullptr;
    // The path is taken from the new record, as the accepted documents needn't have the same one
    // as before.
    reviewed = *service->TailorJob(Context(), id);
    EXPECT_THAT(*files::read(reviewed.PDFPath), EndsWith(headline));
  }
}

TEST_F(TailoringTest, ACancelledRenderingSaysNothingAboutTheJob) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90).Job.ID;
  const Context context;
  renderer->OnRender = [&](const Context&) -> Result<void> {
    // The context is cancelled, but the error returned doesn't say so. The tailoring has to ask
    // the context, or the job would be marked as failed because its caller went away.
    context.cancel();
    return fail("the browser is gone");  // what a collaborator makes of it
  };
  EXPECT_FALSE(service->TailorJob(context, id));
  EXPECT_EQ(job(id).Status, store::StatusScored);
  // The paid answer survives the cancellation, so that the next attempt only has to render.
  EXPECT_TRUE(*store->TailorDraft(id));

  renderer->OnRender = [](const Context&) -> Result<void> {
    // Here the caller's own context is still alive, so the same kind of error as an expired wait
    // counts against the job.
    return fail(ErrDeadline);
  };  // a real time-out is a failure
  EXPECT_FALSE(service->TailorJob(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusTailorFailed);
}

// The job's status changes while the service writes. Whether the result is kept depends on the
// change: a skip wins over it, while a move to scored or tailored is only progress.
TEST_F(TailoringTest, KeepsWhatTheUserDidMeanwhile) {
  const auto id = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90).Job.ID;
  client->OnTailor = [&](const Context&, const jobs::Job&) {
    // The reason "no" must survive as well; a later status written by the tailoring would wipe out
    // the user's decision.
    EXPECT_OK(service->SkipJob(Context(), id, "no"));
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  EXPECT_THAT(service->TailorJob(Context(), id).error().text(), HasSubstr("changed to skipped meanwhile"));
  EXPECT_EQ(job(id).SkipReason, "no");

  ASSERT_OK(store->SetJobStatus(id, store::StatusNew, ""));
  client->OnTailor = [&](const Context&, const jobs::Job&) {  // a run scored it
    EXPECT_OK(store->SetJobStatus(id, store::StatusScored, ""));
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  EXPECT_OK(service->TailorJob(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusTailored);

  ASSERT_OK(store->SetJobStatus(id, store::StatusScored, ""));
  client->OnTailor = [&](const Context&, const jobs::Job&) {  // a run that tailored the same job moves it first
    EXPECT_OK(store->SetJobStatus(id, store::StatusTailored, ""));
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  EXPECT_OK(service->TailorJob(Context(), id));

  // A form may be using the documents at this moment, so the job is refused instead of having them
  // exchanged.
  ASSERT_OK(store->SetJobStatus(id, store::StatusApplying, ""));
  EXPECT_EQ(service->TailorJob(Context(), id).error().text(),
            "pipeline: job lever:acme:1 is being applied to; not tailoring it now");
}

TEST_F(TailoringTest, UsesWhatIsThere) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90);
  const auto ensure = [&] { return *parts().tailoring->ensureTailored(Context(), profile, job); };
  const store::Tailored first = ensure();
  clock.advance(1h);
  EXPECT_EQ(ensure(), first);
  EXPECT_EQ(renderer->Rendered, 1);
  // Only the letter's file is gone, while its text is still stored. The renderer works a second
  // time, but the service isn't asked.
  ASSERT_OK(files::remove(first.CoverLetterPDFPath));
  EXPECT_EQ(ensure(), first);
  EXPECT_EQ(renderer->Rendered, 2);
  EXPECT_TRUE(files::exists(first.CoverLetterPDFPath));
  EXPECT_EQ(client->calls("tailor"), 1);

  // The plain résumé stays only where the user chose it.
  store::Tailored plain = *service->PrepareResume(Context(), job.Job.ID, "default");
  EXPECT_EQ(ensure(), plain);
  // The same untailored résumé without the user's choice no longer satisfies ensureTailored, hence
  // the second call to the service.
  plain.DefaultChosen = false;
  ASSERT_OK(store->SaveTailored(job.Job.ID, plain));
  EXPECT_FALSE(ensure().Untailored);
  EXPECT_EQ(client->calls("tailor"), 2);
}

TEST_F(TailoringTest, TailorsAJobOnceAtATime) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90);
  // `inside` counts the calls under way in the service and `most` keeps the highest count seen.
  // `go` holds the first call back until the others have had time to arrive.
  std::atomic<int> inside = 0, most = 0;
  std::atomic<bool> go = false;
  client->OnTailor = [&](const Context& context, const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
    most = std::max(most.load(), ++inside);
    while (!go) TRY(context.sleep(1ms));
    --inside;
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  TaskGroup callers;
  for (int i = 0; i < 8; ++i) callers.run("caller", [&] { EXPECT_OK(tailor(Context(), job)); });
  while (!inside) std::this_thread::sleep_for(1ms);
  EXPECT_EQ(parts().tailoring->tailorActivity(job.Job.ID), "tailoring");
  // Who doesn't want to wait any longer leaves; the tailoring goes on for the others.
  EXPECT_TRUE(tailor(Context().withTimeout(20ms), job).error().is(ErrDeadline));
  go = true;
  callers.wait();
  EXPECT_EQ(most, 1);
  EXPECT_EQ(parts().tailoring->tailorActivity(job.Job.ID), "");
}

TEST_F(TailoringTest, ACancelledCallerSpoilsNobodyElsesTailoring) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90);
  std::atomic<int> calls = 0;
  client->OnTailor = [&](const Context& context, const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
    // Only the first call sleeps, and it ends through the cancelled context long before the minute
    // is over. Later calls answer at once.
    if (++calls == 1) TRY(context.sleep(1min));
    return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
  };
  const Context run;
  TaskGroup callers;
  callers.run("run", [&] { EXPECT_TRUE(tailor(run, job).error().is(ErrCancelled)); });
  while (!calls) std::this_thread::sleep_for(1ms);
  for (int i = 0; i < 4; ++i)
    callers.run("user", [&] { EXPECT_OK(parts().tailoring->ensureTailored(Context(), profile, job)); });
  // Gives the four users time to join the tailoring that the run has started.
  std::this_thread::sleep_for(30ms);
  run.cancel();
  callers.wait();
  // The cancelled call and one more that serves all four users. They must neither inherit the
  // run's cancellation nor each start their own call.
  EXPECT_EQ(calls, 2);
}

// An exception passes by the usual returns. The mark and the shared entry must be removed all the
// same, or the next caller would wait for a result that never comes.
TEST_F(TailoringTest, AnExceptionLeavesNothingBehind) {
  const auto job = put(posting("lever", "acme", "1", "Engineer"), store::StatusScored, 90);
  client->OnTailor = [](const Context&, const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
    throw std::runtime_error("a fault");
  };
  EXPECT_THROW((void)tailor(Context(), job), std::runtime_error);
  EXPECT_EQ(parts().tailoring->tailorActivity(job.Job.ID), "");
  client->OnTailor = nullptr;
  EXPECT_OK(tailor(Context(), job));
}

TEST_F(TailoringTest, MarksLastAsLongAsTheyAreHeld) {
  Tailoring& tailoring = *parts().tailoring;
  auto list = tailoring.trackWaiting({"a", "b"});
  auto again = tailoring.trackTailoring("a", false);
  // One event for both jobs of the list and one for the single mark.
  EXPECT_EQ(events.count("jobs:changed"), 2);
  // "a" was marked twice. Marks are counted, so releasing one of them leaves the job queued.
  list[0].release();
  EXPECT_EQ(tailoring.tailorActivity("a"), "queued");
  {
    // "b" is now both waiting and active, and active takes precedence. When this mark goes, the
    // waiting shows again.
    const auto active = tailoring.trackTailoring("b", true);
    EXPECT_EQ(tailoring.tailorActivity("b"), "tailoring");
  }
  EXPECT_EQ(tailoring.tailorActivity("b"), "queued");
  // Assigning first gives up what `again` held, the last mark of "a", and then takes over that of
  // "b". The emptied list[1] releases nothing when the list is cleared.
  again = std::move(list[1]);
  list.clear();
  EXPECT_EQ(tailoring.tailorActivity("a"), "");
  EXPECT_EQ(tailoring.tailorActivity("b"), "queued");
}

}  // namespace
}  // namespace quillon::pipeline
