// Automatic mode through ten days by a turned clock, among employers of every kind: what it sent, each morning, and why
// it didn't send the rest.
#include <random>

#include "adapters/outcomes.h"
#include "answers/learn.h"
#include "pipeline/automatic/auto_jobs_internal.h"
#include "pipeline/automatic/limits_internal.h"
#include "pipeline/background_internal.h"
#include "pipeline/queue/tailoring_internal.h"
#include "pipeline/test_pipeline.h"

namespace quillon::pipeline {
namespace {

// What an employer's site makes of an application.
constexpr std::string_view ways[] = {"takes",  "takes", "takes", "asks",       "refuses",   "code",
                                     "breaks", "flaky", "login", "unfillable", "unfinished"};

// Plays the employers' sites and the user around a real pipeline. The first word of a company's
// name decides how its site behaves, and the callbacks record what reached it. The parameter seeds
// the random choices and sets the daily cap.
struct Nights : testing::Test, TestPipeline, testing::WithParamInterface<int> {
  static constexpr int days = 10, freshJobs = 5;
  // The fixed seed makes the same choices in each run.
  std::mt19937 chance{unsigned(GetParam())};
  std::map<std::string, int> received;  // applications, by job
  std::set<std::string> flaked;
  // `clicks` holds each final click, even a refused one, and `taken` only those whose application
  // arrived.
  std::vector<Time> clicks, taken;
  // Atomic because the test changes it while threads of the pipeline may read it.
  std::atomic<bool> serviceAway = false;

  // A company "asks 3-1" gives "asks".
  static std::string wayOf(const jobs::Job& job) { return std::string(text::cut(job.Company, " ").before); }

