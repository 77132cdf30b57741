/*
 * Checks how preferences are derived and how stored jobs are judged again when the profile
 * changes. The refilter tests put jobs into the store of a test pipeline, open it, run Refilter
 * and then read back status, reason and relevance. Titles are classified by a function in the test
 * client, which can be made to fail or to wait. Changes to the pipeline's profile between two runs
 * stand for the user's edits.
 */
#include "judge/reasons.h"
#include "pipeline/background_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

using testing::HasSubstr;

// Home is added only if no entry names a place. Blank entries and home office don't count as one,
// while Porto does. The home is trimmed, and a blank one is ignored.
TEST(RulesTest, TakesTheCandidatesOwnPlaceWhenHeNamesNone) {
  const struct {
    std::vector<std::string> locations;
    const char* home;
    std::vector<std::string> expected;
  } cases[] = {
      {{}, "Lisbon, Portugal", {"Lisbon, Portugal"}},
      {{"Remote"}, " Lisbon, Portugal ", {"Remote", "Lisbon, Portugal"}},
      {{" ", "home office"}, "Lisbon", {" ", "home office", "Lisbon"}},
      {{"Remote", "Porto"}, "Lisbon", {"Remote", "Porto"}},
      {{"Remote"}, " ", {"Remote"}},
  };
  for (const auto& [locations, home, expected] : cases) {
    profile::Profile profile;
    profile.Preferences.Locations = List<std::string>(locations);
    profile.Basics.Location = home;
    EXPECT_EQ(std::vector<std::string>(screenPrefs(profile).Locations), expected);
    // The profile itself must stay as it was.
    EXPECT_EQ(std::vector<std::string>(profile.Preferences.Locations), locations);
  }
}

struct RefilterTest : testing::Test {
  TestPipeline pipeline;
  bool classifies = true;

  // Titles with "engineer" in them are engineering; the service may be unable to tell.
  RefilterTest() {
    pipeline.client->OnClassify =
        [this](const Context&, const std::vector<std::string>& titles) -> Result<tasks::ClassifyTitlesResponse> {
      if (!classifies) return fail("busy");
      return classified(titles);
    };
  }
  // Stores a job and sets it aside for the given reason, as an earlier judgement would have done.
  store::JobRecord putAside(const jobs::Job& job, std::string_view reason) {
    pipeline.put(job);
    EXPECT_TRUE(*pipeline.store->SetPrefiltered(job.ID, reason));
    return pipeline.job(job.ID);
  }
};

