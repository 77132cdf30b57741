// Pulling the plug: processes that are killed, power that fails, disks that fill up, two programs at once.
#include <dlfcn.h>
#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include "base/drawn.h"
#include "base/manual_clock.h"
#include "store/fixture_internal.h"

namespace {

// What would be on the disk if the power failed now: each time SQLite has made sure of a file, the folder is copied.
std::filesystem::path watched, afterPowerCut;
// How many bytes the disk still takes.
int64_t diskSpace = std::numeric_limits<int64_t>::max();

}  // namespace

// These take the place of the system's own calls in this program.

extern "C" int fdatasync(int descriptor) {
  static const auto real = reinterpret_cast<int (*)(int)>(dlsym(RTLD_NEXT, "fdatasync"));
  const int result = real(descriptor);
  if (!watched.empty()) {
    std::filesystem::remove_all(afterPowerCut);
    std::filesystem::copy(watched, afterPowerCut, std::filesystem::copy_options::recursive);
    std::filesystem::remove(afterPowerCut / "quillon.db-shm");  // lives in memory
  }
  return result;
}

extern "C" ssize_t pwrite64(int descriptor, const void* bytes, size_t count, off64_t offset) {
  static const auto real =
      reinterpret_cast<ssize_t (*)(int, const void*, size_t, off64_t)>(dlsym(RTLD_NEXT, "pwrite64"));
  diskSpace -= int64_t(count);
  if (diskSpace >= 0) return real(descriptor, bytes, count, offset);
  errno = ENOSPC;
  return -1;
}

