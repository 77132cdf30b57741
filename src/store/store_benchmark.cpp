// The database with 40,000 postings of 5 kB, as after some months of use. Beside each operation stands what SQLite
// itself needs for the same bytes in a plain table.
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include <random>

#include "base/files.h"
#include "base/short_run.h"
#include "store/store.h"

namespace {

using namespace quillon;
using namespace quillon::store;

// Times listing, searching, writing and opening on a filled store, and runs comparable statements
// on a plain SQLite file that holds copies of the same rows. One fixture, built on the first call
// of fixture(), serves the whole program, so whatever one benchmark writes is still there for
// those that run after it. Postings are made from a number, and the same number gives the same
// posting, so a job can be named again without being kept. A check that fails aborts the whole
// program.
const int jobCount = shortened(40000, 14000);

jobs::Job posting(int number) {
  static const char* words[] = {"engineer", "senior", "backend", "frontend", "platform",   "data",
                                "cloud",    "lead",   "design",  "remote",   "kubernetes", "growth"};
  // Seeded with the number alone, so posting(0).ID names the job stored long before. The draws
  // happen in the order title, description, date; a draw added in between changes everything after
  // it.
  std::mt19937 random{unsigned(number)};
  // Adds whole words until the size is reached, so the text runs over a little: text(30) gives 30
  // to 40 characters, the last one a space.
  auto text = [&](size_t size) {
    std::string text;
    while (text.size() < size) text += std::string(words[random() % std::size(words)]) + ' ';
    return text;
  };
  jobs::Job job;
  job.Source = "greenhouse";
  job.Company = "Company " + std::to_string(number % 700);
  job.BoardSlug = "company" + std::to_string(number % 700);
  job.ExternalID = std::to_string(4000000 + number);
  job.ID = job.Source + ":" + job.BoardSlug + ":" + job.ExternalID;
  job.Title = text(30);
  job.Location = "Lisbon, Portugal";
  job.DescriptionText = text(4500);
  job.URL = "https://example.com/jobs/" + job.ExternalID;
  // 200,000 minutes are just under 139 days, so the latest posting date falls in May, before the
  // FetchedAt of June 1.
  job.PostedAt = Time::fromCivil(2026, 1, 1) + std::chrono::minutes(random() % 200000);
  job.FetchedAt = Time::fromCivil(2026, 6, 1);
  return job;
}

// Members are destroyed in reverse order after the destructor has closed the plain database, so
// the folder outlives both databases in it.
struct Fixture {
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-benchmark-");
  std::unique_ptr<Store> store = *Store::Open(folder.path());
  sqlite3* plain = nullptr;

