/*
 * Takes jobs found on LinkedIn through their stages by way of the pipeline's service. A list of
 * cards is imported, a waiting job is picked to be read, and the posting that was read either
 * gives way to the employer's own or completes the job in place. The stages meet in the stored id,
 * "linkedin:jobs:" followed by LinkedIn's number, with which the tests look into the store. The
 * tests of upgrades import first, because a number that no search has brought gets no upgrade.
 */
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

struct LinkedInJobsTest : testing::Test, TestPipeline {
  LinkedInJobsTest() { open(); }
  // The company and location are the same for each card, so a stored job matches a card once it
  // has these and the card's title.
  static LinkedInCard card(std::string id, std::string title, bool easyApply = false) {
    return {.JobID = std::move(id),
            .Title = std::move(title),
            .Company = "Acme",
            .Location = "Lisbon, Portugal (Remote)",
            .EasyApply = easyApply};
  }
  static LinkedInPosting read(std::string id, std::string apply = "", bool easyApply = false) {
    return {.JobID = std::move(id),
            .Title = "Backend Engineer",
            .Company = "Acme",
            .Location = "Lisbon, Portugal",
            .Description = "We look for somebody who writes services in C++ and keeps them running.",
            .ApplyURL = std::move(apply),
            .EasyApply = easyApply};
  }
  // A failed import is reported here and gives an empty result, so the caller's comparison fails
  // too instead of reading a value that isn't there.
  LinkedInImport import(const std::vector<LinkedInCard>& cards) {
    const auto result = service->ImportLinkedInJobs(Context(), cards);
    EXPECT_OK(result);
    return result.value_or(LinkedInImport());
  }
};

TEST_F(LinkedInJobsTest, ASearchGivesEachJobOnce) {
  jobs::Job known = posting("lever", "acme", "1", "Data Engineer");
  known.Company = "Acme";
  known.Location = "Lisbon, Portugal (Remote)";
  put(known);
  // Six cards are read. The first three lack a usable number or a title and count nowhere else.
  // The repeated 1000002 is added once, and its second card doesn't count as known. 1000003
  // matches the stored job from the other board.
  const std::vector<LinkedInCard> cards{card("12", "Too short"),
                                        card("12a45", "No number"),
                                        card("1000001", ""),
                                        card("1000002", "Backend Engineer"),
                                        card("1000002", "Backend Engineer"),
                                        card("1000003", "Data Engineer")};
  const LinkedInImport first = import(cards);
  EXPECT_EQ(first, (LinkedInImport{.Read = 6, .Added = 1, .Known = 1, .Waiting = 1}));
  const store::JobRecord waiting = job("linkedin:jobs:1000002");
  EXPECT_TRUE(waiting.Job.DetailsPending);
  EXPECT_EQ(waiting.Job.ApplyURL, "https://www.linkedin.com/jobs/view/1000002/");
  // Now 1000002 is known as well, which makes two, and it still waits for its description.
  EXPECT_EQ(import(cards), (LinkedInImport{.Read = 6, .Known = 2, .Waiting = 1}));
}

// The service may take many seconds to tell what a title stands for.
TEST_F(LinkedInJobsTest, NobodyWaitsWhileTheServiceIsAsked) {
  std::atomic<bool> answered = false;
  std::jthread other;
  // This runs in the middle of the import. If the import kept its lock while asking, the other
  // thread couldn't finish before the import went on, and the wait of ten seconds would fail.
  client->OnClassify = [&](const Context&, const std::vector<std::string>& titles) {
    // Further calls must not start a second thread. The thread is declared after the flag that it
    // sets, so it is joined before the flag goes away.
    if (!other.joinable())
      other = std::jthread([&] {
        EXPECT_OK(service->NextLinkedInJob(Context(), {}));
        answered = true;
      });
    EXPECT_TRUE(becomes([&] { return answered.load(); }, 10s));
    return classified(titles);
  };
  EXPECT_EQ(import({card("1000001", "Backend Engineer")}).Added, 1);
  EXPECT_TRUE(answered);
}

