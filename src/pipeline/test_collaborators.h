/*
 * Supplies fixed sample data and in-memory versions of what a pipeline depends on: reading boards,
 * asking the service, rendering documents, telling the page and sending applications. Calls mostly
 * note themselves first, then look at their context, then hand over to the test's hook, and give a
 * fixed answer only when no hook is set. The hooks are plain public members without a lock, so set
 * them before work starts. What the calls note down sits behind a mutex or in atomics, except for
 * the program's notices and run errors. The fixed answers build on each other: a tailored résumé
 * names the job's company, and a rendered document names that résumé's headline.
 */
#pragma once
// Simple collaborators for a pipeline in tests and benchmarks: they do what they are told, and remember what they were
// asked. All of them may be called from many threads.
#include <atomic>
#include <mutex>

#include "base/text.h"
#include "pipeline/options.h"
#include "resume/from_profile.h"
#include "tasks/refusal.h"

namespace quillon::pipeline {

// A fixed moment, so that ages and dates come out the same in each run. The clock of TestPipeline
// starts here too, which makes a sample posting exactly one day old at the start.
inline const Time testStart = Time::fromCivil(2026, 12, 1, 9);

// A posting as a board lists it, with a description.
inline jobs::Job posting(std::string_view source, std::string_view slug, std::string_view id, std::string_view title) {
  jobs::Job job;
  job.Source = source;
  job.BoardSlug = slug;
  job.ExternalID = id;
  // The id joins all three parts: "lever", "acme" and "1" give "lever:acme:1". TestBoards::State
  // and detailsRead() use this id, while TestBoards::Read goes by the first two parts,
  // "lever:acme".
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

// The location and the target role are those of a posting() titled "Backend Engineer", so that
// such a job suits this profile. A test that needs a mismatch changes one of the two.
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
  // Gives one class for each title, in the order of the titles. "Backend Engineer" becomes
  // engineering and software; "Account Manager", like any title without "engineer" in it, becomes
  // sales and not software.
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
  // The payload has to be valid JSON, because the parsed value is taken without looking for an
  // error.
  void add(std::string name, const std::string& payload) {
    std::lock_guard lock(mutex_);
    events_.push_back({std::move(name), *json::read<json::Value>(payload)});
    // Notified with the lock held, so a waiter can't miss the event between testing its condition
    // and going to sleep.
    added_.notify();
  }
  // Returns copies in the order of arrival, so the caller can go through them while other threads
  // add more. last(), count() and progress() build on this and take no lock of their own; taking
  // one there would lock the same mutex twice.
  std::vector<json::Value> all(std::string_view name) const {
    std::lock_guard lock(mutex_);
    std::vector<json::Value> found;
    for (const Event& event : events_)
      if (event.Name == name) found.push_back(event.Payload);
    return found;
  }
  // Without such an event this is a default json::Value, so a test that has to tell the two apart
  // asks count() first.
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
  // Waits until such an event has come; false only after a minute, which no test needs that passes.
  bool waitFor(
      std::string_view name,
      const std::function<bool(const json::Value&)>& test = [](const json::Value&) { return true; }) {
    // The condition looks through the whole list and not just at what is new, so an event that
    // came before the call counts as well. The test function runs with the mutex held: it must not
    // call this object's other methods, which would lock it again.
    std::unique_lock lock(mutex_);
    return bool(Context().withTimeout(60s).wait(lock, added_, [&] {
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
class TestBoards final : public Discoverer {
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

  // Answers the boards one after another on the calling thread, with exactly one report for each.
  // When the context ends midway, the remaining boards are still reported, each with the context's
  // error.
  void Discover(const Context& context, const std::vector<jobs::Board>& boards, const DiscoverOptions& options,
                const std::function<void(ats::BoardResult)>& report) override {
    {
      // The lock ends with this block. OnRead and report run without it, so they may call
      // boardsRead() or options() themselves.
      std::lock_guard lock(mutex_);
      options_ = options;
    }
    for (const jobs::Board& board : boards) {
      // Runs before the board is noted and before the context is looked at. A hook that blocks
      // here keeps the board out of boardsRead(), and one that cancels the context makes this same
      // board fail.
      if (OnRead) OnRead(context, board);
      {
        std::lock_guard lock(mutex_);
        boardsRead_.push_back(board.Source + ":" + board.Slug);
      }
      ats::BoardResult result{.Board = board};
      // An ended context goes before anything that Read holds for the board, so no jobs come with
      // that error.
      if (const auto going = context.check(); !going) {
        result.Err = going.error();
      } else if (const auto read = Read.find(board.Source + ":" + board.Slug); read != Read.end()) {
        // Jobs and error are both passed on, so a test can have a board that fails after it has
        // yielded some postings.
        result.Jobs = read->second.Jobs;
        result.Err = read->second.Err;
      }
      report(std::move(result));
    }
  }
  Result<jobs::Job> Details(const Context& context, const jobs::Job& job) override {
    {
      // Noted before the context is checked, so detailsRead() also names postings whose details
      // were refused or failed.
      std::lock_guard lock(mutex_);
      detailsRead_.push_back(job.ID);
    }
    TRY(context.check());
    if (OnDetails) return OnDetails(context, job);
    // Only the description changes; the id and all else stay as they were listed.
    jobs::Job read = job;
    read.DescriptionText = "Details of " + job.Title;
    return read;
  }
  void CheckPostings(const Context& context, const std::vector<jobs::Job>& jobs, const ats::CheckOptions&,
                     const std::function<void(const ats::PostingCheck&)>& report) override {
    for (const jobs::Job& job : jobs) {
      if (OnCheck) OnCheck(context, job);
      // Unlike Discover, this stops without a word: the current posting and those after it get no
      // report. As the hook runs just before, a test can cancel at a chosen posting and see which
      // ones stay unreported.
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

// The Quillon service. It scores 80, tailors the profile's own résumé, lets all jobs pass triage and answers "Yes"; of
// titles and boards it knows nothing, as if nobody was signed in. Counts its calls by name: "score", "quick", "tailor",
// "triage", "answer", "answers", "map", "confirm".
class TestTasks final : public TaskClient {
 public:
  // Each hook takes the context and one argument. For scoring and tailoring that is just the job,
  // not the whole request, so OnScore can't tell a quick score from a full one by its arguments.
  template <class Answer, class Request>
  using Hook = std::function<Result<Answer>(const Context&, const Request&)>;

  Hook<tasks::ScoreJobResponse, jobs::Job> OnScore;  // both ways of scoring
  Hook<tasks::TailorResumeResponse, jobs::Job> OnTailor;
  Hook<tasks::TriageJobsResponse, tasks::TriageJobsRequest> OnTriage;
  Hook<tasks::AnswerQuestionResponse, tasks::AnswerQuestionRequest> OnAnswer;
  Hook<tasks::AnswerQuestionsResponse, tasks::AnswerQuestionsRequest> OnAnswers;
  Hook<tasks::MapFormResponse, tasks::MapFormRequest> OnMap;
  Hook<tasks::ClassifyConfirmationResponse, tasks::ClassifyConfirmationRequest> OnConfirm;
  Hook<tasks::ClassifyTitlesResponse, std::vector<std::string>> OnClassify;
  Hook<tasks::PicksResponse, tasks::PicksRequest> OnPicks;
  Hook<void, std::vector<tasks::BoardReport>> OnReport;

  // Includes calls that were refused by an ended context or failed in a hook, since counting comes
  // first. Titles, picks and board reports aren't counted, so their number has to be kept in their
  // hooks.
  int calls(std::string_view name) const {
    std::lock_guard lock(mutex_);
    const auto found = calls_.find(name);
    return found == calls_.end() ? 0 : found->second;
  }
  std::vector<std::string> achievements() const {  // that came with the last question or tailoring, by id
    std::lock_guard lock(mutex_);
    return achievements_;
  }

  Result<tasks::ScoreJobResponse> ScoreJob(const Context& context, const tasks::ScoreJobRequest& request) override {
    count(request.SkipReasons ? "quick" : "score");
    TRY(context.check());
    if (OnScore) return OnScore(context, request.Job);
    // A quick score comes without reasons and concerns. The 80 lies above the 70 that
    // TestPipeline::defaults() sets as MinScoreToTailor, so a job passes that limit unless a test
    // says otherwise.
    if (request.SkipReasons) return tasks::ScoreJobResponse{.Score = 80};
    return tasks::ScoreJobResponse{.Score = 80, .Reasons = {"fits"}, .Concerns = {"far"}};
  }
  Result<tasks::TailorResumeResponse> TailorResume(const Context& context,
                                                   const tasks::TailorResumeRequest& request) override {
    count("tailor", request.Achievements);
    TRY(context.check());
    if (OnTailor) return OnTailor(context, request.Job);
    // The experience comes from the profile in the request, so nothing in it is made up. For a job
    // at "acme" the headline is "For acme" and the letter "Dear acme", by which a test can tell
    // whose documents it has.
    tasks::TailorResumeResponse tailored;
    tailored.Resume.Name = request.Profile.Basics.Name;
    tailored.Resume.Headline = "For " + request.Job.Company;
    tailored.Resume.Experience = resume::FromProfile(request.Profile).Experience;
    tailored.CoverLetter = "Dear " + request.Job.Company;
    return tailored;
  }
  Result<tasks::TriageJobsResponse> TriageJobs(const Context& context,
                                               const tasks::TriageJobsRequest& request) override {
    count("triage");
    TRY(context.check());
    if (OnTriage) return OnTriage(context, request);
    tasks::TriageJobsResponse response;
    for (const auto& job : request.Jobs)
      response.Results.push_back({.ID = job.ID, .Verdict = "pass", .DecidedBy = "ai"});
    return response;
  }
  Result<tasks::AnswerQuestionResponse> AnswerQuestion(const Context& context,
                                                       const tasks::AnswerQuestionRequest& request) override {
    count("answer", request.Achievements);
    TRY(context.check());
    if (OnAnswer) return OnAnswer(context, request);
    return tasks::AnswerQuestionResponse{.Answer = "Yes", .Confidence = 0.9};
  }
  Result<tasks::AnswerQuestionsResponse> AnswerQuestions(const Context& context,
                                                         const tasks::AnswerQuestionsRequest& request) override {
    count("answers");
    TRY(context.check());
    if (OnAnswers) return OnAnswers(context, request);
    // One answer for each field, tied to it by the field's id and marked as answered, so no field
    // of the form is left open.
    tasks::AnswerQuestionsResponse response;
    for (const auto& field : request.Fields)
      response.Answers.push_back({.ID = field.ID, .Answer = "Yes", .Confidence = 0.9, .Answered = true});
    return response;
  }
  Result<tasks::MapFormResponse> MapForm(const Context& context, const tasks::MapFormRequest& request) override {
    count("map");
    TRY(context.check());
    return OnMap ? OnMap(context, request) : tasks::MapFormResponse();
  }
  Result<tasks::ClassifyConfirmationResponse> ClassifyConfirmation(
      const Context& context, const tasks::ClassifyConfirmationRequest& request) override {
    count("confirm");
    TRY(context.check());
    return OnConfirm ? OnConfirm(context, request)
                     : tasks::ClassifyConfirmationResponse{.Verdict = "confirmed", .Probability = 0.9};
  }
  Result<tasks::ClassifyTitlesResponse> ClassifyTitles(const Context& context,
                                                       const std::vector<std::string>& titles) override {
    // This and the next two methods neither count nor check the context; a hook that cares about
    // cancelling has to look at it itself.
    return OnClassify ? OnClassify(context, titles) : fail(tasks::ErrNotSignedIn);
  }
  Result<tasks::PicksResponse> BoardPicks(const Context& context, const tasks::PicksRequest& request) override {
    return OnPicks ? OnPicks(context, request) : fail(tasks::ErrNotSignedIn);
  }
  Result<void> ReportBoards(const Context& context, const std::vector<tasks::BoardReport>& boards) override {
    return OnReport ? OnReport(context, boards) : fail(tasks::ErrNotSignedIn);
  }

 private:
  void count(const char* name, const std::vector<profile::Achievement>& achievements = {}) {
    std::lock_guard lock(mutex_);
    ++calls_[name];
    // Each counted call replaces the list, and a call that passes no achievements, such as a score
    // or a batch of questions, leaves it empty. Read achievements() before another counted call
    // can come in between.
    achievements_.clear();
    for (const profile::Achievement& one : achievements) achievements_.push_back(one.ID);
  }
  mutable std::mutex mutex_;
  // The transparent comparison lets calls() look up a string_view without building a string.
  std::map<std::string, int, std::less<>> calls_;
  std::vector<std::string> achievements_;
};

// Documents are short texts that name what they were made from.
class TestRenderer final : public Renderer {
 public:
  std::function<Result<void>(const Context&)> OnRender;  // before each document
  std::atomic<int> Rendered = 0;

  Result<Documents> Resume(const Context& context, const resume::Resume& resume) override {
    // Counts résumés only, and also those that fail afterwards; CoverLetter leaves the number
    // alone.
    ++Rendered;
    if (OnRender) TRY(OnRender(context));
    TRY(context.check());
    // With the default tailoring of a job at "acme", the PDF reads "PDF Nora Vale For acme" and
    // the DOCX "DOCX Nora Vale".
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
    // "Nora Vale", "acme" and "pdf" give "Nora-Vale-Resume-acme.pdf". Without a name it starts
    // with "Resume", and an empty company or extension leaves out its separator too. Spaces are
    // replaced in the name only, not in the company.
    std::string name = text::replaceAll(resume.Name, " ", "-");
    name += name.empty() ? "Resume" : "-Resume";
    if (!company.empty()) name += fmt::format("-{}", company);
    if (!extension.empty()) name += fmt::format(".{}", extension);
    return name;
  }
};

// The program around the pipeline, with Nora Vale as its user.
class TestProgram final : public Program {
 public:
  profile::Profile Candidate = candidate();  // change it under no running operation
  std::string User = "u1";                   // who is signed in
  Events Page;
  std::function<Result<ConfirmedAccount>()> OnConfirm;  // what the service says of it; none: the same
  std::function<void(std::string_view event, const std::string& payload)> OnEmit;  // before the page gets it
  std::vector<std::string> Notices, RunErrors;                                     // read them when nothing runs
  Gate Applying;

  Result<profile::Profile> Profile(const Context& context) override {
    TRY(context.check());
    return Candidate;
  }
  void Emit(std::string event, std::string payload) override {
    // Comes first because the event's name is moved into the page on the next step. A hook that
    // blocks here also holds the event back from the page, without holding the lock of Events.
    if (OnEmit) OnEmit(event, payload);
    Page.add(std::move(event), payload);
  }
  // Only the body is kept; the first argument, like the reports in RunErrors, has no further
  // record here.
  void Notify(std::string_view, std::string_view body) override { Notices.emplace_back(body); }
  void ReportRunError(std::string_view text) override { RunErrors.emplace_back(text); }
  std::string Account() override { return User; }
  Result<ConfirmedAccount> ConfirmAccount(const Context&) override {
    // Follows User just as Account() does, so emptying User signs the user out in both answers.
    // Set OnConfirm to make the two disagree.
    return OnConfirm ? OnConfirm() : ConfirmedAccount{!User.empty(), User};
  }
  Result<Gate::Hold> BeginApply(const Context& context) override { return Applying.enter(context); }
};

// Knows every site, and fills in and sends whatever it gets. Its run names the adapter and one field.
class TestApplier final : public Applier {
 public:
  std::function<bool(const jobs::Job&)> Known, Ready, Tried, Pinned;  // none: all, all known ones, none, none
  // The one identity behind filled(), click() and AdapterActive(). Changing it after a run means
  // that the identity noted in that run no longer equals the active one.
  adapters::Identity Adapter{"firstparty.lever", "1.0.0", "d1", "standard", "1:p"};
  std::function<Attempted(const Context&, const jobs::Job&, const DryRunOrder&)> OnDryRun;
  std::function<Attempted(const Context&, const jobs::Job&, const SubmitOrder&)> OnSubmit;
  std::function<Result<void>(const Context&, const jobs::Job&)> OnAccount;
  std::function<Result<adapters::Identity>(const Context&)> OnStage;  // none: there is no newer version
  std::atomic<int> DryRuns = 0, Submits = 0, Accounts = 0, Staged = 0;

  bool CanAutoApply(const jobs::Job& job) const override { return !Known || Known(job); }
  // Ready can only narrow the choice: a job that Known turns down isn't ready, whatever Ready says
  // about it.
  bool AutoReady(const jobs::Job& job) const override { return CanAutoApply(job) && (!Ready || Ready(job)); }
  std::vector<std::string> AutoSources() const override { return {"lever"}; }
  bool CanTryApply(const jobs::Job& job) const override { return Tried && Tried(job); }
  bool NeedsAdapterPin(const jobs::Job& job) const override { return Pinned && Pinned(job); }

  // What a form looks like that was filled in without trouble.
  Attempted filled() const {
    Attempted attempted;
    // The identity is a base of the run, so this assigns just that part and leaves the run's other
    // fields alone.
    static_cast<adapters::Identity&>(attempted.Run) = Adapter;
    attempted.Run.Fields = {{.Label = "Full name", .FieldType = "text", .Value = "Nora Vale", .Source = "profile"}};
    // Makes the side effects present but empty, which is not the same as a run that has none
    // recorded.
    attempted.Run.SideEffects.emplace();
    return attempted;
  }
  // The click and its confirmation, as an adapter goes about them.
  Attempted click(const SubmitOrder& order) const {
    // An OnSubmit hook can call this to get the usual course and then change the outcome.
    Attempted attempted = filled();
    // BeforeSubmit has the last word and is asked once the form is filled in, with the adapter
    // that would send it. When it refuses, the result keeps the filled fields and carries the
    // error, and neither Clicked nor Submitted is set here.
    if (const auto open = order.BeforeSubmit(Adapter); !open) {
      attempted.Err = errorf("apply: not submitting: {}", open.error());
      return attempted;
    }
    attempted.Run.Clicked = attempted.Run.Submitted = true;
    attempted.Run.Confirmation = "Thank you for applying";
    return attempted;
  }

  Attempted DryRun(const Context& context, const DryRunOrder& order) override {
    // Counted before the hook runs, as in the methods below, so the numbers tell attempts and not
    // successes.
    ++DryRuns;
    return OnDryRun ? OnDryRun(context, order.Job, order) : filled();
  }
  Attempted Submit(const Context& context, const SubmitOrder& order) override {
    ++Submits;
    return OnSubmit ? OnSubmit(context, order.Job, order) : click(order);
  }
  Result<void> SetUpAccount(const Context& context, const ApplyOrder& order) override {
    ++Accounts;
    return OnAccount ? OnAccount(context, order.Job) : Result<void>();
  }
  bool AdapterActive(const adapters::Identity& adapter) const override { return adapter == Adapter; }
  std::string AdapterName(std::string_view) const override { return "Lever"; }
  Result<adapters::Identity> StageAdapterUpdate(const Context& context, std::string_view) override {
    ++Staged;
    return OnStage ? OnStage(context) : fail(ErrNoNewerRelease);
  }
};

}  // namespace quillon::pipeline
