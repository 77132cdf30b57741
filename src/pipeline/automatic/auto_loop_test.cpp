// What automatic mode sends, and when it leaves it.
#include "adapters/outcomes.h"
#include "answers/learn.h"
#include "i18n/i18n.h"
#include "pipeline/applying/skipped_questions.h"
#include "pipeline/automatic/auto_internal.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/auto_loop_internal.h"
#include "pipeline/automatic/waker_internal.h"
#include "pipeline/judging/rules_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"
#include "profile/answer_keys.h"

namespace quillon::pipeline {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;
using testing::StartsWith;

// Runs automatic mode on its own thread against a clock that the test moves. A test queues jobs,
// replaces the applier's, client's or program's callbacks, wakes the loop and reads who was
// applied to. Two signs keep both threads in step: the waker waits when the loop has nothing to
// do, and the clock has sleepers when somebody lets time pass. Moving the clock at another moment
// would let time jump while the loop is working.
struct AutoLoopTest : testing::Test, TestPipeline {
  AutoLoopTest() {
    profile.Automation.Mode = "auto";
    start();
    EXPECT_OK(service->AcceptAutoAuthorization(Context(), "2026-10-26"));
    applier->OnSubmit = [this](const Context&, const jobs::Job& job, const SubmitOrder& order) {
      // Noted before the click, so a name in the list means that a submit was reached, not that
      // the site has the application.
      sent.push_back(job.Company);
      return applier->click(order);
    };
    // It looks at once when the program begins. What a test queues is for the next look.
    EXPECT_TRUE(becomes([&] { return parts().waker->waiting(); }));
  }
  // One test switches to Portuguese. Others compare English texts, so the language is put back
  // even when that test ends early.
  ~AutoLoopTest() override { i18n::Set("en"); }
  // The program begins, as if it had ended before.
  void start() {
    // Tests call this again in their middle to play a restart. What was stored, the clock and the
    // list of sent companies outlast it, so whatever still holds afterwards was not kept in the
    // service's memory.
    open();
    service->StartAuto();
  }
  // A job in the review queue, with its documents.
  std::string queued(std::string_view company, int64_t score = 80) {
    // The ID is made of board, company and number, as in "lever:a:1". Two calls with the same
    // company would therefore mean the same job, which is why each test gives its jobs different
    // companies.
    const auto job = put(posting("lever", company, "1", "Engineer"), store::StatusQueued, score);
    // The resume is made here and not by the loop. A test that counts calls to "tailor" has to
    // count one for each queued job first.
    EXPECT_OK(parts().tailoring->ensureTailored(Context(), profile, job));
    return job.Job.ID;
  }
  // Lets time go by until automatic mode has nothing more to do. Answers who was applied to meanwhile.
  std::vector<std::string> finished() {
    // The clock moves 10s at a time, and only when somebody sleeps on it. A measured pause can
    // thus come out up to 10s too long, which the upper bounds in the tests allow for.
    EXPECT_TRUE(becomes([&] {
      if (clock.sleepers()) clock.advance(10s);
      return parts().waker->waiting();
    }));
    // Takes the list and leaves an empty one, so each call answers with what is new since the
    // last.
    return std::exchange(sent, {});
  }
  // Lets this much time go by, and nobody does anything. Answers who was applied to meanwhile. Others sleep, too, while
  // automatic mode begins with something: it gets a moment at each step.
  std::vector<std::string> later(Duration time) {
    // Unlike finished(), this doesn't end when the loop has nothing to do: it goes on to a moment,
    // past any looks that the loop has planned for itself. Nothing is kicked, so whatever is sent
    // was sent by the loop's own plan.
    const Time until = clock.now() + time;
    EXPECT_TRUE(becomes(
        [&] {
          if (!clock.sleepers()) return false;  // it is at work
          // The last step is cut short to end exactly at the moment wanted: 100s are three steps
          // of 30s and one of 10s.
          if (clock.now() < until) clock.advance(std::min<Duration>(until - clock.now(), 30s));
          // Having reached the moment isn't enough. The last step may have woken the loop, and its
          // work is over when somebody sleeps again.
          return clock.now() >= until && clock.sleepers() > 0;
        },
        10min));  // a day has thousands of steps
    return std::exchange(sent, {});
  }
  std::vector<std::string> batch() {
    // Asks for a look now, so that a test needn't let time go by until the next planned one.
    parts().waker->kick();
    return finished();
  }
  std::vector<std::string> resumed() {
    // There is no kick here: resuming has to wake the loop by itself, or finished() would answer
    // with an empty list.
    EXPECT_OK(service->ResumeAuto(Context()));
    return finished();
  }
  AutoStatus status() { return *service->GetAutoStatus(Context()); }
  std::map<std::string, std::string> leftToUser() {
    std::map<std::string, std::string> left;
    const auto jobs = service->ApplyYourselfJobs(Context());
    EXPECT_OK(jobs);
    for (const YourselfJob& one : *jobs) left[one.Job.Company] = one.Reason;
    return left;
  }
  // Every dry run ends like this.
  void dryRunsFail(const Error& error) {
    // The error is copied into the callback, which runs long after this function has returned. The
    // form still counts as filled in, so it is the error that decides what becomes of the job.
    applier->OnDryRun = [this, error](const Context&, const jobs::Job&, const DryRunOrder&) {
      Attempted attempted = applier->filled();
      attempted.Err = error;
      return attempted;
    };
  }

