// Which adapter serves a job, and runs of the engine with an adapter that does what the test says.
#include "apply/engine.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "adapters/outcomes.h"
#include "apply/choose.h"
#include "base/manual_clock.h"
#include "forms/test_pages.h"

namespace quillon::apply {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Each answer of the adapter is a field that a test sets before the run. Fill hands the run to
// Work, so a test can look at the run from inside and decide its outcome.
struct Fake final : Adapter {
  std::string Name, Host;
  AdapterInfo Identity;
  Duration Minimum = 0s;
  bool IsBeta = false;
  std::optional<apply::Reach> Confined;
  std::vector<std::string> Endpoints, Saves;
  // Unless a test says otherwise, a run succeeds at once without touching the page. As a dry run
  // it then leaves its tab open.
  std::function<forms::Outcome(forms::Run&)> Work = [](forms::Run&) { return forms::Outcome(); };

  explicit Fake(std::string name, std::string host = "") : Name(std::move(name)), Host(std::move(host)) {}
  std::string Source() const override { return Name; }
  // Without a host it matches whatever address it is asked about, which makes it the fallback. It
  // must then stand last in a list.
  bool Match(const Url& address) const override { return Host.empty() || address.hostName() == Host; }
  forms::Outcome Fill(forms::Run& run) const override { return Work(run); }
  AdapterInfo Info() const override { return Identity; }
  Duration MinTimeout() const override { return Minimum; }
  bool Beta() const override { return IsBeta; }
  std::vector<std::string> FillEndpoints() const override { return Endpoints; }
  std::vector<std::string> StepEndpoints() const override { return Saves; }
  bool AuthorizesDestination(const Url& address) const override { return address.Scheme == "https" || Host.empty(); }
  std::optional<apply::Reach> Reach(const Url&, bool) const override { return Confined; }
};

// ---- choice -------------------------------------------------------------------------------------------------------

TEST(Choice, OfTheAdapter) {
  const auto lever = std::make_shared<Fake>("lever", "jobs.lever.co"),
             beta = std::make_shared<Fake>("gupy", "acme.gupy.io"), generic = std::make_shared<Fake>("");
  beta->IsBeta = true;
  const Adapters adapters{lever, beta, generic};
  struct Case {
    const char *source, *applyURL, *url, *chosen;  // the last: a source, or the error
  };
  // Where both addresses are given, the apply URL decides: the job with acme.test/jobs/1 doesn't
  // get lever, though its other address is on lever's host. A port doesn't disturb the match, as
  // jobs.lever.co:443 shows.
  const Case cases[] = {
      {"lever", "https://acme.test/apply", "", "lever"},  // by its source, wherever the form stands
      {"lever", "http://acme.test/apply", "", ""},        // but not where it may not go
      {"", "", "https://jobs.lever.co:443/acme/1", "lever"},
      {"", "https://acme.test/jobs/1", "https://jobs.lever.co/acme", ""},
      {"ashby", "https://acme.test/", "", ""},
      {"", "ftp://acme.test/", "", "apply: bad apply url \"ftp://acme.test/\""},
      {"", "https://ana@acme.test/", "", "apply: bad apply url \"https://ana@acme.test/\""},
      {"", "", "/jobs/1", "apply: bad apply url \"/jobs/1\""},
      {"lever", "https://de.indeed.com/job", "",
       "apply: no adapter for this job: Indeed's pages are never automated, open it in your browser"},
      {"", "https://www.linkedin.com/jobs/1", "",
       "apply: no adapter for this job: job boards and social sites are never automated, open it in your browser"},
      {"recrutei", "https://acme.test/", "",
       "apply: no adapter for this job: Recrutei applications need a Recrutei account, open it in your browser"},
      {"", "https://vagas.solides.com.br/vaga/12/", "", ""},
      {"", "https://vagas.solides.com.br/vagas", "",
       "apply: no adapter for this job: the app doesn't fill this Sólides application (RH Gestor, or reached from "
       "another site), open it in your browser"},
  };
  for (const auto& [source, applyURL, url, chosen] : cases) {
    const auto choice = PickAdapter(adapters, {.Source = source, .URL = url, .ApplyURL = applyURL});
    // A choice is compared by its adapter's source and a failure by its text, so one column holds
    // both.
    EXPECT_EQ(choice ? choice->Adapter->Source() : choice.error().text(), chosen) << applyURL << url;
  }
  // The fallback is an adapter in the list like the others. With lever alone, a job on a strange
  // host gets an error.
  EXPECT_TRUE(PickAdapter({lever}, {.URL = "https://acme.test/"}).error().is(adapters::ErrNoAdapter));

  const std::string posting = "0a1b2c3d-0000-4000-8000-00000000000f", link = "https://jobs.lever.co/acme/" + posting;
  // The slug and the posting's id also stand in the link. The cases below change one of these
  // facts at a time and see which ability is lost.
  const jobs::Job known{.Source = "lever", .BoardSlug = "acme", .ExternalID = posting, .URL = link},
      unready{.URL = "https://acme.gupy.io/1"}, unknown{.URL = "https://acme.test/"},
      refused{.URL = "https://www.indeed.com/1"};
  // In the order from the weakest claim to the strongest: in these cases no later one holds where
  // an earlier one fails.
  const auto abilities = [&](const jobs::Job& job) {
    return std::vector{CanTryFill(adapters, job), CanAutoFill(adapters, job), AutoReady(adapters, job)};
  };
  EXPECT_THAT(abilities(known), ElementsAre(true, true, true));
  // Its host finds an adapter, but that one is beta, which costs it the last ability and no other.
  EXPECT_THAT(abilities(unready), ElementsAre(true, true, false));
  // Only the fallback matches here. It may be tried, but isn't counted as able to fill the form by
  // itself.
  EXPECT_THAT(abilities(unknown), ElementsAre(true, false, false));
  EXPECT_THAT(abilities(refused), ElementsAre(false, false, false));
  // Nobody but the board itself has told what this form is for.
  auto pasted = known, others = known;
  pasted.FromLink = true;
  EXPECT_THAT(abilities(pasted), ElementsAre(true, true, false));
  // The source has no adapter of its own here, and the link leads to lever's. That is enough to
  // fill the form, but not for AutoReady.
  EXPECT_THAT(abilities({.Source = "himalayas", .BoardSlug = "acme", .ExternalID = "1", .ApplyURL = link}),
              ElementsAre(true, true, false));
  // The link still names acme, so the job and its form now belong to different boards. Even a try
  // is refused, and PickAdapter gives this its own error.
  others.BoardSlug = "garoapath";
  EXPECT_THAT(abilities(others), ElementsAre(false, false, false));
  EXPECT_TRUE(PickAdapter(adapters, others).error().is(adapters::ErrOthersForm));
  EXPECT_THAT(AutoSources(adapters), testing::Contains("lever"));
  EXPECT_THAT(AutoSources(adapters), testing::Not(testing::Contains("gupy")));
}

TEST(Choice, ComparesWithTheReviewedAdapter) {
  AdapterInfo selected;
  selected.AdapterID = "firstparty.lever";
  selected.AdapterVersion = "2";
  selected.AdapterVariant = "default";
  // An empty identity demands nothing, so a permit without a reviewed adapter passes with
  // whichever is selected.
  EXPECT_EQ(ReviewedMismatch({}, selected), "");
  const adapters::Identity reviewed{.AdapterID = "firstparty.lever", .AdapterVersion = "1", .AdapterVariant = "long"};
  EXPECT_EQ(ReviewedMismatch(reviewed, selected),
            R"(reviewed version "1" (selected "2"), variant "long" (selected "default"))");
  // A deferred variant is settled later than the selection, so it can't be compared yet. The
  // version still is: "1" against "2" remains in the text.
  selected.VariantDeferred = true;
  EXPECT_EQ(ReviewedMismatch(reviewed, selected), R"(reviewed version "1" (selected "2"))");
}

// ---- runs ---------------------------------------------------------------------------------------------------------

struct EngineTest : testing::Test {
  // The browser and the engine serve the whole suite. The tabs are counted once the engine exists,
  // and the tests measure against that number.
  static void SetUpTestSuite() {
    world = std::make_unique<forms::World>();
    ASSERT_TRUE(world->Browser) << "no browser started";
    engine = std::make_unique<Engine>(*world->Browser, EngineOptions{.KeepDryRunOpen = true});
    before = tabs();
  }
  static void TearDownTestSuite() {
    // The engine closes its tabs when it is destroyed and must not outlive the browser, which
    // belongs to the world. So it goes first.
    engine.reset();
    world.reset();
  }
  // The server is shared too, so without this sent() would also list the requests of earlier
  // tests.
  void SetUp() override { world->Server->forget(); }
  // Closes the kept form and the sign-in pages, but no forms that wait for an answer. A test that
  // leaves one of those must close it with CloseWaiting, or the count below stays too high.
  void TearDown() override {
    engine->CloseKept();
    engine->CloseSignIns();
    EXPECT_TRUE(becomes([] { return tabs() == before; })) << "every tab is closed in the end";
  }

