#include "crash/reporter.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/log.h"
#include "base/text.h"
#include "crash/log_tee.h"
#include "crash/stack_internal.h"
#include "crash/upload.h"
#include "server/server.h"

// Functions of the program, as a crash report names them.
namespace quillon::office {

// With three sheets, an index from 3 on makes at() throw, and the first test looks for that index
// in the message.
struct Drawer {
  std::vector<int> sheets{1, 2, 3};
  // noinline keeps a frame of its own for this function, which the stack pattern in the first test
  // needs.
  __attribute__((noinline)) int take(size_t index) const { return sheets.at(index); }
};
// The addition matters: with nothing left to do after the call, the compiler could turn it into a
// jump and search() would be gone from the stack.
__attribute__((noinline)) int search(const Drawer& drawer, size_t index) { return drawer.take(index) + 1; }

}  // namespace quillon::office

namespace quillon {
namespace {

using crash::Recorded;
using crash::Reporter;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;

class ReporterTest : public testing::Test {
 protected:
  ReporterTest() {
    reporter = std::make_shared<Reporter>(
        Reporter::Options{.Store = store, .Ring = ring, .Version = "1.2.3", .Home = "/data/ana"});
    crash::SetDefault(reporter);
    // The tee and the reporter share one ring, so a line logged in a test can turn up in the Logs
    // of its report.
    log::setSink(crash::LogTee(ring, [this](log::Level, std::string_view line) {
      std::lock_guard lock(mutex);
      logged.emplace_back(line);
    }));
  }
  ~ReporterTest() override {
    // The sink's lambda holds this, so it has to go before the members it writes to are destroyed.
    log::setSink({});
    crash::SetDefault(nullptr);
  }
  std::vector<crash::Record> records() const { return store->List().value(); }

