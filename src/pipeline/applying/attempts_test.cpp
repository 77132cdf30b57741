// An application is sent once, as it was reviewed, whatever happens in between.
#include <dlfcn.h>
#include <fcntl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "adapters/outcomes.h"
#include "base/drawn.h"
#include "pipeline/applying/attempts_internal.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"

namespace {

// Atomic because background threads write to the database too while a test switches it.
std::atomic<bool> diskFull = false;

}  // namespace

// Takes the place of the system's own call in this program: the database writes with it.
extern "C" ssize_t pwrite64(int descriptor, const void* bytes, size_t count, off64_t offset) {
  // RTLD_NEXT finds the definition that comes after this one, which is the C library's. Without it
  // the function would call itself for ever. The static is initialized once, even if several
  // threads write first at the same time.
  static const auto real =
      reinterpret_cast<ssize_t (*)(int, const void*, size_t, off64_t)>(dlsym(RTLD_NEXT, "pwrite64"));
  if (!diskFull) return real(descriptor, bytes, count, offset);
  // A full disk shows itself to the caller in just this way: -1, with the reason in errno. Nothing
  // is written, not even a part.
  errno = ENOSPC;
  return -1;
}

namespace quillon::pipeline {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// The ground of nearly all tests here: one queued job, whose form the test applier fills in. A
// test sets OnDryRun or OnSubmit to act at a precise moment of an attempt, and then looks at the
// run, the job and the events. The applier's handlers run inside ApplyJobs, so what they change
// counts as happening meanwhile.
struct AttemptTest : testing::Test, TestPipeline {
  AttemptTest() {
    open();
    put(posting("lever", "acme", "1", "Engineer"), store::StatusQueued, 90);
  }
  // The flag is global. A test that leaves early through a failed ASSERT would otherwise pass its
  // full disk on to the next one. This body runs before the base class closes the store.
  ~AttemptTest() override { diskFull = false; }
  // A batch that fails as a whole gives an empty list after the failed expectation. The at(0) of
  // dryRun() and submit() then throws instead of reading past the end.
  std::vector<store::ApplyRun> apply(std::string_view mode, const std::vector<std::string>& ids) {
    auto runs = service->ApplyJobs(Context(), ids, mode);
    EXPECT_OK(runs);
    return runs.value_or(std::vector<store::ApplyRun>());
  }
  store::ApplyRun dryRun() { return apply("dry_run", {id}).at(0); }
  store::ApplyRun submit() { return apply("submit", {id}).at(0); }
  store::JobRecord job() { return TestPipeline::job(id); }
  std::string status() { return job().Status; }
  // "stage: message" of all attempts.
  std::vector<std::string> told() const {
    std::vector<std::string> lines;
    for (const auto& event : events.all("apply:progress"))
      lines.push_back(fmt::format("{}: {}", event["stage"].string(), event["message"].string()));
    return lines;
  }
  // The program is killed now: what does its next start find?
  void killedNow() {
    // Copies the store's folder while the program still has it open, which is about what a kill
    // leaves behind. The running attempt goes on with the original folder, and what it writes
    // there later doesn't reach the copy.
    std::filesystem::copy(store->Dir(), folder.path() / "killed", std::filesystem::copy_options::recursive);
    // This is SQLite's shared index of its write-ahead log. It is no lasting data: SQLite builds
    // it anew from the log when the database is opened.
    std::filesystem::remove(folder.path() / "killed" / "quillon.db-shm");
  }
  void startAgain() {
    // The owner's name must be read before the service is reset, because parts() belongs to that
    // service. The service goes before the store is replaced, as it works with the old one.
    const std::string killed = parts().common.owner;
    service.reset();
    store = *store::Store::Open(folder.path() / "killed");
    options.Store = store.get();
    // Its lease hasn't lapsed yet, but there is no such process any more.
    ASSERT_OK(store->ReleaseLease("apply", killed));
    // Takes the lease again for the old owner, but with a process number above all that Linux
    // gives out. So the lease is good for another 120 seconds while its holder is plainly dead,
    // and open() must cope with both.
    ASSERT_OK(store->AcquireLease("apply", killed, std::numeric_limits<pid_t>::max(), 120s, Time::now()));
    open();
  }

  const std::string id = "lever:acme:1";
};

// ---- as it should go ----------------------------------------------------------------------------------------------

TEST_F(AttemptTest, WhatWasReviewedIsSentOnce) {
  // The dry run claims more than it may: a click, a submission and a picture. The expectations
  // below check that the claims are dropped from the run and that the picture is stored as a file.
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder& order) {
    Attempted attempted = applier->filled();
    EXPECT_EQ(order.ResumePath, (*store->Tailored(id))->PDFPath);
    order.Progress("filling", "3 of 5 fields");
    attempted.Run.Clicked = attempted.Run.Submitted = true;  // a dry run can't have sent anything
    attempted.Run.Screenshot = "PNG";
    return attempted;
  };
  const store::ApplyRun reviewed = dryRun();
  EXPECT_EQ(reviewed.Error, "");
  EXPECT_FALSE(reviewed.Clicked || reviewed.Submitted);
  // The path is made of the job's ID with its colons replaced, then the start by the test's clock,
  // then the mode. So lever:acme:1 becomes lever_acme_1.
  EXPECT_THAT(reviewed.ScreenshotPath, testing::EndsWith("/screenshots/lever_acme_1/20261201T090000.000-dry_run.png"));
  EXPECT_EQ(*files::read(reviewed.ScreenshotPath), "PNG");
  EXPECT_EQ(status(), store::StatusQueued);
  EXPECT_THAT(told(), ElementsAre("opening: Engineer at acme", "filling: 3 of 5 fields", "done: "));

  // Follows the order of a submit from inside: the job is "applying" before the form is touched,
  // and the click is in the store when click() returns. The pin ties the submit to the dry run
  // that was reviewed.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    EXPECT_EQ(order.DryRunAnswers, reviewed.Fields);
    EXPECT_EQ(order.ReviewedAdapter, applier->Adapter);
    EXPECT_EQ(status(), store::StatusApplying);
    Attempted attempted = applier->click(order);
    EXPECT_EQ(job().SubmitClickedAt, clock.now());
    EXPECT_EQ((*store->SubmitPin(id))->DryRunID, reviewed.ID);
    // The permission is used up by the click above. A second request during the same attempt is
    // refused, because the first click is still stored.
    EXPECT_FALSE(order.BeforeSubmit(applier->Adapter)) << "one click, not two";
    EXPECT_EQ(order.ConfirmCheck(Context(), "Thank you", "Apply", true)->Verdict, "confirmed");
    return attempted;
  };
  const store::ApplyRun sent = submit();
  EXPECT_EQ(sent.Error, "");
  EXPECT_TRUE(sent.Clicked && sent.Submitted);
  EXPECT_THAT(*sent.SideEffects, ElementsAre("click"));
  EXPECT_EQ(status(), store::StatusApplied);
  // The stored click stands for an application of unknown outcome. Once the confirmation has made
  // the job "applied", that status protects it and the mark is taken away.
  EXPECT_FALSE(job().SubmitClickedAt);
  EXPECT_EQ(store->Application(id)->Method, store::MethodEngine);
  EXPECT_EQ(told().back(), "done: Thank you for applying");
  EXPECT_EQ((*store->ApplyRuns(id))[0].ID, sent.ID);

  // The refusal comes before the applier is called, which the count shows: it is still 1 after the
  // second submit.
  EXPECT_EQ(submit().Error, "already applied; not submitting again");
  EXPECT_EQ(applier->Submits, 1);
}