  std::vector<std::string> sent;  // by the loop's thread, while the test waits for it
};

// ---- as it should go ----------------------------------------------------------------------------------------------

TEST_F(AutoLoopTest, AppliesToTheBestJobsAFewMinutesApart) {
  // Queued out of order on purpose: 90 has to go before 80, and 74 falls short of the score that
  // automatic mode asks for.
  queued("good", 80);
  const std::string best = queued("best", 90);
  queued("poor", 74);
  std::vector<Time> at;
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    at.push_back(clock.now());
    sent.push_back(job.Company);
    EXPECT_FALSE(order.Watched);
    EXPECT_FALSE(program->Applying.tryClose()) << "nothing is installed while it applies";
    clock.advance(1min);
    return applier->click(order);
  };
  program->OnEmit = [&](std::string_view event, const std::string& payload) {
    // Picks the status sent out during the pause: one application is out, and the next time is
    // set, so it begins with the 2 of its year.
    if (event != "auto:status" || !text::contains(payload, R"("nextSendAt":"2)") || sent.size() != 1) return;
    EXPECT_TRUE(program->Applying.tryClose()) << "but while it waits";
  };
  EXPECT_THAT(batch(), ElementsAre("best", "good"));
  EXPECT_EQ(at[0], testStart);  // nobody has applied to anything yet
  // The submit itself takes 1min on this clock, and the pause is counted from its end. With a
  // pause of 120s to 480s, the second begins 180s to 540s after the first, plus at most one 10s
  // step of finished().
  EXPECT_GE(at[1] - at[0], 1min + 120s);
  EXPECT_LE(at[1] - at[0], 1min + 480s + 10s);

  EXPECT_EQ(job(best).Status, store::StatusApplied);
  EXPECT_EQ(store->Application(best)->Method, store::MethodAuto);
  EXPECT_EQ(applier->DryRuns, 2);
  // One notice for the whole batch, not one for each application.
  EXPECT_THAT(program->Notices, ElementsAre("Sent 2 today"));
  EXPECT_EQ(std::tuple(status().SentToday, status().Sending, status().Paused), std::tuple(2, false, false));
  EXPECT_THAT(batch(), IsEmpty());
}

TEST_F(AutoLoopTest, TellsADryRunFromASubmitAndForWhom) {
  queued("acme");
  std::vector<std::string> told;
  // Asks for the status from inside the applier, on the loop's own thread, so the step must be set
  // before the form is opened. The call after the batch finds both empty, which gives the lone
  // space.
  const auto note = [&] { told.push_back(fmt::format("{} {}", status().Step, status().Company)); };
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    note();
    EXPECT_EQ(events.last("auto:status")["step"].string(), "dry_run");
    return applier->filled();
  };
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    note();
    return applier->click(order);
  };
  (void)batch();
  note();
  EXPECT_THAT(told, ElementsAre("dry_run acme", "submit acme", " "));
  EXPECT_THAT(status().Sites, ElementsAre("lever"));
}

TEST_F(AutoLoopTest, SendsWhatACleanDryRunShowed) {
  const std::string id = queued("acme");
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = "Start date", .FieldType = "text", .Value = "May", .Source = "profile"});
    return attempted;
  };
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    // One field comes from filled() and one was added above. The submit gets both as the dry run
    // showed them.
    EXPECT_THAT(order.DryRunAnswers, SizeIs(2));
    return applier->click(order);
  };
  // The user has looked at it already.
  ASSERT_OK(service->ApplyJobs(Context(), {id}, "dry_run"));
  (void)batch();
  EXPECT_EQ(job(id).Status, store::StatusApplied);
  // The one dry run is the user's. The loop takes it over and doesn't open the form a second time
  // before it submits.
  EXPECT_EQ(applier->DryRuns, 1);
}

// ---- limits -------------------------------------------------------------------------------------------------------

TEST_F(AutoLoopTest, KeepsItsLimitsThroughRestartsAndClockChanges) {
  profile.Automation.DailyApplyCap = 2;
  for (const auto company : {"a", "b", "c", "d"}) queued(company);
  EXPECT_THAT(batch(), SizeIs(2));
  start();
  EXPECT_THAT(batch(), IsEmpty()) << "the day's two are sent";

  // Computers whose clock has no battery begin years ago, and learn the time a moment later.
  const Time today = clock.now();
  // The program begins while the clock is 1000 days behind. The two applications then lie in the
  // future, and must still count.
  clock.set(today - 1000 * 24h);
  start();
  EXPECT_THAT(batch(), IsEmpty());
  clock.set(today);
  EXPECT_THAT(batch(), IsEmpty()) << "the day's two are still sent";
  // Beginning with the wrong clock has not moved the stored times back to it.
  EXPECT_GE(store->Applications()->at(1).AppliedAt, testStart);

  // Two days back, no application has today's date any more. Those that lie ahead are counted
  // against the limit all the same.
  clock.set(clock.now() - 48h);
  for (const auto company : {"e", "f"}) queued(company);
  EXPECT_THAT(batch(), IsEmpty()) << "nor is it another day because the clock says so";

  // What lies ahead was noted while the clock was wrong: it holds nobody up for longer than one pause.
  profile.Automation.DailyApplyCap = 100;
  const Time before = clock.now();
  EXPECT_THAT(batch(), SizeIs(2));
  // One pause before each of the two, the first included, as the last application seems to lie
  // ahead. That makes at least 2 × 120s = 240s, and at most 2 × (480s + a 10s step) = 980s,
  // instead of the 48h that the clock was set back.
  EXPECT_GE(clock.now() - before, 2 * 120s);
  EXPECT_LE(clock.now() - before, 2 * 490s);
}

// What was sent while the clock ran ahead counts against each day until it is believed. Nobody has to start the program
// for that.
TEST_F(AutoLoopTest, GoesOnByItselfAfterAClockThatRanAhead) {
  profile.Automation.DailyApplyCap = 1;
  queued("sent"), queued("next");
  const Time today = clock.now();
  // The first application gets a date 400 days ahead. Once the clock is right again, it uses up
  // the limit of one on the present day.
  clock.set(today + 400 * 24h);
  EXPECT_THAT(batch(), SizeIs(1));
  clock.set(today);
  EXPECT_THAT(batch(), IsEmpty());
  // Neither a kick nor a restart helps here. The test moves the clock when somebody sleeps, so the
  // loop must have planned the looks that lead to the second application.
  EXPECT_TRUE(becomes([&] {
    if (clock.sleepers()) clock.advance(10min);
    return !sent.empty();
  }));
  EXPECT_LE(clock.now() - today, 50h);
}

TEST_F(AutoLoopTest, WaitsAfterWhatTheUserSentHimself) {
  const std::string own = queued("own"), next = queued("next");
  ASSERT_OK(service->ApplyJobs(Context(), {own}, "dry_run"));
  ASSERT_OK(service->ApplyJobs(Context(), {own}, "submit"));
  // The user's own submit goes through the same applier callback. It is taken out of the list
  // here, or the next batch would seem to have sent it.
  EXPECT_THAT(std::exchange(sent, {}), ElementsAre("own"));
  // After a restart, the time of the user's application can come only from what was stored. The
  // pause must be kept although this run of the loop has sent nothing yet.
  start();
  EXPECT_THAT(batch(), ElementsAre("next"));
  EXPECT_GE(clock.now() - testStart, 120s);
}

