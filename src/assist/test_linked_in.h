/*
 * Puts a LinkedIn object over the test pipeline's real store, with lambdas in place of the calls
 * that leave the program. A test sets functions and canned results as public members, starts a
 * step through the arrow operator, calls wait(), then looks at the store, the events or what the
 * imitated browser wrote down. Background work runs in a task group under one shared context, so
 * stopping means cancelling that context, waiting for the work and only then destroying the
 * LinkedIn object. A restart repeats the setup over the same database.
 */
#pragma once
// The LinkedIn features over a real database, with an imitated browser that does what a test tells it.
//
//   TestLinkedIn test;
//   test.browser->OnDo = [](const Context&, const linkedin::Task&, const linkedin::Progress&) {
//     return linkedin::Outcome{.Kind = "submitted"};
//   };
//   test->Suggestions.FillLinkedInSuggestion("headline");
//   test.wait();
#include "assist/linked_in.h"
#include "pipeline/test_pipeline.h"
#include "profile/merge.h"

namespace quillon::assist {

class TestAssistant final : public linkedin::Assistant {
 public:
  // OnDo, OnSignIn and OnScrape start out empty, and calling an empty std::function throws: a test
  // sets those that its step will reach.
  std::function<Result<linkedin::Outcome>(const Context&, const linkedin::Task&, const linkedin::Progress&)> OnDo;
  std::function<Result<void>(const Context&)> OnSignIn;
  std::function<Result<linkedin::ProfileText>(const Context&)> OnScrape;
  linkedin::StatsResult Numbers;
  // Held as a Result, so that a test can put a failure here as easily as a page.
  Result<linkedin::NetworkPage> Network = linkedin::NetworkPage();
  Result<std::vector<linkedin::CompanyHit>> Companies = std::vector<linkedin::CompanyHit>();
  Result<std::vector<linkedin::Person>> People = std::vector<linkedin::Person>();
  Result<linkedin::JobSearch> Search = linkedin::JobSearch();
  std::map<std::string, linkedin::JobPosting> Postings;  // by the number that is asked for
  std::string Gone;                                      // the number of a posting that LinkedIn removed
  std::string Shown;                                     // the number of the posting in the window
  std::vector<std::string> Opened;                       // addresses and searches, in their order
  std::atomic<int> Reads = 0;                            // in the background

  bool Open() const override { return false; }
  std::string WindowPage() const override { return ""; }
  void CloseWindow() override {}
  void Close() override {}
  Result<linkedin::Outcome> Do(const Context& context, const linkedin::Task& task,
                               const linkedin::Progress& progress) override {
    return OnDo(context, task, progress);
  }
  Result<void> OpenPage(const Context&, std::string_view page) override { return note("page {}", page); }
  Result<void> OpenCompanySearch(const Context&, std::string_view name) override { return note("companies {}", name); }
  Result<void> OpenCompany(const Context&, std::string_view slug) override { return note("company {}", slug); }
  // Id "77" with words "recruiter" is noted as "people 77: recruiter".
  Result<void> OpenPeopleSearch(const Context&, std::string_view id, std::string_view words) override {
    return note("people {}: {}", id, words);
  }
  Result<linkedin::JobPosting> OpenJob(const Context& context, std::string_view id) override {
    // Set before the check below, so a removed posting also counts as the one in the window, and a
    // later ReadJob looks for its number.
    Shown = id;
    if (id == Gone) return fail(Error::of(linkedin::BlockedError{.Kind = "unavailable"}));
    return ReadJob(context);
  }
  Result<std::vector<linkedin::CompanyHit>> ReadCompanyResults(const Context&) override { return Companies; }
  Result<linkedin::Company> ReadCompany(const Context&) override { return linkedin::Company{"77", "Acme", ""}; }
  Result<std::vector<linkedin::Person>> ReadPeople(const Context&) override { return People; }
  Result<linkedin::JobSearch> ReadJobSearch(const Context&) override { return Search; }
  Result<linkedin::JobPosting> ReadJob(const Context&) override {
    const auto posting = Postings.find(Shown);
    // A number missing from Postings is an error, not an empty posting, so a forgotten fixture
    // shows up in the test.
    return posting == Postings.end() ? fail("no such posting") : Result<linkedin::JobPosting>(posting->second);
  }
  Result<linkedin::JobPoster> ReadJobPoster(const Context&) override {
    return linkedin::JobPoster{"Rita Campos", "Talent Partner", "https://www.linkedin.com/in/rita-campos"};
  }
  // The comma counts the read first and then answers Numbers; Connections does the same with
  // Network.
  linkedin::StatsResult Stats(const Context&) override { return ++Reads, Numbers; }
  Result<linkedin::NetworkPage> Connections(const Context&) override { return ++Reads, Network; }
  void SetShowWindow(bool) override {}
  Result<void> SignIn(const Context& context, Duration, const linkedin::Status&) override { return OnSignIn(context); }
  Result<linkedin::ProfileText> Scrape(const Context& context, Duration, const linkedin::Status&) override {
    return OnScrape(context);
  }