// ---- only what was reviewed ---------------------------------------------------------------------------------------

TEST_F(AttemptTest, NothingElseIsSent) {
  constexpr std::string_view needsDryRun = "submit needs a successful dry run of this job";
  const auto tailorAnew = [&] { ASSERT_OK(parts().tailoring->tailor(Context(), profile, job())); };
  // One way in which the reviewed application and the one about to be sent can differ. A case acts
  // either before the submit begins or while the form is being filled in, and that decides which
  // check has to catch it.
  struct Case {
    std::string name;
    std::function<void()> before;  // after the review, before the submit
    std::function<void()> during;  // while the form is filled in
    std::string error;
    // A submit refused at the start leaves the job as it was, hence "queued" unless a case says
    // otherwise. One stopped during the filling ends as "failed", or keeps the status that the
    // user gave it.
    std::string_view status = store::StatusQueued;  // afterwards
  };
  // The first case waits one second longer than a week, just past the age at which a dry run stops
  // counting. The two cases with new documents move the clock by a second first, so that the
  // documents are newer than the review.
  const Case cases[] = {
      {"a week old", [&] { clock.advance(7 * 24h + 1s); }, {}, std::string(needsDryRun)},
      {"new documents", [&] { clock.advance(1s), tailorAnew(); }, {}, std::string(needsDryRun)},
      {"a failed dry run",
       [&] { ASSERT_OK(store->InvalidateDryRuns(id, 1000, "test", clock.now())); },
       {},
       std::string(needsDryRun)},
      {"lost files", [&] { std::filesystem::remove((*store->Tailored(id))->PDFPath); }, {}, "tailored resume missing"},
      {"an unknown site", [&] { applier->Known = [](const jobs::Job&) { return false; }; }, {}, "the app can't fill"},
      {"a closed posting",
       [&] { ASSERT_OK(store->SetJobStatus(id, store::StatusFiltered, ClosedReason)); },
       {},
       "set aside: its posting",
       store::StatusFiltered},
      {"an uncertain click",
       [&] { ASSERT_OK(store->MarkSubmitClicked(id, clock.now())); },
       {},
       "may have been sent already"},
      {"documents made meanwhile",
       {},
       [&] { clock.advance(1s), tailorAnew(); },
       "apply: not submitting: its documents changed since the review: submit needs a successful dry run",
       store::StatusFailed},
      {"taken over by the user",
       {},
       [&] { ASSERT_OK(store->SetJobStatus(id, store::StatusSkipped, "no")); },
       "apply: not submitting: its status changed meanwhile; not submitting",
       store::StatusSkipped},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    // Undoes what the case before has left behind: an unknown site, a stored click, another
    // status. The minute makes the new dry run later than all earlier documents and runs. It also
    // has to make lost files again, or its error wouldn't be empty.
    applier->Known = nullptr;
    ASSERT_OK(store->ClearSubmitClicked(id));
    ASSERT_OK(store->SetJobStatus(id, store::StatusQueued, ""));
    clock.advance(1min);
    ASSERT_EQ(dryRun().Error, "");
    if (c.before) c.before();
    bool clicked = false;
    // The cases that are refused at the start don't get here, and clicked stays false for them. In
    // the others the change comes before click(), so the check just before the click has to see
    // it.
    applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
      if (c.during) c.during();
      Attempted attempted = applier->click(order);
      clicked = attempted.Run.Clicked;
      return attempted;
    };
    EXPECT_THAT(submit().Error, StartsWith(c.error));
    EXPECT_FALSE(clicked);
    EXPECT_EQ(status(), c.status);
  }
}

// ---- the user's last word -----------------------------------------------------------------------------------------

TEST_F(AttemptTest, WhatHeDiscardsMeanwhileIsNotSent) {
  const std::string first = put(posting("lever", "first", "1", "Engineer"), store::StatusQueued, 95).Job.ID;
  const auto discard = [&] { EXPECT_OK(service->SkipJob(Context(), id, "too far")); };
  // Sends two jobs in one batch, the other one first, and calls `during` while each form is being
  // filled in. The jobs are queued again and reviewed anew at each use, as the first one was sent
  // the time before.
  const auto batch = [&](const std::function<void(const std::string&)>& during, std::string_view mode = "submit") {
    for (const std::string& one : {first, id}) {
      ASSERT_OK(store->SetJobStatus(one, store::StatusQueued, ""));
      clock.advance(1min);
    }
    for (const auto& run : apply("dry_run", {first, id})) ASSERT_EQ(run.Error, "");
    applier->OnSubmit = [&](const Context& context, const jobs::Job& job, const SubmitOrder& order) {
      during(job.ID);
      // Discarding a job ends the context of its own form alone. While the first job is being
      // sent, its context has to stay alive although the second one is discarded at that moment.
      EXPECT_EQ(context.ended(), job.ID == id) << "only this one's form is left";
      return applier->click(order);
    };
    (void)apply(mode, {first, id});
    EXPECT_EQ(TestPipeline::job(first).Status, store::StatusApplied);
    EXPECT_EQ(std::tuple(status(), job().SkipReason), std::tuple(store::StatusSkipped, "too far"));
    EXPECT_FALSE(job().SubmitClickedAt);
  };
  batch([&](const std::string& sending) {
    if (sending == first) discard();
  });  // while another one is sent
  // One form so far, the first job's. The second job was discarded before its turn, so its form
  // wasn't even opened.
  EXPECT_EQ(applier->Submits, 1);
  batch([&](const std::string& sending) {
    if (sending == id) discard();
  });  // while its own form is filled in

  // Once it is clicked, there is nothing to take back.
  ASSERT_OK(store->SetJobStatus(id, store::StatusQueued, ""));
  // The click is stored by now, so the discard has to be refused rather than hide an application
  // that is on its way. The submit then ends as confirmed.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    EXPECT_THAT(service->SkipJob(Context(), id, "no").error().text(), testing::EndsWith("is already applying"));
    return attempted;
  };
  EXPECT_TRUE(submit().Submitted);
}