// ---- it goes on by itself -----------------------------------------------------------------------------------------

TEST_F(AutoLoopTest, BeginsWithTheProgram) {
  // Queued before the start and never kicked, so it is the look at the beginning that finds it.
  queued("acme");
  start();
  EXPECT_THAT(finished(), ElementsAre("acme"));
}

TEST_F(AutoLoopTest, GoesOnWhenWhatItWaitedForHasChanged) {
  const std::string why = "Why do you want to work here?";
  // The form takes the first answer in the profile. While there is none, a required field stays
  // empty, and the job waits for the user.
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder& order) {
    Attempted attempted = applier->filled();
    const auto& known = order.Profile.Answers;
    attempted.Run.Fields.push_back(
        {.Label = why, .FieldType = "textarea", .Value = known.empty() ? "" : known[0].Text, .Required = true});
    return attempted;
  };
  queued("answers");
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(service->WaitingJobs(Context())->at(0).Reason, WaitsQuestions);
  EXPECT_THAT(later(3h), IsEmpty());
  EXPECT_EQ(applier->DryRuns, 1) << "nothing has changed";
  // The page saves what he types. Only when he has done so for a minute, it counts.
  for (const auto* text : {"I", "I like", "I like it"}) {
    profile =
        answers::Learn(profile, {{.Label = why, .FieldType = "textarea", .Value = text, .Company = "answers"}}).Profile;
    service->RefilterSoon();
    // Each save puts the look off again. Three rounds of 30s make 90s without a send, though the
    // first save alone would have been due after 60s.
    EXPECT_LE(*status().NextLookAt - clock.now(), 1min);
    EXPECT_THAT(later(30s), IsEmpty());
  }
  EXPECT_THAT(later(2min), ElementsAre("answers"));

  // The service is away for a moment.
  program->OnConfirm = [] { return fail("offline"); };
  queued("service");
  EXPECT_THAT(batch(), IsEmpty());
  program->OnConfirm = nullptr;
  // No kick: the loop must ask the service again by itself. Ten minutes leave room for that and
  // for the pause of up to 480s after the last application.
  EXPECT_THAT(later(10min), ElementsAre("service"));

  // Its site isn't described yet, and while the applier hears of it, other things happen.
  applier->Ready = [](const jobs::Job&) { return false; };
  queued("site");
  EXPECT_THAT(batch(), IsEmpty());
  service->SitesChanged();
  // Makes it look while the site still isn't ready. That look must not use up the news of the
  // change: another one has to be planned, which the next line waits for before the site becomes
  // ready.
  parts().waker->kick();
  EXPECT_TRUE(becomes([&] { return status().NextLookAt > clock.now(); }));
  applier->Ready = nullptr;
  EXPECT_THAT(later(10min), ElementsAre("site"));

  // A day's limit turns.
  profile.Automation.DailyApplyCap = 2;
  queued("tomorrow");
  EXPECT_THAT(batch(), IsEmpty());
  // Only midnight can help, yet the next look is at most an hour off.
  EXPECT_LE(*status().NextLookAt - clock.now(), 1h);
  // 36h after the start of a day is about noon of the next, whose start is then the midnight
  // wanted. Adding 24h instead would miss it on a day of 23 or 25 hours.
  const Time midnight = (clock.now().startOfDay() + 36h).startOfDay();
  EXPECT_THAT(later(midnight - clock.now() - 1min), IsEmpty());
  EXPECT_THAT(later(10min), ElementsAre("tomorrow"));
}

TEST_F(AutoLoopTest, TriesAgainWhatFailedAndSaysWhen) {
  queued("acme");
  dryRunsFail(adapters::ErrPageNotLoaded);
  EXPECT_THAT(batch(), IsEmpty());
  // The page would load again from here on. The job must still wait for the time that was
  // promised.
  applier->OnDryRun = nullptr;
  const auto waiting = *service->WaitingJobs(Context());
  ASSERT_THAT(waiting, SizeIs(1));
  EXPECT_EQ(waiting[0].Reason, WaitsAgain);
  const Time again = *waiting[0].Until;
  EXPECT_EQ(status().NextLookAt, again);
  // Checks the promised time from both sides: nothing a minute before it, and the application
  // within the two minutes that follow.
  EXPECT_THAT(later(again - clock.now() - 1min), IsEmpty());
  EXPECT_THAT(later(2min), ElementsAre("acme"));
  EXPECT_THAT(*service->WaitingJobs(Context()), IsEmpty());
}

// ---- what may stop it ---------------------------------------------------------------------------------------------

TEST_F(AutoLoopTest, OnlyTheUserWhoAgreedCanHaveItSend) {
  struct Case {
    // The reason expected in the status. It is empty where nothing may be sent but automatic mode
    // isn't paused either.
    std::string name, pause;
    std::function<void()> change, back;
  };
  const auto confirmed = [&](Result<ConfirmedAccount> answer) {
    // Copies the answer twice, into the function and into the callback that it sets, because both
    // outlive the argument.
    return [this, answer] { program->OnConfirm = [answer] { return answer; }; };
  };
  const auto agreed = [&] { program->OnConfirm = nullptr; };
  const Case cases[] = {
      {"off", "", [&] { profile.Automation.Mode = "companion"; }, [&] { profile.Automation.Mode = "auto"; }},
      {"another account", "other_account", confirmed({{true, "u2"}}), agreed},
      {"nobody", "signed_out", confirmed({{false, ""}}), agreed},
      {"no answer", "", confirmed(fail("offline")), agreed},
      {"paused", "user", [&] { ASSERT_OK(service->PauseAuto(Context(), "user")); }, [] {}},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.name);
    queued(c.name);
    c.change();
    EXPECT_THAT(batch(), IsEmpty());
    EXPECT_EQ(status().PauseReason, c.pause);
    c.back();
    // Nothing was sent, and no form was opened either. The counter is emptied with the same call
    // for the next case.
    EXPECT_EQ(applier->DryRuns.exchange(0), 0);
    // Resuming also serves the cases that weren't paused: it wakes the loop once the reason is
    // gone.
    EXPECT_THAT(resumed(), ElementsAre(c.name));
    applier->DryRuns = 0;
  }
}

