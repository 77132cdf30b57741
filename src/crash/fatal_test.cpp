// Processes that really die, and what the next start makes of them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <signal.h>
#include <unistd.h>

#include <cstdlib>

#include "base/log.h"
#include "base/text.h"
#include "crash/log_tee.h"
#include "crash/reporter.h"

// What the dying processes run: this program's own tests, switched off for everybody else.
namespace quillon::victim {

constexpr const char* folderVariable = "QUILLON_TEST_CRASH_FOLDER";

// The state in which each victim starts: a session log is open and log lines flow through the ring
// into it. ring must stay declared before reporter, which takes it.
struct Start {
  Start() {
    reporter->StartSession(std::getenv(folderVariable)).value();
    crash::SetDefault(reporter);
    log::setSink(crash::LogTee(ring));
    // The tests below expect this secret as "token=<redacted>", both in the session log and in the
    // report.
    log::info("the last line, token=s3cret");
  }
  std::shared_ptr<crash::LogRing> ring = std::make_shared<crash::LogRing>();
  std::shared_ptr<crash::Reporter> reporter = std::make_shared<crash::Reporter>(
      crash::Reporter::Options{.Store = std::make_shared<crash::Store>(std::getenv(folderVariable)), .Ring = ring});
};

// With next null and number at offset 0, read() touches address 0, which gives the expected "0x0".
struct Page {
  int number = 0;
  Page* next = nullptr;
};
// The sanitizers would end these in a way of their own.
__attribute__((noinline, no_sanitize("undefined", "address"))) int read(const Page* page) {
  return page->next->number + 1;
}
// Each call keeps at least 4 KiB on the stack, so 8 MiB would last for fewer than 2048 calls. The
// volatile array and the addition after the call keep the compiler from turning the recursion into
// a loop.
__attribute__((noinline)) int recurse(int depth) {
  volatile char room[4096] = {};
  room[0] = char(depth);
  return depth < 0 ? 0 : recurse(depth + 1) + room[0];
}
// The mail address must come out as "<email>" and the line break as a space, because onTerminate()
// keeps its message on one line.
__attribute__((noinline)) void refuse() { throw std::runtime_error("nobody catches ana@example.com\nsecond line"); }
// Volatile, so that the compiler can't assume the pointer is null. The addition in callNowhere()
// keeps that function's frame on the stack during the call.
int (*volatile nowhere)(int) = nullptr;
__attribute__((noinline, no_sanitize("undefined"))) int callNowhere() { return nowhere(1) + 1; }

template <class Work>
void onThread(Work work) {
  // Not the thread that opened the session: an overflow here can only be told if this thread has a
  // signal stack too, which onBorder() provides.
  TaskGroup tasks;
  tasks.run("victim", work);
}

TEST(Victim, DISABLED_Segv) {
  const Start start;
  const Page page;
  onThread([&] { log::info("{}", read(&page)); });
}
TEST(Victim, DISABLED_Null) {
  const Start start;
  log::info("{}", callNowhere());
}
TEST(Victim, DISABLED_Overflow) {
  const Start start;
  onThread([] { log::info("{}", recurse(0)); });
}
TEST(Victim, DISABLED_Abort) {
  const Start start;
  std::abort();
}
TEST(Victim, DISABLED_Uncaught) {
  const Start start;
  // Nothing catches on a bare thread, so the exception ends in std::terminate. onTerminate()
  // writes the text and aborts; the SIGABRT handler on the same thread then finds it written and
  // adds nothing.
  std::thread(refuse).join();
}
TEST(Victim, DISABLED_Reported) {
  const Start start;
  // The exception is reported under "main" and thrown on. onTerminate() sees that a report exists
  // and writes to standard error only, so the next start makes no second one.
  std::thread([] { crash::RecoverRepanic("main", refuse); }).join();
}
TEST(Victim, DISABLED_Killed) {
  const Start start;
  ::kill(::getpid(), SIGKILL);
}
TEST(Victim, DISABLED_Orderly) {
  const Start start;
  log::info("it ends well");
  start.reporter->Close();
}

}  // namespace quillon::victim

