/*
 * Checks when the service is asked about boards and job titles, how long a failure holds back the
 * next request, and what is served meanwhile. A `TestPipeline` with a clock moved by hand runs the
 * code, while callbacks on its client play the service, note what they are asked and fail on
 * demand. The tests compare the number of noted requests around a change of the profile, the clock
 * or the answer. The callbacks are set before `pipeline.open()`, and what a test took from
 * `parts()` is fetched again after another open.
 */
#include "pipeline/background_internal.h"
#include "pipeline/boards/learned_internal.h"
#include "pipeline/boards/picks_internal.h"
#include "pipeline/boards/titles.h"
#include "pipeline/boards/titles_internal.h"
#include "pipeline/settings_internal.h"
#include "pipeline/test_pipeline.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {
namespace {

Error refusal(int status) { return errorf("boards: {}", Error::of(tasks::Error{.Status = status})); }

struct PicksTest : testing::Test {
  PicksTest() {
    pipeline.client->OnPicks = [this](const Context& context,
                                      const tasks::PicksRequest& request) -> Result<tasks::PicksResponse> {
      // Noted before the context and `failure` are looked at, so that a refused request counts
      // too. The tests of failures depend on it.
      asked.push_back(request);
      TRY(context.check());
      if (failure) return fail(*failure);
      return answer;
    };
    pipeline.open();
  }
  store::BoardPicks summary() { return *pipeline->GetSettings(Context())->Picks; }
  // Reading the settings is what sets off a request. The result is the total since the fixture was
  // built, so an unchanged number means that the last answer, or the pause after a failure, was
  // respected.
  size_t asks() {
    summary();
    return asked.size();
  }

