/*
 * Checks that the market is reproducible and varied, that answers show the oddities of the real
 * job sites, and that closing, spoiling and path patterns work. The Answers fixture hands its
 * requests straight to Boards::Answer, so no server or network takes part. Slugs and ids are read
 * from the same market that gives the answers, through TheMarket(), instead of being written down.
 */
#include "boards/boards.h"

#include <gtest/gtest.h>

#include "base/text.h"
#include "boards/answers_internal.h"
#include "sites/services.h"

namespace quillon::standins {
namespace {

// Seed and day are fixed, so each run sees the same market. Size shrinks the number of boards, not
// their length: 45 boards become int(45 * 0.2 + 0.5) = 9, while the first board of a source keeps
// its 130 or 260 postings.
MarketOptions small() { return {.Seed = 7, .Today = *Time::parse("2026-11-03T15:00:00Z"), .Size = 0.2}; }

TEST(Market, IsTheSameForTheSameSeedAndDay) {
  const auto shown = [](const MarketOptions& options) {
    std::string all;
    const Market market(options);
    for (const auto& company : market.companies()) {
      all += company.Source + company.Slug + company.Name;
      for (const auto& posting : company.Postings)
        all += posting.UUID + posting.Title + posting.plain() + posting.PostedAt.rfc3339();
    }
    return all;
  };
  auto options = small();
  const std::string first = shown(options);
  // 15:00 minus 10 hours is 05:00 of the same UTC day, which the market rounds down to the same
  // midnight.
  options.Today = options.Today - 10h;
  EXPECT_EQ(shown(options), first);
  options.Seed = 8;
  EXPECT_NE(shown(options), first);
}

TEST(Market, HasSomethingForEverybody) {
  const Market market;
  std::map<std::string, int> modes, families, sources;
  std::set<std::string> ids, slugs;
  int portuguese = 0, paid = 0, all = 0;
  for (const auto& company : market.companies()) {
    ++sources[company.Source];
    EXPECT_TRUE(slugs.insert(company.Source + company.Slug).second);
    for (const auto& posting : company.Postings) {
      ++all;
      ++modes[posting.Mode];
      ++families[posting.Family];
      portuguese += posting.Portuguese;
      paid += posting.Pay.has_value();
      // An id has to be unique within its source; insert reports false for a second one.
      EXPECT_TRUE(ids.insert(company.Source + postingID(company.Source, posting)).second);
      EXPECT_LT(posting.PostedAt, market.today());
    }
  }
  // At Size 1 the shares in market.cpp add up to 310 boards.
  EXPECT_GE(market.companies().size(), 300u);
  EXPECT_GE(all, 3000);
  // Fails when a source with boards of companies joins jobs::Sources but not the market's shares.
  EXPECT_EQ(int64_t(sources.size()),
            std::ranges::count(jobs::Sources, jobs::Boards::ofCompanies, &jobs::Source::Boards));
  EXPECT_GE(families.size(), 9u);
  for (const char* mode : {"remote", "hybrid", "onsite"}) EXPECT_GT(modes[mode], all / 6) << mode;
  EXPECT_GT(portuguese, all / 6);
  EXPECT_GT(paid, all / 3);
}

struct Answers : testing::Test {
  // A body makes the request a POST. Target keeps the query, which Path leaves out.
  Reply ask(std::string host, std::string target, std::string body = "") {
    const auto url = *Url::parse("https://" + host + target);
    // Members are initialised from top to bottom, so Method looks at body before the move further
    // down empties it.
    return boards.Answer({.Method = body.empty() ? "GET" : "POST",
                          .Host = std::move(host),
                          .Path = url.Path,
                          .Target = target,
                          .Body = std::move(body),
                          .Query = url.query()});
  }
  json::Value value(const Reply& reply) { return *json::read<json::Value>(reply.Body); }
  // The first company of a source is its large one. The source must be in the market, as the
  // iterator is dereferenced at once.
  const Company& first(std::string_view source) {
    return *std::find_if(boards.TheMarket().companies().begin(), boards.TheMarket().companies().end(),
                         [&](const auto& company) { return company.Source == source; });
  }
  // Made anew for each test, so closed postings and ordered mishaps don't reach the next one.
  Boards boards{{.Market = small()}};
};

TEST_F(Answers, HaveTheOdditiesOfTheRealOnes) {
  const auto& workday = first("workday");
  // A slug such as "acme.wd3/Careers" is cut into "acme.wd3" for the host and "acme" and "Careers"
  // for the path.
  const auto slash = text::cut(workday.Slug, "/"), dot = text::cut(slash.before, ".");
  const std::string host = fmt::format("{}.myworkdayjobs.com", slash.before),
                    path = fmt::format("/wday/cxs/{}/{}/jobs", dot.before, slash.after);
  const auto page = [&](int limit, int offset) {
    return value(ask(host, path,
                     fmt::format(R"({{"appliedFacets":{{}},"limit":{},"offset":{},"searchText":""}})", limit, offset)));
  };
  const auto whole = page(20, 0);
  // The first workday board has 260 postings. The page at offset 20 gives 0 as its total, offset
  // 400 lies past the end and shows the first page again, and a limit of 50 yields an empty list.
  EXPECT_EQ(whole["total"].number(), "260");
  EXPECT_EQ(page(20, 20)["total"].number(), "0");
  EXPECT_EQ(page(20, 400)["jobPostings"][size_t(0)]["externalPath"].string(),
            whole["jobPostings"][size_t(0)]["externalPath"].string());
  EXPECT_TRUE(page(50, 0)["jobPostings"].items().empty());
  EXPECT_EQ(ask(host, path, "{}").Status, 400);

  const std::string greenhouse = "/v1/boards/" + first("greenhouse").Slug + "/jobs";
  EXPECT_TRUE(value(ask("boards-api.greenhouse.io", greenhouse))["jobs"][size_t(0)]["content"].isNull());
  EXPECT_FALSE(value(ask("boards-api.greenhouse.io",
                         greenhouse + "?content=true&pay_transparency=true"))["jobs"][size_t(0)]["pay_input_ranges"]
                   .isNull());
  // An unknown company is a 404 at one source and an empty result at another.
  EXPECT_EQ(ask("boards-api.greenhouse.io", "/v1/boards/nobody/jobs").Status, 404);
  EXPECT_EQ(value(ask("api.smartrecruiters.com", "/v1/companies/nobody/postings"))["totalFound"].number(), "0");
  EXPECT_EQ(ask("jobicy.com", "/api/jobs?tag=c").Status, 400);
  EXPECT_EQ(ask("example.com", "/").Status, 404);
  EXPECT_FALSE(Boards::Knows("example.com"));
}

TEST_F(Answers, PostingsCloseAndAnswersSpoil) {
  const auto& lever = first("lever");
  const std::string id = lever.Postings[0].UUID, posting = "/v0/postings/" + lever.Slug + "/" + id;
  EXPECT_EQ(ask("api.lever.co", posting).Status, 200);
  EXPECT_EQ(ask("jobs.lever.co", "/" + lever.Slug + "/" + id).Status, 200) << "the page for people";
  const auto& gupy = first("gupy");
  const std::string hidden = text::base64(fmt::format("{{\"jobId\":{}}}", gupy.Postings[0].Number));
  EXPECT_TRUE(text::contains(ask(gupy.Slug + ".gupy.io", "/job/" + hidden).Body, gupy.Name));
  // Closing only sets a flag, so the references into the market stay valid. The API and the page
  // for people both have to lose the posting.
  EXPECT_TRUE(boards.Close("lever:" + lever.Slug + ":" + id));
  EXPECT_FALSE(boards.Close("lever:nobody:1"));
  EXPECT_EQ(ask("api.lever.co", posting).Status, 404);
  EXPECT_EQ(ask("jobs.lever.co", "/" + lever.Slug + "/" + id).Status, 404);

  // Both orders fit the first request: the older one answers 429 and is used up. The second
  // request then meets BrokenText, and the third finds no order left.
  boards.Spoil("api.lever.co", Mishap::Busy);
  boards.Spoil("api.lever.co/v0/*", Mishap::BrokenText);
  EXPECT_EQ(ask("api.lever.co", "/v0/postings/" + lever.Slug).Status, 429);
  EXPECT_FALSE(text::valid(ask("api.lever.co", "/v0/postings/" + lever.Slug).Body));
  EXPECT_TRUE(text::valid(ask("api.lever.co", "/v0/postings/" + lever.Slug).Body));
}

TEST(MatchPath, BindsPlaceholders) {
  EXPECT_EQ(matchPath("/a/{slug}/b?x=1", "/a/acme/b")->at("slug"), "acme");
  EXPECT_EQ(matchPath("/c/{slug}.rss", "/c/x.y.rss")->at("slug"), "x.y");
  EXPECT_FALSE(matchPath("/c/{slug}.rss", "/c/.rss"));
  EXPECT_FALSE(matchPath("/a/{slug}", "/a/b/c"));
}

}  // namespace
}  // namespace quillon::standins
