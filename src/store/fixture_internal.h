/*
 * Gives each test a Store on a new database in a temporary folder, with short ways to fill it,
 * reopen it and look into it. Helpers that take a Result turn its failure into an exception or a
 * test failure, so tests can use values directly.
 */
#pragma once
// What the tests of this folder share.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/files.h"
#include "store/connection_internal.h"
#include "store/store.h"

namespace quillon::store {

// Returns from the function around it, so that must return void; EXPECT_OK goes on.
#define ASSERT_OK(expression) \
  if (auto outcome_ = (expression); !outcome_) GTEST_FAIL() << outcome_.error().text()
#define EXPECT_OK(expression) \
  if (auto outcome_ = (expression); !outcome_) ADD_FAILURE() << outcome_.error().text()

// The value of a Result; a failure ends the test.
template <class T>
T must(Result<T> result) {
  if (!result) throw std::runtime_error(result.error().text());
  return *std::move(result);
}
inline void must(Result<void> result) {
  if (!result) throw std::runtime_error(result.error().text());
}

// The source is what stands before the first colon: "job:3" gives "job", and "a", which has none,
// gives "a".
inline jobs::Job posting(std::string id, std::string title = "Engineer", std::string company = "Acme") {
  jobs::Job job;
  job.ID = std::move(id);
  job.Source = job.ID.substr(0, job.ID.find(':'));
  job.Title = std::move(title);
  job.Company = std::move(company);
  job.PostedAt = Time::fromCivil(2026, 3, 1);
  return job;
}

class StoreTest : public testing::Test {
 protected:
  std::filesystem::path folder() const { return temporary_.path() / "data"; }
  void reopen() {
    // The old Store must be gone first; the assignment alone would open the new one beside it.
    store.reset();
    store = must(Store::Open(folder()));
  }
  void add(const std::vector<jobs::Job>& postings, const Time& at = Time::fromCivil(2026, 3, 2)) {
    must(store->UpsertJobs(postings, at));
  }
  void add(std::string id) { add({posting(std::move(id))}); }
  std::string status(std::string_view id) { return must(store->Job(id)).Status; }
  // The first column of the first row, read past the Store.
  std::string sql(std::string_view query) {
    // A connection of its own sees what was committed, not what the Store may hold in memory.
    auto connection = must(Connection::open(folder() / "quillon.db"));
    Session session(*connection);
    Rows rows = must(session.query(query));
    return must(rows.next()) ? rows.string(0) : "no row";
  }

 private:
  // Must stand before store: it is created first, because folder() needs it, and removed last,
  // after the Store has gone.
  files::TemporaryFolder temporary_ = must(files::TemporaryFolder::create());

 public:
  std::unique_ptr<Store> store = must(Store::Open(folder()));
  const Time now = Time::fromCivil(2026, 3, 10, 12);
};

}  // namespace quillon::store
