#pragma once
// A pipeline for tests: a real database in a temporary folder, and around it simple collaborators that do what the test
// tells them. All of them may be called from many threads.
//
//   TestPipeline pipeline;
//   pipeline.boards->Read["lever:acme"] = {.Jobs = {posting("lever", "acme", "1", "Backend Engineer")}};
//   pipeline.brain->OnScore = [](const Context&, const jobs::Job&) { return tasks::ScoreJobResponse{.Score = 90}; };
//   pipeline.open();                                  // builds the Service; options may be changed until then
//   auto run = pipeline->RunPipeline(Context());
//   EXPECT_EQ(pipeline.events.last("pipeline:progress")["stage"].string(), "done");
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/files.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "pipeline/parts_internal.h"
#include "pipeline/service.h"
#include "pipeline/settings_internal.h"
#include "store/store.h"

namespace quillon::pipeline {

inline const Time testStart = Time::fromCivil(2026, 12, 1, 9);

// A posting as a board lists it, with a description.
inline jobs::Job posting(std::string_view source, std::string_view slug, std::string_view id, std::string_view title) {
  jobs::Job job;
  job.Source = source;
  job.BoardSlug = slug;
  job.ExternalID = id;
  job.ID = fmt::format("{}:{}:{}", source, slug, id);
  job.Company = slug;
  job.Title = title;
  job.Location = "Lisbon, Portugal";
  job.WorkMode = "remote";
  job.DescriptionText = fmt::format("We look for a {} who writes services in C++ and keeps them running.", title);
  job.URL = fmt::format("https://example.com/{}/{}", slug, id);
  job.PostedAt = testStart - 24h;
  job.FetchedAt = testStart;
  return job;
}

inline profile::Profile candidate() {
  profile::Profile profile = profile::New();
  profile.Basics.Name = "Nora Vale";
  profile.Basics.Email = "nora@example.com";
  profile.Basics.Location = "Lisbon, Portugal";
  profile.Basics.Headline = "Backend Engineer";
  profile.Preferences.TargetRoles = {"Backend Engineer"};
  profile.Skills = {"C++", "SQL"};
  profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2020-01", .Current = true}};
  return profile;
}

// What a classifier of titles answers that knows engineers and salespeople only.
inline tasks::ClassifyTitlesResponse classified(const std::vector<std::string>& titles) {
  tasks::ClassifyTitlesResponse response{.Version = "1"};
  for (const std::string& title : titles) {
    const bool engineer = text::contains(text::lower(title), "engineer");
    response.Classes.push_back({.Families = {engineer ? "engineering" : "sales"}, .Software = engineer});
  }
  return response;
}

// Everything that was sent to the page.
class Events {
 public:
  struct Event {
    std::string Name;
    json::Value Payload;
  };
  void add(std::string name, const std::string& payload) {
    std::lock_guard lock(mutex_);
    events_.push_back({std::move(name), *json::read<json::Value>(payload)});
    added_.notify();
  }
  std::vector<json::Value> all(std::string_view name) const {
    std::lock_guard lock(mutex_);
    std::vector<json::Value> found;
    for (const Event& event : events_)
      if (event.Name == name) found.push_back(event.Payload);
    return found;
  }
  json::Value last(std::string_view name) const {
    auto found = all(name);
    return found.empty() ? json::Value() : found.back();
  }
  int64_t count(std::string_view name) const { return int64_t(all(name).size()); }
  // "stage: message" of every report of a run's progress.
  std::vector<std::string> progress() const {
    std::vector<std::string> lines;
    for (const auto& event : all("pipeline:progress"))
      lines.push_back(fmt::format("{}: {}", event["stage"].string(), event["message"].string()));
    return lines;
  }
  // Waits until such an event has come; false after ten seconds.
  bool waitFor(
      std::string_view name,
      const std::function<bool(const json::Value&)>& test = [](const json::Value&) { return true; }) {
    std::unique_lock lock(mutex_);
    return bool(Context().withTimeout(10s).wait(lock, added_, [&] {
      return std::ranges::any_of(events_,
                                 [&](const Event& event) { return event.Name == name && test(event.Payload); });
    }));
  }

