/*
 * Runs the whole program against a World and checks what a run leaves behind when it is cancelled,
 * killed, quit, disturbed by the user, or short of service, network or disk. Most tests follow one
 * pattern: place a hold, start the run on another thread, wait until the hold is reached, act, and
 * let go. The hold must stand before the run starts, or the run could pass it unseen. Afterwards
 * the database and the files are read through separate handles, and often a further run must
 * finish the work without asking for anything twice.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/mount.h>

#include <csignal>
#include <future>

#include "base/process.h"
#include "base/task.h"
#include "base/text.h"
#include "program.h"
#include "render/extract.h"
#include "store/store.h"
#include "world.h"

namespace quillon::road {
namespace {

using standins::Reply;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

// Where a run can be met: at a request or an event for the page, or on the way there by what it leaves behind.
struct Stage {
  // The address to watch for, and a text that the request must hold as well. An empty text leaves
  // it to the address.
  const char *name, *where, *text = "";
};
// The service is asked for the reasons of a score once the documents are made. A request that wants none ends with
// that.
constexpr const char *score = "quillon.test/v1/tasks/score_job", *withReasons = R"("}})";
// Several stages share an address and differ in how they are met. "printing" and "writing" are
// recognized by what lies in the store and on the disk, "saved" goes on from the tailoring request
// to an event, and "reasons" stops at the request itself. "queue" waits for the progress event
// that reports two of two documents.
constexpr Stage stages[] = {
    {"discover", "api.lever.co/"},
    {"prefilter", "page.test/pipeline:progress", R"("stage":"prefilter")"},
    {"details", "/Careers/job/"},
    {"triage", "quillon.test/v1/tasks/triage_jobs"},
    {"score", score},
    {"tailor", "quillon.test/v1/tasks/tailor_resume"},
    {"printing", score, withReasons},
    {"writing", score, withReasons},
    {"saved", "quillon.test/v1/tasks/tailor_resume"},
    {"reasons", score, withReasons},
    {"queue", "page.test/pipeline:progress", R"("stage":"tailor","done":2,"total":2)"},
};

// A new handle for each caller, closed when the pointer goes. Tests that check for a cleanly
// closed database rely on not keeping one.
std::unique_ptr<store::Store> open(const World& world) { return *store::Store::Open(world.Data()); }

// Turns the store's lists by status into one map from job to status. The map is sorted by id, so
// lower_bound("lever:") finds the first job from that source.
std::map<std::string, std::string> statuses(const World& world) {
  std::map<std::string, std::string> found;
  const auto store = open(world);
  const auto counts = *store->CountByStatus();
  for (const auto& [status, count] : counts) {
    const auto jobs = *store->JobsWithStatus(status);
    for (const store::JobRecord& job : jobs) found[job.Job.ID] = status;
  }
  return found;
}

// How runs ended, as the page heard it.
std::vector<std::string> endings(const World& world, size_t from) {
  // The first `from` lines belong to earlier runs and are cut off; the caller has counted them
  // before it started its own. What remains is reduced to lines that end a run, so a second ending
  // would show.
  std::vector<std::string> ends = world.Progress();
  ends.erase(ends.begin(), ends.begin() + ptrdiff_t(from));
  std::erase_if(ends, [](const std::string& line) {
    return !line.starts_with("done:") && !line.starts_with("error:") && !line.starts_with("cancelled:");
  });
  return ends;
}

// Every document that the database names is there and complete.
void expectWholeDocuments(const World& world) {
  const auto store = open(world);
  for (const auto& [id, status] : statuses(world)) {
    const auto tailored = *store->Tailored(id);
    if (!tailored) {
      // A job may lack documents, but not once its status says that it is tailored.
      EXPECT_NE(status, store::StatusTailored) << id;
      continue;
    }
    for (const std::string& path : {tailored->PDFPath, tailored->CoverLetterPDFPath}) {
      if (path.empty()) continue;  // there was no letter to write
      const auto pdf = files::read(path);
      ASSERT_TRUE(pdf) << pdf.error().text();
      EXPECT_THAT(*pdf, StartsWith("%PDF")) << path;
      // A PDF ends with this mark, so a file that was cut off while being written fails here
      // though its start is right.
      EXPECT_TRUE(text::trim(*pdf).ends_with("%%EOF")) << path;
    }
    const auto text = render::DOCXText(*files::read(tailored->DOCXPath));
    ASSERT_TRUE(text) << text.error().text();
    EXPECT_TRUE(text::contains(*text, "Nora Vale"));
  }
}

// Meets a run at a stage. At a request or an event it is held there, until this goes.
class Meeting {
 public:
  // Sets its hold and counts the files that exist already, so it has to be made before the run
  // starts.
  Meeting(World& world, const Stage& stage)
      : world_(world),
        stage_(stage.name),
        event_(text::contains(stage.where, PageHost)),
        files_(documents()),
        halt_(world.Hold(stage.where, stage.text)) {}
  // The run waits at an event for the page, and can't end before that has gone on.
  bool HoldsTheRun() const { return event_ || saved_; }
  // Waits in one of three ways: for the hold itself, for the event that follows the held answer,
  // or by polling for traces in the store and the data folder. In the last case the run isn't
  // stopped at that point and may have moved a little further.
  bool Reached() {
    if (stage_ == "saved") {
      // The first event after the service's answer says that the documents are stored. The job's status isn't yet.
      if (!halt_.Reached()) return false;
      // The second hold is placed before the first lets go. In the other order the event could
      // slip through between them.
      auto next = world_.Hold("page.test/jobs:changed");
      halt_.GoOn();
      return (saved_.emplace(std::move(next))).Reached();
    }
    if (stage_ != "printing" && stage_ != "writing") return halt_.Reached();
    const auto store = open(world_);
    // Gives up after at least a minute, as each round sleeps 1 ms.
    for (int i = 0; i < 60000; ++i) {
      // A stored draft means that the text is there and the printing comes next. More files than
      // at the start mean that writing has begun.
      if (stage_ == "printing" ? drafted(*store) : documents() > files_) return true;
      std::this_thread::sleep_for(1ms);
    }
    return false;
  }

 private:
  // The service's answer is stored until its documents are.
  static bool drafted(store::Store& store) {
    const auto jobs = *store.JobsWithStatus(store::StatusScored);
    return std::ranges::any_of(jobs, [&](const auto& job) { return store.TailorDraft(job.Job.ID)->has_value(); });
  }
  int64_t documents() const {
    // With an error code a missing folder counts as empty, 0 files, where the other form would
    // throw. Folders are counted too, which does no harm as just the growth matters.
    std::error_code none;
    return std::distance(files::fs::recursive_directory_iterator(world_.Data() / "files", none), {});
  }
  World& world_;
  const std::string_view stage_;
  const bool event_;
  const int64_t files_;
  World::Halt halt_;
  std::optional<World::Halt> saved_;
};

// The plain way without disturbances, taken twice. The second run shows that the first was
// remembered: it skips the boards and still queues two more jobs.
TEST(Road, LeadsFromBoardsToTheReviewQueue) {
  World world;
  Program program;
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_THAT(run->Errors, IsEmpty());
  EXPECT_EQ(run->BoardsDone, run->Boards);
  EXPECT_GT(run->Boards, 20);
  EXPECT_GT(run->Details, 0);
  EXPECT_EQ(run->Queued, 2);
  EXPECT_THAT(*program.Call<std::vector<store::JobView>>("ListQueue"), SizeIs(2));
  expectWholeDocuments(world);

  // The second one reads nothing twice, and goes on with the next best jobs.
  const auto before = world.Told().size();
  const auto next = program.Run();
  ASSERT_TRUE(next) << next.error().text();
  EXPECT_EQ(next->BoardsSkipped, run->Boards);
  EXPECT_EQ(next->Queued, 2);
  const auto told = world.Told();
  // Looks at what the second run caused. Reading a single posting is allowed, reading a board's
  // list again is not.
  for (size_t i = before; i < told.size(); ++i)
    EXPECT_TRUE(!told[i].starts_with("read ") || text::contains(told[i], "/job/")) << told[i];
  EXPECT_THAT(world.ToldTwice(), IsEmpty());
}

TEST(Road, EndsAsCancelledInEachStage) {
  World world;
  Program program;
  // One program and one world serve all stages, so each run continues from what the cancelled ones
  // before it left.
  for (const Stage& stage : stages) {
    SCOPED_TRACE(stage.name);
    const size_t before = world.Progress().size();
    // Optional, so that it can be let go either before or after the run has ended, depending on
    // the stage.
    std::optional<Meeting> meeting(std::in_place, world, stage);
    auto running = std::async(std::launch::async, [&] { return program.Run(); });
    ASSERT_TRUE(meeting->Reached());
    EXPECT_TRUE(program.Call("CancelPipeline"));
    // A request that loses its connection before the run has given it up is sent again at once: the service would hear
    // of its job once more.
    if (meeting->HoldsTheRun()) meeting.reset();
    ASSERT_EQ(running.wait_for(60s), std::future_status::ready);
    meeting.reset();
    const auto run = running.get();
    ASSERT_TRUE(run) << run.error().text();
    EXPECT_TRUE(run->Cancelled);
    EXPECT_THAT(run->Errors, IsEmpty());

    // Exactly one ending, and the right one: an extra "done:" or "error:" would fail as well.
    EXPECT_THAT(endings(world, before), ElementsAre("cancelled: Run cancelled"));
    EXPECT_FALSE(program.Call<store::Dashboard>("GetDashboard")->Running);
    // A cancelled run may leave jobs at the steps between which it moves them, but must not have
    // queued one or marked one as failed.
    for (const auto& [id, status] : statuses(world))
      EXPECT_TRUE(status == store::StatusNew || status == store::StatusFiltered || status == store::StatusScored ||
                  status == store::StatusTailored)
          << id << " " << status;
  }
  // After all the cancelled runs an undisturbed one must still fill the queue, and the service
  // must not have been asked twice for the same thing.
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_THAT(run->Errors, IsEmpty());
  EXPECT_EQ(run->Queued, 2);
  expectWholeDocuments(world);
  EXPECT_THAT(world.ToldTwice(), IsEmpty());
}

TEST(Road, GoesOnAfterBeingKilledInEachStage) {
  World world;
  for (const Stage& stage : stages) {
    SCOPED_TRACE(stage.name);
    Meeting meeting(world, stage);
    // A process of its own, because killing has to end the program without its destructors. It
    // finds the World through the environment.
    auto process = *Process::start({.Program = ROAD_PROGRAM});
    ASSERT_TRUE(meeting.Reached());
    process.kill();
    // Death by a signal is reported as 128 plus its number, so SIGKILL, 9, gives 137. Waiting for
    // it here also makes sure that the next process starts alone on the database.
    EXPECT_EQ(*process.wait(Context().withTimeout(60s)), 128 + SIGKILL);
  }
  Program program;
  // The killed process couldn't write how its run ended, so the new program has to find that out
  // from what was stored.
  EXPECT_TRUE(program.Call<store::Dashboard>("GetDashboard")->LastRun->Interrupted);
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_THAT(run->Errors, IsEmpty());
  EXPECT_EQ(run->Queued, 2);
  EXPECT_THAT(world.ToldTwice(), IsEmpty());
  expectWholeDocuments(world);
  const auto store = open(world);
  for (const auto& [id, status] : statuses(world)) {
    const bool known = status == store::StatusNew || status == store::StatusFiltered || status == store::StatusScored;
    EXPECT_TRUE(known || status == store::StatusTailored || status == store::StatusQueued) << id << " " << status;
    // Status and documents must agree in both directions: none for a job up to "scored", and some
    // for a tailored or queued one.
    EXPECT_EQ(store->Tailored(id)->has_value(), !known) << id << " " << status;
  }
}

// Quits while something goes on.
void expectToQuit(const World& world, Program& program) {
  const auto took = program.Quit();
  ASSERT_TRUE(took) << "something still ran";
  EXPECT_LT(*took, 19s) << "what can't be cancelled is waited for 20 seconds";
  // SQLite removes this file when the last connection closes properly. The tests must therefore
  // hold no store of their own open while they quit.
  EXPECT_FALSE(files::exists(world.Data() / "quillon.db-wal")) << "the database was left open";
}

TEST(Road, QuitsInEachStage) {
  World world;
  for (const Stage& stage : stages) {
    SCOPED_TRACE(stage.name);
    Meeting meeting(world, stage);
    // Made anew for each stage, as a program that has quit can't be used again. The call to quit
    // comes while the run is still held.
    Program program;
    auto running = std::async(std::launch::async, [&] { return program.Run(); });
    ASSERT_TRUE(meeting.Reached());
    expectToQuit(world, program);
    // The run has to return and say that it was cancelled, rather than hang or report an error.
    EXPECT_TRUE(running.get()->Cancelled);
  }
}

// Text for a failure message, whether the call succeeded or not.
std::string told(const Result<std::string>& answer) { return answer ? *answer : answer.error().text(); }

// What the user can have asked for when he quits, and where it is met. JOB is the id of a job in that status.
struct Work {
  const char *method, *arguments, *where, *status = "";
};
// The arguments are the inside of a JSON list. An empty status means that no job is needed, and
// "asked" is no status of the store but names the job that was given a question beforehand.
constexpr Work works[] = {
    {"ScoreJobNow", "JOB", "/v1/tasks/score_job", "scored"},
    {"TailorJob", "JOB", "/v1/tasks/tailor_resume", "scored"},
    {"QueueJob", "JOB", "/v1/tasks/tailor_resume", "scored"},
    {"PrepareResume", R"(JOB,"tailor")", "/v1/tasks/tailor_resume", "scored"},
    {"GetJob", "JOB", "/v1/tasks/score_job", "scored"},  // its reasons are fetched in the background
    {"CheckQueueExpiry", "", "api.lever.co/"},
    {"WriteManualAnswers", "JOB,[]", "/v1/tasks/answer_question", "asked"},
    {"ReviewProfile", "", "/v1/tasks/review_profile"},
    {"GetAccountDetails", "", "/v1/account"},
    // Last: the next start judges the jobs by the new profile.
    {"SaveProfile", R"({"preferences":{"targetRoles":["Lighthouse Keeper"]}})", "/v1/titles/classify"},
};

TEST(Road, QuitsWhateverTheUserAskedFor) {
  World world;
  {
    // The scheduler's own run, the first of a new program.
    store::Settings settings = world.Settings();
    // With this the program starts a run by itself, so nobody calls one here.
    settings.AutoRun = true;
    ASSERT_TRUE(open(world)->SaveSettings(settings));
    auto halt = world.Hold("api.lever.co/");
    Program program;
    ASSERT_TRUE(halt.Reached());
    expectToQuit(world, program);
    // Puts the World's settings back, so that the programs below don't start runs of their own
    // beside the work under test.
    ASSERT_TRUE(open(world)->SaveSettings(world.Settings()));
  }
  std::string asked;
  {
    Program program;
    ASSERT_TRUE(program.Run());
    const auto queue = *program.Call<std::vector<store::JobView>>("ListQueue");
    // Prepares the jobs that the list needs: one with an open question, and one from Lever in the
    // queue for the expiry check.
    asked = queue.at(0).ID;
    EXPECT_TRUE(program.Call("AddManualQuestions", asked, "Why do you want to work with us?"));
    const auto all = statuses(world);
    EXPECT_TRUE(program.Call("QueueJob", all.lower_bound("lever:")->first));  // whose posting can be looked at again
  }
  for (const Work& work : works) {
    SCOPED_TRACE(work.method);
    // Read while no program runs, so that the comparison at the end shows what this piece of work
    // changed.
    const auto before = statuses(world);
    std::string id;
    for (const auto& [job, status] : before)
      if (status == work.status) id = job;
    if (work.status == std::string_view("asked")) id = asked;
    auto halt = world.Hold(work.where);
    Program program;
    // With the id "lever:1", the text JOB,"tailor" becomes ["lever:1","tailor"]. The id is quoted
    // as JSON here, so the table leaves its quotes out.
    const std::string arguments = "[" + text::replaceAll(work.arguments, "JOB", json::quoted(id)) + "]";
    auto running = std::async(std::launch::async, [&] { return program.CallPlain(work.method, arguments); });
    ASSERT_TRUE(halt.Reached(20s)) << told(running.get());
    expectToQuit(world, program);
    (void)running.get();
    auto expected = before;
    // Queueing is the user's decision and survives, though its tailoring was cut off. The other
    // kinds of work must leave the statuses as they were.
    if (work.method == std::string_view("QueueJob")) expected[id] = store::StatusQueued;
    EXPECT_EQ(statuses(world), expected);
  }
}

TEST(Road, KeepsWhatTheUserDoesMeanwhile) {
  World world;
  store::Settings settings = world.Settings();
  // Small limits keep the run short, yet leave enough requests for the stops below.
  settings.MaxScorePerRun = 7;
  settings.MaxTailorPerRun = 3;
  ASSERT_TRUE(open(world)->SaveSettings(settings));
  Program program;
  std::map<std::string, std::string_view> expected;
  // The run asks the service about a job; before the answer comes, the user has done something with it.
  std::optional<World::Halt> halt(world.Hold("/v1/tasks/triage_jobs"));
  auto running = std::async(std::launch::async, [&] { return program.Run(); });
  // Acts on the very job that the held request is about, notes the status it must end with, and
  // moves the hold on to the next address. A job that is met twice keeps the later status in
  // `expected`.
  const auto meanwhile = [&](std::string_view method, const std::string& argument, std::string_view status,
                             const char* next) {
    ASSERT_TRUE(halt->Reached());
    const std::string id = halt->Job();
    SCOPED_TRACE(fmt::format("{} {}", method, id));
    const auto done = argument.empty() ? program.Call(method, id) : program.Call(method, id, argument);
    EXPECT_TRUE(done) << done.error().text();
    expected[id] = status;
    // The new hold must stand before the old one lets go, or the next request might pass.
    auto following = world.Hold(next);
    halt->GoOn();
    halt.emplace(std::move(following));
  };
  ASSERT_TRUE(halt->Reached());
  // While the run is held, a posting is queued, closed on its board, found expired and restored.
  // It must end as queued although its board no longer lists it.
  const std::string closed = statuses(world).lower_bound("lever:")->first;
  EXPECT_TRUE(program.Call("QueueJob", closed));
  EXPECT_TRUE(world.Boards().Close(closed));
  const auto check = program.Call<pipeline::ExpiryCheck>("CheckQueueExpiry");
  EXPECT_THAT(check->ExpiredIDs, ElementsAre(closed));
  EXPECT_TRUE(program.Call("RestoreExpired", check->ExpiredIDs));
  expected[closed] = store::StatusQueued;

  meanwhile("SkipJob", "not for me", store::StatusSkipped, "/v1/tasks/score_job");
  meanwhile("SkipJob", "not for me", store::StatusSkipped, "/v1/tasks/score_job");
  meanwhile("MarkApplied", "2020-01-05", store::StatusApplied, "/v1/tasks/score_job");
  // This job was about to be scored. Queueing it makes the program ask for its documents, which is
  // where the next stop meets it again.
  meanwhile("QueueJob", "", store::StatusQueued, "/v1/tasks/tailor_resume");
  meanwhile("SkipJob", "not for me", store::StatusSkipped, "/v1/tasks/tailor_resume");  // the same one
  meanwhile("QueueJob", "", store::StatusQueued, "/v1/tasks/tailor_resume");
  // No request matches this last address, so the run goes on to its end.
  meanwhile("SkipJob", "not for me", store::StatusSkipped, "nothing more");
  const auto run = running.get();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_THAT(run->Errors, IsEmpty());
  const auto now = statuses(world);
  for (const auto& [id, status] : expected) EXPECT_EQ(now.at(id), status) << id;
  expectWholeDocuments(world);
}

// ---- what else can go wrong ---------------------------------------------------------------------------------------

struct Trouble {
  const char* name;
  Reply reply;
  const char* error;  // what the run says of it
};
// Each reply is paired with the words that the run must report, so that the user can tell a
// refusal, a foreign page, a broken answer, a lost connection, a missing sign-in and an overload
// apart.
const Trouble troubles[] = {
    {"refuses", {.Status = 500, .Body = R"({"error":"out of order"})"}, "backend error (500): out of order"},
    {"is a gateway's page", Reply::html("<h1>Hotel Wi-Fi</h1>"), "invalid JSON"},
    {"breaks off", {.Body = R"({"score":88})", .CutAfter = 4}, "unexpected end of the answer"},
    {"is gone", {.Drop = true}, "backend unreachable at https://quillon.test"},
    {"knows nobody", {.Status = 401, .Body = R"({"error":"sign in again"})"}, "backend error (401): sign in again"},
    {"is slow", {.Status = 503, .Body = R"({"error":"busy"})", .Delay = 200ms}, "backend error (503): busy"},
};

TEST(Road, TellsOfAServiceInTroubleAndEnds) {
  World world;
  Program program;
  for (const Trouble& trouble : troubles) {
    SCOPED_TRACE(trouble.name);
    // The count is far higher than a run needs, so the reply stays in force until forget().
    world.Proxy().prescribe("quillon.test/v1/tasks/*", trouble.reply, 1'000'000);
    const auto run = program.Run();
    ASSERT_TRUE(run) << run.error().text();
    EXPECT_EQ(run->Scored, 0);
    EXPECT_THAT(run->Errors, Contains(testing::HasSubstr(trouble.error)));
    EXPECT_LT(run->Errors.size(), 20u) << "one for each of the jobs";
    world.Proxy().forget();
  }
  // The same program, once the service answers again, must do the whole work: the jobs whose
  // scoring failed weren't given up.
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_THAT(run->Errors, IsEmpty());
  EXPECT_EQ(run->Queued, 2);
}

TEST(Road, EndsWithoutANetwork) {
  World world;
  Program program;
  const Reply nothing{.Drop = true};
  world.Proxy().prescribe("*", nothing, 1'000'000);
  auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_EQ(run->Fetched, 0);
  // One error per board, and none for the jobs that couldn't be fetched.
  EXPECT_EQ(int64_t(run->Errors.size()), run->Boards);
  EXPECT_THAT(run->Errors, testing::Each(testing::HasSubstr("the connection was closed without an answer")));

  // It goes away when the boards have been read.
  world.Proxy().forget();
  auto halt = world.Hold("/Careers/job/");
  auto running = std::async(std::launch::async, [&] { return program.Run(); });
  ASSERT_TRUE(halt.Reached());
  // The replies are set while the run is still held, so that the boards are read and what follows
  // finds no network.
  world.Proxy().prescribe("*", nothing, 1'000'000);
  halt.GoOn();
  run = running.get();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_EQ(run->Scored, 0);
  EXPECT_THAT(run->Errors, Contains(testing::HasSubstr("backend unreachable at https://quillon.test")));
  EXPECT_LT(run->Errors.size(), 10);

  world.Proxy().forget();
  run = program.Run();
  EXPECT_THAT(run->Errors, IsEmpty());
  EXPECT_EQ(run->Queued, 2);
}

TEST(Road, LosesNothingOnAFullDisk) {
  World world;
  const auto disk =
      world.Data() / "files";  // a disk of its own: the documents lie in the data folder, not behind a link
  // The folder must exist before something can be mounted on it, and before the program writes
  // there.
  files::fs::create_directories(disk);
  if (::mount("none", disk.c_str(), "tmpfs", 0, "size=1m") != 0) GTEST_SKIP() << "no disk can be mounted here";
  // Declared after the World and before the program, so the program ends first, then the disk
  // goes, and then the World can clear its folder. Detaching works even while a file is still
  // open.
  const Finally unmount([&] { ::umount2(disk.c_str(), MNT_DETACH); });
  // Fills 1000 of the 1024 KiB, so at most 24 KiB are left, too little for the documents.
  ASSERT_TRUE(files::writeAtomic(disk / "films", std::string(1000 << 10, 'x')));
  Program program;
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  EXPECT_EQ(run->Queued, 0);
  EXPECT_THAT(run->Errors, SizeIs(2));
  EXPECT_THAT(run->Errors, testing::Each(testing::HasSubstr("no space left on device")));
  // Nothing but the filler may lie there: a document that failed halfway must not leave a part of
  // itself behind.
  for (const auto& file : files::fs::recursive_directory_iterator(disk))
    EXPECT_TRUE(file.is_directory() || file.path().filename() == "films") << file.path();
  expectWholeDocuments(world);

  // The user makes room and queues them.
  ASSERT_TRUE(files::remove(disk / "films"));
  const auto failed = *open(world)->JobsWithStatus(store::StatusTailorFailed);
  ASSERT_EQ(failed.size(), 2);
  for (const store::JobRecord& job : failed) {
    EXPECT_TRUE(text::contains(job.FailReason, "no space left on device")) << job.FailReason;
    EXPECT_TRUE(program.Call("QueueJob", job.Job.ID));
    // Queueing makes the documents in the background, so the store is asked every 10 ms, for about
    // a minute at the longest.
    for (int i = 0; i < 6000 && !*open(world)->Tailored(job.Job.ID); ++i) std::this_thread::sleep_for(10ms);
    EXPECT_EQ(statuses(world).at(job.Job.ID), store::StatusQueued);
  }
  expectWholeDocuments(world);
  // The retry must use the answers already stored and not ask the service again for what it has
  // delivered.
  EXPECT_THAT(world.ToldTwice(), IsEmpty());
}

}  // namespace
}  // namespace quillon::road