// An answer given between filling in and clicking prevents that click, and the service fills in
// the form once more with the new answer. The user sees one attempt: a single submit() call ends
// in a confirmed run.
TEST_F(AttemptTest, WhatHeCorrectsMeanwhileIsSent) {
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = "Favourite editor?", .FieldType = "text", .Value = "vi", .Source = "llm"});
    return attempted;
  };
  ASSERT_EQ(dryRun().Error, "");
  std::vector<std::string> filled;  // what each form is given
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    // Stands for "no answer of the model was handed over". The first form gets the reviewed "vi".
    // For the second the profile has its own answer, the model's one is gone from the order, and
    // this text remains.
    std::string answer = "his own";
    for (const auto& field : order.DryRunAnswers)
      if (field.Source == "llm") answer = field.Value;
    filled.push_back(answer);
    // Only at the first form. If the profile changed at each one, the click would be prevented
    // again and again.
    if (filled.size() == 1)  // after the form is filled in, before the click
      profile.Answers.push_back({.Key = "q_1", .Question = "Favourite editor?", .Text = "ed"});
    return applier->click(order);
  };
  EXPECT_TRUE(submit().Submitted);
  EXPECT_THAT(filled, ElementsAre("vi", "his own"));
  // The first filling ended without a final report of its own, so the page shows one "done" with
  // the confirmation and not two.
  EXPECT_EQ(std::ranges::count(told(), "done: Thank you for applying"), 1);
}

// Four reviewed answers of the model meet a profile that speaks about three of them. Its words on
// the move and on the shifts were there before the dry run and don't replace the reviewed
// "2020-03-01" and "Late". The salary is set after the review, and the model's 114000 is not
// handed over as its answer any more.
TEST_F(AttemptTest, OnlyHisOwnAnswerTakesThePlaceOfAReviewedOne) {
  const auto field = [](std::string label, std::string type, std::string value, std::vector<std::string> options = {}) {
    return store::FieldResult{.Label = std::move(label),
                              .FieldType = std::move(type),
                              .Value = std::move(value),
                              .Source = "llm",
                              .Options = std::move(options)};
  };
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    Attempted attempted = applier->filled();
    attempted.Run.Fields = {field("Qual é a sua pretensão salarial mensal?", "text", "114000"),
                            field("When did you move here?", "text", "2020-03-01"),
                            field("Which shifts suit you?", "checkbox", "Late", {"Early", "Late"}),
                            field("Favourite editor?", "text", "vi")};
    return attempted;
  };
  profile.Answers = {{.Key = "q_1", .Question = "When did you move here?", .Text = "In spring"},
                     {.Key = "q_2", .Question = "Which shifts suit you?", .Text = "In the evening"}};
  ASSERT_EQ(dryRun().Error, "");
  profile.Preferences.SalaryMin = 114000;
  profile.Preferences.SalaryCurrency = "EUR";
  std::vector<std::string> again;
  // Collects the answers that are still marked as the model's. The salary is missing from the
  // list, and the other three keep their order.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    for (const auto& reviewed : order.DryRunAnswers)
      if (reviewed.Source == "llm") again.push_back(reviewed.Value);
    return applier->click(order);
  };
  EXPECT_TRUE(submit().Submitted);
  EXPECT_THAT(again, ElementsAre("2020-03-01", "Late", "vi"));
}

// Some steps of a form show only in a submit, which stops there: what it has shown him then is reviewed, too.
TEST_F(AttemptTest, WhatASubmitStoppedAtCountsAsReviewed) {
  ASSERT_EQ(dryRun().Error, "");
  std::vector<bool> knows;
  // The first submit meets a required field that the dry run didn't show, and stops without a
  // click. The second order must contain that field, taken from the run of the first submit. So
  // knows becomes false, then true, with no dry run in between.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    knows.push_back(std::ranges::find(order.DryRunAnswers, "Shoe size", &store::FieldResult::Label) !=
                    order.DryRunAnswers.end());
    if (knows.back()) return applier->click(order);
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = "Shoe size", .FieldType = "text", .Value = "39", .Required = true});
    attempted.Err = adapters::ErrFieldsNeedReview;
    return attempted;
  };
  EXPECT_FALSE(submit().Submitted);
  EXPECT_TRUE(submit().Submitted);
  EXPECT_THAT(knows, ElementsAre(false, true));
}

// What the site has said against an answer stands with it when he sends the application again.
TEST_F(AttemptTest, TheNextSubmitKnowsWhatTheSiteHasRefused) {
  ASSERT_EQ(dryRun().Error, "");
  std::vector<std::string> said;
  // The order's first answer carries no complaint at the first submit. The applier then returns
  // the same fields with one marked as refused, and the second order has to bring back the site's
  // "Digits only" with it.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    said.push_back(order.DryRunAnswers.at(0).ErrAbout);
    if (said.size() > 1) return applier->click(order);
    Attempted attempted = applier->filled();
    attempted.Run.Fields = order.DryRunAnswers;
    attempted.Run.Fields.at(0).Fail(
        adapters::FieldError(adapters::FieldKind("refused"), "the form says: Digits only", "Digits only"));
    attempted.Err = adapters::ErrRefused;
    return attempted;
  };
  EXPECT_FALSE(submit().Submitted);
  EXPECT_TRUE(submit().Submitted);
  EXPECT_THAT(said, ElementsAre("", "Digits only"));
}

TEST_F(AttemptTest, ANewNumberNeedsNewDocumentsAndALook) {
  profile.Basics.Phone = "+351 900 000 001";
  // The resume must carry the number that the profile has at this moment. The later change to 002
  // then makes the stored documents differ from the profile.
  client->OnTailor = [&](const Context&, const jobs::Job&) {
    tasks::TailorResumeResponse tailored;
    tailored.Resume = {.Name = "Nora Vale", .Contact = {.Phone = "+351 900 000 001"}};
    return tailored;
  };
  ASSERT_EQ(dryRun().Error, "");
  EXPECT_FALSE(service->ListQueue(Context())->at(0).RequiresDryRun);
  const Time made = job().TailoredAt;
  const auto change = [&] { profile.Basics.Phone = "+351 900 000 002"; };
  // The number changes after the form is filled in and before the click, so the last check has to
  // find it. The job returns to the queue instead of failing, and the queue asks for a new dry
  // run.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    change();
    return applier->click(order);
  };
  const store::ApplyRun refused = submit();
  EXPECT_THAT(refused.Error, AllOf(StartsWith("your profile changed"), HasSubstr("dry run")));
  EXPECT_EQ(status(), store::StatusQueued);
  EXPECT_TRUE(service->ListQueue(Context())->at(0).RequiresDryRun);

  // Without this second the new documents would bear the same time as the old ones, and the
  // comparison with `made` below would fail.
  clock.advance(1s);
  ASSERT_EQ(dryRun().Error, "");
  EXPECT_EQ((*store->Tailored(id))->Resume.Contact.Phone, profile.Basics.Phone);
  EXPECT_GT(job().TailoredAt, made);
  // The count covers both dry runs. The second one put the new number into the stored resume
  // without asking the model again.
  EXPECT_EQ(client->calls("tailor"), 1) << "the same resume, with the new number";
  applier->OnSubmit = nullptr;
  EXPECT_TRUE(submit().Submitted);
}