  void SetUp() override {
    // An odd parameter gives a cap of 3, an even one a cap of 8.
    profile.Automation = {.DailyApplyCap = GetParam() % 2 ? 3 : 8, .Mode = "auto", .CompanyLimit = 1};
    program->OnConfirm = [this]() -> Result<ConfirmedAccount> {
      if (serviceAway) return fail("the service is away");
      return ConfirmedAccount{true, "u1"};
    };
    applier->OnDryRun = [this](const Context&, const jobs::Job& job, const DryRunOrder& order) {
      Attempted attempted = applier->filled();
      const std::string way = wayOf(job);
      if (way == "asks") {
        const std::string question = "What is your shoe size?";
        // The answer comes from the profile, so the question is open until answerWhatIsAsked has
        // taught the profile a value.
        const auto now =
            answers::AnswersNow({{.Label = question, .FieldType = "text", .Required = true}}, order.Profile, job);
        attempted.Run.Fields.push_back(
            {.Label = question, .FieldType = "text", .Value = now[0].Value, .Source = "answer_bank", .Required = true});
      }
      // The insertion succeeds once for each job, so only its first dry run fails.
      if (way == "flaky" && flaked.insert(job.ID).second) attempted.Err = adapters::ErrPageNotLoaded;
      if (way == "login") attempted.Err = adapters::EndsAs(adapters::Kind("account_exists"), "has an account");
      if (way == "unfillable") attempted.Err = adapters::ErrFormNotFound;
      return attempted;
    };
    applier->OnSubmit = [this](const Context&, const jobs::Job& job, const SubmitOrder& order) {
      Attempted attempted = applier->click(order);
      // Without a click nothing reached the site, so nothing is recorded.
      if (!attempted.Run.Clicked) return attempted;
      clicks.push_back(clock.now());
      const std::string way = wayOf(job);
      if (way == "refuses" || way == "code") {
        // The site turned the application down, so it counts as not clicked and isn't in
        // `received`. Its time stays in `clicks`, for the distance between clicks.
        attempted.Run.Clicked = attempted.Run.Submitted = false;
        attempted.Err = way == "code" ? adapters::ErrCodeWanted : adapters::ErrRefused;
        return attempted;
      }
      ++received[job.ID];
      taken.push_back(clock.now());
      // Here the application did arrive, though the program gets no confirmation. It is already
      // counted above, so a second attempt would show as 2.
      if (way == "breaks" || way == "unfinished") {
        attempted.Run.Submitted = false;
        attempted.Err = way == "breaks" ? adapters::ErrNoConfirmation : adapters::ErrLeftToFinish;
      }
      return attempted;
    };
    begin();
    ASSERT_OK(service->AcceptAutoAuthorization(Context(), "2026-10-26"));
  }
  // Also serves as a restart, since the store and the records of this test stay.
  void begin() {
    open();
    service->StartAuto();
  }
  // Turns the clock on in steps of at most 5 minutes, and only while the pipeline sleeps on it.
  // Otherwise hours could pass in the middle of an attempt.
  void passUntil(const Time& until) {
    ASSERT_TRUE(becomes(
        [&] {
          if (!clock.sleepers()) return false;  // it is at work
          if (clock.now() < until) clock.advance(std::min<Duration>(until - clock.now(), 5min));
          // It must be asleep again at the end, so that the work due by then is done before the
          // test looks.
          return clock.now() >= until && clock.sleepers() > 0;
        },
        10min));
  }
  void queueNewJobs(int day) {
    for (int i = 0; i < freshJobs; ++i) {
      // Day and number make each company unique, so the limit of one application for a company
      // holds back none of these jobs.
      const std::string company = fmt::format("{} {}-{}", ways[chance() % std::size(ways)], day, i);
      // Scores run from 76 to 95, all above the default threshold of 75.
      const auto job =
          put(posting("lever", company, "1", "Engineer"), store::StatusQueued, 76 + int64_t(chance() % 20));
      ASSERT_OK(parts().tailoring->ensureTailored(Context(), profile, job));
    }
    changed();
  }
  void changed() {
    service->RefilterSoon();
    // Waits for the work in the background, so that the next step sees its result.
    parts().background->wait();
  }
  // Whatever was good enough and isn't sent lies where he sees it, with its true reason.
  void nothingIsForgotten() {
    static const std::map<std::string, std::string> reasons{
        {"asks", "questions"}, {"flaky", "again"}, {"login", "login"}, {"unfillable", "form"}};
    std::map<std::string, std::string> told;
    const auto yours = *service->ApplyYourselfJobs(Context());
    for (const YourselfJob& job : yours) told[job.Job.ID] = job.Reason;
    const auto waiting = *service->WaitingJobs(Context());
    for (const WaitingJob& job : waiting) told[job.ID] = job.Reason;
    const AutoStatus status = *service->GetAutoStatus(Context());
    // With the cap reached, a job may stay in the queue without a reason of its own.
    const bool full = *store->AppliedToday(clock.now()) >= profile.Automation.DailyApplyCap;
    const auto queue = *store->JobsWithStatus(store::StatusQueued);
    for (const store::JobRecord& job : queue) {
      const auto reason = told.find(job.Job.ID);
      // A job that neither list explains is right only while automatic mode is paused, is sending
      // or has used up the day.
      if (reason == told.end()) {
        EXPECT_TRUE(status.Paused || status.Sending || full) << job.Job.ID << " on " << clock.now().rfc3339();
      } else {
        const auto known = reasons.find(wayOf(job.Job));
        // Ways without an entry in `reasons` have no obstacle before sending, so their reason must
        // be empty.
        EXPECT_EQ(reason->second, known == reasons.end() ? "" : known->second) << job.Job.ID;
      }
    }
  }
  void answerWhatIsAsked() {
    const auto inbox = *service->QuestionInbox(Context());
    for (const answers::InboxQuestion& question : inbox.Questions)
      for (const std::string& id : question.JobIDs)
        profile = answers::Learn(profile, {{.Label = question.Label,
                                            .FieldType = question.FieldType,
                                            .Value = "41",
                                            .Company = job(id).Job.Company}})
                      .Profile;
    changed();
  }
};

TEST_P(Nights, EverythingIsSentOnceOrLiesBeforeHimWithAReason) {
  Time morning = clock.now().startOfDay() + 8h;
  // The 7 days after the last new jobs let the queue run empty. With a cap of 3, the 50 jobs
  // couldn't all be sent in 10 days.
  for (int day = 0; day < days + 7; ++day, morning = morning + 24h) {
    passUntil(morning);
    nothingIsForgotten();
    answerWhatIsAsked();
    // Some ways pause automatic mode, and without his resuming it the rest would never be sent.
    if (service->GetAutoStatus(Context())->Paused) { ASSERT_OK(service->ResumeAuto(Context())); }
    if (day < days) queueNewJobs(day);
    passUntil(morning + 10h);
    if (chance() % 3 == 0) begin();  // he switches the computer off and on
    // On about half of the days the account can't be confirmed for 15 minutes, which may delay
    // jobs but mustn't lose them.
    serviceAway = chance() % 2 == 0;
    passUntil(morning + 10h + 15min);
    serviceAway = false;
  }

  for (const auto& [id, times] : received) EXPECT_EQ(times, 1) << id;
  std::ranges::sort(clicks);
  // Refused clicks keep the distance of 120 seconds too.
  for (size_t i = 1; i < clicks.size(); ++i) EXPECT_GE(clicks[i] - clicks[i - 1], 120s);
  std::map<std::string, int> perDay;
  // Counts while it checks, so an application over the cap fails at once. Those without a
  // confirmation count as well.
  for (const Time& at : taken) EXPECT_LE(++perDay[at.day()], profile.Automation.DailyApplyCap);
  // What he would have sent is sent, and the rest is his.
  const std::map<std::string, std::string_view> ends{
      {"takes", store::StatusApplied},     {"asks", store::StatusApplied}, {"flaky", store::StatusApplied},
      {"refuses", store::StatusFailed},    {"code", store::StatusFailed},  {"breaks", store::StatusFailed},
      {"unfinished", store::StatusFailed}, {"login", store::StatusQueued}, {"unfillable", store::StatusQueued}};
  int jobs = 0;
  const auto all = *store->ListJobs({});
  for (const store::JobRecord& job : all.Jobs) {
    // A way without an entry in `ends` throws here, so a new one can't go unchecked.
    EXPECT_EQ(job.Status, ends.at(wayOf(job.Job))) << job.Job.ID;
    ++jobs;
  }
  // 10 days with 5 jobs each make 50, none lost or doubled.
  EXPECT_EQ(jobs, days * freshJobs);
}

// Two runs, with caps of 3 and 8.
INSTANTIATE_TEST_SUITE_P(People, Nights, testing::Values(1, 2));

}  // namespace
}  // namespace quillon::pipeline
