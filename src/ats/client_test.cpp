// The rules for requests, against a server that misbehaves as told.
#include "ats/client.h"

#include <gtest/gtest.h>

#include "base/manual_clock.h"
#include "base/task.h"
#include "net/http.h"
#include "server/server.h"

namespace quillon::ats {
namespace {

// Each test gets its own server, and three sources are pointed at it, so their requests end there.
// A path with nothing prescribed is answered with an empty list. The options hold a plain pointer
// to http, so a client made from them must not outlive the test.
struct Requests : testing::Test {
  Requests() {
    server = *standins::Server::start({}, [](const auto&) { return standins::Reply::json("[]"); });
    for (const char* source : {"lever", "inhire", "smartrecruiters"})
      options.BaseURLs[source] = server->address() + "/";
    options.HTTP = &http;
  }
  // A new client for each call, so neither turns nor refusals noted about a host carry over to the
  // next call. Tests that need such memory keep one Client instead.
  Result<std::vector<jobs::Job>> list(const jobs::Board& board = {"lever", "acme", ""}) {
    return Client(options).List(Context(), board, {});
  }
  std::unique_ptr<standins::Server> server;
  net::Client http;
  Client::Options options;
};

TEST_F(Requests, SayWhoTheyAre) {
  // The slug must stay one path segment: its space becomes %20 and its slash %2F, or the slash
  // would lead to another path.
  ASSERT_TRUE(list({"lever", "a b/c", ""}));
  const auto request = server->requests().at(0);
  EXPECT_EQ(request.Target, "/v0/postings/a%20b%2Fc?mode=json");
  EXPECT_EQ(request.header("User-Agent"), "quillon/0.1 (+local desktop job search)");
  EXPECT_EQ(request.header("Accept"), "application/json");
}

TEST_F(Requests, ABusyServerIsAskedOnceMoreAfterTheTimeItNames) {
  ManualClock clock(*Time::parse("2026-11-03T10:00:00Z"));
  options.Now = &clock;
  // The default limit of 30 seconds cuts down 120, and also the number too large for 64 bits. What
  // is neither a number nor a date gives 2 seconds. Dates count from the clock's 10:00:00, so
  // 10:00:09 is 9 seconds; a past date or a negative number is no wait.
  const std::pair<std::string, Duration> cases[] = {{"120", 30s},
                                                    {"7", 7s},
                                                    {"", 2s},
                                                    {"soon", 2s},
                                                    {"-5", 0s},
                                                    {"99999999999999999999", 30s},
                                                    {"Tue, 03 Nov 2026 10:00:09 GMT", 9s},
                                                    {"Tuesday, 03-Nov-26 10:00:09 GMT", 9s},
                                                    {"Tue Nov  3 10:00:09 2026", 9s},
                                                    {"Tue, 03 Nov 2020 10:00:09 GMT", 0s}};
  for (const auto& [header, wait] : cases) {
    SCOPED_TRACE(header);
    // The case before has moved the clock, and the waits for dates are measured from this moment.
    clock.set(*Time::parse("2026-11-03T10:00:00Z"));
    server->forget();
    server->prescribe("/v0/postings/acme", {.Status = 429, .Headers = {{"Retry-After", header}}});
    std::optional<Result<std::vector<jobs::Job>>> answer;
    TaskGroup tasks;
    tasks.run("list", [&] { answer = list(); });
    if (wait > 0s) {
      ASSERT_TRUE(clock.awaitSleeper());
      // For 7 seconds the clock first goes to 6, and the short real pause gives a request sent too
      // early the time to arrive and be counted. The last second then lets the repeat out.
      clock.advance(wait - 1s);
      std::this_thread::sleep_for(5ms);
      EXPECT_EQ(server->requests().size(), 1u) << "not before its time";
      clock.advance(1s);
    }
    tasks.wait();
    EXPECT_TRUE(*answer) << answer->error().text();
    EXPECT_EQ(server->requests().size(), 2u);
  }
}

TEST_F(Requests, ASecondRefusalIsAnError) {
  // Two refusals use up the first request and its one repeat. The 0 keeps the test from waiting on
  // the real clock.
  server->prescribe("/v0/postings/acme", {.Status = 429, .Headers = {{"Retry-After", "0"}}}, 2);
  const auto answer = list();
  ASSERT_FALSE(answer);
  EXPECT_EQ(answer.error().as<StatusError>()->Code, 429);
  EXPECT_EQ(answer.error().text(),
            "lever/acme: ats: " + server->address() + "/v0/postings/acme?mode=json returned HTTP 429");
}

TEST_F(Requests, ABusyBoardHoldsUpNobodyElse) {
  Client client(options);
  const auto read = [&](const char* slug) { return client.List(Context(), {"lever", slug, ""}, {}); };
  // Both refusals go to the first read, which asks twice. The client is shared, so the later reads
  // show that neither the host nor the board stays blocked.
  server->prescribe("/v0/postings/acme", {.Status = 429, .Headers = {{"Retry-After", "0"}}}, 2);
  EXPECT_TRUE(read("acme").error().is(ErrNoAnswer));
  EXPECT_TRUE(read("other"));
  EXPECT_TRUE(read("acme"));
}

TEST_F(Requests, HostileBodiesFailOnlyTheirBoard) {
  std::string nested = "[" + std::string(3'000'000, '[');
  std::string markup = R"([{"id":"x","text":"T","descriptionPlain":")" + std::string(2'000'000, '<') +
                       R"(","lists":[{"text":"a","content":")";
  for (int i = 0; i < 200'000; ++i) markup += "<div><li>";
  markup +=
      R"("}],"createdAt":9223372036854775807,"salaryRange":{"min":-1e300,"max":1e300,"currency":"USD"},"hostedUrl":"no address"}])";
  std::string empties = "[{}", places = R"([{"id":"x","text":"T","categories":{"allLocations":["a")";
  for (int i = 0; i < 200'000; ++i) {
    empties += ",{}";  // a job each
    places += ",\"\"";
  }
  // Each body comes with a part of the error it must cause; an empty part means that the board is
  // read all the same. The last body has 65 MiB of blanks, just past the limit of 64.
  const std::pair<std::string, std::string> cases[] = {
      {nested, "nested too deeply"},
      {empties + "]", "the list is too long"},
      {"", "unexpected end"},
      {"{}", "expected a list"},
      {R"([{"createdAt":1e99}])", "not a whole number"},
      {R"([{"id":)", "unexpected end"},
      {markup, ""},
      {std::string("[") + std::string(65 << 20, ' '), "longer than 64 MiB"}};
  for (const auto& [body, want] : cases) {
    server->prescribe("/v0/postings/acme", {.Body = body});
    std::optional<Result<std::vector<jobs::Job>>> read;
    // The bound is on processor time and far above the usual, so it catches work that explodes
    // with the length of the body, not a slow machine.
    EXPECT_LT(processorTime([&] { read = list(); }), 20s) << "a tenth of a second, as a rule";
    const auto& answer = *read;
    if (want.empty()) {
      ASSERT_TRUE(answer) << answer.error().text();
      // The salary's 1e300 fits no 64-bit number and is held at the largest one.
      EXPECT_EQ((*answer)[0].Pay->Max, INT64_MAX);
      // A creation time of 9223372036854775807 gives no usable date, so the job has none.
      EXPECT_TRUE((*answer)[0].PostedAt.isZero());
      EXPECT_LE((*answer)[0].DescriptionText.size(), 100'000u) << "no honest posting is longer";
    } else {
      ASSERT_FALSE(answer) << want;
      EXPECT_TRUE(answer.error().text().find(want) != std::string::npos) << answer.error().text();
    }
  }
  server->prescribe("/v0/postings/acme", {.Body = places + "]}}]"});
  const auto answer = list();
  ASSERT_TRUE(answer) << answer.error().text();
  EXPECT_LT((*answer)[0].Location.size(), 3000u) << "more places than anybody reads";
}