namespace quillon {
namespace {

using testing::HasSubstr;
using testing::SizeIs;
using testing::StartsWith;

int sessionLogs(const files::fs::path& folder) {
  int count = 0;
  for (const auto& entry : files::fs::directory_iterator(folder)) count += entry.path().extension() == ".log";
  return count;
}

struct Next {  // what the start behind a victim's end finds
  std::string printed;
  int collected = 0;
  std::vector<crash::Record> records;
  int left = 0;
};
// Runs one victim in a child process, lets change edit the log it left, and then collects with a
// fresh reporter as the next start would. The logs are counted before the second CollectFatal(),
// which must find nothing: a log gives its report once.
Next after(std::string_view victim, const std::function<void(const files::fs::path& log)>& change = {}) {
  const auto folder = files::TemporaryFolder::create().value();
  const Process::Options options{
      .Program = files::fs::read_symlink("/proc/self/exe"),
      .Arguments = {"--gtest_also_run_disabled_tests", fmt::format("--gtest_filter=Victim.DISABLED_{}", victim)},
      .Environment = {{victim::folderVariable, folder.path().string()}}};
  Next next;
  next.printed = run(Context().withTimeout(60s), options).value().Err;
  for (const auto& entry : files::fs::directory_iterator(folder.path()))
    if (change && entry.path().extension() == ".log") change(entry.path());
  const auto store = std::make_shared<crash::Store>(folder.path());
  crash::Reporter reporter({.Store = store});
  next.collected = reporter.CollectFatal(folder.path());
  next.records = store->List().value();
  next.left = sessionLogs(folder.path());
  EXPECT_EQ(reporter.CollectFatal(folder.path()), 0);
  return next;
}

TEST(Fatal, WhatEndedTheProcessIsReportedAtTheNextStart) {
  // A stack that begins with "]:" demands the function directly below the failing thread's header.
  // "Null" and "Abort" leave room for frames above theirs, such as the call to address 0 or those
  // of abort() itself.
  struct {
    std::string_view victim, message, stack;
  } cases[] = {
      {"Segv", "SIGSEGV: invalid memory access at 0x0",
       "]:\nquillon.victim.read(quillon.victim.Page const*)\n\tsrc/crash/fatal_test.cpp:"},
      {"Null", "SIGSEGV: invalid memory access at 0x0", "\nquillon.victim.callNowhere()\n\tsrc/crash/fatal_test.cpp:"},
      {"Overflow", "SIGSEGV: stack overflow, invalid memory access at 0x",
       "]:\nquillon.victim.recurse(int)\n\tsrc/crash/fatal_test.cpp:"},
      {"Abort", "fatal error: SIGABRT: aborted",
       "\nquillon.victim.Victim_DISABLED_Abort_Test.TestBody()\n\tsrc/crash/fatal_test.cpp:"},
      {"Uncaught", "panic: nobody catches <email> second line",
       "]:\nquillon.victim.refuse()\n\tsrc/crash/fatal_test.cpp:"},
  };
  for (const auto& [victim, message, stack] : cases) {
    const Next next = after(victim);
    EXPECT_THAT(next.printed, HasSubstr(message)) << victim;  // on standard error too
    EXPECT_EQ(next.collected, 1) << victim;
    EXPECT_EQ(next.left, 0) << victim;
    ASSERT_THAT(next.records, SizeIs(1)) << victim;
    const auto& report = next.records[0].Report;
    EXPECT_EQ(report.Kind + " in " + report.Context, "fatal in process");
    EXPECT_THAT(report.Message, StartsWith(message));
    EXPECT_THAT(report.Stack, StartsWith(report.Message + "\nthread "));
    EXPECT_THAT(report.Stack, HasSubstr(stack)) << victim;
    EXPECT_THAT(report.Logs, testing::ElementsAre("INF | the last line, token=<redacted>"));
  }
}

TEST(Fatal, OneFailureIsOneReport) {
  const Next next = after("Reported");
  EXPECT_THAT(next.printed, HasSubstr("panic: nobody catches"));
  EXPECT_EQ(next.collected, 0);
  ASSERT_THAT(next.records, SizeIs(1));
  EXPECT_EQ(next.records[0].Report.Kind + " in " + next.records[0].Report.Context, "panic in main");
}

TEST(Fatal, AKilledOrOrderlyProcessIsNoCrash) {
  for (const auto victim : {"Killed", "Orderly"}) {
    const Next next = after(victim, [&](const files::fs::path& log) {
      // An orderly end leaves no log, so change is called for "Killed" alone.
      EXPECT_STREQ(victim, "Killed");
      EXPECT_EQ(files::read(log).value(), "-- quillon session log --\n| INF | the last line, token=<redacted>\n");
      EXPECT_EQ(files::fs::status(log).permissions(), files::fs::perms::owner_read | files::fs::perms::owner_write);
    });
    EXPECT_EQ(next.collected + next.left, 0) << victim;
    EXPECT_THAT(next.records, SizeIs(0)) << victim;
  }
}

TEST(Fatal, AddressesOfAnotherBuildStayAddresses) {
  const Next next = after("Segv", [](const files::fs::path& log) {
    const std::string text = files::read(log).value();
    // The 7 skips the tab and "build "; the 16 characters behind it identify the build. With
    // another identifier the offsets can't be resolved against this program and must stay as they
    // are.
    const size_t build = text.find("\tbuild ") + 7;
    ASSERT_TRUE(files::writeAtomic(log, text::replaceAll(text, text.substr(build, 16), "0123456789abcdef")));
  });
  ASSERT_THAT(next.records, SizeIs(1));
  EXPECT_THAT(next.records[0].Report.Stack,
              testing::ContainsRegex("\\]:\ntest_crash\\+0x[0-9a-f]+\n\tbuild 0123456789abcdef\n"));
}

TEST(Fatal, ASessionLogStaysBoundedAndBelongsToItsProcess) {
  const auto folder = files::TemporaryFolder::create().value();
  const auto write = [&](std::string_view name, const std::string& text) {
    ASSERT_TRUE(files::writeAtomic(folder.path() / name, text));
  };
  std::string lines = "-- quillon session log --\n";
  for (int i = 0; i < 150; ++i) lines += fmt::format("| panic: only a log line {}\n", i);
  // Process 1 is always running, so this log is left alone in spite of its "panic: x"; "none"
  // names no process, so the other one is collected. Lines that begin with "| " are log lines even
  // if a fatal marker follows.
  write("session-1-running.log", lines + "panic: x\n");
  write("session-none-orphan.log", lines + "something else\nfatal error: out of luck \n\nthread 1 [failed]:\nmain()\n");

  const auto ring = std::make_shared<crash::LogRing>();
  const auto store = std::make_shared<crash::Store>(folder.path());
  crash::Reporter reporter({.Store = store, .Ring = ring});
  EXPECT_EQ(reporter.CollectFatal(folder.path()), 1);
  const auto found = store->List().value();
  ASSERT_THAT(found, SizeIs(1));
  EXPECT_EQ(found[0].Report.Message, "fatal error: out of luck");
  EXPECT_EQ(found[0].Report.Stack, "fatal error: out of luck \n\nthread 1 [failed]:\nmain()");
  // The last 100 of 150 lines, so the first one kept is number 50.
  ASSERT_THAT(found[0].Report.Logs, SizeIs(100));
  EXPECT_EQ(found[0].Report.Logs[0], "panic: only a log line 50");
  EXPECT_EQ(sessionLogs(folder.path()), 1);

  ASSERT_TRUE(reporter.StartSession(folder.path()));
  const std::string line(1000, 'x');
  for (int i = 0; i < 530; ++i) ring->Write(fmt::format("{} {}\n", i, line));
  for (const auto& entry : files::fs::directory_iterator(folder.path())) {
    if (!entry.path().filename().string().starts_with(fmt::format("session-{}-", ::getpid()))) continue;
    const std::string text = files::read(entry.path()).value();
    EXPECT_THAT(text, StartsWith("-- quillon session log --\n| "));
    EXPECT_LT(text.size(), 150'000u);
    EXPECT_THAT(text, HasSubstr("\n| 529 x"));
  }
  reporter.Close();
  // Close() removes the reporter's own log only; that of process 1 stays.
  EXPECT_EQ(sessionLogs(folder.path()), 1);
}

}  // namespace
}  // namespace quillon
