/*
 * Puts a filtered job into the review queue through the service and checks what becomes of its
 * status, its documents and its activity. Queueing returns before the documents are made, so a
 * test calls prepared() to wait for the background work before it looks at the outcome. Tests that
 * need the state in between call holdTailoring() first, which keeps the client's answer back until
 * `held` is cleared or the work is cancelled.
 */
#include <thread>

#include "pipeline/background_internal.h"
#include "pipeline/queue/review_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::HasSubstr;

class Review : public testing::Test, protected TestPipeline {
 protected:
  // Members are initialised before this body runs, so the job is already put when open() is
  // called.
  Review() { open(); }
  std::string id = put(posting("lever", "acme", "1", "Engineer"), store::StatusFiltered, {}, "Filtered: x").Job.ID;
  Result<void> queue() { return service->QueueForReview(Context(), id); }
  void prepared() { parts().background->wait(); }
  // The service answers only once this is called.
  void holdTailoring() {
    // An error from the sleep is handed on by TRY, so cancelled work gets out of the loop although
    // `held` is still true.
    client->OnTailor = [this](const Context& context, const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
      while (held) TRY(context.sleep(1ms));
      return tasks::TailorResumeResponse{.Resume = {.Name = "Nora"}};
    };
  }
  // Atomic because the test's thread clears it while the background thread polls it.
  std::atomic<bool> held = true;
};

TEST_F(Review, AQueuedJobGetsItsDocumentsInTheBackground) {
  holdTailoring();
  const Context call;
  ASSERT_OK(service->QueueForReview(call, id));
  call.cancel();  // the page went on
  // The id is still pending, so this sets the status again but starts no second preparation.
  ASSERT_OK(queue());
  EXPECT_EQ(job(id).Status, store::StatusQueued);
  EXPECT_TRUE(parts().review->preparingForReview(id));
  // This is "queued" or "tailoring", depending on how far the background thread has come, so the
  // test just asks for something not empty.
  EXPECT_NE(service->ListQueue(Context())->at(0).TailorActivity, "");
  EXPECT_EQ(service->TailorJob(Context(), id).error().text(), "pipeline: resume preparation is already in progress");
  EXPECT_EQ(service->PrepareResume(Context(), id, "default").error().text(),
            "pipeline: resume preparation is already in progress");

  // Skipped and queued again meanwhile: the preparation that runs serves this one too.
  ASSERT_OK(service->SkipJob(Context(), id, ""));
  ASSERT_OK(queue());
  held = false;
  prepared();
  EXPECT_EQ(client->calls("tailor"), 1);
  EXPECT_FALSE(parts().review->preparingForReview(id));
  const auto view = service->ListQueue(Context())->at(0);
  EXPECT_TRUE(view.HasTailored);
  EXPECT_EQ(view.TailorActivity, "");
}

TEST_F(Review, AFailedPreparationIsToldWithTheJob) {
  client->OnTailor = [](const Context&, const jobs::Job&) -> Result<tasks::TailorResumeResponse> {
    return fail("busy");
  };
  ASSERT_OK(queue());
  prepared();
  EXPECT_EQ(job(id).Status, store::StatusTailorFailed);
  // The prefix with the job's id comes from tailorOnce, and prepareDocuments stores the whole text
  // as the reason.
  EXPECT_EQ(job(id).FailReason, "tailor lever:acme:1: busy");
  client->OnTailor = nullptr;
  ASSERT_OK(queue());
  prepared();
  EXPECT_EQ(job(id).Status, store::StatusQueued);
}

TEST_F(Review, QuittingLeavesTheJobQueued) {
  holdTailoring();
  ASSERT_OK(queue());
  while (!client->calls("tailor")) std::this_thread::sleep_for(1ms);
  // The cancelled work counts as given up, not as failed, so prepareDocuments leaves the status
  // alone.
  service->StopBackground();
  EXPECT_EQ(job(id).Status, store::StatusQueued);
  EXPECT_FALSE(parts().review->preparingForReview(id));
  // The background refuses the work and drops it together with its Preparation, whose destructor
  // clears the pending id and the mark.
  ASSERT_OK(queue());  // too late for a preparation, which leaves nothing behind
  EXPECT_FALSE(parts().review->preparingForReview(id));
  EXPECT_EQ(parts().tailoring->tailorActivity(id), "");
}

