// Three hundred companies' boards on one host, some of them in trouble. The clock jumps over every wait.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "ats/discover.h"
#include "base/manual_clock.h"
#include "base/task.h"
#include "base/url.h"
#include "net/http.h"

namespace quillon::ats {
namespace {

// Beats any HeadTimeout the client is expected to use, so an answer with this After ends in
// ErrTimeout and its status is not looked at.
constexpr Duration never = 1h;  // longer than anybody waits
struct Answer {
  Duration After;
  int Status = 200;
};

// Runs the real client and DiscoverStream against a Send that plays the host. The reading goes on
// in a task of its own while the test's thread moves the manual clock, so an hour's wait costs
// next to no real time and `took` is measured in the clock's time.
struct OneHost : testing::Test {
  using Behaviour = std::function<Answer(int board, int time, Duration since)>;  // `time` it is asked, from 1

  // Reads boards 0 to count-1 of a host that behaves so. Answers which were read.
  std::set<int> read(int count, const Behaviour& behaviour) {
    // The clock isn't set back between calls, so `since` and `took` count from here. With a new
    // client and `requests` at zero, a test can read twice and check each run by itself.
    const Time start = clock.now();
    std::mutex mutex;
    std::map<int, int> times;
    requests = 0;
    Client client({.Send = [&](const Context& context, const net::Request& request) -> Result<net::Response> {
                     const std::string path = Url::parse(request.Url)->RawPath;
                     const int board = std::stoi(path.substr(path.rfind('/') + 1));
                     std::unique_lock lock(mutex);
                     ++requests;
                     // Behaviours are called under the lock, so one that keeps counts, as the
                     // limit of forty a minute does, needs no lock of its own. It is released
                     // before the sleep, or the second board could not wait at the same time.
                     const Answer answer = behaviour(board, ++times[board], clock.now() - start);
                     lock.unlock();
                     TRY(clock.sleep(context, std::min(answer.After, request.HeadTimeout)));
                     if (answer.After > request.HeadTimeout) return fail(net::ErrTimeout);
                     request.OnHead(answer.Status, {});
                     request.OnBody("[]");
                     return net::Response{.Status = answer.Status};
                   },
                   .Now = &clock});
    std::vector<jobs::Board> boards;
    for (int i = 0; i < count; ++i) boards.push_back({"lever", std::to_string(i), ""});
    std::set<int> good;
    std::atomic<int> reported = 0;
    std::atomic<bool> done = false;
    TaskGroup task;
    task.run("discover", [&] {
      DiscoverStream(
          Context(),
          [&](const Context& context, const jobs::Board& board) -> BoardRead {
            const auto listed = client.List(context, board, {});
            return listed ? BoardRead() : BoardRead{.Err = listed.error()};
          },
          boards,
          [&](const BoardResult& result) {
            ++reported;
            if (!result.Err) good.insert(std::stoi(result.Board.Slug));
          });
      done = true;
    });
    // Two boards at a time are read. Time goes by only while both wait.
    while (!done) {
      // With one board left only one sleeper can be expected, and with none left the clock stands
      // still until `done` is set. Moving it earlier would let time pass for a board that hasn't
      // begun to wait.
      const int reading = std::min(2, count - reported);
      if (reading > 0 && clock.sleepers() == reading) clock.advance(100ms);
      std::this_thread::sleep_for(10us);
    }
    task.wait();
    EXPECT_EQ(reported, count) << "each board once";
    took = clock.now() - start;
    return good;
  }
  static std::set<int> all(int count, const std::function<bool(int)>& which) {
    std::set<int> some;
    for (int i = 0; i < count; ++i)
      if (which(i)) some.insert(i);
    return some;
  }

  ManualClock clock{*Time::parse("2026-11-03T10:00:00Z")};
  int requests = 0;
  Duration took{};
};

TEST_F(OneHost, TroubledBoardsStopNobody) {
  const auto good = [](int board) { return board % 10 != 4; };
  const std::pair<const char*, Answer> troubles[] = {
      {"slow", {17s}}, {"busy", {100ms, 429}}, {"dead", {never}}, {"failing", {100ms, 500}}, {"all of it", {}}};
  for (const auto& [name, trouble] : troubles) {
    SCOPED_TRACE(name);
    const auto found = read(300, [&](int board, int, Duration) {
      if (good(board)) return Answer{200ms};
      // The last row's After is zero, which stands for a mix, one kind for each ten boards: board
      // 4 is slow, 14 busy, 24 dead, 34 failing and 44 slow again.
      return trouble.After > 0s ? trouble : troubles[board / 10 % 4].second;
    });
    EXPECT_EQ(found, all(300, good));
    RecordProperty(name, durationText(took));
  }
}

TEST_F(OneHost, WhoIsInTroubleForAMomentIsReadInTheEnd) {
  EXPECT_EQ(read(100, [](int board, int time, Duration) { return Answer{board % 5 == 0 && time == 1 ? never : 200ms}; })
                .size(),
            100u);
}

TEST_F(OneHost, ADeadHostIsLeftAloneSoon) {
  EXPECT_TRUE(read(300, [](int, int, Duration) { return Answer{never}; }).empty());
  EXPECT_LE(requests, 5);
  EXPECT_LE(took, 45s) << "the fifth may be asked while the fourth still waits";
  // Also one that dies on the way.
  EXPECT_EQ(read(300, [](int board, int, Duration) { return Answer{board < 100 ? 100ms : never}; }).size(), 100u);
  // A hundred answers and room for six more: an answer sets the row of silent boards back to zero.
  EXPECT_LE(requests, 106);
}

TEST_F(OneHost, TooManyRequestsSlowItDown) {
  // Forty in a minute, and it doesn't say how long to wait.
  std::map<int64_t, int> inMinute;
  // Refused requests count towards the forty as well. 300 boards need at least eight such minutes,
  // so twelve leave room for waiting, and 500 requests for at most 200 refusals.
  const auto limited = [&](int, int, Duration since) {
    return Answer{100ms, ++inMinute[since / 1min] > 40 ? 429 : 200};
  };
  EXPECT_EQ(read(300, limited).size(), 300u);
  EXPECT_LE(took, 12min);
  EXPECT_LE(requests, 500);
  // One that refuses whatever comes isn't asked for ever.
  EXPECT_TRUE(read(300, [](int, int, Duration) { return Answer{100ms, 429}; }).empty());
  // Refusals count like silence once they have lasted twice the longest wait; then four such
  // boards in a row close the host.
  EXPECT_LE(took, 3min);
  EXPECT_LE(requests, 40);
}

}  // namespace
}  // namespace quillon::ats
