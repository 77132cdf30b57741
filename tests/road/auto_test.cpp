// Automatic mode from the boards to the employers: who agreed once, and answers what forms ask, finds his applications
// sent.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "answers/learn.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "program.h"
#include "store/store.h"
#include "world.h"

namespace quillon::road {
namespace {

using testing::IsEmpty;

constexpr Duration Patience = 5min;  // several forms, each with all its time

// The user answers what forms left open, as the question inbox lets him.
void answerAll(Program& program) {
  // The loop below has no break, so a later pair wins over an earlier one: a label that holds both
  // "sponsorship" and "authorized" is answered "Yes". That makes the order of the pairs matter.
  const std::pair<std::string_view, std::string_view> known[] = {{"sponsorship", "No"},
                                                                 {"authorized", "Yes"},
                                                                 {"Phone", "+351 912 345 678"},
                                                                 {"LinkedIn URL", "https://www.linkedin.com/in/nora"},
                                                                 {"GitHub URL", "https://github.com/nora"},
                                                                 {"start", "2027-02-01"},
                                                                 {"salary", "60000"}};
  const auto inbox = program.Call<pipeline::QuestionInbox>("GetQuestionInbox");
  // A failed ASSERT leaves just this function. The test that called it goes on, with nothing
  // answered.
  ASSERT_TRUE(inbox) << inbox.error().text();
  std::vector<answers::LearnedAnswer> given;
  for (const answers::InboxQuestion& question : inbox->Questions) {
    // A question that no pair matches gets its first option, or a sentence when it offers none. A
    // matching pair replaces either of them, whatever the options are.
    std::string value = question.Options.empty() ? "I like what you do." : question.Options[0];
    for (const auto& [words, answer] : known)
      if (text::contains(question.Label, words)) value = answer;
    // The answer carries the question's own label, type, intent, country, currency and company
    // back unchanged. A question can belong to several jobs, and the first is named here; at()
    // throws if there is none.
    given.push_back({.Label = question.Label,
                     .FieldType = question.FieldType,
                     .Intent = question.Intent,
                     .Value = value,
                     .Remember = true,
                     .Country = question.Country,
                     .Currency = question.Currency,
                     .Company = question.Company,
                     .JobID = question.JobIDs.at(0)});
  }
  const auto saved = program.Call("SaveFieldAnswers", given);
  EXPECT_TRUE(saved) << saved.error().text();
}

// The run fills the store, the test queues two jobs by hand, and the automation takes them on in
// the background, so each later step waits on a polled state. It passes through two halts: open
// questions, then a sending that nobody confirmed. The World comes first because the program finds
// its folders and addresses through it.
TEST(Automatic, AppliesToWhatTheBoardsList) {
  World world;
  {
    // The inner block closes this store again before the program opens the same data.
    const auto store = *store::Store::Open(world.Data());
    profile::Profile candidate = (*store->SourceRead(profile::SourceUser))->Profile;
    candidate.Skills = {"Go", "PostgreSQL", "Kafka", "Docker", "AWS"};  // what backend engineers are asked for there
    candidate.Automation = {.DailyApplyCap = 10, .AutoThreshold = 60, .Mode = "auto"};
    ASSERT_TRUE(store->SaveSource(profile::SourceUser, candidate));
  }
  Program program;
  auto settings = *program.Call<store::Settings>("GetSettings");
  // The settings are read, changed and saved as a whole, so what isn't touched here keeps its
  // value. Boards of other sources are switched off explicitly.
  for (store::BoardSetting& board : settings.Boards)
    board.Enabled = board.Source == "greenhouse" || board.Source == "lever";
  settings.MaxScorePerRun = 80;
  settings.MaxTailorPerRun = 1;
  ASSERT_TRUE(program.Call("SaveSettings", settings));
  ASSERT_TRUE(program.Call("AcceptAutoAuthorization", "2026-10-26"));
  const auto run = program.Run();
  ASSERT_TRUE(run) << run.error().text();
  // Two good ones whose sites it knows; the best may stand on other boards.
  std::set<std::string> companies;  // each gets one application
  // Sorted by score, so that the loop meets the best jobs first and can stop choosing after two.
  const auto found = *program.Call<store::JobPage>("ListJobs", store::JobFilter{.Limit = 500, .Sort = "score"});
  for (const store::JobView& job : found.Items)
    if (companies.size() < 2 && (job.Source == "greenhouse" || job.Source == "lever") && job.Score.value_or(0) >= 60 &&
        companies.insert(job.Company).second) {
      // The insertion stands last in the condition, so a company is noted when its job has passed
      // the other tests. A second job of the same company makes it answer false and is passed
      // over. A job without a score counts as 0 and fails the threshold of 60.
      ASSERT_TRUE(program.Call("QueueJob", job.ID));
    }
  ASSERT_EQ(companies.size(), 2u) << found.Items.size();

  // It fills in the forms, and finds that they ask what only the user knows.
  const auto asking = [&] { return program.Call<pipeline::QuestionInbox>("GetQuestionInbox")->Jobs; };
  // Both queued jobs must be waiting for answers before their addresses are noted, or the
  // comparison at the end would lack one.
  ASSERT_TRUE(becomes([&] { return asking().size() == 2; }, Patience)) << json::write(asking());
  std::vector<std::string> addresses;
  for (const store::JobView& job : asking()) addresses.push_back(job.URL);
  EXPECT_THAT(world.Employers().Applications(), IsEmpty());
  answerAll(program);

  // The first employer's page says that something went wrong, and whether he has it nobody knows.
  world.Employers().Put(standins::Obstacle::RefusedQuietly, "*", 1);
  // The obstacle is in place before the automation goes on, so the first form sent now meets it.
  ASSERT_TRUE(program.Call("ResumeAuto"));
  const auto status = [&] { return *program.Call<pipeline::AutoStatus>("GetAutoStatus"); };
  ASSERT_TRUE(becomes([&] { return status().Paused; }, Patience)) << json::write(status());
  EXPECT_EQ(status().PauseReason, "may_have_been_sent");
  const auto unsure = program.Call<store::Dashboard>("GetDashboard")->Failed;
  ASSERT_EQ(unsure.size(), 1u);
  EXPECT_EQ(unsure[0].FailKind, "unconfirmed");
  // Counts what was sent to the host that stands in the unsure job's address. It reads the list
  // anew at each call, so the counts before and after the second resume can be compared.
  const auto told = [&] {  // what its site has got
    return std::ranges::count_if(world.Employers().Sends(), [&](const standins::Received& send) {
      return text::contains(unsure[0].URL, send.Host);
    });
  };
  // More than zero means that the form did reach the site, though the program couldn't confirm it.
  // This is the case where sending again could apply twice.
  const auto before = told();
  EXPECT_GT(before, 0);
  ASSERT_TRUE(program.Call("ResumeAuto"));
  // The count must come to 1, not 2: the unconfirmed application isn't counted as sent. Waiting
  // for Sending to end as well keeps the lists below from changing while they are read.
  ASSERT_TRUE(becomes([&] { return status().SentToday == 1 && !status().Sending; }, Patience)) << json::write(status());
  std::vector<std::string> received;
  for (const standins::Application& application : world.Employers().Applications()) {
    received.push_back(application.Address);
    EXPECT_EQ(application.value("email"), "nora@example.com");
  }
  // Of the two addresses one is left, so exactly one application may have been received, and it
  // must be the other employer's.
  std::erase(addresses, unsure[0].URL);
  EXPECT_EQ(received, addresses);
  EXPECT_EQ(told(), before) << "nothing goes twice";
  const auto applications = *program.Call<std::vector<store::Application>>("ListApplications");
  for (const store::Application& application : applications) EXPECT_EQ(application.Method, store::MethodAuto);
}

}  // namespace
}  // namespace quillon::road