  Fixture() {
    std::vector<jobs::Job> postings;
    std::vector<PrefilterReason> aside;
    std::map<std::string, int64_t> relevance;
    for (int i = 0; i < jobCount; ++i) {
      // The reference holds only until the next emplace_back or the clear() below, so everything
      // taken from the job is copied within this round.
      const jobs::Job& job = postings.emplace_back(posting(i));
      // Seven of ten are set aside. Posting 3 gets a location reason because 3 % 3 is 0, posting 4
      // a title reason, and posting 12 none because 12 % 10 is 2.
      if (i % 10 >= 3)
        aside.push_back({job.ID, i % 3 ? "title " + job.Title + " doesn't match target roles"
                                       : "location " + job.Location + " is outside preferred locations"});
      // Odd numbers get a relevance from 0 to 100, scattered rather than rising: 1 gives 41, 3
      // gives 22.
      if (i % 2) relevance[job.ID] = i * 7919 % 101;
      // Only full batches are stored, so jobCount has to be a multiple of 1000, as both of its
      // values are.
      if (postings.size() == 1000) {
        if (!store->UpsertJobs(postings, Time::now())) std::abort();
        postings.clear();
      }
    }
    if (!store->SetPrefiltered(aside) || !store->SetRelevance(relevance)) std::abort();
    // Multiples of ten were never set aside above, so these jobs can go from new to scored. The
    // scores run from 0 to 100 and start again: posting 1000 gets 100, posting 1010 gets 0.
    for (int i = 0; i < jobCount; i += 10)
      if (!store->SetScoreIf(posting(i).ID, {i / 10 % 101, false, {"fits"}, {}}, StatusNew, StatusScored, ""))
        std::abort();

    sqlite3_open((folder.path() / "plain.db").c_str(), &plain);
    // Copies out of the store's own file, so this has to come after the filling. The titles get no
    // id in the INSERT, so SQLite numbers them from 1 upwards, which BM_SQLiteReads50Rows builds
    // on.
    run("PRAGMA journal_mode = WAL; ATTACH '" + (folder.path() / "quillon.db").string() +
        "' AS full;"
        "CREATE TABLE jobs (id TEXT PRIMARY KEY, json TEXT); CREATE TABLE titles (id INTEGER PRIMARY KEY, title TEXT, "
        "company TEXT);"
        "INSERT INTO jobs SELECT id, json FROM full.jobs; INSERT INTO titles (title, company) SELECT title, company "
        "FROM full.job_list;"
        "CREATE TABLE orders (score INTEGER, id TEXT); INSERT INTO orders SELECT score, id FROM full.jobs; DETACH "
        "full");
  }
  ~Fixture() { sqlite3_close(plain); }
  void run(const std::string& sql) {
    if (sqlite3_exec(plain, sql.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) std::abort();
  }
};
Fixture& fixture() {
  static Fixture fixture;
  return fixture;
}

void list(benchmark::State& state, const JobFilter& filter) {
  // Fetched before the loop, so that building the fixture isn't measured.
  Store& store = *fixture().store;
  int64_t total = 0;
  for (auto _ : state) total = store.ListJobs(filter)->Total;
  state.counters["total"] = double(total);
}

void BM_PageOfMatchesByScore(benchmark::State& state) {
  list(state, {.View = "matches", .Limit = 50, .Sort = "score"});
}
void BM_PageOfSetAsideByScore(benchmark::State& state) {
  list(state, {.View = "set_aside", .Limit = 50, .Sort = "score"});
}
void BM_PageOfOneKind(benchmark::State& state) {
  list(state, {.View = "set_aside", .Kind = "location", .Limit = 50, .Sort = "score"});
}
void BM_PageOfAllNewest(benchmark::State& state) { list(state, {.Limit = 50}); }
// Descriptions hold hundreds of words drawn from a list of twelve, so both of these come up in
// nearly every one.
void BM_Search(benchmark::State& state) { list(state, {.Search = "kubernetes remote", .Limit = 50, .Sort = "score"}); }
void BM_SearchSetAside(benchmark::State& state) {
  list(state, {.View = "set_aside", .Search = "kubernetes remote", .Limit = 50, .Sort = "score"});
}

// What the page asks for first after something changed: nothing that was looked at before counts any more.
void firstLook(benchmark::State& state, const JobFilter& filter) {
  Store& store = *fixture().store;
  int64_t total = 0, change = 0;
  for (auto _ : state) {
    state.PauseTiming();
    // Writes a new number in each round, with the clock stopped, so that only the listing after it
    // counts.
    if (!store.Set("pipeline.unjudged", std::to_string(++change))) std::abort();
    state.ResumeTiming();
    total = store.ListJobs(filter)->Total;
  }
  state.counters["total"] = double(total);
}
void BM_FirstPageOfSetAside(benchmark::State& state) {
  firstLook(state, {.View = "set_aside", .Limit = 50, .Sort = "score"});
}
// The very first one of a program.
void BM_FirstPageAfterOpening(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    // A second store on the folder that the fixture's store has open. It is destroyed at the end
    // of the round, when the clock is running again, so its closing is measured too.
    const auto store = *Store::Open(fixture().folder.path());
    state.ResumeTiming();
    if (!store->ListJobs({.View = "set_aside", .Limit = 50, .Sort = "score"})) std::abort();
  }
}
void BM_FirstSearch(benchmark::State& state) {
  firstLook(state, {.Search = "kubernetes remote", .Limit = 50, .Sort = "score"});
}
void BM_FirstSearchForFew(benchmark::State& state) {
  // Company 77 has only 58 of 40,000 postings: 77, 777, 1477 and so on.
  firstLook(state, {.Search = "kubernetes company 77 ", .Limit = 50, .Sort = "score"});
}

void BM_SQLiteReads50Rows(benchmark::State& state) {
  // Picks rowids 700, 1400 up to 35,000, so that the rows lie far apart in the file instead of
  // side by side.
  for (auto _ : state) fixture().run("SELECT json FROM jobs WHERE rowid IN (SELECT rowid * 700 FROM titles LIMIT 50)");
}
void BM_SQLiteSearchesTitles(benchmark::State& state) {
  // A pattern that begins with % can't use an index, so each round reads the whole table.
  for (auto _ : state)
    fixture().run(
        "SELECT COUNT(*) FROM titles WHERE title LIKE '%kubernetes remote%' OR company LIKE '%kubernetes remote%'");
}

void BM_Store1000New(benchmark::State& state) {
  Store& store = *fixture().store;
  // Static, so that a repeated run goes on with unused numbers; otherwise the postings would no
  // longer be new and the check for 1000 would fail.
  static int next = jobCount;
  for (auto _ : state) {
    state.PauseTiming();
    std::vector<jobs::Job> postings;
    for (int i = 0; i < 1000; ++i) postings.push_back(posting(next++));
    state.ResumeTiming();
    if (store.UpsertJobs(postings, Time::now())->size() != 1000) std::abort();
  }
}
void BM_Refresh1000(benchmark::State& state) {
  Store& store = *fixture().store;
  std::vector<jobs::Job> postings;
  // The highest number is 999 * 13 = 12,987, which is stored even when jobCount is 14,000. So
  // these are all updates, and only FetchedAt differs from round to round.
  for (int i = 0; i < 1000; ++i) postings.push_back(posting(i * 13));
  for (auto _ : state) {
    for (jobs::Job& job : postings) job.FetchedAt = job.FetchedAt + 1s;
    if (!store.UpsertJobs(postings, Time::now())) std::abort();
  }
}
void BM_SQLiteInserts1000(benchmark::State& state) {
  sqlite3* plain = fixture().plain;
  static int next = jobCount;
  sqlite3_stmt* insert = nullptr;
  sqlite3_prepare_v2(plain, "INSERT INTO jobs VALUES (?, ?)", -1, &insert, nullptr);
  for (auto _ : state) {
    state.PauseTiming();
    std::vector<std::pair<std::string, std::string>> rows;
    for (int i = 0; i < 1000; ++i, ++next) rows.emplace_back(posting(next).ID, json::write(posting(next)));
    state.ResumeTiming();
    // One transaction for the thousand rows; without it SQLite would commit each insert by itself.
    fixture().run("BEGIN IMMEDIATE");
    for (const auto& [id, json] : rows) {
      // SQLITE_STATIC makes SQLite use the string's memory without a copy, so rows must stay
      // unchanged until the statement has been stepped.
      sqlite3_bind_text(insert, 1, id.data(), int(id.size()), SQLITE_STATIC);
      sqlite3_bind_text(insert, 2, json.data(), int(json.size()), SQLITE_STATIC);
      sqlite3_step(insert);
      // A statement must be reset before new values can be bound to it.
      sqlite3_reset(insert);
    }
    fixture().run("COMMIT");
  }
  sqlite3_finalize(insert);
}

void BM_Open(benchmark::State& state) {
  for (auto _ : state)
    if (!Store::Open(fixture().folder.path())) std::abort();
}
void BM_SQLiteOpens(benchmark::State& state) {
  for (auto _ : state) {
    sqlite3* database = nullptr;
    sqlite3_open((fixture().folder.path() / "plain.db").c_str(), &database);
    // SQLite puts off reading the file until the first statement, so opening alone would measure
    // next to nothing.
    sqlite3_exec(database, "SELECT COUNT(*) FROM sqlite_master", nullptr, nullptr, nullptr);
    sqlite3_close(database);
  }
}

void BM_MarkSubmitClicked(benchmark::State& state) {
  const std::string id = posting(0).ID;
  for (auto _ : state)
    if (!fixture().store->MarkSubmitClickedAs(id, Time::now(), {})) std::abort();
}
void BM_ScreenableTen(benchmark::State& state) {
  for (auto _ : state)
    if (fixture().store->Screenable(10)->size() != 10) std::abort();
}

// Benchmarks run in the order of registration by default. Those that list and search stand before
// BM_Store1000New, which makes the store larger.
BENCHMARK(BM_PageOfMatchesByScore)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_PageOfSetAsideByScore)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_PageOfOneKind)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_PageOfAllNewest)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_FirstPageOfSetAside)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_FirstPageAfterOpening)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_FirstSearch)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_FirstSearchForFew)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_SQLiteReads50Rows)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_Search)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_SearchSetAside)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_SQLiteSearchesTitles)->Unit(benchmark::kMillisecond);
// A fixed number of rounds bounds the growth: 20 rounds add 20,000 postings, and the benchmarks
// below work on the larger store.
BENCHMARK(BM_Store1000New)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(BM_Refresh1000)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(BM_SQLiteInserts1000)->Unit(benchmark::kMillisecond)->Iterations(20);
BENCHMARK(BM_Open)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_SQLiteOpens)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_MarkSubmitClicked)->Unit(benchmark::kMillisecond);
BENCHMARK(BM_ScreenableTen)->Unit(benchmark::kMillisecond);

}  // namespace