TEST_F(AutoLoopTest, StopsAtOnceWhereverItIs) {
  profile.Automation.CompanyLimit = 2;
  const std::string id = queued("acme");
  const auto pause = [&] { EXPECT_OK(service->PauseAuto(Context(), "user")); };
  const auto expectStopped = [&](std::string_view kind) {
    // Runs come newest first: after the second round, this finds "stopped" and not the "cancelled"
    // of the first.
    EXPECT_EQ((*store->ApplyRuns(id))[0].ErrorKind, kind);
    EXPECT_EQ(job(id).Status, store::StatusQueued);
    EXPECT_FALSE(job(id).SubmitClickedAt);
  };
  // While it fills in a form.
  applier->OnDryRun = [&](const Context& context, const jobs::Job&, const DryRunOrder&) {
    // The user pauses from a thread of his own while this one sleeps in the form. The pause must
    // end the context, so that the sleep returns an error instead of lasting 60s. The thread is
    // joined when the callback returns.
    const std::jthread user(pause);
    Attempted attempted = applier->filled();
    attempted.Err = context.sleep(60s).error();
    return attempted;
  };
  EXPECT_THAT(batch(), IsEmpty());
  expectStopped("cancelled");

  // Just before the click.
  applier->OnDryRun = nullptr;
  // Keeps the fixture's callback, which is put back for the last part. Here the context isn't what
  // stops it: the click has to ask once more whether it may happen.
  const auto submit = std::exchange(applier->OnSubmit, [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    pause();
    return applier->click(order);
  });
  EXPECT_THAT(resumed(), IsEmpty());
  expectStopped("stopped");

  // Behind it, the application is finished and no other one begins.
  queued("later", 76);
  applier->OnSubmit = [&](const Context& context, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    pause();
    // After the click, a pause must not end the context, or the confirmation could no longer be
    // read.
    EXPECT_FALSE(context.ended());
    return attempted;
  };
  EXPECT_THAT(resumed(), IsEmpty());
  EXPECT_EQ(job(id).Status, store::StatusApplied);
  // The submit that was stopped before its click and this one. There is none for "later".
  EXPECT_EQ(applier->Submits, 2);

  // While it lets time pass until the next one.
  applier->OnSubmit = submit;
  // Not resumed(), which would move the clock through the pause that this part wants to interrupt.
  ASSERT_OK(service->ResumeAuto(Context()));
  ASSERT_TRUE(becomes([&] { return clock.sleepers() == 1; }));
  EXPECT_GT(status().NextSendAt, clock.now());
  pause();
  // The clock isn't moved here. The loop has to leave its pause at once when the user speaks, not
  // when the time is up.
  EXPECT_TRUE(becomes([&] { return parts().waker->waiting(); }));
  EXPECT_FALSE(status().Sending);
  EXPECT_THAT(resumed(), ElementsAre("later"));
}

TEST_F(AutoLoopTest, TheUsersLastWordCountsForTheNextClick) {
  // With room for two per company, the twin applied to by hand stops the job for being the same
  // one, not because the company's limit is reached.
  profile.Automation.CompanyLimit = 2;
  // One is sent already today.
  ASSERT_OK(store->SaveApplication({.JobID = queued("before", 10), .Company = "before", .AppliedAt = clock.now()}));
  struct Case {
    std::string name;
    std::function<void(const std::string&id)> change, back;
    std::string_view status;  // afterwards
  };
  // Each change rules out a job with a score of 80 that was fine when the loop chose it: 90 is
  // above its score, and a limit of one is used up by the application stored above. The change is
  // undone after each round.
  const Case cases[] = {
      {"discarded", [&](auto& id) { EXPECT_OK(service->SkipJob(Context(), id, "no")); }, [](auto&) {},
       store::StatusSkipped},
      {"a higher threshold", [&](auto&) { profile.Automation.AutoThreshold = 90; },
       [&](auto&) { profile.Automation.AutoThreshold = 75; }, store::StatusQueued},
      {"a lower daily limit", [&](auto&) { profile.Automation.DailyApplyCap = 1; },
       [&](auto&) { profile.Automation.DailyApplyCap = 10; }, store::StatusQueued},
      {"an excluded company",
       [&](auto& id) { profile.Preferences.ExcludedCompanies = {TestPipeline::job(id).Job.Company}; },
       [&](auto&) { profile.Preferences.ExcludedCompanies = {}; }, store::StatusQueued},
      {"applied to by hand elsewhere",
       [&](auto& id) {
         // The same title at the same company on another board. The job itself isn't touched and
         // stays in the queue, but must not be sent.
         const jobs::Job job = TestPipeline::job(id).Job;
         const auto twin = posting("greenhouse", job.Company, "7", job.Title);
         put(twin);
         EXPECT_OK(service->MarkApplied(Context(), twin.ID, ""));
       },
       [](auto&) {}, store::StatusQueued},
  };
  int number = 0;
  for (const Case& c : cases)
    for (const bool submitting : {false, true}) {
      SCOPED_TRACE(fmt::format("{}, {}", c.name, submitting ? "before the click" : "during the dry run"));
      // Five cases at two moments make ten rounds. Each has a company of its own, so that no
      // earlier round has a say in it.
      const std::string id = queued(fmt::format("company {}", ++number));
      applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
        if (!submitting) c.change(id);
        return applier->filled();
      };
      bool clicked = false;
      applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
        if (submitting) c.change(id);
        // The last chance to notice the change: the click must check again, although the submit
        // was allowed to begin.
        Attempted attempted = applier->click(order);
        clicked |= attempted.Run.Clicked;
        return attempted;
      };
      (void)batch();
      EXPECT_FALSE(clicked);
      EXPECT_EQ(job(id).Status, c.status);
      // A change of mind is no failure. Counted as one, it would pause automatic mode after three
      // rounds.
      EXPECT_FALSE(status().Paused);
      c.back(id);
      // Takes the job out of the queue. With the change undone it would be sent in the next round.
      ASSERT_OK(store->SetJobStatus(id, store::StatusSkipped, "done with"));
    }
}