 private:
  mutable std::mutex mutex_;
  Signal added_;
  std::vector<Event> events_;
};

// Boards by "source:slug". A board that isn't listed is read and empty.
class TestBoards final : public Discoverer, public StreamDiscoverer, public DetailFetcher, public PostingChecker {
 public:
  std::map<std::string, ats::BoardRead> Read;
  std::function<void(const Context&, const jobs::Board&)> OnRead;  // before a board is answered
  std::function<Result<jobs::Job>(const Context&, const jobs::Job&)>
      OnDetails;                             // none: the description becomes "Details of TITLE"
  std::map<std::string, std::string> State;  // of postings, by job id; "open" when not listed
  std::function<void(const Context&, const jobs::Job&)> OnCheck;

  std::vector<std::string> boardsRead() const {
    std::lock_guard lock(mutex_);
    return boardsRead_;
  }
  std::vector<std::string> detailsRead() const {
    std::lock_guard lock(mutex_);
    return detailsRead_;
  }
  DiscoverOptions options() const {
    std::lock_guard lock(mutex_);
    return options_;
  }

  Found Discover(const Context& context, const std::vector<jobs::Board>& boards) override {
    Found found;
    DiscoverStream(context, boards, {}, [&](ats::BoardResult result) {
      std::ranges::move(result.Jobs, std::back_inserter(found.Jobs));
      if (result.Err) found.Errors.push_back(*result.Err);
    });
    return found;
  }
  void DiscoverStream(const Context& context, const std::vector<jobs::Board>& boards, const DiscoverOptions& options,
                      const std::function<void(ats::BoardResult)>& report) override {
    {
      std::lock_guard lock(mutex_);
      options_ = options;
    }
    for (const jobs::Board& board : boards) {
      if (OnRead) OnRead(context, board);
      {
        std::lock_guard lock(mutex_);
        boardsRead_.push_back(board.Source + ":" + board.Slug);
      }
      ats::BoardResult result{.Board = board};
      if (const auto going = context.check(); !going) {
        result.Err = going.error();
      } else if (const auto read = Read.find(board.Source + ":" + board.Slug); read != Read.end()) {
        result.Jobs = read->second.Jobs;
        result.Err = read->second.Err;
      }
      report(std::move(result));
    }
  }
  Result<jobs::Job> Details(const Context& context, const jobs::Job& job) override {
    {
      std::lock_guard lock(mutex_);
      detailsRead_.push_back(job.ID);
    }
    TRY(context.check());
    if (OnDetails) return OnDetails(context, job);
    jobs::Job read = job;
    read.DescriptionText = "Details of " + job.Title;
    return read;
  }
  void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const ats::CheckOptions&,
                     const std::function<void(const ats::PostingCheck&)>& report) override {
    for (const jobs::Job& job : jobs) {
      if (OnCheck) OnCheck(context, job);
      if (context.ended()) return;
      const auto state = State.find(job.ID);
      report({job.ID, state == State.end() ? "open" : state->second, "as the test says"});
    }
  }

 private:
  mutable std::mutex mutex_;
  std::vector<std::string> boardsRead_, detailsRead_;
  DiscoverOptions options_;
};

// Scores 80, tailors the profile's own résumé, answers "Yes". Counts its calls by name: "score", "quick", "tailor",
// "answer".
class TestBrain final : public Brain, public QuickScorer {
 public:
  std::function<Result<tasks::ScoreJobResponse>(const Context&, const jobs::Job&)> OnScore;  // both ways of scoring
  std::function<Result<tasks::TailorResumeResponse>(const Context&, const jobs::Job&)> OnTailor;
  std::function<Result<tasks::AnswerQuestionResponse>(const Context&, const tasks::AnswerQuestionRequest&)> OnAnswer;