// What he corrects between the review and the sending reaches the documents, or nothing is sent.
TEST_F(AttemptTest, DocumentsSayWhatTheProfileSaysNow) {
  // Two achievements, because two of the cases below delete the first one that is left: one before
  // the submit, the other while the form is being filled in.
  ASSERT_OK(store->MergeAchievements({{.Title = "Faster services", .Action = "Rewrote services in C++"},
                                      {.Title = "Salary expectation", .Action = "Keeps services running in C++"}},
                                     clock.now()));
  profile.Experience[0].Highlights = {"Acme's old description"};
  profile.Experience.push_back({.Company = "Umbrella", .Title = "Clerk"});
  // The resume is made from the profile, but without its last position. That is why a new title
  // for the clerk's position changes nothing in the documents, while a new description of the
  // first position does.
  client->OnTailor = [&](const Context&, const jobs::Job&) {
    tasks::TailorResumeResponse tailored;
    tailored.Resume = resume::FromProfile(profile);
    tailored.Resume.Experience.pop_back();  // clerks don't interest this employer
    return tailored;
  };
  struct Case {
    std::string name;
    std::function<void()> change;
    // True if the documents now say something that the profile no longer bears out. A new skill
    // that they merely lack doesn't count, but a removed one does.
    bool outdates;
    bool late = false;  // while the form is being filled in
  };
  const Case cases[] = {
      {"a new skill", [&] { profile.Skills.push_back("Rust"); }, false},
      {"a position that isn't in it", [&] { profile.Experience[1].Title = "Secretary"; }, false},
      {"a description", [&] { profile.Experience[0].Highlights = {"The new one"}; }, true},
      {"a skill that he hasn't", [&] { profile.Skills.erase(profile.Skills.begin()); }, true},
      {"a deleted achievement", [&] { ASSERT_OK(store->DeleteAchievement(store->Achievements()->at(0).ID)); }, true},
      {"a headline", [&] { profile.Basics.Headline = "Architect"; }, true},
      {"another one, late", [&] { profile.Basics.Headline = "Head of architecture"; }, true, true},
      {"an achievement, late", [&] { ASSERT_OK(store->DeleteAchievement(store->Achievements()->at(0).ID)); }, true,
       true},
  };
  // The changes add up, as the profile isn't reset between the cases. Each round therefore begins
  // with a dry run that brings the documents up to date, which the empty Documents of the queue
  // confirms.
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    ASSERT_OK(store->SetJobStatus(id, store::StatusQueued, ""));
    clock.advance(1min);
    ASSERT_EQ(dryRun().Error, "");
    EXPECT_EQ(service->ListQueue(Context())->at(0).Documents, "");
    if (!c.late) c.change();
    applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
      if (c.late) c.change();
      return applier->click(order);
    };
    const store::ApplyRun run = submit();
    EXPECT_EQ(run.Submitted, !c.outdates);
    // The harmless changes were sent and need nothing more. The others go on to show the way back:
    // outdated in the queue, a new dry run, and then a submit that succeeds.
    if (!c.outdates) continue;
    EXPECT_EQ(run.ErrorKind, "outdated") << run.Error;
    EXPECT_EQ(status(), store::StatusQueued);
    const store::JobView waiting = service->ListQueue(Context())->at(0);
    EXPECT_EQ(std::tuple(waiting.Documents, waiting.RequiresDryRun), std::tuple("outdated", true));

    clock.advance(1s);
    ASSERT_EQ(dryRun().Error, "");
    applier->OnSubmit = nullptr;
    // Counted after the dry run, so the comparison covers the submit alone: it sends the reviewed
    // documents and has none written by the model.
    const int tailored = client->calls("tailor");
    EXPECT_TRUE(submit().Submitted);
    EXPECT_EQ(client->calls("tailor"), tailored);
    EXPECT_EQ((*store->Tailored(id))->Resume.Headline, profile.Basics.Headline);
    EXPECT_EQ((*store->Tailored(id))->Resume.Experience[0].Bullets, profile.Experience[0].Highlights);
  }
}

TEST_F(AttemptTest, AChangeDuringABatchReachesItsLaterForms) {
  const std::string later = put(posting("lever", "later", "1", "Engineer"), store::StatusQueued, 50).Job.ID;
  std::vector<std::string> notice;
  // Changes the profile while the first form is open. The first order still has the empty notice
  // period, and the second one has "a month", so the profile is read for each job and not once for
  // the batch.
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder& order) {
    notice.push_back(order.Profile.Preferences.NoticePeriod);
    profile.Preferences.NoticePeriod = "a month";
    return applier->filled();
  };
  (void)apply("dry_run", {id, later});
  EXPECT_THAT(notice, ElementsAre("", "a month"));
}

TEST_F(AttemptTest, AClockThatWasSetBackChangesNothing) {
  // The first dry run is dated 48 hours ahead and the second one 1 hour ahead. The second must
  // still count as the latest, so the dates can't decide which one is newer.
  clock.advance(48h);
  ASSERT_EQ(dryRun().Error, "");
  clock.advance(-47h);
  const store::ApplyRun newer = dryRun();
  EXPECT_EQ((*store->LatestDryRun(id))->ID, newer.ID);
  // Documents made now are newer than all that, whatever the older one's date says.
  clock.advance(1s);
  // These documents are dated about 47 hours before the first dry run. If the dates decided, that
  // run would still seem to cover them and the submit would go through.
  ASSERT_OK(parts().tailoring->tailor(Context(), profile, job()));
  EXPECT_THAT(submit().Error, StartsWith("submit needs a successful dry run"));

  // What was sent under the wrong date counts as today's, until the clock has kept its word for a day.
  clock.advance(30 * 24h);
  ASSERT_EQ(dryRun().Error, "");
  EXPECT_TRUE(submit().Submitted);
  // The application now lies 30 days in the future. An empty batch is enough to correct it, after
  // which it counts towards today's limit.
  clock.advance(-30 * 24h);
  (void)apply("submit", {});
  EXPECT_EQ(*store->AppliedToday(clock.now()), 1);
  clock.advance(24h);
  (void)apply("submit", {});
  // Looks a day ahead, where the application must no longer count. Otherwise it would take one
  // place of the limit on each day to come.
  EXPECT_EQ(*store->AppliedToday(clock.now() + 24h), 0);
}

TEST_F(AttemptTest, ADryRunCountsForItsOwnDocumentsOnly) {
  // New documents appear in the middle of the dry run. With a start at 0 seconds, they are made at
  // 1 and the run ends at 2. Its end is later than the documents, yet the form was filled in with
  // the old ones, so the run can't count for the new ones.
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    clock.advance(1s);
    EXPECT_OK(parts().tailoring->tailor(Context(), profile, job()));
    clock.advance(1s);
    return applier->filled();
  };
  EXPECT_THAT(dryRun().Error, StartsWith("its documents changed meanwhile"));
  EXPECT_THAT(submit().Error, StartsWith("submit needs a successful dry run"));
}