TEST_F(AutoLoopTest, NoSiteHearsOfHimWhenHeHasChangedHisMind) {
  queued("first", 90);
  queued("ruled out", 80);
  parts().waker->kick();
  ASSERT_TRUE(becomes([&] { return clock.sleepers() == 1; }));  // between the two
  // Falls into the pause, as the clock stands still until finished() moves it. The one dry run
  // counted below belongs to "first", so the choice is checked again after the pause and before
  // the form is opened.
  profile.Preferences.ExcludedCompanies = {"ruled out"};
  EXPECT_THAT(finished(), ElementsAre("first"));
  EXPECT_EQ(applier->DryRuns, 1);

  const std::string id = queued("acme");
  applier->OnDryRun = [&](const Context&, const jobs::Job&, const DryRunOrder&) {
    // The job is discarded while its form is open, and the run then ends for want of an account.
    // None may be created for a job that he no longer wants.
    EXPECT_OK(service->SkipJob(Context(), id, "no"));
    Attempted attempted = applier->filled();
    attempted.Err =
        adapters::EndsAs(adapters::Kind("needs_account"), "Acme needs a Workday account (created when applying)");
    return attempted;
  };
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(applier->Accounts, 0);
}

TEST_F(AutoLoopTest, SendsNoResumeThatHisProfileNoLongerBacks) {
  queued("acme", 90);
  queued("later", 80);
  // Sets the change a second apart from the making of the documents.
  clock.advance(1s);
  profile.Experience[0].Start = "2021-01";
  EXPECT_THAT(batch(), ElementsAre("acme", "later"));
  // Two calls were made when the jobs were queued, and two more because a date in the resume has
  // changed.
  EXPECT_EQ(client->calls("tailor"), 4) << "made anew, each of them";

  // Another number is put into the resume that there is, and what it doesn't show needs no other one.
  queued("next");
  clock.advance(1s);
  profile.Basics.Phone = "+351 900 000 002";
  profile.Preferences.NoticePeriod = "a month";
  EXPECT_THAT(batch(), ElementsAre("next"));
  // The fifth is the one made when "next" was queued. Neither the phone number nor the notice
  // period led to another.
  EXPECT_EQ(client->calls("tailor"), 5);
}

TEST_F(AutoLoopTest, SendsNoAnswerThatHisProfileNoLongerBacks) {
  queued("acme");
  client->OnAnswer = [](const Context&, const tasks::AnswerQuestionRequest& request) {
    // Quotes the headline of the profile that came with the question, so the answer shows which
    // state of the profile it was made from.
    return tasks::AnswerQuestionResponse{.Answer = "I am a " + request.Profile.Basics.Headline, .Confidence = 0.9};
  };
  bool corrected = false;
  applier->OnDryRun = [&](const Context& context, const jobs::Job&, const DryRunOrder& order) {
    const std::string question = "Describe yourself";
    const auto answer = order.Answer(context, {.Profile = order.Profile, .Question = question, .FieldType = "text"});
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = question, .FieldType = "text", .Value = answer->Answer, .Source = "llm"});
    // Changes the headline once, right after the first dry run has got its answer. That answer is
    // then out of date before the click.
    if (!std::exchange(corrected, true)) profile.Basics.Headline = "Frontend Engineer";
    return attempted;
  };
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    // The list holds answers here, not companies. Index 1 is the question, behind the one field
    // from filled(). The click with the old answer must not happen, so that answer must not turn
    // up in the list.
    if (attempted.Run.Clicked) sent.push_back(order.DryRunAnswers.at(1).Value);
    return attempted;
  };
  EXPECT_THAT(batch(), ElementsAre("I am a Frontend Engineer"));
}

TEST_F(AutoLoopTest, TriesAgainWhenSomebodyElseWasApplying) {
  // 70 is too low for the loop, so this job is opened only by the user's own dry run below.
  const std::string own = queued("own", 70);
  queued("acme");
  applier->OnDryRun = [&](const Context&, const jobs::Job& job, const DryRunOrder&) {
    // Wakes the loop in the middle of the user's run. It must neither apply at the same time nor
    // count this as a failure, but come back in a minute.
    if (job.Company == "own") { EXPECT_THAT(batch(), IsEmpty()); }
    return applier->filled();
  };
  ASSERT_OK(service->ApplyJobs(Context(), {own}, "dry_run"));
  ASSERT_TRUE(becomes([&] { return clock.sleepers() == 1; }));
  clock.advance(60s);
  EXPECT_TRUE(becomes([&] { return status().SentToday == 1; }));
}

// Between the dry run and the click, as before the dry run.
TEST_F(AutoLoopTest, TriesAgainInAMinuteWhenTheServiceWasAway) {
  queued("acme");
  int asked = 0;
  program->OnConfirm = [&]() -> Result<ConfirmedAccount> {
    // The first question comes before the dry run and is answered. The second comes between it and
    // the click, and fails.
    if (++asked == 2) return fail("no answer");
    return ConfirmedAccount{true, "u1"};
  };
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(asked, 2);
  EXPECT_THAT(later(2min), ElementsAre("acme"));
  // The second attempt goes on with the dry run that there is, instead of opening the form anew.
  EXPECT_EQ(applier->DryRuns, 1);
}

TEST_F(AutoLoopTest, AFormThatHasChangedGetsOneMoreDryRun) {
  const auto asks = [&](Attempted attempted) {
    attempted.Run.Fields.push_back({.Label = "Town",
                                    .FieldType = "text",
                                    .Required = true,
                                    .NeedsReview = true,
                                    .Err = "only now",
                                    .ErrKind = "asked_late"});
    attempted.Err = adapters::ErrFieldsNeedReview;
    return attempted;
  };
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    const int submits = applier->Submits;
    // The counter already includes this submit, so 1 is the very first. "other" is asked again
    // each time.
    if (submits == 1 || job.Company == "other") return asks(applier->filled());
    sent.push_back(job.Company);
    return applier->click(order);
  };
  const std::string id = queued("acme");
  EXPECT_THAT(batch(), ElementsAre("acme"));
  // A dry run, a submit that finds a new field, another dry run, and the submit that succeeds.
  EXPECT_EQ(std::pair(applier->DryRuns.load(), applier->Submits.load()), std::pair(2, 2));
  EXPECT_EQ(job(id).Status, store::StatusApplied);

  // Where it asks for it all the same, he must look.
  const std::string other = queued("other");
  EXPECT_THAT(batch(), IsEmpty());
  // The counts go on from 2 and 2, so "other" had its two rounds as well. There is no third, and
  // the job is given up as failed.
  EXPECT_EQ(std::pair(applier->DryRuns.load(), applier->Submits.load()), std::pair(4, 4));
  EXPECT_EQ(job(other).Status, store::StatusFailed);
}