TEST_F(Requests, TwoAtATimeWhoeverAsksAndCancelledAtOnce) {
  Client client(options);
  // The delay makes requests overlap. Answered at once, they might never run two at a time, and
  // the count below would prove nothing.
  server->prescribe("/v0/postings/acme", {.Body = "[]", .Delay = 20ms}, 1000);
  {
    TaskGroup tasks;
    for (int i = 0; i < 20; ++i)
      tasks.run("list", [&] { EXPECT_TRUE(client.List(Context(), {"lever", "acme", ""}, {})); });
  }
  // Exactly 2: one would mean that turns go unused, three that the limit doesn't hold.
  EXPECT_EQ(server->mostAtOnce("127.0.0.1"), 2);
  server->forget();
  // Now no request gets an answer, so two tasks keep the host's turns and the other four wait in
  // line.
  server->prescribe("/v0/postings/acme", {.Hang = true}, 1000);
  const Context context;
  std::atomic<int> cancelled = 0;
  TaskGroup tasks;
  for (int i = 0; i < 6; ++i)
    tasks.run("list", [&] {
      const auto answer = client.List(context, {"lever", "acme", ""}, {});
      cancelled += !answer && answer.error().is(ErrCancelled);
    });
  // Both requests must be out before the cancelling, or the two ways of waiting wouldn't both be
  // tried.
  ASSERT_TRUE(becomes([&] { return server->requests().size() == 2; }));
  context.cancel();
  tasks.wait();
  EXPECT_EQ(cancelled, 6);
  EXPECT_LE(server->requests().size(), 2u) << "who waits in line sends nothing";
}