// One run over jobs in different states. The jobs derived from the Tokyo posting all have a place
// that doesn't suit, so what happens to each depends on its state or source alone.
TEST_F(RefilterTest, JudgesEveryUnscoredJobAnew) {
  jobs::Job tokyo = posting("lever", "a", "tokyo", "Backend Engineer");
  tokyo.Location = "Tokyo, Japan";
  tokyo.WorkMode = "onsite";
  const auto variant = [&](const char* id) {
    jobs::Job job = tokyo;
    job.ExternalID = id;
    job.ID = fmt::format("lever:a:{}", id);
    return job;
  };
  jobs::Job byHand = variant("hand");
  // Added by hand, so it stays in spite of its place and is rated 100.
  byHand.Source = "manual";

  pipeline.put(tokyo);
  pipeline.put(posting("lever", "a", "fits", "Backend Engineer"));
  pipeline.put(variant("scored"), store::StatusScored, 80);
  pipeline.put(byHand);
  pipeline.put(variant("closed"), store::StatusFiltered, {}, "Filtered: the posting is closed");
  // Set aside for a place that isn't the posting's own, so the reason no longer holds and the job
  // comes back.
  putAside(posting("lever", "a", "back", "Backend Engineer"), judge::LocationReason("Berlin"));
  // It still doesn't suit, but the reason must now name Tokyo.
  putAside(variant("reworded"), judge::LocationReason("Osaka"));
  // What the description demands is judged again too.
  jobs::Job german = posting("lever", "a", "german", "Backend Engineer");
  german.DescriptionText += " Fluent German is required for this position.";
  // German is missing here. The job had been set aside for its place and now stays aside because
  // of the language.
  pipeline.profile.Languages = {{.Name = "English", .Level = "Fluent"}, {.Name = "Portuguese", .Level = "Native"}};
  putAside(german, judge::LocationReason("Berlin"));

  pipeline.open();
  const auto result = pipeline->Refilter(Context());
  ASSERT_FALSE(result.Err) << result.Err->text();
  // tokyo is set aside and back returns. reworded and german only get another reason, which isn't
  // counted.
  EXPECT_EQ(result.Changed, 2);
  EXPECT_EQ(pipeline.events.count("jobs:changed"), 1);

  EXPECT_THAT(pipeline.job("lever:a:tokyo").FilteredReason, HasSubstr("Tokyo"));
  EXPECT_EQ(pipeline.job("lever:a:fits").Status, store::StatusNew);
  EXPECT_EQ(pipeline.job("lever:a:scored").Status, store::StatusScored);
  EXPECT_EQ(pipeline.job("lever:a:hand").Status, store::StatusNew);
  EXPECT_EQ(pipeline.job("lever:a:closed").FilteredReason, "Filtered: the posting is closed");
  EXPECT_EQ(pipeline.job("lever:a:back").Status, store::StatusNew);
  EXPECT_THAT(pipeline.job("lever:a:reworded").FilteredReason, HasSubstr("Tokyo"));
  EXPECT_THAT(pipeline.job("lever:a:german").FilteredReason, HasSubstr("German"));

  EXPECT_EQ(*pipeline.store->Relevance("lever:a:hand"), 100);
  EXPECT_GT(*pipeline.store->Relevance("lever:a:fits"), 0);
  EXPECT_GT(*pipeline.store->Relevance("lever:a:back"), 0);

  // The second run finds each job as the first one left it, so it reports no change and sends no
  // further event.
  const auto again = pipeline->Refilter(Context());
  EXPECT_EQ(again.Changed, 0);
  EXPECT_EQ(pipeline.events.count("jobs:changed"), 1);
}

TEST_F(RefilterTest, TakesBackAVerdictOnARoleOnlyWhenTheTitleIsKnown) {
  putAside(posting("lever", "a", "1", "Backend Engineer"), judge::RoleReason("Backend Engineer"));
  // A blank role needs no class. Otherwise the verdict could never be withdrawn here.
  pipeline.profile.Preferences.TargetRoles.emplace_back(" ");  // left blank: nothing to know about it
  classifies = false;
  pipeline.open();
  // The title has no class yet, so the job stays aside although the rules no longer object to its
  // role.
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 0);
  EXPECT_EQ(pipeline.job("lever:a:1").Status, store::StatusFiltered);
  classifies = true;
  pipeline.clock.advance(1h);
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 1);
  EXPECT_EQ(pipeline.job("lever:a:1").Status, store::StatusNew);
}

TEST_F(RefilterTest, AWiderLevelBringsBackWhatWasSetAsideForIt) {
  pipeline.profile.Preferences.Seniority = {"senior"};
  pipeline.put(posting("lever", "a", "junior", "Junior Backend Engineer"), store::StatusFiltered, {},
               "Filtered: seniority junior doesn't match");
  pipeline.put(posting("lever", "a", "intern", "Backend Engineer Intern"), store::StatusFiltered, {},
               "Filtered: seniority intern doesn't match");
  pipeline.open();
  // The first run has no earlier levels to compare with. It stores the present ones and brings
  // nothing back.
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 0);
  pipeline.profile.Preferences.Seniority = {"senior", "junior"};
  // Now the stored levels differ from the profile's. The junior job suits the wider choice and
  // returns, while the intern job still has a level that wasn't chosen.
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 1);
  EXPECT_EQ(pipeline.job("lever:a:junior").Status, store::StatusNew);
  EXPECT_EQ(pipeline.job("lever:a:intern").Status, store::StatusFiltered);
}