TEST_F(AutoLoopTest, SendsNothingThatWasJudgedByOtherWishes) {
  const std::string night = queued("night", 90);
  queued("day", 80);
  jobs::Job late = job(night).Job;
  late.DescriptionText += " Night shifts are possible.";
  ASSERT_OK(store->SaveJobDetails(late, clock.now()));
  // Notes the wishes as they were before the change below. The difference makes the old scores out
  // of date, and both jobs are judged again.
  ASSERT_OK(store->NoteWishes(wishesOf(profile)));
  profile.Preferences.Dealbreakers = "No night shifts";
  client->OnScore = [&](const Context&, const jobs::Job& job) {
    const bool atNight = job.Company == "night";
    // Both come back with 80, which is enough to be sent. So only the concern about nights holds
    // one back, while a concern that touches no wish, like "far", doesn't.
    return tasks::ScoreJobResponse{.Score = 80, .Concerns = {atNight ? "It may include nights." : "far"}};
  };
  EXPECT_THAT(batch(), ElementsAre("day"));
  EXPECT_THAT(leftToUser(), ElementsAre(Pair("night", "wishes")));
  EXPECT_THAT(service->ListQueue(Context())->at(0).Against, ElementsAre("It may include nights."));
  EXPECT_EQ(job(night).Status, store::StatusQueued);
  // He has read it and wants it all the same.
  ASSERT_OK(service->QueueForReview(Context(), night));
  // Queueing it again may start work on its documents, which must be finished before the loop
  // looks.
  EXPECT_TRUE(becomes([&] { return parts().tailoring->tailorActivity(night).empty(); }));
  EXPECT_THAT(batch(), ElementsAre("night"));
  // One for each job after the change. His decision about "night" isn't followed by another
  // judgement.
  EXPECT_EQ(client->calls("score"), 2);
}

TEST_F(AutoLoopTest, AFaultEndsABatchAndNothingElse) {
  queued("acme");
  program->OnEmit = [&](std::string_view event, const std::string&) {
    // Thrown in the middle of an application. The loop has to catch it and go back to waiting, or
    // batch() would not return and the next kick would find nobody.
    if (event == "apply:progress") throw std::runtime_error("a fault");
  };
  EXPECT_THAT(batch(), IsEmpty());
  program->OnEmit = nullptr;
  EXPECT_THAT(batch(), ElementsAre("acme"));
}

// ---- what it leaves, and why --------------------------------------------------------------------------------------

TEST_F(AutoLoopTest, LeavesToTheUserWhatOnlyHeCanDo) {
  const std::string paused = "Paused: a site asked to sign in or solve a captcha · ";
  struct Case {
    Error error;
    std::string left;   // the reason; empty: it isn't, and is tried another time
    std::string pause;  // then the second job isn't tried
  };
  const Case cases[] = {
      {adapters::ErrLoginWall, "login", paused + "0 b"},
      {adapters::ErrCaptchaToSolve, "captcha", paused + "1 b"},
      {adapters::EndsAs(adapters::Kind("account_exists"), "Acme has an account"), "login", ""},
      {adapters::EndsAs(adapters::Kind("verify_email"), "look into your mail"), "", ""},
      {adapters::ErrFormNotFound, "form", ""},
      {adapters::ErrPageNotLoaded, "", ""},
      {adapters::ErrServiceBusy, "", ""},
      {Error("the form says: a captcha shows instead of the form"), "", ""},  // its words decide nothing
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    const Case& c = cases[i];
    SCOPED_TRACE(c.error.text());
    clock.advance(1s);
    // The better one comes second by name, so it is the score that puts it first. The number keeps
    // the cases apart.
    const std::string better = fmt::format("{} b", i), worse = fmt::format("{} a", i);
    const std::vector<std::string> ids{queued(better, 90), queued(worse, 80)};
    dryRunsFail(c.error);
    EXPECT_THAT(batch(), IsEmpty());
    // Where it pauses, the second form isn't opened. Otherwise both are tried, each with the same
    // error.
    EXPECT_EQ(applier->DryRuns.exchange(0), c.pause.empty() ? 2 : 1);
    // A job that isn't left to the user has no entry, and reads as an empty reason.
    EXPECT_EQ(leftToUser()[better], c.left);
    EXPECT_EQ(status().PauseText, c.pause);

    // It isn't tried over and over, but another time, when the user wants it or an hour has passed.
    applier->OnDryRun = nullptr;
    EXPECT_THAT(batch(), IsEmpty());
    // In these cases the second job was never tried, and would be sent on resuming. It is taken
    // out so that the count below speaks of those that failed.
    if (!c.pause.empty()) { ASSERT_OK(service->SkipJob(Context(), ids[1], "")); }
    EXPECT_THAT(resumed(), SizeIs(c.left.empty() ? 2 : 0));
    applier->DryRuns = 0;
  }
}

TEST_F(AutoLoopTest, ASiteOrServiceThatFailsIsLeftAlone) {
  for (int i = 0; i < 10; ++i) queued(fmt::format("company {}", i));
  dryRunsFail(adapters::ErrServiceBusy);
  (void)batch();
  // A busy service ends the batch after three attempts of ten. It is no fault of the jobs, so
  // automatic mode isn't paused.
  EXPECT_EQ(applier->DryRuns.exchange(0), 3);
  EXPECT_FALSE(status().Paused);

  clock.advance(1s);
  dryRunsFail(Error("something else"));
  (void)batch();
  EXPECT_EQ(applier->DryRuns.exchange(0), 3);
  // Three other failures in a row do pause it, and the pause outlasts the restart below.
  EXPECT_EQ(status().PauseText, "Paused after 3 failed sends in a row");
  start();
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(applier->DryRuns, 0);
  applier->OnDryRun = nullptr;
  // All ten, those that had failed included: resuming lets them be tried at once.
  EXPECT_THAT(resumed(), SizeIs(10));
}