TEST_F(AttemptTest, AFormFilledInForSomebodyElseIsNotKept) {
  // The account changes while the form is open. The run and its picture hold the data of the
  // former user, so neither a record nor a file may end up in the store.
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    program->User = "another";
    Attempted attempted = applier->filled();
    attempted.Run.Screenshot = "PNG";
    return attempted;
  };
  EXPECT_THAT(dryRun().Error, HasSubstr("the account changed"));
  EXPECT_THAT(*store->ApplyRuns(id), testing::IsEmpty());
  EXPECT_FALSE(files::exists(store->Dir() / "files/screenshots/lever_acme_1"));
}

TEST_F(AttemptTest, AnotherAdapterNeedsAnotherReview) {
  ASSERT_EQ(dryRun().Error, "");
  // The review was made with version 1.0.0. The submit notices the difference before its click,
  // and the job goes back to the queue without a valid dry run.
  applier->Adapter.AdapterVersion = "2.0.0";
  const store::ApplyRun run = submit();
  EXPECT_FALSE(run.Clicked);
  EXPECT_THAT(run.Error,
              AllOf(StartsWith("submit needs a successful dry run"),
                    HasSubstr("(the site's form adapter changed since this was reviewed: pipeline: the "
                              "reviewed adapter can't be used for this submit: reviewed firstparty.lever@1.0.0 "),
                    HasSubstr("about to submit with firstparty.lever@2.0.0 ")));
  EXPECT_EQ(status(), store::StatusQueued);
  EXPECT_FALSE(*store->LatestDryRun(id));
  // The ID 0 marks an attempt that was refused before it began and isn't stored. The submit before
  // it had begun, and it was that one which made the review invalid.
  EXPECT_EQ(submit().ID, 0) << "refused until there is a new dry run";
  ASSERT_EQ(dryRun().Error, "");
  EXPECT_TRUE(submit().Submitted);
}

// ---- ends at the wrong moment -------------------------------------------------------------------------------------

TEST_F(AttemptTest, KilledBeforeTheClickItIsQueuedAgain) {
  ASSERT_EQ(dryRun().Error, "");
  // The copy is taken while the job is "applying" and no click is stored. The next start can
  // conclude from this that nothing was sent, and may queue the job again.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder&) {
    killedNow();
    return applier->filled();
  };
  (void)submit();
  startAgain();
  EXPECT_EQ(status(), store::StatusQueued);
  EXPECT_EQ(service->ListQueue(Context())->at(0).LastApplyKind, "stopped");
  applier->OnSubmit = nullptr;
  EXPECT_TRUE(submit().Submitted);
}

TEST_F(AttemptTest, KilledAfterTheClickItIsNotSentAgain) {
  ASSERT_EQ(dryRun().Error, "");
  // Here the copy is taken after the click. The original program goes on to see the confirmation,
  // but the copy knows of the click alone, and so its job must end as perhaps sent.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    killedNow();
    return attempted;
  };
  (void)submit();
  startAgain();
  applier->OnSubmit = nullptr;
  EXPECT_EQ(std::tuple(status(), job().FailReason), std::tuple(store::StatusFailed, PerhapsSent));
  EXPECT_THAT(submit().Error, StartsWith("may have been sent already"));
  EXPECT_EQ(applier->Submits, 1);
  ASSERT_OK(service->ForceRequeueForReview(Context(), id));  // the user has looked: it wasn't
  parts().background->wait();
  EXPECT_TRUE(submit().Submitted);
}

// Confirmed, and killed before the job knew of it.
TEST_F(AttemptTest, AConfirmedApplicationIsOneAfterTheNextStart) {
  // Builds by hand the state between two writes: the confirmed run is stored, while the job is
  // still "applying" with its click. The next start must believe the run and not report the job as
  // perhaps sent.
  ASSERT_OK(store->SetJobStatus(id, store::StatusApplying, ""));
  ASSERT_OK(store->MarkSubmitClicked(id, clock.now()));
  store::ApplyRun run = applier->filled().Run;
  run.JobID = id;
  run.Mode = store::ApplySubmit;
  run.StartedAt = run.FinishedAt = clock.now();
  run.Clicked = run.Submitted = true;
  ASSERT_OK(store->AddApplyRun(run));
  // Switched on so that the last expectation means something: a repair that ends in a confirmed
  // application is no reason to pause automatic mode.
  profile.Automation.Mode = "auto";
  killedNow();
  startAgain();
  EXPECT_EQ(status(), store::StatusApplied);
  EXPECT_FALSE(job().SubmitClickedAt);
  EXPECT_EQ(store->Application(id)->Company, "acme");
  EXPECT_FALSE(service->GetAutoStatus(Context())->Paused);
}

// A child sends what it can, over and over, and is killed at any moment. What the employers got is in a file.
TEST_F(AttemptTest, KilledAtAnyMomentItSendsNothingTwice) {
  std::vector<std::string> all;
  for (int i = 0; i < 12; ++i)
    all.push_back(put(posting("lever", "kills", std::to_string(i), "Engineer"), store::StatusQueued, 50).Job.ID);
  for (const auto& run : apply("dry_run", all)) ASSERT_EQ(run.Error, "");
  // The database is closed before the first fork, because an open SQLite connection must not be
  // carried into a child process. Each child opens its own.
  service.reset();
  ASSERT_OK(store->Close());
  const std::string folder = store->Dir(), received = this->folder.path() / "received";
  // A killed child can't clean up after itself. Temporary folders that follow TMPDIR lie within
  // this test's own folder.
  setenv("TMPDIR", this->folder.path().c_str(), 1);

  // Sends whatever can still be sent from the shared store. The line in the file takes the place
  // of the click: it is written after BeforeSubmit has stored the click. A kill between the two
  // leaves a stored click without a line, which is allowed, but not a line without a stored click.
  const auto applyInChild = [&] {
    TestPipeline child;
    child.store = *store::Store::Open(folder);
    child.options.Store = child.store.get();
    child.profile.Automation.DailyApplyCap = 1000;
    child.applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
      if (!order.BeforeSubmit(child.applier->Adapter)) return child.applier->filled();
      // Appending keeps the lines of the children before, and a single write per line means that a
      // kill doesn't leave half an ID of one job in front of the next.
      const int file = ::open(received.c_str(), O_WRONLY | O_CREAT | O_APPEND, 0600);
      if (write(file, (job.ID + "\n").c_str(), job.ID.size() + 1) < 0) std::abort();
      close(file);
      Attempted attempted = child.applier->filled();
      attempted.Run.Clicked = attempted.Run.Submitted = true;
      return attempted;
    };
    child.open();
    (void)child.service->ApplyJobs(Context(), all, "submit");
  };
  std::mt19937 random = drawn();
  for (int kills = 0; kills < 12; ++kills) {
    const pid_t child = fork();
    // The child must leave through _exit. A normal end would run the parent's cleanup and the rest
    // of the test program in the child as well.
    if (child == 0) {
      applyInChild();
      _exit(0);
    }
    // Between 0 and 150 ms, so that some kills can strike at the start, others in the middle of an
    // attempt, and some after all is done.
    std::this_thread::sleep_for(std::uniform_int_distribution(0, 150)(random) * 1ms);
    kill(child, SIGKILL);
    // Waits until the child is really gone. After that its process no longer exists, and the next
    // child can take over the lease.
    waitpid(child, nullptr, 0);
  }
  // The last round isn't killed. It repairs what the last child left and sends the rest, so no job
  // may be queued or "applying" afterwards.
  applyInChild();
  unsetenv("TMPDIR");

  const std::string text = files::read(received).value_or("");
  // The keys are views into `text` and into the IDs of `all`, and both live until the end of the
  // test. A job that isn't in the file gets the count 0 when it is looked up.
  std::map<std::string_view, int> times;
  for (const std::string_view line : text::fields(text)) ++times[line];
  store = *store::Store::Open(folder);
  for (const std::string& one : all) {
    const store::JobRecord job = TestPipeline::job(one);
    SCOPED_TRACE(fmt::format("{}: {} {}", one, job.Status, job.FailReason));
    // An applied job has reached the employer exactly once. Any other must be marked as perhaps
    // sent, and for it both 0 and 1 are right, as the kill came before or after the line was
    // written.
    EXPECT_LE(times[one], 1);
    if (job.Status == store::StatusApplied)
      EXPECT_EQ(times[one], 1);
    else
      EXPECT_EQ(std::tuple(job.Status, job.FailReason), std::tuple(store::StatusFailed, PerhapsSent));
  }
}