TEST_F(Review, AJobThatMayHaveBeenSentIsQueuedOnlyByForce) {
  ASSERT_OK(store->MarkSubmitClicked(id, clock.now()));
  const auto refused = queue();
  EXPECT_EQ(refused.error().text(),
            "pipeline: job lever:acme:1 may have been sent already — check your email/ATS, then use Force requeue to "
            "allow submitting it again");
  EXPECT_THAT(service->PrepareResume(Context(), id, "tailor").error().text(), HasSubstr("already sent or being sent"));
  EXPECT_EQ(job(id).Status, store::StatusFiltered);
  ASSERT_OK(service->ForceRequeueForReview(Context(), id));
  EXPECT_EQ(job(id).Status, store::StatusQueued);
  // Forcing has cleared the click, so the job can be queued normally from now on.
  EXPECT_FALSE(job(id).SubmitClickedAt);
  prepared();
  ASSERT_OK(store->SetJobStatus(id, store::StatusApplying, ""));
  EXPECT_EQ(service->ForceRequeueForReview(Context(), id).error().text(),
            "pipeline: job lever:acme:1 is already applying");
}

TEST_F(Review, NothingIsQueuedWithoutAProfile) {
  const Context gone;
  gone.cancel();
  // The call ends before the status is moved, either with the profile's error or at
  // context.check().
  EXPECT_TRUE(service->QueueForReview(gone, id).error().is(ErrCancelled));
  EXPECT_EQ(job(id).Status, store::StatusFiltered);
}

// The page reads the answers where he applies himself, and offers his documents beside them.
TEST_F(Review, WhoAppliesHimselfGetsDocumentsThatSayWhatHisProfileDoes) {
  client->OnTailor = [&](const Context&, const jobs::Job&) {
    return tasks::TailorResumeResponse{.Resume = resume::FromProfile(profile)};
  };
  ASSERT_OK(queue());
  prepared();
  const auto email = [&] { return (*store->Tailored(id))->Resume.Contact.Email; };
  profile.Basics.Email = "right@example.com";
  EXPECT_NE(email(), "right@example.com");
  ASSERT_OK(service->AnswerSheet(Context(), id));
  // The renewal runs in the background after AnswerSheet has returned, hence the polling.
  EXPECT_TRUE(becomes([&] { return email() == "right@example.com"; }));
  EXPECT_EQ(client->calls("tailor"), 1) << "the service needn't write them anew for that";
}

TEST_F(Review, TheUserChoosesTheResume) {
  const auto prepare = [&](std::string_view choice) { return service->PrepareResume(Context(), id, choice); };
  EXPECT_EQ(prepare("best").error().text(), "pipeline: invalid resume choice");
  const auto tailored = prepare("tailor");
  ASSERT_OK(tailored);
  EXPECT_EQ(tailored->CoverLetter, "Dear acme");
  profile.Basics.Summary = "Dez anos em bancos e na indústria.";
  const auto plain = prepare("default");
  ASSERT_OK(plain);
  // Both flags are needed: a résumé that is merely untailored would be replaced at the next
  // preparation.
  EXPECT_TRUE(plain->Untailored && plain->DefaultChosen);
  EXPECT_EQ(plain->Resume.Headline, "Backend Engineer");
  EXPECT_EQ(plain->CoverLetterPDFPath, "");
  EXPECT_EQ(plain->Resume.Language, "pt") << "as the profile is written, so are its headings";
  ASSERT_OK(queue());
  prepared();
  // Queueing keeps the résumé he chose: it still matches the profile and its files exist, so
  // ensureTailoredOnce returns it as stored.
  EXPECT_EQ(*store->Tailored(id), *plain);

  // A waiting mark is enough for a refusal, even though nothing is pending in the review queue.
  const auto waiting = parts().tailoring->trackTailoring(id, false);  // in a run's list
  EXPECT_EQ(prepare("tailor").error().text(), "pipeline: resume preparation is already in progress");
}

}  // namespace
}  // namespace quillon::pipeline
