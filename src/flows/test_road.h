#pragma once
// For tests that go the whole way of an application, from the address of a posting to the confirmation, on the imitated
// sites, in the real browser and under guard.
#include "adapters/registry.h"
#include "answers/scopes.h"
#include "apply/engine.h"
#include "apply/run_form.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "employers/employers.h"
#include "flows/adapters.h"
#include "forms/test_forms.h"

namespace quillon::flows {

using standins::Obstacle;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using Values = std::map<std::string, std::string>;  // what an employer stored, by field

// This build's descriptions of the sites.
inline std::shared_ptr<adapters::BundledRecipes> shippedRecipes() {
  auto recipes = std::make_shared<adapters::BundledRecipes>();
  const auto top = files::fs::path(QUILLON_TEST_DATA).parent_path().parent_path().parent_path();
  for (const auto& baseline : adapters::BaselineRecipes()) {
    const auto file = top / "recipes" / fmt::format("{}.json", text::withoutPrefix(baseline.ID, "firstparty."));
    const auto installed = recipes->Install(files::read(file).value_or(""));
    if (!installed) ADD_FAILURE() << file << ": " << installed.error().text();
  }
  return recipes;
}
// Who fills in forms when nothing newer was installed.
inline apply::Adapters shippedAdapters(const adapters::BundledRecipes& recipes) {
  apply::Adapters list;
  for (const auto& recipe : recipes.All())
    list.push_back(RecipeAdapter(adapters::BindRecipe(recipe, adapters::Origin::Bundled).value()));
  list.push_back(GenericAdapter());
  return list;
}

struct RoadWorld {
  files::TemporaryFolder Home = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> Authority = standins::Authority::open(Home.path() / "authority").value();
  standins::Boards Boards;
  standins::Employers Employers{Boards};
  std::unique_ptr<standins::Server> Proxy = *standins::Server::start(
      {.Certificates = Authority}, [this](const auto& request) { return Employers.Answer(request); });
  standins::Environment Environment;
  std::unique_ptr<browser::TestBrowser> Chromium;
  std::shared_ptr<browser::Browser> Browser;
  std::unique_ptr<apply::Engine> Engine;
  std::shared_ptr<adapters::BundledRecipes> Recipes = shippedRecipes();

  RoadWorld() {
    Environment.set("HOME", Home.path().string());
    // Whatever the browser itself reports to a site would come while the test still looks.
    Chromium = std::make_unique<browser::TestBrowser>(standins::BrowserSwitches(*Proxy, *Authority) +
                                                      " --short-reporting-delay");
    auto started = browser::Launch(Context().withTimeout(60s), browser::Setup({.Headless = true}));
    if (!started) {
      ADD_FAILURE() << started.error().text();
      return;
    }
    Browser = *started;
    (void)Browser->NewTab(Context().withTimeout(60s));  // without any tab left it forgets who is signed in
    Engine = std::make_unique<apply::Engine>(*Browser,
                                             apply::EngineOptions{.Pace = {0s, 0s, 0s, 0s}, .KeepDryRunOpen = true});
  }
};

// Has an answer to nearly everything: the last choice, or a sentence.
class Talkative final : public forms::Answerer {
 public:
  Result<forms::Answer> Answer(const Context&, const forms::Question& question) override {
    std::string text = question.Options.empty() ? "I like well-made tools." : question.Options.back();
    if (question.Label.contains("start")) text = "2027-02-01";
    if (text::lower(question.Label).contains("salar")) text = "60000";
    if (question.Label.contains("LinkedIn") || question.Label.contains("URL")) return fail("no idea");
    return forms::Answer{.Text = text, .Answered = true};
  }
};

struct RoadTest : testing::Test {
  static void SetUpTestSuite() { world = forms::Shared<RoadWorld>::get(); }
  void SetUp() override {
    ASSERT_TRUE(world->Engine);
    world->Employers.Forget();
    world->Proxy->forget();
    (void)files::writeAtomic(world->Home.path() / "resume.pdf", "%PDF-1.7 resume");
    job = {.Company = "Acme", .Title = "Backend Engineer", .Location = "Lisbon, Portugal"};
    profile.Basics = {.Name = "Ana Maria Souza",
                      .Email = "ana@example.com",
                      .Phone = "+55 11 98765-4321",
                      .Location = "São Paulo, Brazil"};
    profile.Answers = {{.Key = "work_authorization:pt", .Text = "Yes"},
                       {.Key = "needs_sponsorship:pt", .Text = "No"},
                       {.Key = "recruitment_data_consent", .Text = "Yes"}};
    // What only he can agree to he has agreed to before, with this employer.
    for (const std::string_view terms :
         {"I Agree Terms and Conditions By continuing you confirm that what you say is true.",
          "Concordo Termos e condições Ao continuar, você confirma que suas respostas são verdadeiras.",
          "I accept the terms and conditions"})
      profile.Answers.push_back(
          {.Key = answers::OwnKey(terms) + ":acme", .Question = std::string(terms), .Text = "Yes"});
  }