  TestPipeline pipeline;
  std::vector<tasks::PicksRequest> asked;
  std::optional<Error> failure;
  tasks::PicksResponse answer{
      .Families = {"engineering"}, .Boards = {{"lever", "acme", "Acme"}}, .Learned = {{"ashby", "globex", "Globex"}}};
};

TEST_F(PicksTest, AreAskedOnceADayForTheSameCandidate) {
  const store::BoardPicks picks = summary();
  EXPECT_EQ(std::tuple(picks.Count, picks.Learned, picks.Status, picks.UpdatedAt),
            std::tuple(2, 1, "", "2026-12-01T09:00:00Z"));
  EXPECT_EQ(picks.Countries, (std::vector<std::string>{"pt"}));
  ASSERT_EQ(asks(), 1);
  EXPECT_EQ(asked[0].TargetRoles, (std::vector<std::string>{"Backend Engineer"}));
  EXPECT_FALSE(asked[0].Searches.empty());

  // At 23 hours the answer still holds. The further hour below makes exactly 24, which already
  // counts as too old.
  pipeline.clock.advance(23h);
  EXPECT_EQ(asks(), 1);
  pipeline.open();  // another start of the program knows the answer too
  EXPECT_EQ(asks(), 1);
  pipeline.clock.advance(1h);
  EXPECT_EQ(asks(), 2);
  // The last answer now lies two hours in the future and is taken as outdated. Otherwise a clock
  // that was set far back would keep it in use for much longer than a day.
  pipeline.clock.advance(-2h);  // the computer's clock was set back
  EXPECT_EQ(asks(), 3);
  pipeline.profile.Skills.push_back("Rust");
  EXPECT_EQ(asks(), 4);
}

TEST_F(PicksTest, AFailureIsNotRepeatedAtOnce) {
  struct Case {
    Error failure;
    Duration pause;  // until the same is asked again
  };
  for (const Case& each : {Case{refusal(503), 5min}, Case{refusal(404), 15min}, Case{refusal(401), 0s},
                           Case{errorf("x: {}", tasks::ErrNotSignedIn), 0s}}) {
    SCOPED_TRACE(each.failure.text());
    failure = each.failure;
    // The changed profile makes this a new request, so the pause that the case before has left
    // behind doesn't hold it back.
    pipeline.profile.Skills.push_back("one more");
    const size_t before = asks();
    if (each.pause > 0s) {
      // For the 503 this is 299 s, still within the pause, and the second added below completes
      // the 300 s. Cases without a pause skip this step.
      pipeline.clock.advance(each.pause - 1s);
      EXPECT_EQ(asks(), before);
    }
    pipeline.clock.advance(1s);
    EXPECT_EQ(asks(), before + 1);
    // The pause belongs to the request that failed, not to the service as a whole: another profile
    // is asked about at once.
    pipeline.profile.Skills.push_back("another candidate");
    EXPECT_EQ(asks(), before + 2);
  }
  EXPECT_EQ(summary().Status, "none");
  failure.reset();
  pipeline.clock.advance(15min);
  EXPECT_EQ(summary().Status, "");
  failure = refusal(500);
  // This makes a new request, which fails while an answer for an earlier profile exists. That is
  // the difference between "stale" here and "none" above, where no request had succeeded yet.
  pipeline.profile.Skills.clear();
  EXPECT_EQ(summary().Status, "stale");
  EXPECT_EQ(summary().Count, 2);  // the old ones serve meanwhile
}

TEST_F(PicksTest, ALearnedBoardIsOfferedAndShownAsTheUsersOwnFind) {
  summary();
  ASSERT_OK(pipeline.parts().learned->learnFrom(
      {posting("ashby", "globex", "1", "Engineer"), posting("gupy", "initech", "1", "Engineer"),
       posting("gupy", "initech", "2", "Tester"), posting("himalayas", "x", "1", "No company's board")}));
  const store::Settings settings = *pipeline->GetSettings(Context());
  // Neither the clock nor the profile has changed, so it is the newly learned boards that cause
  // the second request.
  ASSERT_EQ(asked.size(), 2);
  ASSERT_EQ(asked[1].Learned.size(), 2);
  EXPECT_EQ(asked[1].Learned[1].Jobs, 2);
  std::vector<std::string> boards;
  for (const auto& board : settings.Boards)
    if (board.Source != googleJobs) boards.push_back(fmt::format("{} {} {}", board.Slug, board.Enabled, board.Found));
  // The service picked acme by itself. It also returned globex, which was learned here, so that
  // one is on. It didn't return initech, which is therefore listed but off.
  EXPECT_EQ(boards, (std::vector<std::string>{"acme true ", "globex true yours", "initech false yours"}));
}

TEST_F(PicksTest, AReaderWhoseContextEndsLeavesTheQueue) {
  const Context slow;
  Signal started;
  std::mutex mutex;
  bool asking = false;
  pipeline.client->OnPicks = [&](const Context& context, const tasks::PicksRequest&) -> Result<tasks::PicksResponse> {
    {
      std::lock_guard lock(mutex);
      asking = true;
    }
    started.notify();
    TRY(context.sleep(1min));
    return answer;
  };
  pipeline.open();
  TaskGroup readers;
  readers.run("slow", [&] { (void)pipeline->GetSettings(slow); });
  std::unique_lock lock(mutex);
  // Waits until the slow reader is inside the callback. Otherwise the second reader could come
  // first, and there would be no queue to leave.
  ASSERT_OK(Context().withTimeout(60s).wait(lock, started, [&] { return asking; }));
  const auto before = std::chrono::steady_clock::now();
  (void)pipeline->GetSettings(Context().withTimeout(50ms));
  // Ends the sleep in the callback, so that the group can be joined long before the minute is
  // over.
  slow.cancel();
  readers.wait();
  EXPECT_LT(std::chrono::steady_clock::now() - before, 30s);  // the other one would ask for a minute
}

// ---- learned boards -----------------------------------------------------------------------------------------------

TEST_F(PicksTest, LearnedBoardsAreReportedFiftyAtATime) {
  std::vector<std::string> reported;
  std::optional<Error> refused;
  pipeline.client->OnReport = [&](const Context& context,
                                  const std::vector<tasks::BoardReport>& boards) -> Result<void> {
    TRY(context.check());
    if (refused) return fail(*refused);
    for (const auto& board : boards) reported.push_back(board.Slug);
    return {};
  };
  pipeline.open();
  LearnedBoards& learned = *pipeline.parts().learned;
  std::vector<std::string> wanted;
  for (int i = 0; i < 60; ++i) {
    wanted.push_back(fmt::format("b{}", i));
    ASSERT_OK(learned.learnFrom({posting("lever", wanted.back(), "1", "Engineer")}));
    pipeline.clock.advance(1s);
  }
  const auto report = [&](const Context& context) {
    learned.startSyncLearned(context);
    pipeline.parts().background->wait();
    return reported.size();
  };
  refused = tasks::ErrNotSignedIn;
  EXPECT_EQ(report(Context()), 0);
  refused.reset();
  const Context over;
  over.cancel();
  EXPECT_EQ(report(over), 0);
  // The 60 boards go out as 50 and then 10, and a third call has nothing left. The two failures
  // above marked nothing as reported: the first success begins with b0, as the comparison with
  // `wanted` shows.
  EXPECT_EQ(report(Context()), 50);
  EXPECT_EQ(report(Context()), 60);
  EXPECT_EQ(report(Context()), 60);
  EXPECT_EQ(reported, wanted);

  ASSERT_OK(learned.learnFrom({posting("lever", "late", "1", "Engineer")}));
  pipeline->StopBackground();
  EXPECT_EQ(report(Context()), 60);
}

// ---- title classes ------------------------------------------------------------------------------------------------

struct TitlesTest : testing::Test {
  TitlesTest() {
    pipeline.client->OnClassify = classify;
    pipeline.open();
    book = pipeline.parts().titles.get();
  }
  size_t asks(const std::vector<std::string>& titles) {
    // Emptied first, so the result and `sizes` describe this call alone, while `asks()` of the
    // other fixture counts on.
    sizes.clear();
    book->ensureClasses(Context(), titles);
    return sizes.size();
  }
  static std::vector<std::string> many(int count, std::string_view name = "Title") {
    std::vector<std::string> titles;
    for (int i = 0; i < count; ++i) titles.push_back(fmt::format("{} {}", name, i));
    return titles;
  }