TEST_F(AttemptTest, AFullDiskStopsTheClick) {
  ASSERT_EQ(dryRun().Error, "");
  // The disk fills up just before the click. The click can't be stored, and without that record it
  // must not happen.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    diskFull = true;
    return applier->click(order);
  };
  const store::ApplyRun run = submit();
  EXPECT_FALSE(run.Clicked);
  EXPECT_THAT(run.Error, StartsWith("apply: not submitting: "));
  EXPECT_EQ(status(), store::StatusApplying);  // nobody could write anything else
  // The disk has room again before the clock moves, so the write that waits in the background
  // succeeds at its next try. That try is due after 30 seconds of the test's clock, hence the wait
  // for one sleeper first.
  diskFull = false;
  ASSERT_TRUE(becomes([&] { return clock.sleepers() == 1; }));
  clock.advance(30s);
  parts().background->wait();
  EXPECT_EQ(status(), store::StatusFailed);  // and the user can go on
  applier->OnSubmit = nullptr;
  EXPECT_TRUE(submit().Submitted);
}

TEST_F(AttemptTest, AFullDiskTakesNoPauseBack) {
  profile.Automation.Mode = "auto";
  ASSERT_OK(service->AcceptAutoAuthorization(Context(), "2026-10-26"));
  // The pause can't be stored and the call says so, but it must hold all the same. It has to
  // outlast the full disk too, until the user resumes. The last line shows that nothing else was
  // keeping automatic mode from sending.
  diskFull = true;
  EXPECT_FALSE(service->PauseAuto(Context(), "user"));
  EXPECT_FALSE(parts().autoMode->maySend(profile));
  diskFull = false;
  EXPECT_FALSE(parts().autoMode->maySend(profile));
  EXPECT_TRUE(service->GetAutoStatus(Context())->Paused);
  ASSERT_OK(service->ResumeAuto(Context()));
  EXPECT_OK(parts().autoMode->maySend(profile));
}

TEST_F(AttemptTest, ABatchSendsEachFormOnce) {
  std::vector<std::string> ids;
  for (const std::string_view place : {"Campinas", "Remote"}) {
    // The place serves as the posting's number, which gives two jobs with different IDs. Both lead
    // to the same form, because their ApplyURL is the same.
    jobs::Job listed = posting("google_jobs", "search", place, "Head nurse");
    listed.Location = place;
    listed.ApplyURL = "https://acme.example/careers/apply";
    ids.push_back(put(listed, store::StatusQueued, 90).Job.ID);
  }
  const auto dry = service->ApplyJobs(Context(), ids, "dry_run");
  for (const store::ApplyRun& run : *dry) EXPECT_EQ(run.Error, "");
  const auto runs = *service->ApplyJobs(Context(), ids, "submit");
  EXPECT_TRUE(runs.at(0).Submitted) << runs.at(0).Error;
  // The dry runs of both were fine, so the refusal comes from the submit of the first. The second
  // job stays in the queue unclicked, for the user to decide.
  EXPECT_THAT(runs.at(1).Error, HasSubstr("a moment ago"));
  EXPECT_FALSE(runs.at(1).Clicked);
  EXPECT_EQ(store->Job(ids[1])->Status, store::StatusQueued);
}

TEST_F(AttemptTest, AFullDiskAfterTheClickForgetsNothing) {
  ASSERT_EQ(dryRun().Error, "");
  // The disk fills up after the click is stored and before the outcome can be. The run that is
  // returned still says what happened, while the job in the store remains "applying" with its
  // click.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    diskFull = true;
    return attempted;
  };
  const store::ApplyRun run = submit();
  EXPECT_TRUE(run.Submitted);
  EXPECT_THAT(run.Error, HasSubstr("full"));
  EXPECT_EQ(status(), store::StatusApplying);
  EXPECT_TRUE(job().SubmitClickedAt) << "all that would keep a next start from sending it again";
  diskFull = false;
  // The next batch first writes what the full disk had held back. Only then is the job looked at,
  // and it is found applied. The count of 1 below shows that the late write didn't record it
  // twice.
  EXPECT_EQ(submit().Error, "already applied; not submitting again") << "the next batch stores it first";
  EXPECT_FALSE(job().SubmitClickedAt);
  EXPECT_TRUE(store->Application(id));
  EXPECT_EQ(*store->AppliedToday(clock.now()), 1);
}

TEST_F(AttemptTest, AnExceptionIsAnOutcomeToo) {
  // The round without a click has to come first. The one with a click leaves it stored, and a
  // submit after that would be refused.
  for (const bool clicked : {false, true}) {
    ASSERT_EQ(dryRun().Error, "");
    // The return type must be given, because a body that only throws would make the lambda return
    // void.
    applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) -> Attempted {
      if (clicked) { EXPECT_OK(order.BeforeSubmit(applier->Adapter)); }
      throw std::runtime_error("a fault");
    };
    const store::ApplyRun run = submit();
    EXPECT_THAT(run.Error, HasSubstr("a fault"));
    EXPECT_EQ(run.Clicked, clicked);
    EXPECT_EQ(status(), store::StatusFailed);
    EXPECT_EQ(job().SubmitClickedAt.has_value(), clicked);
  }
}

