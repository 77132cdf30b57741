// Every source, read as the program reads it: real host names, through a proxy with its own authority.
#include <gtest/gtest.h>

#include "ats/client.h"
#include "ats/discover.h"
#include "ats/remote_boards.h"
#include "base/text.h"
#include "boards/boards.h"
#include "jobs/sources.h"
#include "net/http.h"
#include "sites/slugs.h"

namespace quillon::ats {
namespace {

// Puts the whole client in front of an imitated market: the environment leads requests to the
// proxy, and the proxy hands them to `boards`. Tests compare what the client read with the
// market's own postings, so the expected values come from the same data that was served.
struct Imitation : testing::Test {
  Imitation() { environment.leadTo(*proxy, *authority); }
  // The first of equally large companies wins, so the choice is the same in each run. The
  // reference points into the market that `boards` holds. A source without a company throws, so
  // its test fails instead of passing with nothing checked.
  const standins::Company& largest(std::string_view source) {
    const standins::Company* largest = nullptr;
    for (const auto& company : boards.TheMarket().companies())
      if (company.Source == source && (!largest || company.Postings.size() > largest->Postings.size()))
        largest = &company;
    if (!largest) throw std::runtime_error(fmt::format("no company of the market uses {}", source));
    return *largest;
  }
  // A failed read is noted as a failure and gives an empty list, so the caller's loop over the
  // jobs is skipped and the test goes on to its next source.
  std::vector<jobs::Job> read(const jobs::Board& board, const ListOptions& options = {}) {
    auto jobs = client.List(Context(), board, options);
    EXPECT_TRUE(jobs) << jobs.error().text();
    return jobs ? std::move(*jobs) : std::vector<jobs::Job>();
  }

