#pragma once
// A pipeline for tests: a real database in a temporary folder, and simple collaborators around it.
//
//   TestPipeline pipeline;
//   pipeline.boards->Read["lever:acme"] = {.Jobs = {posting("lever", "acme", "1", "Backend Engineer")}};
//   pipeline.client->OnScore = [](const Context&, const jobs::Job&) { return tasks::ScoreJobResponse{.Score = 90}; };
//   pipeline.open();                                  // builds the Service; options may be changed until then
//   auto run = pipeline->RunPipeline(Context());
//   EXPECT_EQ(pipeline.events.last("pipeline:progress")["stage"].string(), "done");
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/manual_clock.h"
#include "pipeline/parts_internal.h"
#include "pipeline/service.h"
#include "pipeline/settings_internal.h"
#include "pipeline/test_collaborators.h"
#include "store/store.h"

namespace quillon::pipeline {

class TestPipeline {
 public:
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-pipeline-");
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path() / "data");
  ManualClock clock{testStart};
  std::shared_ptr<TestBoards> boards = std::make_shared<TestBoards>();
  std::shared_ptr<TestTasks> client = std::make_shared<TestTasks>();
  std::shared_ptr<TestRenderer> renderer = std::make_shared<TestRenderer>();
  std::shared_ptr<TestProgram> program = std::make_shared<TestProgram>();
  std::shared_ptr<TestApplier> applier = std::make_shared<TestApplier>();
  profile::Profile& profile = program->Candidate;
  Events& events = program->Page;
  Options options;
  std::unique_ptr<Service> service;

  TestPipeline() {
    options.Store = store.get();
    options.Discoverer = boards;
    options.Tasks = client;
    options.Renderer = renderer;
    options.Program = program;
    options.Applier = applier;
    options.Clock = &clock;
  }
  void open() {
    service.reset();
    service = *Service::New(options);
  }
  Service* operator->() { return service.get(); }
  Parts& parts() { return service->parts(); }

  // Stores the settings with these boards enabled, as the user's own, and no automatic searches for the profile as it
  // is.
  void enable(const std::vector<std::pair<std::string, std::string>>& sourcesAndSlugs,
              store::Settings settings = defaults()) {
    for (const auto& [source, slug] : sourcesAndSlugs)
      settings.Boards.push_back({.Source = source, .Slug = slug, .Company = slug, .Enabled = true});
    settings.AutoSearchKey = autoSearchKey(profile);
    ASSERT_TRUE(store->SaveSettings(settings));
  }
  static store::Settings defaults() {
    return {.BoardsVersion = 1,
            .RunEveryHours = 6,
            .MaxScorePerRun = 200,
            .ScoreBudgetMode = "auto",
            .MaxTailorPerRun = 10,
            .MinScoreToTailor = 70,
            .AITriage = true};
  }
  // Stores a job and moves it to a status, with a score when one is given. Answers its record.
  store::JobRecord put(const jobs::Job& job, std::string_view status = store::StatusNew,
                       std::optional<int64_t> score = {}, std::string_view reason = {}) {
    EXPECT_TRUE(store->UpsertJobs({job}, clock.now()));
    if (score) {
      EXPECT_TRUE(store->SetScore(job.ID, {.Score = *score, .Reasons = {"fits"}}, status, reason));
    } else if (status != store::StatusNew) {
      EXPECT_TRUE(store->SetJobStatus(job.ID, status, reason));
    }
    return *store->Job(job.ID);
  }
  store::JobRecord job(std::string_view id) { return *store->Job(id); }
};

// ASSERT_OK(result), EXPECT_OK(result): shows the error.
#define EXPECT_OK(expression)                            \
  switch (0)                                             \
  case 0:                                                \
  default:                                               \
    if (const auto& checked_ = (expression); checked_) { \
    } else                                               \
      ADD_FAILURE() << #expression << ": " << checked_.error().text()
#define ASSERT_OK(expression)                            \
  switch (0)                                             \
  case 0:                                                \
  default:                                               \
    if (const auto& checked_ = (expression); checked_) { \
    } else                                               \
      FAIL() << #expression << ": " << checked_.error().text()

}  // namespace quillon::pipeline
