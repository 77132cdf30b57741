// Verdicts on saved postings, from boards that the test answers for.
#include <gtest/gtest.h>

#include "ats/client.h"
#include "base/manual_clock.h"
#include "net/http.h"
#include "server/server.h"

namespace quillon::ats {
namespace {

// Lever and Inhire postings are asked for alone only if their id is a UUID, so the tests need
// well-formed ones.
constexpr const char* uuid = "0a1b2c3d-0000-4000-8000-00000000000";  // and a digit

// Points the sources used here at one local server. A path without a prepared answer gets a 404,
// which the checks read as a missing board or posting; many tests rely on that instead of
// preparing it.
struct Checks : testing::Test {
  Checks() {
    server = *standins::Server::start({}, [](const auto&) { return standins::Reply::json("{}", 404); });
    for (const char* source :
         {"greenhouse", "lever", "ashby", "workable", "workday", "smartrecruiters", "inhire", "recrutei", "quickin"})
      options.BaseURLs[source] = server->address();
    options.HTTP = &http;
    // Lets the cache test age its listings without waiting.
    options.Now = &clock;
  }
  // The answer is used up after the given number of requests, and then the path falls back to 404.
  // Retry-After is 0 so that a repeated request needn't wait.
  void answer(const std::string& path, std::string body, int status = 200, int times = 1) {
    server->prescribe(path, {.Status = status, .Body = std::move(body), .Headers = {{"Retry-After", "0"}}}, times);
  }
  // id -> "state: why"
  std::map<std::string, std::string> check(const std::vector<jobs::Job>& jobs, CheckOptions given = {}) {
    std::map<std::string, std::string> verdicts;
    // Each call makes a new Client, so listings carry over only through the cache in the options.
    // The map needs no lock, because verdicts are reported one at a time.
    Client(options).CheckPostings(Context(), jobs, given, [&](const PostingCheck& check) {
      EXPECT_TRUE(verdicts.emplace(check.ID, check.State + ": " + check.Why).second) << "one verdict each";
    });
    return verdicts;
  }
  std::unique_ptr<standins::Server> server;
  net::Client http;
  ManualClock clock{*Time::parse("2026-11-03T10:00:00Z")};
  Client::Options options;
};

// FromLink stays unset, so a job with a checkable source and a slug counts as found on its board.
jobs::Job saved(std::string id, std::string source, std::string slug, std::string externalID, std::string url = "") {
  return {.ID = std::move(id),
          .Source = std::move(source),
          .BoardSlug = std::move(slug),
          .ExternalID = std::move(externalID),
          .URL = std::move(url)};
}

// Four jobs share one request: "aa" matches the shortcode "AA", and "ACME" falls into the same
// group as "acme". The LinkedIn job joins them through its link, but being absent doesn't close
// it.
TEST_F(Checks, OneListingAnswersForABoard) {
  answer("/api/v1/widget/accounts/*",
         R"({"name":"A","jobs":[{"title":"T","shortcode":"AA","url":"https://apply.workable.com/j/AA"}]})");
  auto linked = saved("linked", "linkedin", "", "", "https://acme.workable.com/j/CC");
  const auto verdicts = check({saved("open", "workable", "acme", "aa"), saved("gone", "workable", "ACME", "BB"), linked,
                               saved("nameless", "workable", "acme", "")});
  EXPECT_EQ(verdicts, (std::map<std::string, std::string>{
                          {"open", "open: listed on its board"},
                          {"gone", "expired: no longer listed on its board"},
                          {"linked", "unknown: not listed on its board, but it came from a link: it may be open there"},
                          {"nameless", "unknown: the link names no posting"}}));
  EXPECT_EQ(server->requests().size(), 1u);
  // An empty list leaves it open whether the board was read in full, so the job stays unknown.
  answer("/api/v1/widget/accounts/*", R"({"name":"A","jobs":[]})");
  EXPECT_EQ(check({saved("x", "workable", "acme", "BB")})["x"], "unknown: not in the part of the board that was read")
      << "an empty board proves nothing";
  // No answer is left for this request, so it meets the 404 and the board counts as gone.
  EXPECT_EQ(check({saved("x", "workable", "acme", "BB")})["x"], "expired: the board is gone");
}

// The same posting is missing from the same listing three times; only what is known about further
// pages changes the verdict.
TEST_F(Checks, APortalClosesAPostingOnlyWhenItWasReadToItsEnd) {
  const auto page = [](int pages) {
    return fmt::format(R"({{"pages":{},"docs":[{{"_id":"5f0000000000000000000001","title":"T"}}]}})", pages);
  };
  // Its id ends in 2, while the page shows only the one ending in 1.
  const jobs::Job job = saved("x", "quickin", "acme", "5f0000000000000000000002");
  answer("/public/careersites/acme/jobs", page(1));
  EXPECT_EQ(check({job})["x"], "expired: no longer listed on its board");
  answer("/public/careersites/acme/jobs", page(0));  // doesn't say how many there are
  EXPECT_EQ(check({job})["x"], "unknown: not in the part of the board that was read");
  answer("/public/careersites/acme/jobs", page(2));
  // The second of two pages fails. What the first one showed is kept, but the board no longer
  // counts as read to its end.
  answer("/public/careersites/acme/jobs", "", 500);
  EXPECT_EQ(check({job})["x"], "unknown: not in the part of the board that was read");
}

// The listing shows only the posting ending in 0; the others are asked for alone. Those ending in
// 2 and 3 both meet a 404, which closes the saved one but not the pasted one.
TEST_F(Checks, MissingPostingsAreAskedForAloneWhereThatIsCheap) {
  const auto id = [](char digit) { return std::string(uuid) + digit; };
  answer("/v0/postings/acme", R"([{"id":")" + id('0') + R"(","text":"T","hostedUrl":"https://x.com/0"}])");
  answer("/v0/postings/acme/" + id('1'), R"({"id":"x"})");
  // Prepared twice so that a repeated request is refused as well; the default 404 would make the
  // posting look closed.
  answer("/v0/postings/acme/" + id('4'), "", 429, 2);
  auto pasted = saved("pasted", "lever", "acme", id('3'));
  pasted.FromLink = true;
  const auto verdicts = check({saved("listed", "lever", "acme", id('0')), saved("unlisted", "lever", "acme", id('1')),
                               saved("closed", "lever", "acme", id('2')), pasted,
                               saved("busy", "lever", "acme", id('4')), saved("later", "lever", "acme", id('5'))});
  EXPECT_EQ(verdicts.at("listed"), "open: listed on its board");
  EXPECT_EQ(verdicts.at("unlisted"), "open: the posting is open, though not listed");
  EXPECT_EQ(verdicts.at("closed"), "expired: no longer listed, and the posting is gone or closed");
  EXPECT_EQ(verdicts.at("pasted"), "unknown: Lever doesn't list this posting and won't show it alone");
  EXPECT_TRUE(verdicts.at("busy").ends_with("returned HTTP 429")) << verdicts.at("busy");
  // Had it been asked for, the 404 would have made it expired, so this also shows that no request
  // was sent.
  EXPECT_EQ(verdicts.at("later"), "unknown: the board is rate limiting, or the check timed out");
}

// Workday is asked posting by posting, and no listing is prepared. The copied link has a language,
// "/apply" and a query added, yet has to lead to the same address as the plain one.
TEST_F(Checks, PostingsOfSearchedBoardsAreAskedForOneByOneHoweverTheirLinkIsWritten) {
  const std::string open = R"({"jobPostingInfo":{"title":"T"}})";
  // Needed twice, because "listed" and "copied" each ask for this posting.
  answer("/wday/cxs/acme/External/job/Berlin/Dev_R1", open, 200, 2);
  // The posting is still answered for, but no longer takes applications, which counts as closed.
  answer("/wday/cxs/acme/External/job/Berlin/Dev_R2", R"({"jobPostingInfo":{"canApply":false}})");
  answer("/wday/cxs/acme/External/job/Berlin/Dev_R4", "", 429, 2);
  const std::string site = "https://acme.wd5.myworkdayjobs.com/";
  const auto verdicts =
      check({saved("listed", "workday", "acme.wd5/External", "R1", site + "External/job/Berlin/Dev_R1"),
             saved("copied", "linkedin", "", "", site + "en-US/External/job/Berlin/Dev_R1/apply?source=x"),
             saved("closed", "workday", "acme.wd5/External", "R2", site + "External/job/Berlin/Dev_R2"),
             saved("gone", "workday", "acme.wd5/External", "R3", site + "External/job/Berlin/Dev_R3"),
             saved("busy", "workday", "acme.wd5/External", "R4", site + "External/job/Berlin/Dev_R4"),
             saved("later", "workday", "acme.wd5/External", "R5", site + "External/job/Berlin/Dev_R5")});
  EXPECT_EQ(verdicts.at("listed"), "open: the posting is open");
  EXPECT_EQ(verdicts.at("copied"), "open: the posting is open");
  EXPECT_EQ(verdicts.at("closed"), "expired: the posting is gone or closed");
  EXPECT_EQ(verdicts.at("gone"), "expired: the posting is gone or closed");
  // R5 has no prepared answer; a request would have made it expired, not unknown.
  EXPECT_EQ(verdicts.at("later"), "unknown: the board is rate limiting");
}

// The listing shows only the posting ending in 0, so all three jobs are asked for alone.
TEST_F(Checks, AnInhirePostingIsOpenUnderWhateverIdItWasSaved) {
  const std::string id = std::string(uuid) + "1";
  answer("/job-posts/public/pages",
         R"({"tenantName":"Acme","jobsPage":[{"jobId":")" + std::string(uuid) + R"(0","displayName":"T"}]})");
  // The same answer goes out whichever id is asked for. "other" therefore gets a published posting
  // with a different id, and that must not count as its own.
  answer("/job-posts/public/pages/*", R"({"jobId":")" + id + R"(","displayName":"Dev","status":"published"})", 200, 9);
  const auto verdicts =
      check({saved("from linkedin", "linkedin", "", "", "https://acme.inhire.app/vagas/" + id + "/dev"),
             saved("capitals", "inhire", "ACME", id), saved("other", "inhire", "acme", std::string(uuid) + "2")});
  EXPECT_EQ(verdicts.at("from linkedin"), "open: the posting is open, though not listed");
  EXPECT_EQ(verdicts.at("capitals"), "open: the posting is open, though not listed");
  EXPECT_EQ(verdicts.at("other"), "expired: no longer listed, and the posting is gone or closed");
}

// One job for each reason. The fifth has a source and slug that could be checked, but its link
// shows an EU-hosted board; the sixth is recognised by its link alone.
TEST_F(Checks, WhatCannotBeCheckedSaysWhy) {
  EXPECT_EQ(check({saved("1", "manual", "pasted", "x", "https://example.com/job"),
                   saved("2", "linkedin", "", "", "https://linkedin.com/jobs/1"), saved("3", "himalayas", "acme", "x"),
                   saved("4", "", "", ""), saved("5", "lever", "acme", "x", "https://jobs.eu.lever.co/acme/x"),
                   saved("6", "google_jobs", "", "", "https://job-boards.eu.greenhouse.io/acme/jobs/1")}),
            (std::map<std::string, std::string>{{"1", "unknown: a pasted job without a link to an ATS"},
                                                {"2", "unknown: a LinkedIn job without a link to an ATS"},
                                                {"3", "unknown: himalayas has no way to check one posting"},
                                                {"4", "unknown: no way to check a job posting"},
                                                {"5", "unknown: an EU-hosted board this app doesn't read"},
                                                {"6", "unknown: an EU-hosted board this app doesn't read"}}));
  // These verdicts come from the saved data alone, before any board is read.
  EXPECT_TRUE(server->requests().empty());
}

// Follows one cache through four requests. A cached listing may show that a posting is open, but a
// posting that it lacks leads to a new read.
TEST_F(Checks, RecentListingsSaveRequestsButNeverCloseAPosting) {
  ListingCache listings(10min);
  const std::string board = "/posting-api/job-board/acme";
  const auto jobs = [](std::string id, bool listed) {
    return fmt::format(R"({{"jobs":[{{"id":"{}","title":"T","isListed":{},"jobUrl":"https://x.com/{}"}}]}})", id,
                       listed, id);
  };
  answer(board, jobs("a", true));
  EXPECT_EQ(check({saved("x", "ashby", "acme", "a")}, {.Listings = &listings})["x"], "open: listed on its board");
  clock.advance(9min);
  // At 9 of 10 minutes the listing still serves, so the count stays at one request.
  EXPECT_EQ(check({saved("x", "ashby", "acme", "a")}, {.Listings = &listings})["x"], "open: listed on its board");
  EXPECT_EQ(server->requests().size(), 1u);
  // The cached listing doesn't hold "b", so the board is read a second time. That read replaces
  // the cached one, which is why "a" needs a third.
  answer(board, jobs("b", false));
  EXPECT_EQ(check({saved("x", "ashby", "acme", "b")}, {.Listings = &listings})["x"], "open: listed on its board")
      << "unlisted postings exist";
  answer(board, jobs("b", true));
  EXPECT_EQ(check({saved("x", "ashby", "acme", "a")}, {.Listings = &listings})["x"],
            "expired: no longer listed on its board");
  // The age is now exactly 10 minutes, which is already too old, so "b" costs a fourth request
  // though the cache had it.
  clock.advance(10min);
  answer(board, jobs("b", true));
  check({saved("x", "ashby", "acme", "b")}, {.Listings = &listings});
  EXPECT_EQ(server->requests().size(), 4u) << "too old";
}

// Tells the two limits apart: when a board's own time runs out its job is reported as unknown, but
// when the caller's context ends nothing is reported.
TEST_F(Checks, AHangingBoardEndsInTimeAndCancellingSilencesTheRest) {
  // Prepared nine times so that repeated requests hang too instead of meeting the 404.
  server->prescribe("/v1/boards/slow/jobs", {.Hang = true}, 9);
  // Real time is measured, as the fixture's clock moves only when told to.
  const auto start = std::chrono::steady_clock::now();
  EXPECT_TRUE(check({saved("x", "greenhouse", "slow", "1")}, {.BoardTimeout = 50ms})["x"].starts_with("unknown: "));
  EXPECT_LT(std::chrono::steady_clock::now() - start, 14s) << "the request alone would wait for 15 seconds";
  // Here the limit is on the whole check, so any verdict fails the test.
  const Context context = Context().withTimeout(50ms);
  Client(options).CheckPostings(context, {saved("x", "greenhouse", "slow", "1"), saved("y", "greenhouse", "slow", "2")},
                                {}, [](const PostingCheck& check) { ADD_FAILURE() << check.Why; });
}

}  // namespace
}  // namespace quillon::ats