  int calls(std::string_view name) const {
    std::lock_guard lock(mutex_);
    const auto found = calls_.find(name);
    return found == calls_.end() ? 0 : found->second;
  }
  Result<tasks::AnswerQuestionResponse> Answer(const Context& context,
                                               const tasks::AnswerQuestionRequest& request) override {
    count("answer");
    TRY(context.check());
    if (OnAnswer) return OnAnswer(context, request);
    return tasks::AnswerQuestionResponse{.Answer = "Yes", .Confidence = 0.9};
  }
  Result<tasks::ScoreJobResponse> Score(const Context& context, const profile::Profile&,
                                        const jobs::Job& job) override {
    count("score");
    TRY(context.check());
    if (OnScore) return OnScore(context, job);
    return tasks::ScoreJobResponse{.Score = 80, .Reasons = {"fits"}, .Concerns = {"far"}};
  }
  Result<tasks::ScoreJobResponse> ScoreQuick(const Context& context, const profile::Profile&,
                                             const jobs::Job& job) override {
    count("quick");
    TRY(context.check());
    if (OnScore) return OnScore(context, job);
    return tasks::ScoreJobResponse{.Score = 80};
  }
  Result<tasks::TailorResumeResponse> Tailor(const Context& context, const profile::Profile& profile,
                                             const jobs::Job& job) override {
    count("tailor");
    TRY(context.check());
    if (OnTailor) return OnTailor(context, job);
    tasks::TailorResumeResponse tailored;
    tailored.Resume.Name = profile.Basics.Name;
    tailored.Resume.Headline = "For " + job.Company;
    tailored.CoverLetter = "Dear " + job.Company;
    return tailored;
  }

 private:
  void count(const char* name) {
    std::lock_guard lock(mutex_);
    ++calls_[name];
  }
  mutable std::mutex mutex_;
  std::map<std::string, int, std::less<>> calls_;
};

// Documents are short texts that name what they were made from.
class TestRenderer final : public Renderer {
 public:
  std::function<Result<void>(const Context&)> OnRender;  // before each document
  std::atomic<int> Rendered = 0;

  Result<Documents> Resume(const Context& context, const resume::Resume& resume) override {
    ++Rendered;
    if (OnRender) TRY(OnRender(context));
    TRY(context.check());
    return Documents{"PDF " + resume.Name + " " + resume.Headline, "DOCX " + resume.Name};
  }
  Result<std::string> CoverLetter(const Context& context, std::string_view name, const resume::Contact&,
                                  std::string_view letter, std::string_view) override {
    if (OnRender) TRY(OnRender(context));
    TRY(context.check());
    return fmt::format("PDF {} {}", name, letter);
  }
  std::string FileName(std::string_view company, std::string_view extension,
                       const resume::Resume& resume) const override {
    std::string name = text::replaceAll(resume.Name, " ", "-");
    name += name.empty() ? "Resume" : "-Resume";
    if (!company.empty()) name += fmt::format("-{}", company);
    if (!extension.empty()) name += fmt::format(".{}", extension);
    return name;
  }
};

class TestTriager final : public Triager {
 public:
  std::function<Result<tasks::TriageJobsResponse>(const Context&, const tasks::TriageJobsRequest&)>
      OnTriage;  // none: all pass
  std::vector<tasks::TriageJobsRequest> requests() const {
    std::lock_guard lock(mutex_);
    return requests_;
  }

  Result<tasks::TriageJobsResponse> TriageJobs(const Context& context,
                                               const tasks::TriageJobsRequest& request) override {
    {
      std::lock_guard lock(mutex_);
      requests_.push_back(request);
    }
    TRY(context.check());
    if (OnTriage) return OnTriage(context, request);
    tasks::TriageJobsResponse response;
    for (const auto& job : request.Jobs)
      response.Results.push_back({.ID = job.ID, .Verdict = "pass", .DecidedBy = "ai"});
    return response;
  }

 private:
  mutable std::mutex mutex_;
  std::vector<tasks::TriageJobsRequest> requests_;
};

class TestPipeline {
 public:
  files::TemporaryFolder folder = *files::TemporaryFolder::create("quillon-pipeline-");
  std::unique_ptr<store::Store> store = *store::Store::Open(folder.path() / "data");
  ManualClock clock{testStart};
  Events events;
  std::shared_ptr<TestBoards> boards = std::make_shared<TestBoards>();
  std::shared_ptr<TestBrain> brain = std::make_shared<TestBrain>();
  std::shared_ptr<TestRenderer> renderer = std::make_shared<TestRenderer>();
  profile::Profile profile = candidate();  // change it under no running operation
  Options options;
  std::unique_ptr<Service> service;

  TestPipeline() {
    options.Store = store.get();
    options.Discoverer = boards;
    options.Brain = brain;
    options.Renderer = renderer;
    options.Profiles = [this](const Context& context) -> Result<profile::Profile> {
      TRY(context.check());
      return profile;
    };
    options.Emit = [this](std::string name, std::string payload) { events.add(std::move(name), payload); };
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