TEST_F(LinkedInJobsTest, JobsWithAnApplyLinkOfTheirOwnComeFirst) {
  import({card("1000001", "Backend Engineer", true), card("1000002", "Backend Engineer", true),
          card("1000003", "Backend Engineer")});
  const auto next = [&](const std::vector<std::string>& tried) {
    const auto found = service->NextLinkedInJob(Context(), tried);
    EXPECT_OK(found);
    return *found ? (*found)->JobID : "none";
  };
  EXPECT_EQ(next({}), "1000003");
  // The tried jobs are given by stored id, although the answer is LinkedIn's number. Which of the
  // two Easy Apply jobs follows is left open.
  EXPECT_NE(next({"linkedin:jobs:1000003"}), "none");
  EXPECT_EQ(next({"linkedin:jobs:1000001", "linkedin:jobs:1000002", "linkedin:jobs:1000003"}), "none");
}

TEST_F(LinkedInJobsTest, APostingBecomesTheEmployersOwnWhereThatIsKnown) {
  import({card("1000001", "Backend Engineer")});
  const auto upgraded = *service->UpgradeLinkedInJob(
      Context(), read("1000001", "https://jobs.lever.co/acme/5ac21346-8e0c-4494-8e7a-3eb92ff77902"), false);
  ASSERT_TRUE(upgraded);
  EXPECT_EQ(upgraded->ATS, "lever");
  EXPECT_THAT(upgraded->Result.Job.ID, StartsWith("lever:acme:"));
  EXPECT_EQ(*service->LinkedInWaiting(Context()), 0);
  EXPECT_FALSE(store->Job("linkedin:jobs:1000001"));
  EXPECT_EQ(import({card("1000001", "Backend Engineer")}).Known, 1);  // the search shows it again
}

TEST_F(LinkedInJobsTest, WhatHeDiscardsWhileItIsReadStaysDiscarded) {
  import({card("1000001", "Backend Engineer")});
  ASSERT_OK(service->SkipJob(Context(), "linkedin:jobs:1000001", "no"));
  const auto upgraded = *service->UpgradeLinkedInJob(
      Context(), read("1000001", "https://jobs.lever.co/acme/5ac21346-8e0c-4494-8e7a-3eb92ff77902"), false);
  EXPECT_FALSE(upgraded);
  EXPECT_EQ(job("linkedin:jobs:1000001").Status, store::StatusSkipped);
  // A total of one shows that no job from the employer's board was added beside the discarded one.
  EXPECT_EQ(service->ListJobs(Context(), {})->Total, 1);
}

TEST_F(LinkedInJobsTest, AnyOtherIsCompletedWhereItStands) {
  import({card("1000001", "Backend Engineer")});
  // The address is the one that led to the employer's board above, but this posting also has Easy
  // Apply and the job keeps its LinkedIn id.
  const auto posting = read("1000001", "https://jobs.lever.co/acme/5ac21346-8e0c-4494-8e7a-3eb92ff77902", true);
  auto upgraded = *service->UpgradeLinkedInJob(Context(), posting, true);
  ASSERT_TRUE(upgraded);
  EXPECT_FALSE(upgraded->Result.Existing);
  const store::JobRecord done = job("linkedin:jobs:1000001");
  EXPECT_THAT(done.Job.DescriptionText, StartsWith("Found on LinkedIn (Easy Apply: apply there yourself).\n\nWe look"));
  EXPECT_EQ(done.Job.ApplyURL, "https://www.linkedin.com/jobs/view/1000001/");
  EXPECT_FALSE(done.Job.DetailsPending);
  EXPECT_EQ(*store->Relevance(done.Job.ID), 100);

  // The job has its description by now, so a second reading reports it as existing.
  upgraded = *service->UpgradeLinkedInJob(Context(), posting, true);
  EXPECT_TRUE(upgraded->Result.Existing);
  EXPECT_FALSE(*service->UpgradeLinkedInJob(Context(), read("1000009"), true));  // never seen in a search
}

}  // namespace
}  // namespace quillon::pipeline