TEST_F(AutoLoopTest, AsksTheUserWhatHeCanAnswer) {
  const std::string id = queued("acme");
  // Takes the field by value and copies it into the callback, so that each call can replace the
  // form as a whole.
  const auto dryRun = [&](store::FieldResult field) {
    applier->OnDryRun = [this, field](const Context&, const jobs::Job&, const DryRunOrder&) {
      Attempted attempted = applier->filled();
      attempted.Run.Fields.push_back(field);
      return attempted;
    };
  };
  dryRun({.Label = "Why do you want to work here?", .FieldType = "textarea", .Required = true});
  EXPECT_THAT(batch(), IsEmpty());
  // An empty required text is a question for him, not a job that he has to apply to himself.
  EXPECT_THAT(leftToUser(), IsEmpty());
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(applier->DryRuns, 1) << "he hasn't answered yet";
  profile.Answers.push_back(
      {profile::ScopedKey(profile::QuestionKey("Why do you want to work here?"), "acme"), "", "I like it"});
  dryRun({.Label = "Why do you want to work here?", .FieldType = "textarea", .Value = "I like it", .Required = true});
  EXPECT_THAT(batch(), ElementsAre("acme"));

  // Nobody can answer this one.
  queued("other");
  // No text in the profile can fill in a file, so asking would lead nowhere. The job is left to
  // him instead.
  dryRun({.Label = "Portfolio", .FieldType = "file", .Required = true});
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_THAT(leftToUser(), ElementsAre(Pair("other", "form")));
}

TEST_F(AutoLoopTest, AClickWithoutConfirmationStopsIt) {
  const auto unconfirmed = [&](std::string verdict) {
    client->OnConfirm = [verdict](const Context&, const tasks::ClassifyConfirmationRequest&) {
      return tasks::ClassifyConfirmationResponse{.Verdict = verdict, .Probability = 0.9};
    };
    applier->OnSubmit = [&](const Context& context, const jobs::Job&, const SubmitOrder& order) {
      Attempted attempted = applier->click(order);
      // Has the page read, which leads to the verdict set above. The run then ends as clicked but
      // without a confirmation.
      EXPECT_OK(order.ConfirmCheck(context, "Oops", "Apply", true));
      attempted.Run.Submitted = false;
      attempted.Err = adapters::ErrNoConfirmation;
      return attempted;
    };
  };
  for (const auto company : {"a", "b", "c", "d"}) queued(company);
  unconfirmed("error");
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(status().PauseText, "Paused: an application may have been sent without a confirmation · Engineer at a");
  EXPECT_EQ(job("lever:a:1").Status, store::StatusFailed);
  i18n::Set("pt-BR");
  EXPECT_THAT(resumed(), IsEmpty());
  // The second one in a row that was read as an error gets another reason: perhaps it is the
  // reading that is wrong. The text also follows the language chosen meanwhile.
  EXPECT_EQ(status().PauseText, "Pausado: páginas de confirmação lidas como erro · Engineer na b");
  // One for each pause: neither "c" nor "d" was begun after a click without confirmation.
  EXPECT_EQ(applier->Submits, 2);

  applier->OnSubmit = nullptr;  // a confirmed one makes up for it
  // Leaves "c" as the one job to be sent. Its confirmation ends the row, so the error for "e"
  // counts as a first one again and gives the first reason.
  ASSERT_OK(service->SkipJob(Context(), "lever:d:1", ""));
  (void)resumed();
  queued("e");
  unconfirmed("error");
  (void)batch();
  EXPECT_EQ(status().PauseReason, "may_have_been_sent");
}

// The site has answered, and doesn't want it: that is no reason to send nothing else.
TEST_F(AutoLoopTest, OneThatIsRefusedIsHisAndTheNextOneIsSent) {
  std::set<std::string> refusing{"a", "b", "e", "f", "g"};
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    if (!refusing.contains(job.Company)) {
      sent.push_back(job.Company);
      return attempted;
    }
    // The site has answered that it didn't take it, so it must not look like an application that
    // may have been sent.
    attempted.Run.Clicked = attempted.Run.Submitted = false;
    attempted.Err = errorf("{}: Your phone number is missing", adapters::ErrRefused);
    return attempted;
  };
  int64_t score = 99;
  // Counts down from 98, so the jobs are tried in the order written here: two are refused, and "c"
  // ends the row before a third.
  for (const auto company : {"a", "b", "c"}) queued(company, --score);
  EXPECT_THAT(batch(), ElementsAre("c"));
  EXPECT_FALSE(status().Paused);
  const store::JobRecord refused = job("lever:a:1");
  EXPECT_EQ(refused.Status, store::StatusFailed);
  EXPECT_THAT(refused.FailReason, testing::EndsWith("Your phone number is missing"));
  EXPECT_EQ(*store->AppliedToday(clock.now()), 1) << "only what was sent";

  for (const auto company : {"e", "f", "g", "h"}) queued(company, --score);
  // "e", "f" and "g" are refused one after the other. "h" isn't tried after the pause.
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(status().PauseReason, "failures") << "the third in a row";

  // Only he can read the code that a site has sent him.
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    // Noted before the error is set, so "h" appears as tried, though it wasn't sent.
    sent.push_back(job.Company);
    if (job.Company != "h") return attempted;
    attempted.Run.Clicked = attempted.Run.Submitted = false;
    attempted.Err = adapters::ErrCodeWanted;
    return attempted;
  };
  queued("i", 76);
  EXPECT_THAT(resumed(), ElementsAre("h", "i"));
  EXPECT_FALSE(status().Paused);
  ASSERT_OK(service->QueueForReview(Context(), "lever:h:1"));
  EXPECT_THAT(later(3h), IsEmpty()) << "or he would get one each hour";
  EXPECT_EQ(leftToUser()["h"], "code");
}