  // What the candidate does himself, once, on a site where he has an account.
  static void signIn(std::string_view page) {
    const Context limit = Context().withTimeout(60s);
    const auto tab = world->Browser->NewTab(limit).value();
    const auto session = [&] {
      std::string text;
      for (const auto& cookie : tab.Cookies(limit, {std::string(page)}).value_or(std::vector<browser::Cookie>()))
        text += cookie.Value + " ";
      return text;
    };
    const std::string before = session();
    ASSERT_TRUE(tab.Navigate(limit, page));
    ASSERT_TRUE(becomes([&] { return session() != before; })) << "a tab that closes earlier takes it along";
    (void)tab.Close(limit);
  }

  // From here on the sites take three seconds for each answer, by a clock on which they pass in one.
  void slowDown() {
    clock = &slow;
    world->Employers.SlowBy = 1s;
    world->Employers.Put(Obstacle::SlowServer);
  }

  static bool countsForNothing(const Error& error) {
    return error.is(adapters::ErrNothingSent) || error.is(adapters::ErrRefused) ||
           error.is(adapters::ErrRequiredFieldsUnfilled);
  }

  // Applies for the posting at this address; a permit makes it send.
  forms::Outcome apply(std::string_view address, const forms::Permit* permit = nullptr) {
    letClick = false;
    forms::Outcome outcome = world->Engine->Apply(Context().withTimeout(1h), application(address, permit), watched());
    for (const auto& field : outcome.Fields)
      EXPECT_EQ(field.Err.empty(), field.ErrKind.empty()) << "everything is decided by the kind: " << told(outcome);
    // The click is on the disk by then, and counts for nothing only if the page sent nothing, the site refused it, or
    // it asks the rest of him.
    if (letClick && !outcome.Clicked) { EXPECT_TRUE(outcome.Err && countsForNothing(*outcome.Err)) << told(outcome); }
    return outcome;
  }
  Result<void> setUpAccount(std::string_view address) {
    return world->Engine->SetUpAccount(Context().withTimeout(1h), application(address), watched());
  }
  apply::Application application(std::string_view address, const forms::Permit* permit = nullptr) {
    broken.clear();
    job.ApplyURL = address;
    apply::Application application{.Applicant = {.Profile = profile, .Job = job}, .Permit = permit};
    application.Offers.Secrets = secrets;
    application.Watched = userLooksOn;
    application.Applicant.ResumePath = (world->Home.path() / "resume.pdf").string();
    application.Offers.Answerer = std::make_shared<Talkative>();
    application.Offers.Broken = [this](const auto& breakage) {
      broken.push_back(fmt::format("{} ({}): {}", breakage.What, breakage.Tried, breakage.Fallback));
      structure = breakage.Structure;
    };
    application.Offers.Progress = [this](std::string_view phase, std::string_view detail) {
      progress.push_back(fmt::format("{}: {}", phase, detail));
      if (onProgress) onProgress(phase);
    };
    return application;
  }
  // What the form holds that the last dry run left open: "name=Ana".
  static std::string held() {
    return world->Engine->Kept()
        ->Call<std::string>(Context(), R"js(() =>
      [...document.querySelectorAll('input, select, textarea')].filter(field => field.value && field.type !== 'file' &&
        (!/radio|checkbox/.test(field.type) || field.checked)).map(field => field.name + '=' + field.value).join('\n'))js")
        .value_or("");
  }
  // What the user allows who has seen this dry run.
  static forms::Permit reviewed(const forms::Outcome& dry) {
    return forms::PermitOffice::Issue({.Reviewed = dry.Fields, .ReviewedAdapter = dry.Adapter, .Gate = [](const auto&) {
                                         letClick = true;
                                         return Result<void>();
                                       }});
  }
  // What a form asks only once it is to be sent he sees first, with the answer that it would get; then it is sent, from
  // the step that has asked it, or from the first one on a site that keeps them all itself.
  void expectNewQuestionsAreShownFirst(std::string_view address, bool goesOn = true) {
    profile.Preferences.NoticePeriod = "14";
    forms::Outcome dry = apply(address);
    ASSERT_FALSE(dry.Err) << told(dry);
    const auto before = reviewed(dry);
    world->Employers.Put(Obstacle::LateQuestion);
    const auto stopped = apply(address, &before);
    ASSERT_TRUE(stopped.Err && stopped.Err->is(adapters::ErrFieldsNeedReview)) << told(stopped);
    EXPECT_FALSE(stopped.Clicked) << "nothing has gone to the employer";
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
    const auto late =
        std::ranges::find(stopped.Fields, adapters::FieldKind("asked_late"), &store::FieldResult::ErrKind);
    ASSERT_NE(late, stopped.Fields.end()) << told(stopped);
    EXPECT_THAT(late->Value, HasSubstr("14")) << told(stopped);
    dry.Fields.push_back(*late);
    const auto after = reviewed(dry);
    world->Proxy->forget();
    const auto sent = apply(address, &after);
    EXPECT_TRUE(sent.Submitted) << told(sent);
    EXPECT_EQ(pagesOpened() == 0, goesOn);
    EXPECT_EQ(valuesOf(world->Employers.Applications())["late_question"], late->Value);
  }
  static size_t pagesOpened() {
    return size_t(std::ranges::count_if(world->Proxy->requests(), [](const standins::Request& request) {
      return request.header("sec-fetch-dest") == "document";
    }));
  }
  // Everything that these applications hold, by name.
  static std::map<std::string, std::string> valuesOf(const std::vector<standins::Application>& applications) {
    std::map<std::string, std::string> values;
    for (const auto& application : applications)
      for (const auto& [name, value] : application.Fields) values[name] = value;
    return values;
  }
  static std::string told(const forms::Outcome& outcome) {
    std::string text = outcome.Err ? outcome.Err->text() : "no error";
    for (const auto& field : outcome.Fields)
      text += fmt::format("\n  {} [{}{}{}] = \"{}\" ({}) {}", field.Label, field.FieldType, field.Required ? " *" : "",
                          field.NeedsReview ? " ?" : "", field.Value, field.Source, field.Err);
    return text;
  }