TEST_F(Requests, BoardsAreCheckedBeforeAnythingIsSent) {
  // Source names are compared with their case, and a slug or company name of blanks counts as
  // none.
  const std::pair<jobs::Board, std::string> cases[] = {
      {{"lever", " ", "Acme"}, "ats: board \"Acme\" has no slug"},
      {{"Lever", "acme", ""}, "ats: unknown source \"Lever\""},
      {{"workday", "acme", ""}, "workday/acme: ats: workday slug \"acme\" is not {tenant}.{wdN}/{site}"},
      {{"remoteok", "new", ""}, "remoteok/new: ats: remoteok board \"new\": the only board is \"all\""},
      {{"weworkremotely", "x", ""}, "weworkremotely/x: ats: weworkremotely feed \"x\" is not one of its categories"},
      {{"gupy", "acme", " "}, "gupy/acme: ats: gupy board \"acme\" needs its career page's name"},
      {{"google_jobs", "q=x", ""}, "google_jobs/q=x: ats: google_jobs needs a SerpApi key"},
  };
  for (const auto& [board, want] : cases) {
    const auto answer = list(board);
    ASSERT_FALSE(answer) << want;
    EXPECT_EQ(answer.error().text(), want);
  }
  EXPECT_TRUE(server->requests().empty());
  Client client(options);
  EXPECT_EQ(client.BoardHost({"greenhouse", "a", ""}), client.BoardHost({"greenhouse", "b", ""}));
  // Blanks and case are taken out of the slug, so that spellings of one board lead to one key.
  EXPECT_EQ(client.BoardHost({"recruitee", " Acme ", ""}), "acme.recruitee.com");
  EXPECT_EQ(client.BoardHost({"workday", "Acme.wd5/X", ""}), "acme.wd5.myworkdayjobs.com");
  EXPECT_EQ(client.BoardHost({"google_jobs", "q=x", ""}), "google_jobs");
  // A source that isn't known is its own key, not an error.
  EXPECT_EQ(client.BoardHost({"other", "x", ""}), "other");
}

TEST_F(Requests, DetailsTellClosedPostingsApart) {
  Client client(options);
  // DetailsPending is unset here, so the job comes back as it is.
  jobs::Job job{.ID = "mine", .Source = "smartrecruiters", .BoardSlug = "Acme", .ExternalID = "1"};
  EXPECT_EQ(*client.Details(Context(), job), job) << "nothing is missing";
  EXPECT_TRUE(server->requests().empty());
  job.DetailsPending = true;
  server->prescribe("/v1/companies/Acme/postings/1", {.Status = 404});
  auto answer = client.Details(Context(), job);
  EXPECT_TRUE(answer.error().is(ErrPostingClosed));
  EXPECT_EQ(answer.error().text(), "mine: ats: posting is closed");
  // Closed can also come with a successful status, when the posting itself says that it isn't
  // active.
  server->prescribe("/v1/companies/Acme/postings/1", {.Body = R"({"active":false})"});
  EXPECT_TRUE(client.Details(Context(), job).error().is(ErrPostingClosed));
  // The job still waits for its details, but a source without any must not make it look closed.
  job.Source = "greenhouse";
  EXPECT_EQ(client.Details(Context(), job).error().text(), "ats: greenhouse has no per-posting details");
}

}  // namespace
}  // namespace quillon::ats