// Some sites give him a day to follow the link that they have sent him.
TEST_F(AutoLoopTest, WhatCountsOnlyAfterAStepOfHisIsToldAtOnceAndNeverSentAgain) {
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    sent.push_back(job.Company);
    if (job.Company != "acme") return attempted;
    // Clicked stays true, unlike for a refusal: the application has arrived, but he must still do
    // something for it to count.
    attempted.Run.Submitted = false;
    attempted.Err = errorf("{}: Follow the link", adapters::ErrLeftToFinish);
    return attempted;
  };
  const std::string id = queued("acme", 99);
  queued("next", 80);
  EXPECT_THAT(batch(), ElementsAre("acme", "next"));
  EXPECT_FALSE(status().Paused);
  // He hears of the link at once, and not with the sum at the end. That sum leaves "acme" out,
  // while the day's limit counts it.
  EXPECT_THAT(program->Notices, ElementsAre(testing::EndsWith("Follow the link"), "Sent 1 today"));
  EXPECT_EQ(*store->AppliedToday(clock.now()), 2) << "the employer has it";
  const store::JobRecord left = job(id);
  EXPECT_EQ(std::tuple(left.Status, left.FailKind), std::tuple(store::StatusFailed, "left_to_finish"));
  EXPECT_THAT(left.FailReason, testing::EndsWith("Follow the link"));
  EXPECT_FALSE(service->QueueForReview(Context(), id));
  // Longer than a day, so neither an hourly retry nor a new day's limit brings it back.
  EXPECT_THAT(later(30h), IsEmpty());
  // Six newer failures, which would push it down if the dashboard went by time.
  for (const auto company : {"a", "b", "c", "d", "e", "f"})
    ASSERT_OK(store->SetJobStatus(queued(company), store::StatusFailed, "a captcha"));
  EXPECT_EQ(service->GetDashboard(Context())->Failed.at(0).ID, id) << "before all that can wait";
}

// Some sites complain and keep the application all the same. Whatever moves the job meanwhile, only he sends it again.
TEST_F(AutoLoopTest, WhatASiteRefusedGoesAgainOnlyWhenHeAsksForIt) {
  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    sent.push_back(job.Company);
    attempted.Run.Clicked = attempted.Run.Submitted = false;
    attempted.Err = errorf("{}: Something went wrong", adapters::ErrRefused);
    return attempted;
  };
  const std::string id = queued("acme");
  EXPECT_THAT(batch(), ElementsAre("acme"));
  EXPECT_THAT(job(id).FailReason, testing::EndsWith("Something went wrong"));
  // The user's own way to submit. It has to refuse as well, with a reason that lets him decide.
  const auto send = [&] { return (*service->ApplyJobs(Context(), {id}, store::ApplySubmit))[0].ErrorKind; };
  EXPECT_EQ(send(), "sent_before");
  EXPECT_FALSE(service->QueueForReview(Context(), id));
  ASSERT_OK(service->TailorJob(Context(), id));
  // Puts the job back by force, past the refusal of QueueForReview above. The loop must go by what
  // has happened to the job, not by its status.
  ASSERT_OK(store->SetJobStatus(id, store::StatusQueued, ""));
  EXPECT_THAT(later(3h), IsEmpty());
  EXPECT_THAT(leftToUser(), ElementsAre(Pair("acme", "perhaps_sent")));
  EXPECT_EQ(send(), "sent_before");

  applier->OnSubmit = [&](const Context&, const jobs::Job& job, const SubmitOrder& order) {
    sent.push_back(job.Company);
    return applier->click(order);
  };
  // The one step in this test that counts as his asking for it. After it, the loop sends the job
  // by itself.
  ASSERT_OK(service->ForceRequeueForReview(Context(), id));
  EXPECT_THAT(later(3h), ElementsAre("acme"));
}

TEST_F(AutoLoopTest, AQuestionThatHeSkippedHoldsNothingUp) {
  const std::string id = queued("acme");
  client->OnAnswer = [](const Context&, const tasks::AnswerQuestionRequest&) {
    // An unsure answer that he ought to look at. It holds the job up, though the question is
    // optional.
    return tasks::AnswerQuestionResponse{.Answer = "Perhaps", .Confidence = 0.3, .NeedsReview = true};
  };
  applier->OnDryRun = [&](const Context& context, const jobs::Job&, const DryRunOrder& order) {
    const std::string question = "Anything else?";
    const auto answer =
        order.Answer(context, {.Profile = order.Profile, .Question = question, .FieldType = "text", .Optional = true});
    Attempted attempted = applier->filled();
    attempted.Run.Fields.push_back({.Label = question,
                                    .FieldType = "text",
                                    .Value = answer->Answer,
                                    .Source = answer->Answer.empty() ? "skipped" : "llm",
                                    .NeedsReview = answer->NeedsReview});
    return attempted;
  };
  EXPECT_THAT(batch(), IsEmpty());
  EXPECT_EQ(service->QuestionInbox(Context())->Questions.size(), 1u);
  // The list holds the question as a key in lower case, behind "q:". Written in another way, it
  // wouldn't match.
  ASSERT_OK(store->AddToList(SkippedQuestionsKey, "q:anything else?"));
  EXPECT_THAT(service->QuestionInbox(Context())->Questions, IsEmpty());
  EXPECT_THAT(batch(), ElementsAre("acme"));
}

TEST_F(AutoLoopTest, TellsOfEachPauseAlsoAfterGoodNews) {
  queued("good", 90);
  EXPECT_THAT(batch(), SizeIs(1));
  applier->OnSubmit = [&](const Context&, const jobs::Job&, const SubmitOrder& order) {
    Attempted attempted = applier->click(order);
    // Clicked but not confirmed, without any error. That alone is enough to pause.
    attempted.Run.Submitted = false;
    return attempted;
  };
  queued("a", 80);
  queued("b", 80);
  (void)batch();
  (void)resumed();
  const auto perhaps = StartsWith("Paused: an application may have been sent");
  // Each of the two jobs brings a pause with the same words. Both are told, also on a day that has
  // had its notice of what was sent.
  EXPECT_THAT(program->Notices, ElementsAre("Sent 1 today", perhaps, perhaps));
}

TEST_F(AutoLoopTest, AClosedPostingLeavesTheQueue) {
  queued("open", 80);
  // Two ways to learn that a posting is gone: the board gives its state, or its details can't be
  // had any more. Both jobs score higher than "open", so they come first and must not keep it from
  // being sent.
  boards->State[queued("expired", 90)] = "expired";
  const std::string closed = queued("closed", 85);
  boards->OnDetails = [&](const Context&, const jobs::Job& job) -> Result<jobs::Job> {
    if (job.ID == closed) return fail(ats::ErrPostingClosed);
    return job;
  };
  EXPECT_THAT(batch(), ElementsAre("open"));
  // The one form opened is that of "open": the postings are checked before the dry run.
  EXPECT_EQ(applier->DryRuns, 1);
  EXPECT_EQ(job("lever:expired:1").FilteredReason, ExpiredReason);
  EXPECT_EQ(job(closed).FilteredReason, ClosedReason);
}

}  // namespace
}  // namespace quillon::pipeline
