// The program's reader of job boards against imitations of them, and a service that takes its time.
#include "pipeline/boards/discoverer.h"

#include "base/task.h"
#include "boards/boards.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

// Answers searches from memory and records how it was asked. A search is pending as often as
// Pending says, the word "broken" fails, and all others find one job.
class TestSearcher final : public JobSearcher {
 public:
  std::map<std::string, int> Pending;  // how often a search isn't ready, by its words
  int64_t RetryAfter = 0;
  // The words of each request in the order of arrival, repeats included.
  std::vector<std::string> asked;
  int mostAtOnce = 0;

  Result<tasks::SearchJobsResponse> SearchJobs(const Context& context, const sites::GoogleJobsSearch& search) override {
    std::unique_lock lock(mutex_);
    asked.push_back(search.Q);
    mostAtOnce = std::max(mostAtOnce, ++running_);
    // Counts down with each request: 2 means two pending answers, then the result. A search
    // without an entry starts at 0 and is ready at once.
    const bool pending = Pending[search.Q]-- > 0;
    // The lock is released during the sleep, or else calls could never overlap and `mostAtOnce`
    // would stay at 1.
    lock.unlock();
    TRY(context.sleep(5ms));
    lock.lock();
    --running_;
    if (search.Q == "broken") return fail("service says no");
    // The unfinished answer carries a job on purpose: if the discoverer kept it, the lines would
    // show 1 job instead of 0.
    if (pending)
      return tasks::SearchJobsResponse{
          .Jobs = {posting("google_jobs", "", "half", "Not all")}, .Pending = true, .RetryAfterSeconds = RetryAfter};
    return tasks::SearchJobsResponse{.Jobs = {posting("google_jobs", search.Slug(), "1", search.Q)}};
  }

 private:
  std::mutex mutex_;
  int running_ = 0;
};

// Connects a real ats client to imitated boards, and the discoverer to a TestSearcher and a clock
// moved by hand. The counters `waited`, `pending` and `asked` go on across several discoveries in
// one test.
struct DiscovererTest : testing::Test {
  DiscovererTest() { environment.leadTo(*proxy, *authority); }

  // Runs a discovery while the clock jumps over every wait. "key: number of jobs, error".
  std::vector<std::string> discover(const std::vector<jobs::Board>& boards, Duration patience = {}) {
    // Made anew for each discovery, so a test can change or remove the searcher in between.
    ATSDiscoverer discoverer(client, searcher, {.PendingWait = patience, .Clock = &clock});
    std::vector<std::string> lines;
    std::atomic<bool> done = false;
    TaskGroup task;
    // Discover() blocks while it sleeps on the manual clock, so it needs a thread of its own while
    // this one moves the clock.
    task.run("discover", [&] {
      discoverer.Discover(context, boards, {}, [&](ats::BoardResult result) {
        // Counted by the kind of error, which must still be recognizable after the board's key was
        // put in front of it.
        pending += result.Err && result.Err->is(ErrSearchPending);
        lines.push_back(fmt::format("{}: {}{}", boardKey(result.Board), result.Jobs.size(),
                                    result.Err ? ", " + result.Err->text() : ""));
        if (result.Board.Source == "google_jobs" && !result.Jobs.empty()) {
          // The time can be compared exactly, because the clock only moves while somebody sleeps
          // on it.
          EXPECT_EQ(result.Jobs[0].FetchedAt, clock.now());
        }
      });
      // Set after Discover() has returned, so `lines` is complete when the loop below ends.
      done = true;
    });
    while (!done) {
      // Moves in steps of one second, so `waited` counts the seconds that the discoverer slept.
      if (clock.sleepers()) {
        clock.advance(1s);
        ++waited;
      }
      std::this_thread::sleep_for(1ms);
    }
    return lines;
  }
  static jobs::Board search(std::string_view words) {
    // The slug is already canonical, so the same text appears in the board's key and in the
    // request.
    return {"google_jobs", fmt::format("pages=2&q={}", words), "Search"};
  }

  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path());
  standins::Boards boards;
  // This and `boards` are used by the proxy's handler. They are declared before the proxy because
  // members are destroyed in reverse order.
  std::string refused;  // requests with this in their body
  std::unique_ptr<standins::Server> proxy =
      *standins::Server::start({.Certificates = authority}, [this](const auto& request) {
        return !refused.empty() && text::contains(request.Body, refused) ? standins::Reply{.Status = 404}
                                                                         : boards.Answer(request);
      });
  standins::Environment environment;
  // The client below keeps a pointer to this one, so it must be declared first.
  net::Client http;
  std::shared_ptr<ats::Client> client = std::make_shared<ats::Client>(ats::Client::Options{.HTTP = &http});
  std::shared_ptr<TestSearcher> searcher = std::make_shared<TestSearcher>();
  ManualClock clock{testStart};
  Context context;
  int waited = 0;   // seconds
  int pending = 0;  // boards whose search never came
};