TEST_F(AttemptTest, AClickThatHasSentNothingMayBeFollowedByAnother) {
  ASSERT_EQ(dryRun().Error, "");
  // SentNothing takes the stored click away, so the request inside click() is granted again.
  // Without that call the second one would be refused, as in WhatWasReviewedIsSentOnce.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    EXPECT_OK(order.BeforeSubmit(applier->Adapter));
    EXPECT_OK(order.SentNothing());
    EXPECT_FALSE(job().SubmitClickedAt);
    return applier->click(order);
  };
  EXPECT_TRUE(submit().Submitted);
  EXPECT_EQ(status(), store::StatusApplied);
}

TEST_F(AttemptTest, WhatWasHeldBackAtTheClickWasNotSent) {
  ASSERT_EQ(dryRun().Error, "");
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    EXPECT_TRUE(job().SubmitClickedAt);
    // The click was stored, but the applier reports that the page held another answer and nothing
    // left it. This outcome clears the stored click, while an unconfirmed click keeps it.
    attempted.Run.Clicked = attempted.Run.Submitted = false;
    attempted.Err = errorf("{}: Phone", adapters::ErrOtherAnswer);
    return attempted;
  };
  const store::ApplyRun run = submit();
  EXPECT_EQ(run.Error, "apply: nothing was sent: the page had another answer than you reviewed: Phone");
  EXPECT_FALSE(run.Clicked);
  EXPECT_EQ(status(), store::StatusFailed);
  EXPECT_FALSE(job().SubmitClickedAt) << "he may try again";
}

TEST_F(AttemptTest, AClickThatNothingCameOfCanBeMadeAgain) {
  ASSERT_EQ(dryRun().Error, "");
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    EXPECT_TRUE(job().SubmitClickedAt);
    // As above, the applier takes its click back, this time because the form itself complained.
    // The next submit succeeds without a new dry run, so the review stays valid.
    attempted.Run.Clicked = attempted.Run.Submitted = false;
    attempted.Err = errorf("{}: the form says: Please agree to the terms", adapters::ErrNothingSent);
    return attempted;
  };
  const store::ApplyRun run = submit();
  EXPECT_EQ(run.Error, "apply: nothing was sent: the form says: Please agree to the terms");
  EXPECT_FALSE(run.Clicked);
  EXPECT_FALSE(job().SubmitClickedAt);
  applier->OnSubmit = nullptr;
  EXPECT_TRUE(submit().Submitted);
}

// ---- two programs -------------------------------------------------------------------------------------------------

TEST_F(AttemptTest, OneProgramAppliesAtATime) {
  ASSERT_EQ(dryRun().Error, "");
  // A second service over the same store, as a second program would be. Both run in this process,
  // so the number in the message is our own. What tells them apart is the owner of the lease.
  auto other = *Service::New(options);
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    // Asked from inside a running submit. Both calls must return at once with ErrApplyBusy: if
    // they waited for the turn, the submit would wait for itself.
    const auto same = service->ApplyJobs(Context(), {id}, "submit");
    EXPECT_TRUE(same.error().is(ErrApplyBusy));
    const auto refused = other->ApplyJobs(Context(), {id}, "submit");
    EXPECT_TRUE(refused.error().is(ErrApplyBusy));
    EXPECT_EQ(refused.error().text(), fmt::format("{} in another Quillon process (pid {})", ErrApplyBusy, getpid()));
    return applier->click(order);
  };
  EXPECT_TRUE(submit().Submitted);
  EXPECT_EQ(applier->Submits, 1);
  EXPECT_OK(other->ApplyJobs(Context(), {}, "submit"));
}

TEST_F(AttemptTest, WhoSleptThroughHisTurnDoesNotClick) {
  ASSERT_EQ(dryRun().Error, "");
  auto other = *Service::New(options);
  int sent = 0;
  const auto click = [&](const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    sent += attempted.Run.Clicked;
    return attempted;
  };
  // Both services share the applier and thus this handler. The pointer tells them apart: it is
  // null for the first program and set when the second one comes in. The order it points to stays
  // valid, since the first call hasn't returned yet.
  const SubmitOrder* slept = nullptr;
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    if (slept) {  // the other program
      const auto late = slept->BeforeSubmit(applier->Adapter);
      EXPECT_TRUE(!late && late.error().is(store::ErrLeaseHeld)) << "while the other one applies";
      return click(order);
    }
    // The lease is then renewed for -1 second, which makes it lapsed at once. The other program
    // can take it, apply and finish, all while this form is still open.
    slept = &order;
    // The computer slept for hours, and the other program woke first.
    EXPECT_OK(store->AcquireLease("apply", parts().common.owner, getpid(), -1s, Time::now()));
    EXPECT_TRUE((*other->ApplyJobs(Context(), {id}, "submit")).at(0).Submitted);
    // The other program has let go of the lease by now, but the job is already applied. The late
    // click must be refused all the same, and sent stays at 1.
    return click(order);  // and afterwards
  };
  EXPECT_FALSE(submit().Clicked);
  EXPECT_EQ(sent, 1);
  EXPECT_EQ(status(), store::StatusApplied);
}

// ---- cancelled ----------------------------------------------------------------------------------------------------

TEST_F(AttemptTest, ACancelledBatchLeavesJobsAsTheyWere) {
  put(posting("lever", "acme", "2", "Engineer"), store::StatusQueued, 80);
  const std::vector<std::string> both{id, "lever:acme:2"};
  for (const auto& run : apply("dry_run", both)) ASSERT_EQ(run.Error, "");
  // A status and a reason that can be recognized later: the cancelled submit must give back both,
  // not simply queue the job.
  ASSERT_OK(store->SetJobStatus(id, store::StatusFailed, "the form was too long"));
  applier->OnSubmit = [&](const Context& context, const jobs::Job&, const SubmitOrder& order) {
    EXPECT_OK(service->CancelApply(Context()));
    EXPECT_TRUE(context.ended());
    return applier->click(order);
  };
  const auto runs = apply("submit", both);
  // The first job had begun and ends as "stopped". The second wasn't started, so its run has the
  // ID 0 and isn't stored.
  EXPECT_EQ(std::tuple(runs[0].ErrorKind, runs[0].Clicked), std::tuple("stopped", false));
  EXPECT_EQ(std::tuple(runs[1].Error, runs[1].ID), std::tuple("cancelled", 0));
  EXPECT_EQ(std::tuple(status(), job().FailReason), std::tuple(store::StatusFailed, "the form was too long"));
  EXPECT_EQ(TestPipeline::job(both[1]).Status, store::StatusQueued);
  EXPECT_OK(service->CancelApply(Context()));  // nobody applies

  // While an update is being installed.
  std::optional<Gate::Hold> installing(program->Applying.tryClose());
  // The gate is closed, so the submit waits in its own thread. A cancel that comes before the
  // batch has begun finds nothing to stop, which is why it is repeated until the thread has ended.
  TaskGroup user;
  user.run("apply", [&] { EXPECT_EQ(submit().Error, "cancelled"); });
  ASSERT_TRUE(becomes([&] {
    (void)service->CancelApply(Context());
    return user.running() == 0;
  }));
  installing.reset();

  // Now the cancel comes after the click. It can't undo anything, so the job is reported as
  // perhaps sent and keeps its stored click, unlike the one that was cancelled before.
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    EXPECT_OK(service->CancelApply(Context()));
    attempted.Run.Submitted = false;  // nobody saw the confirmation
    attempted.Err = adapters::ErrNoConfirmation;
    return attempted;
  };
  const store::ApplyRun clicked = submit();
  EXPECT_EQ(clicked.Error, fmt::format("{} (cancelled)", PerhapsSent));
  EXPECT_TRUE(clicked.Clicked);
  EXPECT_EQ(std::tuple(status(), job().FailReason), std::tuple(store::StatusFailed, PerhapsSent));
  EXPECT_TRUE(job().SubmitClickedAt);
}