  // Declared first: the store's path is made from it, and it is destroyed after the other members.
  files::TemporaryFolder folder = files::TemporaryFolder::create().value();
  std::shared_ptr<crash::Store> store = std::make_shared<crash::Store>(folder.path() / "data" / "crashes");
  std::shared_ptr<crash::LogRing> ring = std::make_shared<crash::LogRing>("/data/ana");
  std::shared_ptr<Reporter> reporter;
  std::mutex mutex;
  std::vector<std::string> logged;
};

TEST_F(ReporterTest, AnExceptionAtABorderIsOneReportWithTheStackOfItsThrow) {
  EXPECT_THAT(records(), SizeIs(0));
  log::info("opened /data/ana/cv.pdf for ana@example.com");
  const auto task = [](size_t index) {
    // The group ends with this lambda, and reading the records right after the call relies on its
    // work being finished by then.
    TaskGroup tasks;
    // The exception passes two borders on its way.
    tasks.run("office", [=] { crash::RecoverRepanic("inner", [=] { office::search(office::Drawer(), index); }); });
  };
  task(17);
  const auto found = records();
  ASSERT_THAT(found, SizeIs(1));
  const auto& report = found[0].Report;
  EXPECT_EQ(report.Kind, "panic");
  // The inner border meets the exception first and gives the report its context; the outer one,
  // "office", adds no second record.
  EXPECT_EQ(report.Context, "inner");
  EXPECT_THAT(report.Message, HasSubstr("17"));
  // Frames run from the innermost outwards, so take() stands before search(). The open parts leave
  // room for library frames, and any line number fits, so edits to this file don't break the
  // pattern.
  EXPECT_THAT(report.Stack,
              testing::MatchesRegex("thread [0-9]+ \\[failed\\]:\n(.*\n)*quillon\\.office\\.Drawer\\.take\\(unsigned "
                                    "long\\)\n\tsrc/crash/reporter_test\\.cpp:[0-9]+\n"
                                    "quillon\\.office\\.search\\(quillon\\.office\\.Drawer const&, unsigned "
                                    "long\\)\n\tsrc/crash/reporter_test\\.cpp:[0-9]+\n(.*\n)*.*"));
  EXPECT_THAT(report.Logs, ElementsAre("INF | opened ~/cv.pdf for <email>"));
  EXPECT_TRUE(report.Validate()) << report.Validate().error().text();

  // The same fault again has the same fingerprint, another one its own.
  task(99);
  crash::Recover("else", [] { throw std::runtime_error("else"); });
  const auto more = records();
  ASSERT_THAT(more, SizeIs(3));
  // more[0] is "else", more[1] the call with 99 and more[2] the one with 17. The numbers in the
  // messages differ, but the fingerprint must not.
  EXPECT_EQ(more[1].Report.Fingerprint, report.Fingerprint);
  EXPECT_NE(more[0].Report.Fingerprint, report.Fingerprint);
}

// Both faults share the context "same" and the helper that runs them, so these alone must not make
// them one fault.
TEST_F(ReporterTest, FaultsInTwoLambdasAreTwoFaults) {
  const auto fails = [](const std::function<void()>& work) { TaskGroup().run("same", work); };
  fails([] { throw std::runtime_error("one"); });
  fails([] { throw std::runtime_error("two"); });
  const auto found = records();
  ASSERT_THAT(found, SizeIs(2));
  EXPECT_NE(found[0].Report.Fingerprint, found[1].Report.Fingerprint) << found[0].Report.Stack;
}

// A mangled name loses its return type, the const of its method, the anonymous namespace and a
// suffix such as .part.0, and :: becomes a dot. A name that isn't mangled only gains parentheses.
TEST(Stack, NamesFunctionsForPeopleAndForTheScrubber) {
  struct {
    const char* symbol;
    std::string_view name;
  } cases[] = {
      {"main", "main()"},
      {"_ZNK7quillon4auth7Session7refreshEi", "quillon.auth.Session.refresh(int)"},
      {"_ZN7quillon4auth12_GLOBAL__N_14anonIiEET_S3_", "quillon.auth.anon<int>(int)"},
      {"_ZN7quillon4auth2goERKNSt7__cxx1112basic_stringIcSt11char_traitsIcESaIcEEE",
       "quillon.auth.go(std.string const&)"},
      {"_ZN7quillonlsERSoRKNS_4TimeE", "quillon.operator<<(std.ostream&, quillon.Time const&)"},
      {"_ZNK7quillon5ErrorcvbEv", "quillon.Error.operator bool()"},
      {"_ZN7quillon4textL4foldEDi.part.0", "quillon.text.fold(char32_t)"},
  };
  for (const auto& [symbol, name] : cases) EXPECT_EQ(crash::readableFunction(symbol), name);
}

TEST_F(ReporterTest, CountedKindsAreSavedOnceAndTwentyTimes) {
  const crash::FrontendError error{
      .Message = "x is undefined", .Stack = "at f (app.js:1:2)", .Kind = "unhandledrejection"};
  const Recorded first = reporter->RecordFrontend(error);
  EXPECT_TRUE(first.Saved);
  EXPECT_EQ(first.Record.Report.Context, "frontend:unhandledrejection");
  // Refused as a repeat, since its kind has saved only one record so far.
  EXPECT_FALSE(reporter->RecordFrontend(error).Saved);
  // Twenty different messages, ending in a to t, fill the limit of this kind; the frontend error
  // took none of its places.
  for (char c = 'a'; c < 'a' + 20; ++c)
    EXPECT_TRUE(reporter->RecordBreakage("apply", std::string("no field ") + c, "").Saved);
  // The message is new, so only the count can refuse it. The run error and the panic after it
  // still get through.
  EXPECT_FALSE(reporter->RecordBreakage("apply", "no button", "").Saved);
  EXPECT_TRUE(reporter->RecordRunError("offline").Saved);
  reporter->RecordPanic("main", "still saved", "");
  const auto found = records();
  // 1 frontend error, 20 breakages, 1 run error and 1 panic.
  ASSERT_THAT(found, SizeIs(23));
  EXPECT_EQ(found.front().Report.Message, "still saved");  // newest first
}

TEST_F(ReporterTest, TellsOfSavedRecordsAndScrubsWhatTheProfileHolds) {
  std::atomic<int> told = 0;
  reporter->Attach([] { return std::vector<std::string>{"Ana Souza"}; },
                   [&](const crash::Record&) {
                     // Counted before the throw, so the test sees both that the hook ran and that
                     // RecordPanic still returned its record.
                     ++told;
                     throw std::runtime_error("a failing hook must not report itself");
                   });
  // The name is found although its case differs from the profile's.
  EXPECT_EQ(reporter->RecordPanic("call", "no job for ana souza in /data/ana/x", "").Report.Message,
            "no job for <redacted> in ~/x");
  // This pair replaces the first. When the profile can't be read, the record is still saved and
  // the hook still told.
  reporter->Attach([]() -> std::vector<std::string> { throw std::runtime_error("store closed"); },
                   [&](const crash::Record&) { ++told; });
  EXPECT_EQ(reporter->RecordPanic("call", "no job for Ana Souza", "").Report.Message, "no job for Ana Souza");
  // The hooks refer to told, a local that is gone before the fixture's reporter is.
  reporter->Detach();
  // One call for each record; had the first hook stayed attached, there would be three.
  EXPECT_EQ(told, 2);
  EXPECT_THAT(records(), SizeIs(2));
}

TEST_F(ReporterTest, KeepsFiftyRecordsAndFourMegabytes) {
  EXPECT_TRUE(store->DeleteAll());
  crash::Record record;
  for (int i = 0; i < 52; ++i) {
    record.ID = crash::NewRecordID(Time::fromUnix(1'700'000'000 + i));
    ASSERT_TRUE(store->Save(record));
  }
  auto found = records();
  ASSERT_THAT(found, SizeIs(50));
  // The two oldest of 52 are gone, so the last is i = 2, two seconds after the 22:13:20 of i = 0.
  EXPECT_TRUE(found.back().ID.starts_with("20231114T221322.000Z-"));
  ASSERT_TRUE(store->MarkUploaded(found.back().ID));
  EXPECT_TRUE(records().back().Uploaded);
  // 3 MiB each: two exceed the limit together, so only the newer one stays and the older small
  // records go too.
  record.Report.Stack.assign(3 << 20, 's');
  for (int i = 0; i < 2; ++i) {
    record.ID = crash::NewRecordID(Time::fromUnix(1'800'000'000 + i));
    ASSERT_TRUE(store->Save(record));
  }
  // Broken JSON must neither fail the listing nor count as a record, and DeleteAll has to remove
  // it as well.
  ASSERT_TRUE(files::writeAtomic(store->Dir() / "crash-damaged.json", "{"));
  EXPECT_THAT(records(), SizeIs(1));
  ASSERT_TRUE(store->DeleteAll());
  EXPECT_TRUE(files::fs::is_empty(store->Dir()));
}

TEST(LogRing, KeepsTheLastLinesWhateverPiecesTheyComeIn) {
  crash::LogRing ring;
  // The line end is dropped with its \r, and "tw" isn't listed until its own line end comes.
  ring.Write("one\r\ntw");
  EXPECT_THAT(ring.Lines(9), ElementsAre("one"));
  ring.Write("o\n");
  EXPECT_THAT(ring.Lines(1), ElementsAre("two"));
  // The ring reports all bytes as taken, though it keeps only 1024 of the line. What follows up to
  // the next line end still belongs to that line and is dropped.
  EXPECT_EQ(ring.Write(std::string(5000, 'x')), 5000u);
  ring.Write("the rest of it");
  ring.Write("\nthree\n");
  const auto lines = ring.Lines(9);
  ASSERT_THAT(lines, SizeIs(4));
  EXPECT_EQ(lines[2].size(), 1024u);
  EXPECT_EQ(lines[3], "three");
  // 300 new lines fill the ring and push out the four before them.
  for (int i = 0; i < 300; ++i) ring.Write(fmt::format("{}\n", i));
  EXPECT_THAT(ring.Lines(1000), AllOf(SizeIs(300), testing::Contains("0"), Not(testing::Contains("three"))));
}

TEST_F(ReporterTest, FailedCallsReachNoLogWithTheirArguments) {
  // The first argument list itself holds an arrow, so cutting at the first " -> " would leave a
  // piece of it in the log. \xc3 alone is half a character and shows as ?.
  struct {
    std::string_view line, clean;
  } cases[] = {
      {R"(process message error: {"name":"SignInWithPassword","page":"k","id":1,"args":["ana@example.com","hunter2 -> x"]} -> unknown method)",
       "process message error: call SignInWithPassword -> unknown method"},
      {R"(process message error: ["hunter2"] -> expected an object)",
       "process message error: a message of type [ -> expected an object"},
      {"process message error: \xc3hunter2", "process message error: a message of type ?"},
      {"process message error: ", "process message error: a message"},
      {"an ordinary line -> as it is", "an ordinary line -> as it is"},
  };
  for (const auto& [line, clean] : cases) {
    log::write(log::Level::error, line);
    EXPECT_EQ(logged.back(), clean);
    EXPECT_EQ(ring->Lines(1)[0], "ERR | " + std::string(clean));
  }
  // Only the fatal line makes a record; the error lines before it made none.
  log::write(log::Level::fatal, "no display");
  const auto found = records();
  ASSERT_THAT(found, SizeIs(1));
  EXPECT_EQ(found[0].Report.Context, "window shell");
  EXPECT_EQ(found[0].Report.Message, "no display");
  EXPECT_THAT(found[0].Report.Stack, HasSubstr("TestBody()"));
}

TEST(Upload, ShrinksTheReportAndReadsTheAnswer) {
  auto server =
      standins::Server::start({}, [](const standins::Request&) { return standins::Reply::json("{}", 204); }).value();
  crashreport::Report report{.Kind = "panic", .Message = "m", .Stack = std::string(100'000, 's')};
  // 6,120 bytes a line, over 1.2 million in all.
  for (int i = 0; i < 200; ++i) report.Logs.push_back(std::string(1020, '<'));  // "<" takes six bytes in JSON
  net::Client client;
  const Context context;
  // The slash at the end of the address must not double the one before v1.
  ASSERT_TRUE(crash::Upload(context, client, server->address() + "/", report));
  const auto sent = server->requests().at(0);
  EXPECT_EQ(sent.Method + " " + sent.Target, "POST /v1/crash");
  EXPECT_EQ(sent.header("Content-Type"), "application/json");
  const auto arrived = json::read<crashreport::Report>(sent.Body).value();
  // 24 lines take about 147,000 bytes, which leaves room for the whole stack; 49 would take about
  // 300,000.
  EXPECT_EQ(arrived.Logs.size(), 24u);  // 200, 99, 49, 24
  EXPECT_EQ(arrived.Stack, report.Stack);
  // What can't be shrunk is sent as it is; a message of half characters ends too.
  EXPECT_GT(crash::Body({.InstallID = std::string(300'000, 'i'), .Message = "éé"}).size(), 300'000u);

  // A JSON error is added to the status, an empty body leaves the status alone. An empty text
  // stands for an upload that succeeded.
  struct {
    standins::Reply reply;
    std::string_view text;
    bool permanent;
  } cases[] = {
      {standins::Reply::json(R"({"error":"busy"})", 503), "crash upload: HTTP 503: busy", false},
      {standins::Reply::json("", 422), "crash upload: HTTP 422", true},
      {standins::Reply::html("<p>no"), "", false},
  };
  for (auto& [reply, text, permanent] : cases) {
    server->prescribe("/v1/crash", reply);
    const auto done = crash::Upload(context, client, server->address(), report);
    EXPECT_EQ(done ? "" : done.error().text(), text);
    EXPECT_EQ(!done && done.error().as<crash::UploadError>()->Permanent(), permanent);
  }
}

}  // namespace
}  // namespace quillon