 private:
  template <class... Arguments>
  Result<void> note(fmt::format_string<const Arguments&...> text, const Arguments&... arguments) {
    // Opened has no lock, unlike the atomic Reads: look at it after wait(), when no step is adding
    // to it.
    Opened.push_back(fmt::format(text, arguments...));
    return {};
  }
};

class TestLinkedIn {
 public:
  // Stays the first member: store and clock below refer into it, and members are destroyed in
  // reverse order.
  pipeline::TestPipeline program;  // its database, clock and events are those of the whole test
  store::Store& store = *program.store;
  ManualClock& clock = program.clock;
  Context run;
  Turn busy;
  std::string clipboard;
  std::function<Result<tasks::OptimizeLinkedInResponse>(const tasks::OptimizeLinkedInRequest&)> onOptimize;
  std::function<void()> onDraft;  // while the service writes
  tasks::DraftOutreachResponse drafted{.Note = "Hello Rita", .Message = "Thank you for connecting."};
  std::vector<tasks::DraftOutreachRequest> asked;
  // Points into an object that the LinkedIn side owns. The factory makes a new one at each call,
  // so handlers set before a restart have to be set again on the new browser.
  TestAssistant* browser = nullptr;  // null when the real one is used
  std::unique_ptr<LinkedIn> linkedIn;
  TaskGroup tasks;

  // With the real browser time has to pass by itself: then `clock` isn't the one that counts.
  using MakeAssistant = decltype(Outside::NewAssistant);
  // real_ and time_ are declared last but are still initialised before this body runs, so start()
  // can rely on them.
  explicit TestLinkedIn(MakeAssistant real = {}, const Clock* time = nullptr) : real_(std::move(real)), time_(time) {
    clock.set(Time::fromLocal(2026, 3, 10, 12));  // far from midnight in every time zone
    profile::Profile profile = program.profile;
    profile.Basics.Location = "Lisbon, Portugal";
    EXPECT_TRUE(store.SaveSource(profile::SourceUser, profile));
    program.open();
    start();
  }
  ~TestLinkedIn() { stop(); }

  void start() {
    Outside outside{
        .Store = store,
        .Run = run,
        .Busy = busy,
        .Background =
            [this](std::string name, std::function<void(const Context&)> work) {
              // Work gets the shared run context, which is how the cancel in stop() reaches it.
              tasks.run(std::move(name), [this, work = std::move(work)] { work(run); });
              return true;
            },
        .Emit = [this](std::string event,
                       std::string payload) { program.events.add(std::move(event), std::move(payload)); },
        .Copy = [this](std::string text) { return clipboard = std::move(text), Result<void>(); },
        .Profile = [this]() -> Result<Outside::Candidate> {
          // Read from the store at each call, so a source saved in the middle of a test counts
          // from the next call on.
          Outside::Candidate candidate{.Layers = TRY(store.Sources())};
          candidate.Profile = profile::Merge(candidate.Layers, {});
          return candidate;
        },
        .Seen = [] { return Result<profile::Seen>(profile::Seen()); },
        .ReadProfileText = [this](const Context&, std::string_view text) -> Result<profile::Profile> {
          // The whole text lands in the summary, where a test can find it again. The rest is the
          // pipeline's profile, without the Lisbon location, which the constructor sets on a copy.
          profile::Profile read = program.profile;
          read.Basics.Summary = text;
          return read;
        },
        .Optimize = [this](const Context&, tasks::OptimizeLinkedInRequest request) { return onOptimize(request); },
        .Draft = [this](const Context&, tasks::DraftOutreachRequest request) -> Result<tasks::DraftOutreachResponse> {
          // Kept before onDraft runs, so the hook can look at asked.back(); drafted is read after
          // it, so the hook can still change the answer.
          asked.push_back(std::move(request));
          if (onDraft) onDraft();
          return drafted;
        },
        .Pipeline = [this]() -> Result<pipeline::Service*> { return program.service.get(); }};
    outside.Clock = time_ ? time_ : &clock;
    // real_ is copied, not moved, because restart() comes through here again.
    outside.NewAssistant = real_ ? real_ : [this](auto) {
      auto made = std::make_unique<TestAssistant>();
      browser = made.get();
      return made;
    };
    linkedIn = std::make_unique<LinkedIn>(std::move(outside));
  }
  void stop() {
    // The order matters: cancelling lets waiting work end, and only when all of it has ended may
    // the object it uses be destroyed.
    run.cancel();
    tasks.wait();
    linkedIn.reset();
  }
  // As after the program's end and its next start.
  void restart() {
    stop();
    // The old context stays cancelled, and new work under it would stop at once.
    run = Context();
    start();
  }
  LinkedIn* operator->() { return linkedIn.get(); }
  void wait() { tasks.wait(); }  // until the step has ended
  // Without a step on record this is a default AssistStep, so a test can compare its fields
  // directly.
  AssistStep step() { return linkedIn->Steps.GetLinkedInAssist()->Step.value_or(AssistStep()); }

 private:
  const MakeAssistant real_;
  const Clock* const time_;
};

}  // namespace quillon::assist
