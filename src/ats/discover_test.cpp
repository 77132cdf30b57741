/*
 * Checks how DiscoverStream shares out its places and reports failures, which copies Dedupe drops,
 * and which remote boards RemoteBoards picks for roles, countries and families. The reading
 * functions are lambdas in the tests, so no network is used. State that the reading threads share
 * is kept under a mutex, except where a limit of one board lets no two reads overlap. The expected
 * lists are compared in order, so they fix the sorting of the results too.
 */
#include "ats/discover.h"

#include <gtest/gtest.h>

#include "ats/remote_boards.h"
#include "base/manual_clock.h"

namespace quillon::ats {
namespace {

// The slugs are "0" to count - 1, which lets a test treat one board differently; the company stays
// empty.
std::vector<jobs::Board> boardsOf(const std::string& source, int count) {
  std::vector<jobs::Board> boards;
  for (int i = 0; i < count; ++i) boards.push_back({source, std::to_string(i), ""});
  return boards;
}

TEST(Discover, KeepsTheLimitsAndTheLongestLineBusy) {
  // The small boards come first in the list while the large ones form the longer line, so the
  // order of the list alone would not keep the large host busy.
  auto boards = boardsOf("small", 3);
  for (const auto& board : boardsOf("large", 20)) boards.push_back(board);
  std::mutex mutex;
  std::map<std::string, int> running, most;
  // Looks at the highest number seen so far, not at the present one. Once two large boards have
  // met, every later one passes at once, even the last, which may run alone.
  const auto met = [&] {
    std::lock_guard lock(mutex);
    return most["large"] >= 2;
  };
  int reported = 0;
  DiscoverStream(
      Context(),
      [&](const Context&, const jobs::Board& board) -> BoardRead {
        {
          std::lock_guard lock(mutex);
          most[board.Source] = std::max(most[board.Source], ++running[board.Source]);
        }
        if (board.Source == "large") { EXPECT_TRUE(becomes(met)) << "one at a time"; }
        std::this_thread::sleep_for(2ms);  // a third one would come meanwhile
        std::lock_guard lock(mutex);
        --running[board.Source];
        return {};
      },
      boards, [&](const BoardResult&) { ++reported; });  // on this thread: needs no lock
  EXPECT_EQ(reported, 23);
  // The waiting above shows that two do run together, and the short sleep gives a wrongly started
  // third the time to raise this count.
  EXPECT_EQ(most["large"], 2);
  std::string order;
  // Writes to `order` without a lock, which works only because the call below allows a single
  // board at a time.
  const auto note = [&](const Context&, const jobs::Board& board) -> BoardRead {
    return order += board.Source[0], BoardRead();
  };
  DiscoverStream(Context(), note, {{"a", "", ""}, {"b", "", ""}, {"b", "", ""}}, [](const BoardResult&) {},
                 {.Boards = 1});
  // First b with two waiting against one for a; then both lines have one and a stands earlier in
  // the list; b comes last.
  EXPECT_EQ(order, "bab");
  // Without boards neither function is called, so even an empty `read` does no harm.
  DiscoverStream(Context(), nullptr, {}, [&](const BoardResult&) { ADD_FAILURE(); });
}

TEST(Discover, ReportsEveryBoardOnceWhateverHappens) {
  const Context cancelled;
  // Cancelled before the start: no board may be read, yet all five have to be reported with that
  // error and with no time taken.
  cancelled.cancel();
  int reported = 0;
  DiscoverStream(
      cancelled,
      [](const Context&, const jobs::Board&) -> BoardRead {
        ADD_FAILURE();
        return {};
      },
      boardsOf("x", 5),
      [&](const BoardResult& result) {
        ++reported;
        EXPECT_TRUE(result.Err->is(ErrCancelled));
        EXPECT_EQ(result.Took, Duration::zero());
      });
  EXPECT_EQ(reported, 5);

  std::multiset<std::string> errors;  // a busy machine may begin with the first one last
  // Board 0 throws, which must become an error of that board and not end the program. Board 1
  // sleeps for an hour under a limit of 30 ms, so its error comes from the time limit and says how
  // long was waited.
  DiscoverStream(
      Context(),
      [](const Context& context, const jobs::Board& board) -> BoardRead {
        if (board.Slug == "0") throw std::runtime_error("a fault of the program");
        return {.Jobs = {jobs::Job()}, .Err = context.sleep(1h).error()};
      },
      boardsOf("x", 2), [&](const BoardResult& result) { errors.insert(result.Err->text()); }, {.BoardTimeout = 30ms});
  EXPECT_EQ(errors, (std::multiset<std::string>{"board x failed: a fault of the program",
                                                "context deadline exceeded (gave up after 30ms)"}));
}

// Source and company are the same for all these jobs, so the tests tell them apart by id, slug,
// title and pay alone.
jobs::Job job(std::string id, std::string slug, std::string title, std::optional<jobs::Compensation> pay = {}) {
  jobs::Job job{.ID = std::move(id),
                .Source = "s",
                .Company = "Acme, Inc.",
                .BoardSlug = std::move(slug),
                .Title = std::move(title)};
  job.Pay = std::move(pay);
  return job;
}

// The job of board b has the title of s:a:1 but for a capital letter, so it goes and leaves its
// pay there. s:a:2 has that title too, but stands on the same board as s:a:1 and stays as a second
// opening. The two chefs, both without a slug, stay for the same reason.
TEST(Dedupe, CrossPostsGoAndLeaveTheirPay) {
  const jobs::Compensation pay{1, 2, "USD", "year"};
  const auto kept =
      Dedupe({job("s:b:1", "b", "Engineer", pay), job("s:a:1", "a", "engineer"), job("s:a:1", "a", "other"),
              job("s:a:2", "a", "Engineer"), job("s:c:3", "", "Chef"), job("s:c:4", "", "Chef")});
  std::vector<std::string> ids;
  for (const auto& each : kept) ids.push_back(each.ID);
  EXPECT_EQ(ids, (std::vector<std::string>{"s:a:1", "s:a:2", "s:c:3", "s:c:4"}));
  EXPECT_EQ(kept[0].Pay, pay);
  EXPECT_EQ(kept[0].Title, "engineer") << "of equal ids the first stays";
}

// Puts each board on one line, so that a failed comparison prints something readable.
std::vector<std::string> shown(const std::vector<jobs::Board>& boards) {
  std::vector<std::string> out;
  for (const auto& board : boards) out.push_back(board.Source + " " + board.Slug + " | " + board.Company);
  return out;
}

// The first two roles come down to one query, and "remoto" leaves no words to search for. "PT " is
// accepted with its space, and the repeated "br" counts once.
TEST(RemoteBoards, SuitRolesCountriesAndFamilies) {
  EXPECT_EQ(shown(RemoteBoards({"Remote Software Engineer", "software  engineer", "remoto"}, {"br", "PT ", "br"},
                               {"engineering"})),
            (std::vector<std::string>{
                "himalayas country=BR&q=Software+Engineer | Himalayas: Software Engineer, Brazil",
                "himalayas country=PT&q=Software+Engineer | Himalayas: Software Engineer, Portugal",
                "jobicy geo=brazil&industry=engineering | Jobicy: brazil, engineering",
                "jobicy geo=portugal&industry=engineering | Jobicy: portugal, engineering", "remoteok all | Remote OK",
                "weworkremotely remote-programming-jobs | We Work Remotely: programming",
                "weworkremotely remote-devops-sysadmin-jobs | We Work Remotely: DevOps and sysadmin"}));
  // Without roles there is no Himalayas search, and a family that gives no narrower board leads to
  // the boards with all jobs.
  EXPECT_EQ(shown(RemoteBoards({}, {}, {"science"})),
            (std::vector<std::string>{"jobicy all | Jobicy: all", "remoteok all | Remote OK",
                                      "weworkremotely remote-jobs | We Work Remotely: all"}));
  // Chile is asked for as the region latam at Jobicy. Only the second entry is looked at.
  EXPECT_EQ(shown(RemoteBoards({}, {"cl"}, {}))[1], "jobicy geo=latam | Jobicy: latam");
}

}  // namespace
}  // namespace quillon::ats