  std::vector<size_t> sizes;  // of the requests
  std::optional<Error> failure;
  bool silent = false;  // the service takes the question and never answers
  std::string version = "v1";
  size_t lacking = 0;
  std::function<Result<tasks::ClassifyTitlesResponse>(const Context&, const std::vector<std::string>&)> classify =
      [this](const Context& context, const std::vector<std::string>& titles) -> Result<tasks::ClassifyTitlesResponse> {
    sizes.push_back(titles.size());
    if (silent) TRY(context.sleep(1min));
    TRY(context.check());
    if (failure) return fail(*failure);
    tasks::ClassifyTitlesResponse answer{.Version = version};
    // Leaves out as many classes as `lacking` says: with 1 and a batch of 500, 499 come back.
    for (size_t i = lacking; i < titles.size(); ++i)
      answer.Classes.push_back({.Families = {titles[i].starts_with("Nurse") ? "healthcare_clinical" : "engineering"}});
    return answer;
  };
  TestPipeline pipeline;
  TitleBook* book = nullptr;
};

TEST_F(TitlesTest, AreAskedForInBatchesAndRemembered) {
  const std::vector<std::string> titles = many(1200);
  EXPECT_EQ(asks(titles), 3);
  EXPECT_EQ(sizes, (std::vector<size_t>{500, 500, 200}));
  EXPECT_EQ(asks(titles), 0);
  pipeline.open();  // the next start finds them in the database
  // The pointer has to be taken from the new parts. `Class` finds nothing until `asks` has loaded
  // the stored classes, which takes no request.
  book = pipeline.parts().titles.get();
  EXPECT_FALSE(book->Class("Title 7"));
  EXPECT_EQ(asks(titles), 0);
  EXPECT_TRUE(book->Class("Title 7"));

  // Long titles are the same when they begin the same; a character is never cut in half.
  const std::string longTitle = std::string(299, 'x') + "ç and more";
  // The ç would take bytes 300 and 301, so the cut at 300 bytes leaves just the 299 x. Both long
  // titles become this one key, and the empty and the blank title are dropped.
  EXPECT_EQ(asks({"", "  ", longTitle, longTitle + "!"}), 1);
  EXPECT_EQ(sizes[0], 1);
  EXPECT_TRUE(book->Class(std::string(299, 'x')));
}

TEST_F(TitlesTest, AFailurePausesAskingButNotReading) {
  struct Case {
    std::optional<Error> failure;
    Duration pause;
  };
  for (const Case& each :
       {Case{refusal(500), 2min}, Case{{}, 2min}, Case{refusal(404), 15min}, Case{refusal(401), 0s}}) {
    failure = each.failure;
    lacking = 1;  // without an error of its own, the answer is one class short
    // 600 titles would need two requests, of 500 and 100. A failure of the first also ends the
    // rest.
    EXPECT_EQ(asks(many(600)), 1);
    if (each.pause > 0s) {
      EXPECT_EQ(asks(many(600)), 0);
      pipeline.clock.advance(each.pause);
    }
  }
  failure.reset();
  lacking = 0;
  // The 401 of the last case has left no pause, so both batches go out although the clock hasn't
  // moved since.
  EXPECT_EQ(asks(many(600)), 2);
}

TEST_F(TitlesTest, ASilentServiceIsNotWaitedForAgainAtOnce) {
  silent = true;
  // The limit runs out before a first answer while the caller's context is still alive, which
  // counts as a failure of the service.
  book->ensureClasses(Context(), many(3), 20ms);
  EXPECT_EQ(asks(many(3)), 0);
  silent = false;
  pipeline.clock.advance(2min);
  EXPECT_EQ(asks(many(3)), 1);
}

TEST_F(TitlesTest, ANewClassifierDiscardsEverything) {
  asks({"Engineer", "Nurse"});
  version = "v2";
  asks({"Nurse II"});
  EXPECT_FALSE(book->Class("Nurse"));
  EXPECT_TRUE(book->Class("Nurse II"));
  // Nurse II was added after the old classes had been discarded, so it is still known and just the
  // other two are asked for.
  EXPECT_EQ(asks({"Engineer", "Nurse", "Nurse II"}), 1);
  EXPECT_EQ(sizes[0], 2);
}

TEST_F(TitlesTest, SuggestRolesFromTheCareer) {
  profile::Profile profile = profile::New();
  profile.Basics.Headline = "Nurse";
  profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Current = true}};
  const auto roles = SuggestRoles(Context(), classify, profile);
  EXPECT_THAT(roles, testing::UnorderedElementsAre("Nurse", "Backend Engineer"));
  EXPECT_TRUE(SuggestRoles(Context(), nullptr, profile).empty());
  failure = refusal(500);
  EXPECT_TRUE(SuggestRoles(Context(), classify, profile).empty());

  // The titles of a profile are asked for before its jobs are judged.
  failure.reset();
  // The refusal above went straight to `classify` and not through the book, so no pause keeps the
  // book from asking.
  book->ensureProfileClasses(Context(), profile);
  EXPECT_TRUE(book->Class("Backend Engineer") && book->Class("Nurse"));
}

}  // namespace
}  // namespace quillon::pipeline