  static inline RoadWorld* world = nullptr;
  static inline bool letClick = false;  // whether the last run was about to click
  jobs::Job job;
  profile::Profile profile;
  apply::Adapters adapters = shippedAdapters(*world->Recipes);
  // Nobody waits five times as long as a page needs. Where a page takes its own time, the test takes the system's;
  // where it lets a limit pass, the hasty one.
  forms::HastyClock brisk{5}, slow{3}, hasty;
  const Clock* clock = &brisk;
  bool userLooksOn = false;  // otherwise the program applies by itself, and keeps to the site's own pages
  std::function<void(std::string_view phase)> onProgress;
  forms::Run* run = nullptr;          // while an adapter works
  std::vector<std::string> broken;    // what was reported in the last run
  std::string structure;              // of the page in the last report
  std::vector<std::string> progress;  // of all runs
  std::shared_ptr<forms::Secrets> secrets;
  std::optional<apply::FormPlan> plan;  // in place of the adapter's own

 private:
  apply::Adapters watched() {
    apply::Adapters list;
    for (const auto& adapter : adapters) list.push_back(std::make_shared<Watched>(*this, adapter));
    return list;
  }
  struct Watched final : apply::Adapter {
    RoadTest& test;
    const std::shared_ptr<const apply::Adapter> inner;
    Watched(RoadTest& test, std::shared_ptr<const apply::Adapter> inner) : test(test), inner(std::move(inner)) {}
    forms::Outcome Fill(forms::Run& run) const override {
      run.Clock = test.clock;
      test.run = &run;
      forms::Outcome outcome = test.plan ? apply::RunForm(run, *test.plan) : inner->Fill(run);
      test.run = nullptr;
      outcome.Screenshot = "none";  // nobody looks at it, and a page that waits for its server gives none for long
      return outcome;
    }
    std::string Source() const override { return inner->Source(); }
    bool Match(const Url& address) const override { return inner->Match(address); }
    Url Entry(const Url& posting) const override { return inner->Entry(posting); }
    apply::AdapterInfo Info() const override { return inner->Info(); }
    Duration MinTimeout() const override { return inner->MinTimeout(); }
    bool MakesAccounts() const override { return inner->MakesAccounts(); }
    std::vector<std::string> Hosts() const override { return inner->Hosts(); }
    std::vector<std::string> FillEndpoints() const override { return inner->FillEndpoints(); }
    std::vector<std::string> UploadEndpoints() const override { return inner->UploadEndpoints(); }
    std::vector<std::string> StepEndpoints() const override { return inner->StepEndpoints(); }
    std::vector<std::string> SaveEndpoints() const override { return inner->SaveEndpoints(); }
    bool AuthorizesDestination(const Url& address) const override { return inner->AuthorizesDestination(address); }
    std::optional<apply::Reach> Reach(const Url& address, bool alone) const override {
      return inner->Reach(address, alone);
    }
  };
};

}  // namespace quillon::flows