  static Application application(const forms::Permit* permit = nullptr) {
    Application application{.Permit = permit};
    application.Applicant.Job.URL = "http://one.test/engine.html";
    return application;
  }
  forms::Outcome apply(const forms::Permit* permit = nullptr) {
    return engine->Apply(context, application(permit), {adapter});
  }
  // The browser also lists targets that aren't tabs, such as workers, so only those of type "page"
  // count.
  static int tabs() {
    const auto targets = world->Browser->Targets(Context()).value();
    return int(std::ranges::count(targets, "page", &browser::Target::Type));
  }
  // Loading a page is a GET and doesn't count. What remains are the requests that could tell the
  // site something.
  std::vector<std::string> sent() {
    std::vector<std::string> list;
    for (const auto& request : world->Server->requests())
      if (request.Method != "GET") list.push_back(request.Method + " " + request.Path);
    return list;
  }

  static inline std::unique_ptr<forms::World> world;
  static inline std::unique_ptr<Engine> engine;
  static inline int before = 0;  // tabs
  const Context context = Context().withTimeout(100s);
  std::shared_ptr<Fake> adapter = std::make_shared<Fake>("");
};

TEST_F(EngineTest, KeepsADryRunUntilTheNext) {
  adapter->Identity.AdapterID = "firstparty.test";
  // The guard lets this address through during the fill and reports it as a side effect. The
  // page's own POST to /draft matches no pattern, so it is held back and appears in Blocked.
  adapter->Endpoints = {"^http://one\\.test/upload$"};
  adapter->Work = [](forms::Run& run) {
    EXPECT_FALSE(run.Submits());
    EXPECT_EQ(run.AdapterName, "generic");
    EXPECT_TRUE(run.Tab.Call(run.Life, "() => fetch('/upload', {method: 'POST', body: 'cv'}).then(() => {})"));
    // The engine joins this variant with the adapter's Info(), so the outcome below has the id
    // from there and the variant from here.
    return forms::Outcome{.AdapterVariant = "chosen late"};
  };
  // Three rounds show that the tabs don't pile up: the number stays at one more than before
  // instead of growing to three.
  for (int i = 0; i < 3; ++i) {
    const auto outcome = apply();
    ASSERT_FALSE(outcome.Err) << outcome.Err->text();
    EXPECT_EQ(outcome.URL, "http://one.test/engine.html");
    EXPECT_EQ(outcome.Adapter.AdapterID, "firstparty.test");
    EXPECT_EQ(outcome.Adapter.AdapterVariant, "chosen late");
    EXPECT_TRUE(outcome.Screenshot.starts_with("\x89PNG"));
    EXPECT_THAT(outcome.Blocked, ElementsAre("POST http://one.test/draft"));
    EXPECT_THAT(outcome.SideEffects, ElementsAre("upload"));
    ASSERT_TRUE(engine->Kept());
    EXPECT_EQ(*engine->Kept()->Address(context), outcome.URL);
    EXPECT_TRUE(becomes([&] { return tabs() == before + 1; })) << "the one before is closed";
  }
  engine->CloseKept();
  EXPECT_FALSE(engine->Kept());
  EXPECT_TRUE(becomes([&] { return tabs() == before; }));
  EXPECT_THAT(sent(), ElementsAre("POST /upload", "POST /upload", "POST /upload"));
}

TEST_F(EngineTest, SendsWithAPermitOnly) {
  // The same work serves both runs. Without a permit it clicks with the guard closed; with one it
  // first opens the guard for the site, then lifts it for the click. The permit has to come before
  // the click, since the click sets off the request.
  adapter->Work = [](forms::Run& run) {
    forms::Outcome outcome;
    const auto button = run.Tab.Await(run.Life, "button").value();
    if (run.Permit) {
      run.Guard->OpenForSubmit(*run.Permit, {"one.test"});
      EXPECT_TRUE(run.Guard->LiftForClick(run.Life, *run.Permit));
    }
    outcome.Clicked = bool(button.Click(run.Life));
    // The site's answer arrives after the click has returned, so the guard's verdict is polled.
    if (run.Permit) outcome.Submitted = becomes([&] { return run.Guard->SubmitOutcome().Accepted; });
    return outcome;
  };
  // The click itself works in a dry run as well. It is the request behind it that doesn't reach
  // the server.
  EXPECT_TRUE(apply().Clicked);
  EXPECT_THAT(sent(), IsEmpty());
  const auto permit = forms::PermitOffice::Issue({});
  world->Server->prescribe("/sent.html", standins::Reply::html("Thank you"));
  EXPECT_TRUE(apply(&permit).Submitted);
  EXPECT_THAT(sent(), testing::Contains("POST /sent.html"));
  // Beginning the submit closed the form of the dry run before it, and a sent form isn't kept.
  EXPECT_FALSE(engine->Kept());

  const auto another = forms::PermitOffice::Issue({.ReviewedAdapter = {.AdapterID = "firstparty.other"}});
  world->Server->forget();
  const auto refused = apply(&another);
  ASSERT_TRUE(refused.Err && refused.Err->is(adapters::ErrReviewedAdapterMismatch));
  EXPECT_EQ(refused.Err->text(),
            R"(apply: the reviewed adapter is not the selected one: reviewed id "firstparty.other" (selected ""))");
  // This looks at all requests and not at sent(), because a refusal must come before the page is
  // even loaded.
  EXPECT_THAT(world->Server->requests(), IsEmpty());
}

TEST_F(EngineTest, GivesARunItsTime) {
  std::optional<Duration> left;
  adapter->Work = [&](forms::Run& run) {
    // Measured inside the adapter, where the limit matters. Without a deadline it stays empty,
    // which timeOf tells as 0.
    if (const auto deadline = run.Life.deadline()) left = *deadline - std::chrono::steady_clock::now();
    return forms::Outcome{.Err = Error("done")};
  };
  const auto timeOf = [&](Duration timeout, Duration minimum) {
    Engine own(*world->Browser, {.Timeout = timeout});
    adapter->Minimum = minimum;
    left = std::nullopt;
    // The error ends the run and also proves that the adapter was reached. The context is a fresh
    // one, because the fixture's limit of 100 seconds would cut the longer times short.
    EXPECT_EQ(own.Apply(Context(), application(), {adapter}).Err->text(), "done");
    // Some time has passed before the adapter looks, so slightly less than 900 s is left. Rounding
    // makes that 15 minutes again.
    return left ? std::chrono::round<std::chrono::minutes>(*left).count() : 0;
  };
  engine.reset();  // one at a time on a browser
  // The longer of the two times holds: 900 s against 300 s gives 15 minutes, 60 s against 300 s
  // gives 5. An engine without a limit stays so, whatever the adapter asks for.
  EXPECT_EQ(timeOf(300s, 900s), 15);
  EXPECT_EQ(timeOf(300s, 60s), 5);
  EXPECT_EQ(timeOf(0s, 900s), 0);
  // The teardown and the later tests use the shared engine, so it must be there again with the
  // same options.
  engine = std::make_unique<Engine>(*world->Browser, EngineOptions{.KeepDryRunOpen = true});
}

TEST_F(EngineTest, EndsSoonAfterACancellation) {
  const Context life = context.child();
  std::thread user;
  adapter->Work = [&](forms::Run& run) {
    // The cancellation has to come from another thread, because this one is about to block in the
    // page. It may arrive before the call or during it, and both must end the run.
    user = std::thread([&] { life.cancel(); });
    forms::Outcome outcome;
    // As it may be anywhere: in a page script that never answers. Who doesn't hear the user stays there.
    outcome.Err = run.Tab.Call(run.Life, "() => new Promise(() => {})").error();
    return outcome;
  };
  const auto outcome = engine->Apply(life, application(), {adapter});
  user.join();
  EXPECT_TRUE(outcome.Err && outcome.Err->is(ErrCancelled));
  EXPECT_THAT(outcome.Screenshot, IsEmpty()) << "nothing more is asked of the page";
  EXPECT_FALSE(engine->Kept());
  EXPECT_THAT(sent(), IsEmpty()) << "the page is closed without a last word";
}

TEST_F(EngineTest, KeepsASignInPageOfEachSite) {
  // Meets the same wall twice, because the second run must replace the sign-in page of the first
  // and not add another.
  const auto meetWall = [&](std::string_view site, const Error& wall) {
    adapter->Identity.AdapterID = site;
    adapter->Work = [wall](forms::Run&) { return forms::Outcome{.Err = wall}; };
    apply();
    apply();
  };
  meetWall("firstparty.gupy", adapters::ErrGupySignIn);
  meetWall("firstparty.solides", adapters::ErrSolidesSignIn);
  meetWall("firstparty.lever", adapters::ErrLoginWall);  // there is nothing to sign in to
  // Six runs leave two tabs, one for gupy and one for solides.
  EXPECT_TRUE(becomes([&] { return tabs() == before + 2; }));
  adapter->Work = [](forms::Run&) { return forms::Outcome(); };
  apply();
  // The two sign-in pages and the form of this dry run, which has no error and is therefore kept.
  EXPECT_TRUE(becomes([&] { return tabs() == before + 3; })) << "later runs leave them alone";
  engine->CloseKept();
  engine->CloseSignIns();
  EXPECT_TRUE(becomes([&] { return tabs() == before; }));
}

TEST_F(EngineTest, KeepsAFewFormsThatWaitForHim) {
  int begun = 0, continued = 0;
  adapter->Work = [&](forms::Run& run) {
    ++begun;
    run.Step = 2;
    const forms::Outcome waits{.Err = adapters::ErrRequiredFieldsUnfilled};
    // A later submit calls this after Work has returned, so it holds its own copy of the outcome.
    // The counters belong to the test and outlive both.
    run.GoOn = [&, waits] { return ++continued, std::optional(waits); };
    return waits;
  };
  const auto permit = forms::PermitOffice::Issue({});
  // The id tells the engine which waiting form belongs to the job. It also gives the host, so that
  // each job has a site of its own.
  const auto submit = [&](std::string job, bool watched = true) {
    auto one = application(&permit);
    one.Applicant.Job.ID = job;
    one.Applicant.Job.URL = fmt::format("http://{}.test/engine.html", job);
    one.Watched = watched;
    engine->Apply(context, one, {adapter});
  };
  const auto open = [&](int count) { return becomes([&] { return tabs() == before + count; }); };
  // Three forms may wait at a time. The fourth closes that of "one", which leaves "two", "three"
  // and "four".
  for (const auto* job : {"one", "two", "three", "four"}) submit(job);
  EXPECT_TRUE(open(3)) << "the oldest one makes room";
  submit("five", false);
  EXPECT_TRUE(open(3)) << "nobody is there to answer";
  submit("two");
  // Five jobs were begun, "five" among them though its form wasn't left open. The second submit of
  // "two" found its form still there and went through GoOn, so begun didn't rise.
  EXPECT_EQ(std::pair(begun, continued), std::pair(5, 1));
  engine->CloseWaiting("four");
  EXPECT_TRUE(open(2));

  adapter->Work = [](forms::Run&) { return forms::Outcome(); };
  auto another = application();
  // Another host of the same site as "two". Beginning there closes the form of "two", even in a
  // dry run and for a job with another id, and only "three" still waits.
  another.Applicant.Job.URL = "http://jobs.two.test/engine.html";
  engine->Apply(context, another, {adapter});
  engine->CloseKept();
  EXPECT_TRUE(open(1)) << "their site knows one application of each visitor";
  engine->CloseWaiting("three");
}

// Whoever began anew would give the site his file once more.
TEST_F(EngineTest, GoesOnWithAFormOfOneStepThatHasHisFile) {
  // The two rounds differ in the upload alone, so that alone explains the different counts below.
  for (const bool uploads : {false, true}) {
    int begun = 0;
    adapter->Work = [&](forms::Run& run) {
      ++begun;
      run.Step = 1;
      const auto allowed = run.Guard->AllowUploads();
      if (uploads)
        EXPECT_TRUE(run.Tab.Call<bool>(run.Life, R"js(async () => {
          const body = new FormData();
          body.append('cv', new File(['x'], 'cv.pdf'));
          return Boolean(await fetch('/files', {method: 'POST', body}));
        })js"));
      const forms::Outcome waits{.Err = adapters::ErrRequiredFieldsUnfilled};
      run.GoOn = [waits] { return std::optional(waits); };
      return waits;
    };
    const auto permit = forms::PermitOffice::Issue({});
    for (int i = 0; i < 2; ++i) apply(&permit);
    // A form of one step without a file is cheap to fill in again, so Work runs for both submits.
    // Once the file is with the site, the second submit goes on through GoOn.
    EXPECT_EQ(begun, uploads ? 1 : 2);
    // With the upload the server has the file once after two submits, and without it nothing was
    // sent.
    EXPECT_EQ(sent().size(), size_t(uploads));
    // The teardown doesn't close waiting forms, so the round that left one has to.
    engine->CloseWaiting("");
  }
}

TEST_F(EngineTest, TellsWhyNothingOpened) {
  auto elsewhere = application();
  // Names under .invalid are reserved and don't resolve, so this fails alike on every network.
  elsewhere.Applicant.Job.URL = "http://one.invalid/";
  EXPECT_EQ(engine->Apply(context, elsewhere, {adapter}).Err->text(),
            "apply: open http://one.invalid/: net::ERR_NAME_NOT_RESOLVED");
  // The adapter's reach binds the first page too. This one refuses every address, so the tab can't
  // even open the posting, and the browser reports the request as blocked.
  adapter->Confined = Reach{.Navigate = [](const Url*) { return false; }};
  const auto refused = apply();
  EXPECT_EQ(refused.Err->text(), "apply: open http://one.test/engine.html: net::ERR_BLOCKED_BY_CLIENT");
}

}  // namespace
}  // namespace quillon::apply