TEST_F(RefilterTest, StopsWithItsContext) {
  pipeline.put(posting("lever", "a", "1", "Backend Engineer"));
  pipeline.open();
  const Context context;
  // Cancelled before the run begins, so the caller must get the error and not an empty success.
  context.cancel();
  const auto result = pipeline->Refilter(context);
  ASSERT_TRUE(result.Err);
  EXPECT_TRUE(result.Err->is(ErrCancelled));
}

// Several portions, judged by several threads: nothing is passed over and nothing comes twice.
TEST_F(RefilterTest, JudgesBehindASaveForTheNewestProfileOnly) {
  jobs::Job tokyo = posting("lever", "a", "1", "Backend Engineer");
  tokyo.Location = "Tokyo, Japan";
  tokyo.WorkMode = "onsite";
  pipeline.put(tokyo);
  // Both are atomic because the judgement runs on a background thread while the test watches and
  // changes them.
  std::atomic<int> asked = 0;
  std::atomic<bool> hangs = true;
  pipeline.client->OnClassify = [&](const Context& context,
                                    const std::vector<std::string>& titles) -> Result<tasks::ClassifyTitlesResponse> {
    ++asked;
    // The wait ends early with an error when its context is cancelled. This is how a newer
    // judgement gets rid of one that hangs.
    if (hangs) TRY(context.sleep(1min));
    return classified(titles);
  };
  pipeline.open();
  pipeline->RefilterSoon();
  while (!asked) std::this_thread::sleep_for(1ms);
  pipeline.open();  // the program ends in the middle of it
  // The first judgement was cut off before it wrote anything. Its mark stays in the store, and
  // RefilterUnfinished goes by that.
  EXPECT_EQ(pipeline.job(tokyo.ID).Status, store::StatusNew);

  pipeline->RefilterUnfinished();
  while (asked < 2) std::this_thread::sleep_for(1ms);
  // Must come before the next call, or the new judgement would hang as well.
  hangs = false;
  pipeline->RefilterSoon();  // ends the one that waits for the service
  pipeline.parts().background->wait();
  EXPECT_EQ(pipeline.job(tokyo.ID).Status, store::StatusFiltered);
  // The finished judgement has cleared the mark, so the next start has nothing to repeat and the
  // service isn't asked again.
  const int before = asked;
  pipeline.open();
  pipeline->RefilterUnfinished();
  pipeline.parts().background->wait();
  EXPECT_EQ(asked, before) << "nothing is left";
}

// Enough jobs for 25 portions of a hundred, which the threads share. An exact count shows that no
// job is left out or counted twice.
TEST_F(RefilterTest, JudgesManyJobs) {
  std::vector<jobs::Job> jobs;
  for (int i = 0; i < 2500; ++i) {
    jobs.push_back(posting("lever", "a", std::to_string(i), "Backend Engineer"));
    // The odd half, 1250 jobs, is in Tokyo and is set aside by the first run.
    if (i % 2) {
      jobs.back().Location = "Tokyo, Japan";
      jobs.back().WorkMode = "onsite";
    }
  }
  ASSERT_TRUE(pipeline.store->UpsertJobs(jobs, testStart));
  pipeline.open();
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 1250);
  // Now the Tokyo half returns and the other half is set aside: 1250 + 1250 = 2500. With a hundred
  // moves from each portion read, the 300 at which changes are handed over for writing are reached
  // after three portions at the latest.
  pipeline.profile.Preferences.Locations = {"Japan"};
  EXPECT_EQ(pipeline->Refilter(Context()).Changed, 2500);  // both halves change places
}

}  // namespace
}  // namespace quillon::pipeline
