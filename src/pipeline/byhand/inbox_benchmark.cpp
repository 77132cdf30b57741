// The question inbox over 1,000 queued jobs whose forms left 30 questions open each, with 300 saved answers.
#include <benchmark/benchmark.h>

#include "base/files.h"
#include "jobs/sample_posting.h"
#include "pipeline/service.h"
#include "pipeline/test_collaborators.h"
#include "profile/answer_keys.h"
#include "store/store.h"

namespace {

using namespace quillon;
using namespace quillon::pipeline;

// Job i belongs to company i % 300, so of 1,000 jobs companies 0 to 99 get four and the others
// three. Jobs of one company have the same questions.
constexpr int companies = 300;

// What most forms ask, and what only this employer does.
std::vector<store::FieldResult> openFields(int company) {
  static constexpr std::pair<std::string_view, std::string_view> common[]{
      {"text", "What are your salary expectations?"},
      {"text", "How many years of experience do you have with Kubernetes?"},
      {"text", "How many years of experience do you have with C++?"},
      {"text", "Qual é a sua disponibilidade de horário?"},
      {"select", "Are you legally authorized to work in the country of this position?"},
      {"select", "Will you now or in the future require sponsorship for employment visa status?"},
      {"select", "Do you have a driver's license?"},
      {"select", "Which of these tools do you use every day?"},
      {"textarea", "Why do you want to join our team, and what would you like to learn here?"},
      {"textarea", "Tell us about a project that you are proud of and about your part in it."},
  };
  std::vector<store::FieldResult> fields;
  // Goes through the ten labels three times. The first round is the same at each company; from 10
  // on, the label gets its number and company, so i = 12 at company 7 asks about C++ with
  // "(question 12 of company 7)" at the end. That makes 10 shared labels and 20 for each company,
  // 6,010 in all.
  for (int i = 0; i < 30; ++i) {
    const auto& [type, label] = common[i % std::size(common)];
    store::FieldResult field{.Label = std::string(label), .FieldType = std::string(type), .Source = "skipped"};
    if (i >= 10) field.Label += fmt::format(" (question {} of company {})", i, company);
    field.Required = true;
    if (type == "select") field.Options = {"Yes", "No", "I prefer not to answer"};
    fields.push_back(std::move(field));
  }
  return fields;
}

void questionInbox(benchmark::State& state) {
  // Declared before the store, so it is destroyed after it.
  const auto folder = *files::TemporaryFolder::create("quillon-benchmark-");
  const auto store = *store::Store::Open(folder.path());
  const auto program = std::make_shared<TestProgram>();
  program->Candidate = candidate();
  for (int i = 0; i < 300; ++i) {
    const std::string question = fmt::format("How often do you use tool number {}?", i);
    // None of the forms has one of these labels, so the answers enlarge the profile without an
    // exact match.
    program->Candidate.Answers.push_back({profile::QuestionKey(question), question, "Weekly"});
  }
  for (int i = 0; i < 1000; ++i) {
    const jobs::Job job = jobs::SamplePosting(fmt::format("company{}", i % companies), i);
    store::ApplyRun run;
    run.JobID = job.ID;
    run.Mode = store::ApplyDryRun;
    run.StartedAt = run.FinishedAt = Time::now();
    run.Fields = run.Unfilled = openFields(i % companies);
    // A failed setup ends the program, as times over a partly filled store would mean nothing.
    if (!store->UpsertJobs({job}, Time::now()) || !store->SetJobStatus(job.ID, store::StatusQueued, "") ||
        !store->AddApplyRun(run))
      std::abort();
  }
  // Gets the bare store pointer, so store has to outlive the service; the order of declaration
  // sees to that.
  const auto service = *Service::New({.Store = store.get(),
                                      .Discoverer = std::make_shared<TestBoards>(),
                                      .Tasks = std::make_shared<TestTasks>(),
                                      .Renderer = std::make_shared<TestRenderer>(),
                                      .Program = program});
  // The setup above isn't timed: the clock starts with this loop.
  for (auto _ : state) {
    const auto inbox = service->QuestionInbox(Context());
    // All 1,000 jobs must still have an open question, or a run over fewer jobs could pass for a
    // faster one.
    if (!inbox || inbox->Jobs.size() != 1000) std::abort();
    state.counters["questions"] = double(inbox->Questions.size());
  }
}
BENCHMARK(questionInbox)->Unit(benchmark::kMillisecond);

}  // namespace