// ---- batches ------------------------------------------------------------------------------------------------------

TEST_F(AttemptTest, ABatchKeepsTheDailyLimit) {
  profile.Automation.DailyApplyCap = 2;
  std::vector<std::string> all{id};
  for (const char* number : {"2", "3"}) all.push_back(put(posting("lever", "acme", number, "Engineer")).Job.ID);
  for (const auto& run : apply("dry_run", all)) EXPECT_EQ(run.Error, "");
  // The first application is clicked but not confirmed, the second is confirmed. Together they use
  // up the limit of 2, and the third is refused before its form is opened, as its empty fields
  // show.
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    if (job.ID == id) {  // nobody saw the confirmation: it may have been sent, and counts
      attempted.Run.Submitted = false;
      attempted.Err = adapters::ErrNoConfirmation;
    }
    return attempted;
  };
  const auto runs = apply("submit", all);
  EXPECT_TRUE(runs[0].Clicked && !runs[0].Submitted && runs[1].Submitted);
  EXPECT_EQ(runs[2].Error, "daily apply cap reached (2)");
  EXPECT_TRUE(runs[2].Fields.empty());

  EXPECT_EQ(service->ApplyJobs(Context(), {}, "test").error().text(), "pipeline: unknown apply mode \"test\"");
  // One unknown ID refuses the whole batch before any job is tried. The known job in it isn't
  // filled in again, and the count stays at the 3 dry runs from above.
  EXPECT_TRUE(service->ApplyJobs(Context(), {id, "nothing"}, "dry_run").error().is(store::ErrNotFound));
  EXPECT_EQ(applier->DryRuns, 3);
  EXPECT_TRUE(apply("dry_run", {}).empty());
}

TEST_F(AttemptTest, AClosedPostingIsSetAside) {
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    Attempted attempted = applier->filled();
    // The site's own error wraps the known one, and the job must be recognized as closed through
    // the wrapping.
    attempted.Err = errorf("lever: {}", adapters::ErrPostingClosed);
    return attempted;
  };
  EXPECT_THAT(dryRun().Error, HasSubstr("the posting is closed or gone"));
  EXPECT_EQ(std::tuple(status(), job().FilteredReason), std::tuple(store::StatusFiltered, ClosedReason));
}

// The screens and automatic mode decide by the kind, and a site can write whatever it likes.
TEST_F(AttemptTest, KeepsWhatItEndedWithWhateverTheSiteSays) {
  // Repeats the text of the error for a closed posting. A decision made by searching the message
  // would take this job for closed.
  const std::string words = "the posting is closed or gone; verify your email for Acme";
  const auto fails = [&](const Error& error) {
    // The last parameter is generic, so the same function serves OnDryRun and OnSubmit. The error
    // is captured by value because the returned function outlives the call of fails().
    return [this, error](const Context&, const jobs::Job&, const auto&) {
      Attempted attempted = applier->filled();
      attempted.Err = error;
      return attempted;
    };
  };
  ASSERT_EQ(dryRun().Error, "");
  applier->OnSubmit = fails(errorf("{}: {}", adapters::ErrRequiredFieldsUnfilled, words));
  const store::ApplyRun sent = submit();
  EXPECT_THAT(sent.Error, HasSubstr(words));
  EXPECT_EQ(sent.ErrorKind, "unfilled");
  EXPECT_EQ(std::tuple(status(), job().FailKind), std::tuple(store::StatusFailed, "unfilled"));

  // This error has no kind of its own, so the run gets the general "failed". The dry run doesn't
  // touch the job's FailKind, which still tells how the submit ended.
  applier->OnDryRun = fails(errorf("the form says: {}", words));
  EXPECT_EQ(dryRun().ErrorKind, "failed");
  EXPECT_EQ(status(), store::StatusFailed) << "it isn't closed";
  EXPECT_EQ(service->GetJob(Context(), id)->ApplyRuns.at(0).ErrorKind, "failed");
  EXPECT_EQ(job().FailKind, "unfilled") << "of the application that failed";
}

// ---- the lease ----------------------------------------------------------------------------------------------------

TEST(LeaseKeeper, TellsOnceThatTheLeaseIsLost) {
  struct Case {
    std::string name;
    std::function<Result<void>(int)> renew;  // the nth time
    int renewals;                            // until it is lost; 0: never in four
  };
  // Two things lose the lease at once: somebody else holds it, or the renewal throws. Other errors
  // must come three times in a row. The hiccup fails at the 1st and 3rd time and succeeds at the
  // 2nd and 4th, so it doesn't get that far.
  const Case cases[] = {
      {"taken", [](int time) { return time < 3 ? Result<void>() : fail("lease: {}", store::ErrLeaseHeld); }, 3},
      {"no database", [](int) { return fail("database is locked"); }, 3},
      {"a hiccup", [](int time) { return time % 2 ? fail("database is locked") : Result<void>(); }, 0},
      {"a fault", [](int) -> Result<void> { throw std::runtime_error("a fault"); }, 1},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    ManualClock clock(testStart);
    std::atomic<int> renewals = 0, lost = 0;
    {
      // The inner block destroys the keeper before the counts are compared, so nothing can change
      // them any more. The counters are declared outside because the keeper's functions refer to
      // them.
      LeaseKeeper keeper(
          {.Clock = &clock}, [&] { return c.renew(++renewals); }, [&] { ++lost; });
      // Goes in step with the keeper's thread: wait until it sleeps, move the clock by 30 seconds,
      // wait for the renewal. Each wait also ends when the lease is lost, because no further
      // renewal would come then.
      for (int i = 1; i <= 4 && !lost; ++i) {
        while (!clock.sleepers() && !lost) std::this_thread::sleep_for(1ms);
        clock.advance(30s);
        while (renewals < i && !lost) std::this_thread::sleep_for(1ms);
      }
      while (c.renewals && !lost) std::this_thread::sleep_for(1ms);
    }
    // Told once at most, even though the lease stays lost. The number of renewals shows that the
    // keeper gave up at the expected one, neither earlier nor later.
    EXPECT_EQ(lost, c.renewals ? 1 : 0);
    if (c.renewals) { EXPECT_EQ(renewals, c.renewals); }
  }
}

}  // namespace
}  // namespace quillon::pipeline