namespace quillon::store {
namespace {

struct Durability : StoreTest {
  // Runs the work in a process of its own, which ends as if it had been killed.
  template <class Work>
  pid_t start(Work work) {
    const pid_t child = fork();
    if (child == 0) {
      try {
        work();
      } catch (const std::exception& fault) {
        fmt::print(stderr, "{}\n", fault.what());
        _exit(1);
      }
      _exit(0);
    }
    return child;
  }
  int wait(pid_t child) {
    int status = 0;
    waitpid(child, &status, 0);
    return status;
  }
};

TEST_F(Durability, AClickSurvivesAPowerCut) {
  add("a");
  afterPowerCut = folder().parent_path() / "after";
  watched = folder();
  must(store->MarkSubmitClickedAs("a", now, {.DryRunID = 7}));
  watched.clear();
  auto after = must(Store::Open(afterPowerCut));
  EXPECT_EQ(must(after->Job("a")).SubmitClickedAt, now);
  EXPECT_EQ(must(after->SubmitPin("a"))->DryRunID, 7);
}

// A child stores jobs, marks clicks and counts, and says so after each success. Whenever it is killed, everything it
// said must be there.
TEST_F(Durability, NothingReportedIsLostWhenTheProgramIsKilled) {
  std::mt19937 random = drawn();
  int64_t said = 0;
  for (int round = 0; round < 12; ++round) {
    store.reset();
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    const pid_t child = start([&] {
      auto mine = must(Store::Open(folder()));
      for (int64_t i = said;; ++i) {
        const std::string id = "job:" + std::to_string(i);
        must(mine->UpsertJobs({posting(id), posting(id + "b")}, now));
        must(mine->MarkSubmitClickedAs(id, now, {.DryRunID = i}));
        must(mine->Set("pipeline.levels", std::to_string(i)));
        if (write(pipe[1], &i, sizeof i) != sizeof i) _exit(1);
      }
    });
    close(pipe[1]);
    // Most rounds wait until it has stored something; the others may kill it while it opens.
    pollfd first{pipe[0], POLLIN, 0};
    if (round % 3 != 0) poll(&first, 1, -1);
    usleep(random() % 60000);
    kill(child, SIGKILL);
    wait(child);
    int64_t last = 0;
    while (read(pipe[0], &last, sizeof last) == sizeof last) said = last + 1;
    close(pipe[0]);

    reopen();
    if (said == 0) continue;
    EXPECT_GE(std::stoll(must(store->Get("pipeline.levels"))), said - 1);
    for (int64_t i = std::max<int64_t>(0, said - 50); i < said; ++i) {
      const std::string id = "job:" + std::to_string(i);
      ASSERT_TRUE(must(store->Job(id)).SubmitClickedAt) << id;
      ASSERT_EQ(must(store->SubmitPin(id))->DryRunID, i);
      ASSERT_OK(store->Job(id + "b"));
    }
    EXPECT_EQ(sql("PRAGMA integrity_check"), "ok");
  }
  EXPECT_GT(said, 0);
  // Jobs and their seconds came together or not at all.
  EXPECT_EQ(sql("SELECT COUNT(*) % 2 FROM jobs"), "0");
}

TEST_F(Durability, TwoProgramsLoseNoWriteOfEachOther) {
  add("shared");
  const auto work = [&](int who) {
    auto mine = must(Store::Open(folder()));
    for (int i = 0; i < 150; ++i) {
      must(mine->AddScoreFailure("shared", "busy", now));  // reads, then writes
      must(mine->AddToList("inbox.skippedQuestions", std::to_string(who) + ":" + std::to_string(i)));
      must(mine->UpsertJobs({posting(std::to_string(who) + ":" + std::to_string(i)), posting("shared")}, now));
    }
  };
  const pid_t first = start([&] { work(1); }), second = start([&] { work(2); });
  EXPECT_EQ(wait(first), 0);
  EXPECT_EQ(wait(second), 0);
  EXPECT_EQ(must(store->ScoreFailures("shared")), 300);
  EXPECT_EQ(must(store->List("inbox.skippedQuestions")).size(), 300u);
  EXPECT_EQ(must(store->ListJobs({.Limit = 1})).Total, 301);
}

// The other program lets go of the lock only for moments.
TEST_F(Durability, AProgramThatWritesWithoutPauseLetsOthersWrite) {
  int pipe[2];
  ASSERT_EQ(::pipe(pipe), 0);
  const pid_t busy = start([&] {
    auto mine = must(Store::Open(folder()));
    for (int i = 0;; ++i) {
      must(mine->Set("pipeline.levels", std::to_string(i)));
      if (i == 0 && write(pipe[1], "", 1) != 1) _exit(1);
    }
  });
  close(pipe[1]);
  char begun = 0;
  EXPECT_EQ(read(pipe[0], &begun, 1), 1);
  for (int i = 0; i < 10; ++i) {
    std::this_thread::sleep_for(5ms);  // the other one has the lock again
    EXPECT_OK(store->Set("pipeline.unjudged", std::to_string(i)));
  }
  kill(busy, SIGKILL);
  wait(busy);
  close(pipe[0]);
}

// So does a thread: who has been waiting comes before who has just been there.
TEST_F(Durability, AThreadThatWritesWithoutPauseLetsOthersIn) {
  auto connection = must(Connection::open(folder() / "quillon.db"));
  int waitedFirst = 0;
  for (int round = 0; round < 10; ++round) {
    std::atomic<pid_t> waiting = 0;
    std::atomic<bool> served = false;
    auto mine = std::make_unique<Session>(*connection);
    std::jthread other([&] {
      waiting = gettid();
      Session theirs(*connection);
      served = true;
    });
    while (!waiting) std::this_thread::yield();
    ASSERT_TRUE(comesToRest(waiting));
    mine.reset();
    mine = std::make_unique<Session>(*connection);
    waitedFirst += served;
    mine.reset();
  }
  EXPECT_EQ(waitedFirst, 10);
}

TEST_F(Durability, WhoReadsWaitsForNobodyAndSeesOnlyWhatIsWhole) {
  must(store->Set("pipeline.levels", "before"));
  const auto writing = must(Connection::open(folder() / "quillon.db"));
  std::jthread waiting;
  const auto changed = writing->change([&](Session& session) -> Result<void> {
    TRY(session.run("UPDATE app_state SET value = 'half' WHERE key = 'pipeline.levels'"));
    waiting = std::jthread([&] { EXPECT_OK(store->Set("pipeline.unjudged", "written when it is its turn")); });
    std::this_thread::sleep_for(20ms);
    EXPECT_EQ(must(store->Get("pipeline.levels")), "before");
    const auto reading = must(Connection::openForReading(folder() / "quillon.db"));
    EXPECT_FALSE(Session(*reading).run("DELETE FROM app_state"));
    TRY(session.run("UPDATE app_state SET value = 'after' WHERE key = 'pipeline.levels'"));
    return {};
  });
  EXPECT_OK(changed);
  EXPECT_EQ(must(store->Get("pipeline.levels")), "after");
}

TEST_F(Durability, ManyThreadsShareOneStore) {
  add("a");
  std::vector<std::jthread> threads;
  for (int t = 0; t < 8; ++t)
    threads.emplace_back([&] {
      for (int i = 0; i < 50; ++i) {
        must(store->AddScoreFailure("a", "busy", now));
        (void)must(store->ListJobs({.View = "matches"}));
      }
    });
  threads.clear();
  EXPECT_EQ(must(store->ScoreFailures("a")), 400);
}

TEST_F(Durability, AFullDiskIsNamedWhereTheDataCantBeOpened) {
  must(store->Close());
  diskSpace = 0;
  const auto opened = Store::Open(folder());
  diskSpace = std::numeric_limits<int64_t>::max();
  ASSERT_FALSE(opened);
  EXPECT_TRUE(opened.error().is(ErrDiskFull)) << opened.error().text();
}

TEST_F(Durability, AFullDiskIsSaidAndLeavesEverythingWhole) {
  add("before");
  diskSpace = 1 << 20;
  std::string error;
  int stored = 0;
  for (; stored < 1000 && error.empty(); ++stored) {
    jobs::Job big = posting("big:" + std::to_string(stored));
    big.DescriptionText = std::string(50000, 'x');
    if (auto answer = store->UpsertJobs({big}, now); !answer) error = answer.error().text();
  }
  EXPECT_EQ(error, "database or disk is full");
  EXPECT_EQ(must(store->ListJobs({})).Total, stored) << "the job before, and those that were reported as stored";
  diskSpace = std::numeric_limits<int64_t>::max();
  add("after");
  reopen();
  EXPECT_EQ(must(store->ListJobs({})).Total, stored + 1);
  EXPECT_EQ(sql("PRAGMA integrity_check"), "ok");
}

}  // namespace
}  // namespace quillon::store