  // The order of these members matters: the authority is opened in the folder, and the proxy needs
  // the authority and answers from `boards`. Members are destroyed in reverse, so the proxy goes
  // before what its handler uses.
  files::TemporaryFolder folder = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(folder.path());
  standins::Boards boards;
  std::unique_ptr<standins::Server> proxy = *standins::Server::start(
      {.Certificates = authority}, [this](const auto& request) { return boards.Answer(request); });
  standins::Environment environment;
  net::Client http;
  Client client{{.HTTP = &http}};
};

// A set drops repeats, so comparing its size with that of the list shows whether an ID came twice.
std::set<std::string> idsOf(const std::vector<jobs::Job>& jobs) {
  std::set<std::string> ids;
  for (const auto& job : jobs) ids.insert(job.ID);
  return ids;
}

TEST_F(Imitation, CompanyBoardsAreReadWhole) {
  for (const auto& known : jobs::Sources) {
    if (known.Boards != jobs::Boards::ofCompanies) continue;
    const std::string_view source = known.Name;
    SCOPED_TRACE(source);
    const auto& company = largest(source);
    // Keyed by the ID the reader should build, so a wrong slug or posting ID shows up as an
    // unknown job. For the source that hides some postings, numbers 25, 50 and so on are left out:
    // listing one of them fails the test too.
    std::map<std::string, const standins::Posting*> wanted;
    for (const auto& posting : company.Postings)
      if (company.Source != "ashby" || posting.Number % 25 != 0)  // some are only reached by their link
        wanted[sites::JobID(source, company.Slug, standins::postingID(source, posting))] = &posting;

    const auto jobs = read(company.board());
    // A listing stops at 200 jobs: a company with 350 postings must give 200, one with 120 all of
    // them.
    EXPECT_EQ(jobs.size(), std::min<size_t>(wanted.size(), 200));
    EXPECT_EQ(idsOf(jobs).size(), jobs.size());
    int described = 0;
    for (const auto& listed : jobs) {
      ASSERT_TRUE(wanted.contains(listed.ID)) << listed.ID;
      const auto& posting = *wanted[listed.ID];
      jobs::Job job = listed;
      // Details are asked for only until twenty jobs have been checked in full. Later pending ones
      // get the checks of title, company, links and place, then leave the loop before those that
      // need a description.
      if (listed.DetailsPending && described < 20) {
        auto detailed = client.Details(Context(), listed);
        ASSERT_TRUE(detailed) << detailed.error().text();
        job = std::move(*detailed);
      }
      EXPECT_EQ(job.Title, posting.Title);
      EXPECT_EQ(job.Company, company.Name);
      EXPECT_FALSE(job.URL.empty() || job.ApplyURL.empty() || job.FetchedAt.isZero());
      const std::string city = posting.Places.empty() ? "" : posting.Places[0].City;
      // A list may give a count of places or begin with "Remote" instead of naming the city; both
      // are accepted.
      EXPECT_TRUE(text::contains(job.Location, city) || job.Location == "2 Locations" ||
                  job.Location.starts_with("Remote"))
          << job.Location;
      if (job.DetailsPending) continue;
      ++described;
      // Not knowing the mode is allowed, telling a wrong one is not.
      EXPECT_TRUE(job.WorkMode == posting.Mode || job.WorkMode == "unknown")
          << job.ID << " " << job.WorkMode << " " << posting.Mode;
      // The text looked for stands in the second section, so a description cut off after its first
      // one would fail.
      EXPECT_TRUE(text::contains(job.DescriptionText, posting.Sections[1].Items[0])) << job.DescriptionText;
      EXPECT_FALSE(text::contains(job.DescriptionText, "<")) << job.DescriptionText;
      EXPECT_LT(std::chrono::abs(job.PostedAt - posting.PostedAt), 48h) << job.PostedAt.rfc3339();
    }
    EXPECT_GE(described, 20);
  }
}

TEST_F(Imitation, PayIsReadWhereTheSourceTellsIt) {
  for (const char* source :
       {"greenhouse", "lever", "ashby", "recruitee", "solides", "quickin", "recrutei", "smartrecruiters"}) {
    const auto& company = largest(source);
    std::map<std::string, jobs::Compensation> pay;
    // Holds only postings that have pay. A job that shows pay for any other makes `at` below
    // throw, so invented pay fails the test.
    for (const auto& posting : company.Postings)
      if (posting.Pay) pay[standins::postingID(source, posting)] = *posting.Pay;
    int paid = 0;
    for (auto& job : read(company.board())) {
      if (job.DetailsPending) job = *client.Details(Context(), job);
      if (!job.Pay) continue;
      ++paid;
      const auto& wanted = pay.at(job.ExternalID);
      // The lower bound must be exact; the upper one only has to be no less than it.
      EXPECT_EQ(job.Pay->Min, wanted.Min) << job.ID;
      EXPECT_GE(job.Pay->Max, job.Pay->Min) << job.ID;
      EXPECT_EQ(job.Pay->Currency, wanted.Currency) << job.ID;
      EXPECT_EQ(job.Pay->Interval, wanted.Interval) << job.ID;
    }
    EXPECT_GT(paid, 40) << source;
  }
}

TEST_F(Imitation, SearchesOfPortalsFindWhatFits) {
  for (const char* source : {"gupy", "solides"}) {
    const auto jobs = read({source, "q=analista+de+dados&remote=1", "Search"});
    ASSERT_FALSE(jobs.empty()) << source;
    std::set<std::string> companies;
    for (const auto& job : jobs) {
      EXPECT_TRUE(text::contains(job.Title, "Analista de Dados")) << job.Title;
      EXPECT_EQ(job.WorkMode, "remote");
      companies.insert(job.Company);
    }
    // More than one company shows that the search went across the portal and not over a single
    // company's board.
    EXPECT_GT(companies.size(), 1u);
  }
}

TEST_F(Imitation, RemoteBoardsAreReadByTheSearchesThatSuitTheCandidate) {
  std::set<std::string> sources;
  for (const auto& board : RemoteBoards({"Software Engineer", "Engineer"}, {"br", "us"}, {"engineering"})) {
    SCOPED_TRACE(board.Source + " " + board.Slug);
    const auto jobs = read(board);
    // A single search may find nothing, but each of the four sources must give a job through at
    // least one of its searches.
    if (!jobs.empty()) sources.insert(board.Source);
    for (const auto& job : jobs) {
      EXPECT_EQ(job.Source, board.Source);
      EXPECT_TRUE(job.WorkMode != "unknown" || board.Source == "remoteok") << job.ID;
      EXPECT_FALSE(job.Company.empty() || job.Title.empty() || job.DescriptionText.empty() || job.Location.empty());
      // UTF-8 read as Latin-1 turns "é", the bytes C3 A9, into "Ã©", so this letter gives away
      // text that was decoded wrongly.
      EXPECT_FALSE(text::contains(job.Title + job.Company, "Ã")) << "accents are repaired: " << job.Title;
    }
  }
  EXPECT_EQ(sources.size(), 4u);
}

TEST_F(Imitation, LargeSearchedBoardsAreSearchedForTheRolesToo) {
  ListCoverage coverage;
  const auto& company = largest("workday");
  const auto plain = read(company.board(), {.Coverage = &coverage});
  EXPECT_TRUE(coverage.Known);
  EXPECT_FALSE(coverage.Complete);
  EXPECT_EQ(coverage.Total, int64_t(company.Postings.size()));
  EXPECT_EQ(coverage.Listed, 200);
  // Three queries make two searches: " Engineer " is "engineer" again once blanks and case are set
  // aside. What they find is added to the plain listing, and a job found both ways must appear
  // once.
  const auto more = read(company.board(), {.Queries = {"engineer", " Engineer ", "analyst"}, .Coverage = &coverage});
  EXPECT_EQ(coverage.Searches, 2);
  EXPECT_FALSE(coverage.SearchErr);
  EXPECT_GT(more.size(), plain.size());
  EXPECT_EQ(idsOf(more).size(), more.size());
}

TEST_F(Imitation, NoBoardHarmsTheOthersAndNoHostGetsMoreThanTwoRequests) {
  using standins::Mishap;
  const auto& all = boards.TheMarket().companies();
  std::map<std::string, Mishap> broken;  // one board each of the first Greenhouse ones
  std::vector<jobs::Board> list;
  const Mishap mishaps[] = {Mishap::Gone,       Mishap::Failing,     Mishap::Cut,
                            Mishap::BrokenText, Mishap::Maintenance, Mishap::Hanging};
  for (const auto& company : all) {
    if (company.Source != "greenhouse" && company.Source != "lever") continue;
    // The size of `broken` is also the index of the next mishap: the first fitting company gets
    // Gone, the sixth Hanging, and later ones stay whole.
    if (company.Source == "greenhouse" && company.Postings.size() > 1 && broken.size() < std::size(mishaps)) {
      const Mishap mishap = mishaps[broken.size()];
      broken.emplace(company.Slug, mishap);
      boards.Spoil("boards-api.greenhouse.io/v1/boards/" + company.Slug + "/jobs", mishap, 9);
    }
    list.push_back(company.board());
  }
  std::map<std::string, BoardResult> results;
  DiscoverStream(
      Context(),
      [&](const Context& context, const jobs::Board& board) -> BoardRead {
        auto jobs = client.List(context, board, {});
        if (!jobs) return {.Err = jobs.error()};
        return {.Jobs = std::move(*jobs)};
      },
      list, [&](BoardResult result) { results[result.Board.Source + result.Board.Slug] = std::move(result); },
      {.BoardTimeout = 5s, .Host = [&](const jobs::Board& board) { return client.BoardHost(board); }});
  // Results are kept by source and slug, so equal sizes mean that every board was reported under
  // its own key, the broken ones included.
  ASSERT_EQ(results.size(), list.size());
  for (const auto& company : all) {
    if (company.Source != "greenhouse" && company.Source != "lever") continue;
    const auto& result = results[company.Source + company.Slug];
    // `broken` is keyed by slug alone; without the look at the source, a company elsewhere with
    // the same slug would be expected to fail.
    const auto mishap = company.Source == "greenhouse" ? broken.find(company.Slug) : broken.end();
    // Broken text is no reason to lose a board: it must give all its postings, like one without a
    // mishap.
    if (mishap == broken.end() || mishap->second == Mishap::BrokenText) {
      EXPECT_FALSE(result.Err) << result.Err->text();
      EXPECT_EQ(result.Jobs.size(), company.Postings.size());
      continue;
    }
    ASSERT_TRUE(result.Err) << company.Slug;
    const std::string text = result.Err->text();
    EXPECT_TRUE(text.starts_with("greenhouse/" + company.Slug + ": ")) << text;
    // Cut and Maintenance fail only when the body is decoded, so their errors name the address and
    // not a status. BrokenText has no entry because it was dealt with above.
    const std::map<Mishap, std::string> wanted{{Mishap::Gone, "board not found"},
                                               {Mishap::Failing, "returned HTTP 500"},
                                               {Mishap::Cut, ": decode https://"},
                                               {Mishap::Maintenance, ": decode https://"},
                                               {Mishap::Hanging, "(gave up after 5s)"}};
    EXPECT_TRUE(text::contains(text, wanted.at(mishap->second))) << text;
  }
  EXPECT_LE(proxy->mostAtOnce("boards-api.greenhouse.io"), 2);
  EXPECT_LE(proxy->mostAtOnce("api.lever.co"), 2);
}

}  // namespace
}  // namespace quillon::ats
