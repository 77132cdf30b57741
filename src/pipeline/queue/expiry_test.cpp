/*
 * Runs the expiry checks against four queued postings, for which the test boards name 2 and 4 as
 * expired and 3 as unknown. The OnCheck hook is called in the middle of a check, which lets a test
 * change a job, start a second check or cancel the first at that very moment. The results are read
 * from the returned tally, the events and the store.
 */
#include "i18n/i18n.h"
#include "pipeline/queue/expiry_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;

struct ExpiryTest : testing::Test {
  TestPipeline pipeline;
  ExpiryTest() {
    for (int i = 1; i < 5; ++i)
      pipeline.put(posting("lever", "acme", std::to_string(i), "Engineer"), store::StatusQueued, 90 - i);
    // Posting 1 has no entry here and is expected to count as neither expired nor unknown.
    pipeline.boards->State = {{"lever:acme:2", "expired"}, {"lever:acme:3", "unknown"}, {"lever:acme:4", "expired"}};
    pipeline.open();
  }
};

TEST_F(ExpiryTest, SetsClosedPostingsAsideAndBringsThemBack) {
  // The user applies to one of them while it is being checked.
  pipeline.boards->OnCheck = [&](const Context&, const jobs::Job& job) {
    if (job.ID != "lever:acme:4") return;
    EXPECT_OK(pipeline.store->SetJobStatus(job.ID, store::StatusApplied, ""));
  };
  const auto check = pipeline->CheckQueueExpiry(Context());
  ASSERT_OK(check);
  EXPECT_EQ(*check,
            (ExpiryCheck{.Total = 4, .Checked = 4, .Expired = 1, .Unknown = 1, .ExpiredIDs = {"lever:acme:2"}}));
  // One event at the start, one for each of the four postings and one at the end.
  EXPECT_EQ(pipeline.events.count("queue:expiry"), 6);
  // Only posting 2 was set aside. Posting 4 was reported as expired too, but it was no longer
  // queued.
  EXPECT_EQ(pipeline.events.count("jobs:changed"), 1);
  EXPECT_TRUE(pipeline.events.all("queue:expiry")[0]["running"].boolean());
  EXPECT_EQ(pipeline.events.all("queue:expiry")[0]["expiredIds"].kind(), json::Kind::array);
  EXPECT_EQ(pipeline.job("lever:acme:2").FilteredReason, "Filtered: the posting expired");
  EXPECT_EQ(pipeline.job("lever:acme:4").Status, store::StatusApplied);

  pipeline.put(posting("lever", "acme", "9", "Engineer"), store::StatusFiltered, 50, "location");
  // Job 9 was filtered for another reason and job 1 is still queued, so neither is restored.
  EXPECT_THAT(*pipeline->RestoreExpired(Context(), {"lever:acme:9", "lever:acme:2", "lever:acme:1"}),
              ElementsAre("lever:acme:2"));
  EXPECT_EQ(pipeline.job("lever:acme:2").Status, store::StatusQueued);
}

TEST_F(ExpiryTest, RunsOnceAndCanBeStopped) {
  std::optional<Error> refused;
  pipeline.boards->OnCheck = [&](const Context&, const jobs::Job& job) {
    if (job.ID != "lever:acme:2") return;
    refused = pipeline->CheckQueueExpiry(Context()).error();
    EXPECT_OK(pipeline->CancelExpiryCheck(Context()));
  };
  const auto check = pipeline->CheckQueueExpiry(Context());
  ASSERT_OK(check);
  EXPECT_TRUE(check->Cancelled);
  // The check is cancelled while posting 2 is being looked at, so only posting 1 was counted.
  EXPECT_EQ(check->Checked, 1);
  EXPECT_EQ(refused->text(), "a check for expired postings is already running");
  // Cancelling is no error when nothing runs, and the next check finds the place free again.
  EXPECT_OK(pipeline->CancelExpiryCheck(Context()));
  pipeline.boards->OnCheck = {};
  EXPECT_FALSE(pipeline->CheckQueueExpiry(Context())->Cancelled);
}

TEST_F(ExpiryTest, AnswersForOneJob) {
  auto& expiry = *pipeline.parts().expiry;
  EXPECT_FALSE(expiry.postingExpired(Context(), pipeline.job("lever:acme:1")));
  EXPECT_TRUE(expiry.postingExpired(Context(), pipeline.job("lever:acme:2")));
  EXPECT_EQ(pipeline.job("lever:acme:2").Status, store::StatusFiltered);
}

}  // namespace
}  // namespace quillon::pipeline