TEST_F(DiscovererTest, ReadsBoardsAndSearches) {
  const auto& companies = boards.TheMarket().companies();
  const standins::Company& open = *std::ranges::find(companies, "lever", &standins::Company::Source);
  const auto lines = discover({open.board(),
                               {"lever", "nobody-here", ""},
                               search("nurse"),
                               search("broken"),
                               search("carer"),
                               {"google_jobs", "what=x", ""}});
  // The boards are read at the same time, so their order isn't fixed, and the checks below look
  // for each line anywhere.
  EXPECT_EQ(lines.size(), 6);
  EXPECT_EQ(waited, 0);
  // Three searches reach the searcher, but the default of 2 per host holds for them too.
  EXPECT_LE(searcher->mostAtOnce, 2);
  const auto has = [&](const std::string& line) { EXPECT_THAT(lines, testing::Contains(testing::StartsWith(line))); };
  has(fmt::format("lever:{}: {}", open.Slug, open.Postings.size()));
  // The key appears twice: discover() writes the first, and the second is part of the error.
  has("lever:nobody-here: 0, lever:nobody-here: ");
  has("google_jobs:pages=2&q=nurse: 1");
  has("google_jobs:pages=2&q=broken: 0, google_jobs:pages=2&q=broken: google_jobs/pages=2&q=broken: service says no");
  has("google_jobs:what=x: 0, google_jobs:what=x: google_jobs/what=x: ats: google_jobs search: unknown parameter");
  // Without a searcher, even a readable search must fail.
  searcher.reset();
  EXPECT_THAT(discover({search("nurse")})[0], testing::EndsWith("google_jobs: searches need the backend account"));
  EXPECT_TRUE(discover({}).empty());
}

TEST_F(DiscovererTest, ASearchOnItsWayIsAskedAgainAfterAllOthers) {
  searcher->Pending = {{"nurse", 1}, {"carer", 2}};
  searcher->RetryAfter = 20;
  // The order shows the rounds: midwife is ready at once, nurse in the second round, carer in the
  // third.
  EXPECT_EQ(discover({search("nurse"), search("carer"), search("midwife")}),
            (std::vector<std::string>{"google_jobs:pages=2&q=midwife: 1", "google_jobs:pages=2&q=nurse: 1",
                                      "google_jobs:pages=2&q=carer: 1"}));
  // Two pauses of 20 seconds each, as the service asked.
  EXPECT_EQ(waited, 40);
}

TEST_F(DiscovererTest, PatienceEnds) {
  const std::string never = "google_jobs:pages=2&q=nurse: 0, google_jobs:pages=2&q=nurse: ";
  searcher->Pending = {{"nurse", 100}};
  EXPECT_EQ(discover({search("nurse")}), (std::vector<std::string>{never + "search results are on their way"}));
  // Asked once at the start and then after each of 8 pauses of 15 seconds.
  EXPECT_EQ(std::tuple(searcher->asked.size(), waited, pending), std::tuple(9, 120, 1));

  EXPECT_THAT(discover({search("nurse")}, -1s)[0], testing::StartsWith(never));  // not at all
  // Only one more request and no more waiting, but the search still counts as pending.
  EXPECT_EQ(std::tuple(searcher->asked.size(), waited, pending), std::tuple(10, 120, 2));

  TaskGroup user;
  // Cancels only once the discoverer sleeps, so that the pause itself is interrupted and not the
  // first request.
  user.run("cancel", [&] {
    EXPECT_TRUE(clock.awaitSleeper());
    context.cancel();
  });
  // The search is reported even though the context has ended.
  EXPECT_EQ(discover({search("nurse")}).size(), 1);
  EXPECT_EQ(pending, 3);
}

TEST_F(DiscovererTest, ATroubledRoleSearchKeepsTheNewestPostings) {
  const standins::Company* largest = nullptr;
  for (const standins::Company& company : boards.TheMarket().companies())
    if (company.Source == "workday" && (!largest || company.Postings.size() > largest->Postings.size()))
      largest = &company;
  // Only the search for this one role fails; the board's other requests are answered.
  refused = "\"searchText\":\"analyst\"";
  ats::BoardResult found;
  ATSDiscoverer(client, nullptr)
      .Discover(context, {largest->board()}, {.Queries = {"analyst", "engineer"}},
                [&](ats::BoardResult result) { found = std::move(result); });
  EXPECT_GT(found.Jobs.size(), 200);
  // Stops the test here if there is no error, because the next check reads its text.
  ASSERT_TRUE(found.Err);
  EXPECT_THAT(found.Err->text(),
              testing::AllOf(testing::HasSubstr(": searching it for your roles: search \"analyst\": "),
                             testing::EndsWith(" (its newest postings are in)")));
}

}  // namespace
}  // namespace quillon::pipeline
