/*
 * Tests failures that carry their cause, waits that a cancelled or expired context ends, locks
 * between threads and between holders of a file, child processes and digests. The small functions
 * at the top fail on demand for the error tests. The concurrent tests run real threads; some order
 * them by a signal or a held lock, others check that a wait ends far sooner than its full length.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <thread>

#include "base/context.h"
#include "base/digest.h"
#include "base/files.h"
#include "base/log.h"
#include "base/manual_clock.h"
#include "base/process.h"
#include "base/shared_file.h"
#include "base/task.h"
#include "base/text.h"

namespace quillon {
namespace {

const Error ErrGone{"store: not found"};
struct Refused {
  int status;
  std::string text() const { return fmt::format("refused ({})", status); }
};

Result<std::unique_ptr<int>> number(bool good) {
  if (!good) return fail("job {}: {}", 7, ErrGone);
  return std::make_unique<int>(5);
}
Result<void> nothing(bool good) {
  if (!good) return fail(Error::of(Refused{404}));
  return {};
}
// TRY leaves with the first failure, so with first false nothing() isn't called. The pointer can't
// be copied, so TRY also has to move the value out.
Result<int> both(bool first, bool second) {
  auto value = TRY(number(first));
  TRY(nothing(second));
  return *value;
}

// Else a failure would become the value "false".
static_assert(!std::is_convertible_v<Result<int>, Result<bool>>);

TEST(Error, IsFoundThroughTheChain) {
  EXPECT_EQ(both(true, true), 5);
  const auto first = both(false, true), second = both(true, false);
  EXPECT_EQ(first.error().text(), "job 7: store: not found");
  const Error outer = errorf("saving: {} and {}", first.error(), second.error());
  EXPECT_TRUE(outer.is(ErrGone));
  // Errors are matched by identity, not by text: a new one with the same words is another error.
  EXPECT_FALSE(outer.is(Error{"store: not found"}));
  ASSERT_TRUE(outer.as<Refused>());
  EXPECT_EQ(outer.as<Refused>()->status, 404);
  EXPECT_EQ(first.error().as<Refused>(), nullptr);
}

TEST(Context, EndsWaitsAtOnceAndTellsWhy) {
  EXPECT_TRUE(isQuick(120ms, [] {
    // The child's own limit and its sleep are both 10 s, so only the parent's cancel after 20 ms
    // can end this within 120 ms.
    const Context parent;
    const Context child = parent.withTimeout(10s);
    std::thread later([&] {
      std::this_thread::sleep_for(20ms);
      parent.cancel();
    });
    const auto done = child.sleep(10s);
    later.join();
    ASSERT_FALSE(done);
    EXPECT_TRUE(done.error().is(ErrCancelled));
  }));
  const auto late = Context().withTimeout(5ms).sleep(10s);
  EXPECT_TRUE(late.error().is(ErrDeadline));
  EXPECT_TRUE(Context().sleep(1ms));
}

TEST(Context, ADeadlineMovesForWaitsThatRunAlready) {
  bool moved = false;
  for (Duration limit = 100ms; !moved; limit = limit * 3) {  // a busy machine may come too late to move the first ones
    const Context limited = Context().withTimeout(limit);
    const auto before = *limited.deadline();
    std::mutex mutex;
    Signal signal;
    bool waits = false, typed = false;
    std::thread waiter([&, child = limited.child()] {
      std::unique_lock lock(mutex);
      waits = true;
      signal.notify();
      // Ends well only if the deadline was moved, as typed stays false until the old deadline is
      // past. moved is read after the wait took the lock again, and is written under that lock.
      const auto done = child.wait(lock, signal, [&] { return typed; });
      EXPECT_EQ(bool(done), moved);
    });
    std::unique_lock lock(mutex);
    ASSERT_TRUE(Context().wait(lock, signal, [&] { return waits; }));
    moved = limited.extend(10min);
    lock.unlock();
    // Sleeps until 20 ms after the old deadline, when a context that wasn't extended has ended.
    ASSERT_TRUE(Context().sleep(before - std::chrono::steady_clock::now() + 20ms));
    EXPECT_EQ(bool(limited.check()), moved) << "an ended one stays ended";
    lock.lock();
    typed = true;
    signal.notify();
    lock.unlock();
    waiter.join();
  }

  const Context parent = Context().withTimeout(1h), child = parent.withTimeout(10min);
  const auto before = child.deadline();
  EXPECT_TRUE(child.extend(1s));
  EXPECT_EQ(child.deadline(), before) << "a later deadline stays";
  EXPECT_TRUE(child.extend(24h));
  EXPECT_EQ(child.deadline(), parent.deadline()) << "parents' limits hold";
}

TEST(Context, MayBeCancelledUnderAnyLockAndWhileItGoes) {
  std::mutex mutex;
  Signal signal;
  for (int round = 0; round < 300; ++round) {
    const Context parent;
    std::thread waiter([&, child = parent.child()] {
      std::unique_lock lock(mutex);
      EXPECT_FALSE(child.wait(lock, signal, [] { return false; }));
      EXPECT_TRUE(lock.owns_lock());
    });
    // Lets go of a grandchild, perhaps at the very moment the parent is cancelled; the many rounds
    // give the two a chance to meet.
    std::thread other([child = parent.child().child()]() mutable { child = Context(); });
    {
      // Cancels under the mutex the waiter waits with: a cancel that needed this mutex itself
      // would hang here.
      std::lock_guard lock(mutex);
      parent.cancel();
    }
    waiter.join();
    other.join();
  }
}

TEST(Turn, OneHolderAnyThreadAndCancellable) {
  Turn turn;
  auto hold = turn.take(Context());
  ASSERT_TRUE(hold);
  EXPECT_FALSE(turn.tryTake());
  EXPECT_FALSE(turn.take(Context().withTimeout(5ms)));
  // A turn belongs to its hold, not to a thread: taken here, it is given back on another.
  std::thread([hold = std::move(*hold)]() mutable { hold.release(); }).join();
  for (const int holders : {1, 3}) {
    Turn turns(holders);
    std::atomic<int> together = 0, most = 0, total = 0;
    inParallel(Context(), "turn", 200, 12, [&](size_t) {
      auto mine = turns.take(Context());
      const int now = ++together;
      // Raises most to now unless it is that high already. A failed exchange loads the current
      // value into seen: with now 3 and seen 1, if another thread stores 2 first, seen becomes 2
      // and the exchange is tried again.
      for (int seen = most; seen < now && !most.compare_exchange_weak(seen, now);) {}
      ++total;
      --together;
    });
    EXPECT_LE(most, holders);
    EXPECT_EQ(total, 200);
    EXPECT_FALSE(turns.taken());
  }
}

TEST(InParallel, IsALoopOnSomeThreads) {
  // All four are needed at once for any to go on.
  std::mutex mutex;
  Signal arrived;
  std::set<size_t> seen;
  inParallel(Context(), "meeting", 4, 4, [&](size_t i) {
    std::unique_lock lock(mutex);
    seen.insert(i);
    arrived.notify();
    EXPECT_TRUE(Context().wait(lock, arrived, [&] { return seen.size() == 4; }));
  });
  std::vector<size_t> order;
  const Context context;
  // With one thread the items run in order. Cancelling inside item 3 lets it finish, but 4 to 9
  // aren't begun.
  inParallel(context, "one", 10, 1, [&](size_t i) {
    order.push_back(i);
    if (i == 3) context.cancel();
  });
  EXPECT_EQ(order, (std::vector<size_t>{0, 1, 2, 3}));
  std::atomic<int> begun = 0;
  const auto fails = [&](size_t i) {
    ++begun;
    if (i == 0) throw std::runtime_error("boom");
  };
  // The exception comes back on the calling thread, and the other threads stop taking items.
  EXPECT_THROW(inParallel(Context(), "fault", 1'000'000, 3, fails), std::runtime_error);
  EXPECT_LT(begun, 1'000'000) << "the rest is left";
}

TEST(Gate, ManyInsideOrOneAlone) {
  Gate gate;
  auto first = gate.enter(Context()), second = gate.enter(Context());
  ASSERT_TRUE(first && second);
  EXPECT_EQ(gate.inside(), 2);
  first->release();
  EXPECT_FALSE(gate.tryClose()) << "the second is still inside";
  std::thread([hold = std::move(*second)]() mutable { hold.release(); }).join();

  auto installation = gate.tryClose();
  ASSERT_TRUE(installation);
  EXPECT_FALSE(gate.tryClose());
  EXPECT_TRUE(gate.enter(Context().withTimeout(5ms)).error().is(ErrDeadline));
  std::atomic<bool> entered = false;
  std::thread application([&] {
    // The hold is a temporary and ends with this statement, so inside() is back at 0 after the
    // join.
    EXPECT_TRUE(gate.enter(Context()));
    entered = true;
  });
  EXPECT_FALSE(entered);
  installation.release();
  application.join();
  EXPECT_EQ(gate.inside(), 0);
}

TEST(Tasks, AnExceptionEndsAtTheBorder) {
  std::vector<std::string> faults;
  setFaultHook([&](const Fault& fault, std::exception_ptr) { faults.push_back(fault.where + ": " + fault.message); });
  const auto done = guarded("sums", [] { throw std::runtime_error("boom"); });
  EXPECT_TRUE(done.error().as<FaultError>());
  {
    TaskGroup tasks;
    // Not a std::exception, so there is no message to report but "unknown exception".
    tasks.run("second", [] { throw 5; });
  }
  // The hook refers to faults, so it has to go before that vector does.
  setFaultHook(nullptr);
  EXPECT_EQ(faults, (std::vector<std::string>{"sums: boom", "second: unknown exception"}));
}

TEST(ManualClock, WakesSleepersWhenTurned) {
  ManualClock clock(*Time::parse("2026-12-25T08:00:00Z"));
  std::thread sleeper([&] { EXPECT_TRUE(clock.sleep(Context(), 1h)); });
  // Without this the clock could be turned before the sleeper has begun; its hour would then count
  // from the later time and never end.
  ASSERT_TRUE(clock.awaitSleeper());
  clock.advance(1h);
  EXPECT_EQ(clock.sleepers(), 0) << "its time has come, awake or not";
  sleeper.join();
}

TEST(Files, AreChangedByTurns) {
  const auto folder = *files::TemporaryFolder::create();
  const auto path = folder.path() / "shared", aside = folder.path() / "aside";
  auto first = files::tryHold(path);
  ASSERT_TRUE(first);
  EXPECT_TRUE(files::tryHold(path).error().is(files::ErrHeld));
  EXPECT_TRUE(files::tryHold(path, O_RDONLY, files::Hold::Together).error().is(files::ErrHeld));
  EXPECT_TRUE(files::hold(Context().withTimeout(1ms), path).error().is(ErrDeadline));

  // Whoever waited holds the file that has the name now, not the one that was moved away.
  std::thread other([&] {
    // May begin by waiting on the file that first holds. When that one is closed it is already
    // called aside, so the hold has to be on a new file at path.
    const auto turn = files::hold(Context(), path);
    EXPECT_TRUE(turn && files::isAt(path, *turn) && !files::isAt(aside, *turn));
  });
  ASSERT_TRUE(files::rename(path, aside));
  EXPECT_TRUE(files::isAt(aside, *first));
  first->close();
  other.join();

  const auto one = files::tryHold(path, O_RDONLY, files::Hold::Together);
  EXPECT_TRUE(files::tryHold(path, O_RDONLY, files::Hold::Together));
  EXPECT_TRUE(files::tryHold(path).error().is(files::ErrHeld));
}

TEST(Files, ReplaceWholeOrNotAtAll) {
  const auto folder = files::TemporaryFolder::create();
  ASSERT_TRUE(folder);
  const auto path = folder->path() / "deep" / "er" / "a.json";
  // writeAtomic makes no folders; makeFolders has to come first, and gives them to their owner
  // alone.
  EXPECT_TRUE(files::writeAtomic(path, "x").error().is(files::ErrNotFound));
  ASSERT_TRUE(files::makeFolders(path.parent_path()));
  struct stat status {};
  stat(path.parent_path().c_str(), &status);
  EXPECT_EQ(status.st_mode & 0777, 0700u);
  ASSERT_TRUE(files::writeAtomic(path, "first"));
  ASSERT_TRUE(files::writeAtomic(path, std::string(100000, 'y'), 0640));
  stat(path.c_str(), &status);
  EXPECT_EQ(status.st_mode & 0777, 0640u);
  EXPECT_EQ(files::read(path)->size(), 100000u);
  // One byte under the size: too large a file is a failure, not a shortened text.
  EXPECT_FALSE(files::read(path, 99999));
  EXPECT_FALSE(files::writeAtomic(path.parent_path(), "a folder stands there"));
  int entries = 0;
  for (const auto& entry : std::filesystem::directory_iterator(path.parent_path())) entries += !entry.path().empty();
  EXPECT_EQ(entries, 1) << "no temporary file stays behind";
  EXPECT_TRUE(files::read("/nowhere/x").error().is(files::ErrNotFound));
}

TEST(Process, HandsOverOnlyItsDescriptorsAndReportsFailures) {
  const int leaked = ::open("/dev/null", O_RDONLY);  // a library without close-on-exec
  // ls sees 0, 1, 2 and the handle it reads the folder with, so the count is 4; an inherited one
  // would make it 5. The 200,000 bytes are more than a Linux pipe holds by default, so input and
  // output have to move at the same time.
  const auto output = run(Context(),
                          {.Program = "sh",
                           .Arguments = {"-c", "ls /proc/self/fd | wc -l; cat; echo $X >&2; exit 3"},
                           .Environment = {{"X", "välue"}}},
                          std::string(200000, 'a'));
  ::close(leaked);
  ASSERT_TRUE(output) << output.error().text();
  EXPECT_EQ(output->Status, 3);
  EXPECT_EQ(output->Out.substr(0, 2), "4\n");
  EXPECT_EQ(output->Out.size(), 200002u);
  EXPECT_EQ(output->Err, "välue\n");
  EXPECT_FALSE(run(Context(), {.Program = "no-such-program"}));
  EXPECT_TRUE(isQuick(200ms, [] {
    EXPECT_TRUE(run(Context().withTimeout(50ms), {.Program = "sleep", .Arguments = {"30"}}).error().is(ErrDeadline));
  }));
}

TEST(Process, SaysWhyItCouldNotStart) {
  const auto missing = Process::start({.Program = "sh", .Folder = "/no/such/folder"});
  ASSERT_FALSE(missing);
  EXPECT_TRUE(missing.error().text().ends_with("sh: no such file or directory")) << missing.error().text();
}

TEST(Process, TellsWhetherAnotherOneLives) {
  // To kill() these numbers mean groups of processes, so they must not pass for a living one.
  for (const pid_t none : {0, -1, -7}) EXPECT_FALSE(processExists(none));
  EXPECT_TRUE(processExists(1)) << "also somebody else's";
  auto sleeper = *Process::start({.Program = "sleep", .Arguments = {"60"}});
  const pid_t id = sleeper.id();
  EXPECT_FALSE(waitExit(id, 0s));
  sleeper.kill();
  // Killed but not yet waited for, it is a zombie that still has its id, and has to count as
  // ended.
  EXPECT_TRUE(waitExit(id, 60s)) << "also while nobody has asked how it ended";
  ASSERT_TRUE(sleeper.wait(Context()));
  EXPECT_TRUE(waitExit(id, 0s));
}

TEST(Digest, KnownValues) {
  EXPECT_EQ(sha256Hex("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
  // RFC 8032, second test vector.
  const auto key = *text::fromHex("3d4017c3e843895a92b70aa74d1b7ebc9c982ccf2ec4968cc0cd55f12af4660c");
  const auto signature = *text::fromHex(
      "92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aee"
      "b00d291612bb0c00");
  EXPECT_TRUE(ed25519Verifies(key, "\x72", signature));
  // One bit of the message differs, and the signature no longer holds.
  EXPECT_FALSE(ed25519Verifies(key, "\x73", signature));
  // 32 hexadecimal digits and 4 hyphens.
  EXPECT_EQ(randomUuid().size(), 36u);
}

}  // namespace
}  // namespace quillon
