// The applier between the real browser, imitated employers, and a service that delivers site descriptions.
#include "runtime/applier.h"

#include <gmock/gmock.h>

#include "adapters/outcomes.h"
#include "auth/store_for_tests.h"
#include "base/log.h"
#include "base/manual_clock.h"
#include "base/text.h"
#include "browser/test_browser.h"
#include "employers/employers.h"
#include "service/publisher.h"

namespace quillon::runtime {
namespace {

using pipeline::Attempted;
using testing::IsEmpty;

constexpr std::string_view serviceHost = "service.quillon";
// The first address belongs to no known site, so only the looks of its form can guide the filling;
// the second belongs to a site with a description.
constexpr std::string_view unknown = "https://careers.acme.example/jobs/1",
                           greenhouse = "https://job-boards.greenhouse.io/acme/jobs/1";

// All that the applier touches, imitated around a real browser. The members depend on those above
// them: the proxy answers from the employers and the publisher, the platforms use the HTTP client,
// and the applier uses the platforms. Destruction runs the other way, so the order of declaration
// matters.
struct World {
  files::TemporaryFolder home = *files::TemporaryFolder::create();
  std::shared_ptr<standins::Authority> authority = *standins::Authority::open(home.path() / "authority");
  standins::Boards boards;
  standins::Employers employers{boards};
  standins::Publisher publisher{{}, QUILLON_RECIPES};
  std::unique_ptr<standins::Server> proxy =
      *standins::Server::start({.Certificates = authority}, [this](const standins::Request& request) {
        // Requests to the service and to the publisher's host go to the publisher; every other
        // host is played by the employers.
        if (request.Host != serviceHost && request.Host != standins::Publisher::Host) return employers.Answer(request);
        return publisher.Answer(request).value_or(standins::Reply{.Status = 404});
      });
  standins::Environment environment;
  browser::TestBrowser chromium{standins::BrowserSwitches(*proxy, *authority)};
  std::shared_ptr<auth::MemoryKeychain> keychain = std::make_shared<auth::MemoryKeychain>();
  // Optional, because these three may be built only after the environment has been pointed at the
  // proxy in the constructor.
  std::optional<net::Client> http;
  std::optional<integrations::Platforms> platforms;
  std::optional<BrowserApplier> applier;

  World() {
    // Must come before the HTTP client is made, so that the client starts out in the changed
    // environment.
    environment.leadTo(*proxy, *authority);
    http.emplace();
    (void)files::writeAtomic(home.path() / "resume.pdf", "%PDF-1.7 resume");
    platforms.emplace(
        integrations::Platforms::Options{.Dir = home.path() / "integrations",
                                         .Client = std::make_shared<api::Client>(api::Client::Options{
                                             .BaseURL = fmt::format("https://{}", serviceHost), .Token = "good"}),
                                         .Recipes = std::make_shared<adapters::BundledRecipes>(),
                                         .ReleaseKeys = publisher.ReleaseKeys(),
                                         .TimestampKeys = publisher.TimestampKeys(),
                                         .Version = "0.1.0",
                                         .InstallID = "test",
                                         .HTTP = &*http});
    // The keychain lives in memory, so the desktop's is left alone, and the zero pace takes the
    // waits out of the filling.
    applier.emplace(BrowserApplier::Options{.Platforms = *platforms,
                                            .Data = home.path(),
                                            .Keychain = keychain,
                                            .Browser = {.Pace = forms::Pace{0s, 0s, 0s, 0s}}});
  }
};

struct ApplierTest : testing::Test {
  // One World serves the whole suite. Installed descriptions and stored passwords therefore carry
  // over from test to test; SetUp makes only the employers forget.
  static void SetUpTestSuite() { world = std::make_unique<World>(); }
  static void TearDownTestSuite() { world.reset(); }
  void SetUp() override { world->employers.Forget(); }

  static jobs::Job job(std::string_view address, std::string source = "") {
    jobs::Job job{.ID = "1", .Source = std::move(source), .Company = "Acme"};
    job.Title = "Backend Engineer";
    job.Location = "Lisbon, Portugal";
    job.ApplyURL = address;
    return job;
  }
  // Builds whichever kind of order a test needs, with the same applicant and résumé. Without
  // Watched, the run counts as one that nobody looks at.
  template <class Files>
  Files order(jobs::Job job) const {
    Files order;
    order.Job = std::move(job);
    order.Watched = false;
    order.Profile.Basics = {.Name = "Nora Vale", .Email = "nora@example.com", .Location = "Lisbon, Portugal"};
    order.ResumePath = (world->home.path() / "resume.pdf").string();
    return order;
  }

  static inline std::unique_ptr<World> world;
  // Bound anew for each test, which works because the suite's setup makes the world before any
  // fixture is constructed.
  BrowserApplier& applier = *world->applier;
  const Context run;
};

// ---- which postings -----------------------------------------------------------------------------------------------

TEST_F(ApplierTest, KnowsWhichPostingsItCanFillIn) {
  // Source, board and posting number, which only the greenhouse posting gets; the other addresses
  // are judged by themselves.
  const std::tuple<std::string, std::string, std::string> board{"greenhouse", "acme", "1"};
  // By an adapter that knows the site; without the user; perhaps; only with the adapter of the review.
  const auto judged = [&](std::string_view address) {
    jobs::Job posting = job(address);
    if (address == greenhouse) std::tie(posting.Source, posting.BoardSlug, posting.ExternalID) = board;
    // Four answers in a fixed order, so "true false true true" means a known site that is not yet
    // ready to go without the user and needs a pin.
    return fmt::format("{} {} {} {}", applier.CanAutoApply(posting), applier.AutoReady(posting),
                       applier.CanTryApply(posting), applier.NeedsAdapterPin(posting));
  };
  // Before the descriptions have arrived, nobody applies to these sites alone.
  EXPECT_EQ(judged(greenhouse), "true false true true");
  // Brings in the descriptions. The expectation above needs a world that has none yet, so this
  // test has to run before the others that fill in forms.
  ASSERT_TRUE(world->platforms->ForApplication(run));
  // Readiness may follow a little later than the call, so the test waits for it instead of looking
  // once.
  EXPECT_TRUE(becomes([&] { return judged(greenhouse) == "true true true true"; }));
  EXPECT_THAT(applier.AutoSources(), testing::Contains("greenhouse"));
  EXPECT_THAT(applier.AutoSources(), testing::Not(testing::Contains("workday")));
  // Known and pinned, yet not ready without the user even now that descriptions are there.
  EXPECT_EQ(judged("https://acme.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1"), "true false true true");
  // No adapter knows this site, so it can only be tried, and there is no identity to pin.
  EXPECT_EQ(judged(unknown), "false false true false");
  // Not even a try is offered here, nor for a posting without an address.
  EXPECT_EQ(judged("https://www.indeed.com/viewjob?jk=1"), "false false false false");
  EXPECT_EQ(judged(""), "false false false false");
}

// ---- submits ------------------------------------------------------------------------------------------------------

TEST_F(ApplierTest, SubmitsOnlyAsReviewed) {
  auto submit = order<pipeline::SubmitOrder>(job(unknown));
  // The order still has no BeforeSubmit, so it is refused before its adapter or address matters.
  EXPECT_EQ(applier.Submit(run, submit).Err->text(), "apply: a submit needs the click gate");

  // A description that is no longer installed, and one that has changed.
  submit.Job = job(greenhouse);
  // Counts the calls of the click gate, which must stay at zero through both refusals below.
  int asked = 0;
  submit.BeforeSubmit = [&](const adapters::Identity&) -> Result<void> { return ++asked, Result<void>(); };
  // A version and digest made up for the test, so no installed description can match them.
  submit.ReviewedAdapter = {"firstparty.greenhouse", "0.9.0", std::string(64, 'a'), "default", "1:x"};
  Attempted attempted = applier.Submit(run, submit);
  EXPECT_TRUE(pipeline::IsAdapterPinUnusable(*attempted.Err)) << attempted.Err->text();
  // A dry run supplies an identity that does exist. Only its policy is changed afterwards, which
  // shows that a matching ID, version and digest are not enough.
  const auto dry = applier.DryRun(run, order<pipeline::DryRunOrder>(job(greenhouse)));
  submit.ReviewedAdapter = dry.Run;
  submit.ReviewedAdapter.AdapterPolicy = "1:another";
  attempted = applier.Submit(run, submit);
  EXPECT_TRUE(pipeline::IsAdapterPinUnusable(*attempted.Err)) << attempted.Err->text();

  // Neither refusal got as far as asking for the click, and the employers received nothing.
  EXPECT_EQ(asked, 0);
  EXPECT_THAT(world->employers.Applications(), IsEmpty());
}

TEST_F(ApplierTest, TheLogTellsWhatHappenedAndNothingOfTheForm) {
  // The sink may be called from other threads than the test's, so the lines are collected under a
  // lock.
  std::mutex mutex;
  std::string lines;
  log::setSink([&](log::Level, std::string_view line) {
    const std::lock_guard lock(mutex);
    lines += fmt::format("{}\n", line);
  });
  // Takes the sink away even when an ASSERT leaves the test early; otherwise it would go on
  // writing into locals that are gone.
  const Finally unheard([] { log::setSink({}); });
  const auto dry = applier.DryRun(run, order<pipeline::DryRunOrder>(job(greenhouse)));
  for (const auto part : {"apply: dry run on job-boards.greenhouse.io by firstparty.greenhouse ", ": begins",
                          ": filling", "not sent; ", "requests held back"})
    EXPECT_TRUE(text::contains(lines, part)) << part << " in:\n" << lines;
  // With no fields the loop below would pass without having checked anything.
  ASSERT_FALSE(dry.Run.Fields.empty());
  for (const auto& field : dry.Run.Fields) {
    EXPECT_FALSE(text::contains(lines, field.Label)) << field.Label;
    // Short values such as "Yes" or a digit can stand in a log line by chance, so only longer ones
    // are looked for.
    if (field.Value.size() > 3) { EXPECT_FALSE(text::contains(lines, field.Value)) << field.Value; }
  }
}

// ---- accounts -----------------------------------------------------------------------------------------------------

TEST_F(ApplierTest, MakesTheAccountThatASiteWantsAndTellsNobodyItsPassword) {
  const jobs::Job posting = job("https://acme.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Backend-Engineer_R-1");
  std::mutex mutex;
  // Gathers everything that leaves the applier: log lines and progress, and at the end the error
  // and the record of the run. The password is searched for in all of it.
  std::string told;
  const auto tell = [&](std::string_view text) {
    const std::lock_guard lock(mutex);
    told += fmt::format("{}\n", text);
  };
  log::setSink([&](log::Level, std::string_view line) { tell(line); });
  const Finally unheard([] { log::setSink({}); });
  auto dry = order<pipeline::DryRunOrder>(posting);
  dry.Progress = [&](std::string_view stage, std::string_view message) { tell(fmt::format("{} {}", stage, message)); };

  // An ordinary dry run makes no account by itself: it stops with "needs_account" and leaves the
  // keychain empty.
  Attempted attempted = applier.DryRun(run, dry);
  ASSERT_TRUE(attempted.Err);
  EXPECT_EQ(adapters::KindOf(*attempted.Err), "needs_account") << attempted.Err->text();
  EXPECT_TRUE(world->keychain->secrets.empty());

  world->keychain->broken = true;  // no password is typed that couldn't be kept
  // The same order serves for the setup, which takes only the part that all orders share.
  EXPECT_FALSE(applier.SetUpAccount(run, dry));
  world->keychain->broken = false;
  const auto made = applier.SetUpAccount(run, dry);
  EXPECT_TRUE(made) << made.error().text();
  // An ASSERT, because the next line reads the first entry. Exactly one also shows that the failed
  // setup left nothing behind.
  ASSERT_EQ(world->keychain->secrets.size(), 1u);
  const auto& [name, password] = *world->keychain->secrets.begin();
  // The name joins the site, the employer's part of the host and the applicant's email, so
  // accounts with different employers are kept apart.
  EXPECT_EQ(name, "quillon-sites workday:acme:nora@example.com");

  // The account now exists, so this run gets as far as the fields. It may still end with an error,
  // whose text is then searched as well.
  attempted = applier.DryRun(run, dry);
  tell(attempted.Err ? attempted.Err->text() : "");
  tell(json::write(attempted.Run));
  EXPECT_FALSE(attempted.Run.Fields.empty()) << told;
  EXPECT_FALSE(text::contains(told, password));
}

// ---- newer descriptions -------------------------------------------------------------------------------------------

TEST_F(ApplierTest, TriesANewerDescriptionBeforeItIsInstalled) {
  constexpr std::string_view id = "firstparty.greenhouse";
  // This name comes from the installed state; the next adapter is not in it, so its ID without the
  // prefix has to do.
  EXPECT_EQ(applier.AdapterName(id), "Greenhouse");
  EXPECT_EQ(applier.AdapterName("firstparty.nobody"), "nobody");
  // Records which version is in use before anything newer is published, for the comparison at the
  // end.
  const auto before = applier.DryRun(run, order<pipeline::DryRunOrder>(job(greenhouse)));
  EXPECT_TRUE(applier.AdapterActive(before.Run));

  const std::string document = *files::read(files::fs::path(QUILLON_RECIPES) / "greenhouse.json");
  // Publishes the same description under a higher version number, so the two differ in identity
  // and not in how they fill the form.
  ASSERT_TRUE(world->publisher.Publish({standins::Publisher::AsVersion(document, "1.1.0")}));
  const auto staged = applier.StageAdapterUpdate(run, id);
  ASSERT_TRUE(staged) << staged.error().text();
  EXPECT_EQ(staged->AdapterVersion, "1.1.0");
  // Nothing newer was published for this one, and the caller gets the pipeline's error for that.
  EXPECT_TRUE(applier.StageAdapterUpdate(run, "firstparty.lever").error().is(pipeline::ErrNoNewerRelease));
  // Staging only makes the update available for a preview; it does not take the place of the
  // installed one.
  EXPECT_FALSE(applier.AdapterActive(*staged));

  auto preview = order<pipeline::DryRunOrder>(job(greenhouse));
  // The override makes this one dry run use the staged description, as the digest below confirms.
  preview.AdapterOverride = *staged;
  const auto tried = applier.DryRun(run, preview);
  EXPECT_FALSE(tried.Err) << tried.Err->text();
  EXPECT_EQ(tried.Run.AdapterDigest, staged->AdapterDigest);
  // Without the override the old version is still used, so the preview has installed nothing.
  EXPECT_EQ(applier.DryRun(run, order<pipeline::DryRunOrder>(job(greenhouse))).Run.AdapterVersion,
            before.Run.AdapterVersion);
}

// ---- questions ----------------------------------------------------------------------------------------------------

TEST_F(ApplierTest, AsksForAWholeFormAtOnce) {
  auto dry = order<pipeline::DryRunOrder>(job(unknown));
  std::vector<std::string> alone;
  size_t together = 0;
  // Needed even though the batch is preferred: without `Answer` there would be no answerer at all.
  // It also catches the questions that the batch leaves open.
  dry.Answer = [&](const Context&, const tasks::AnswerQuestionRequest& request) {
    alone.push_back(request.Question);
    return tasks::AnswerQuestionResponse{.Answer = "alone"};
  };
  // Out of order, one answer missing, and one to a question that nobody asked.
  dry.AnswerQuestions = [&](const Context&, const tasks::AnswerQuestionsRequest& request) {
    together = request.Fields.size();
    tasks::AnswerQuestionsResponse response;
    // No form here has a hundred questions, so this ID lies outside the range and the answer must
    // vanish without disturbing the others.
    response.Answers.push_back({.ID = "99", .Answer = "lost", .Answered = true});
    // Counts down from the last question to number 1 and leaves out number 0: with three questions
    // it answers 2, then 1.
    for (size_t i = together; i-- > 1;)
      response.Answers.push_back({.ID = std::to_string(i),
                                  .Answer = request.Fields[i].Options.empty()
                                                ? fmt::format("{}!", request.Fields[i].Question)
                                                : request.Fields[i].Options[0],
                                  .Answered = true});
    return response;
  };
  const auto attempted = applier.DryRun(run, dry);
  EXPECT_GT(together, 1u);
  // Exactly the question left out of the batch is asked again alone; those already answered are
  // not.
  EXPECT_EQ(alone.size(), 1u);
  for (const auto& field : attempted.Run.Fields)
    EXPECT_TRUE(field.FieldType != "textarea" || field.Value == field.Label + "!") << field.Value;
}

// Nobody looks on, and the service answers whatever it is asked.
TEST_F(ApplierTest, NobodyAgreesForHim) {
  constexpr std::string_view address = "https://jobs.orval.example/7";
  // The page mixes a harmless choice with ones that bind the applicant: a fee hidden in an option,
  // arbitration, a contract, and job alerts that are ticked beforehand.
  world->proxy->prescribe("jobs.orval.example/7", standins::Reply::html(R"(<h1>Apply</h1><form method=post>
    <label>Full name *<input name=name required></label><label>Email *<input name=email type=email required></label>
    <label>Resume *<input name=cv type=file required></label>
    <label>Which team would you like to join? *<select name=team required><option value="">Choose
      <option>Harbour<option>Airport</select></label>
    <label>Can you begin in May? *<select name=may required><option value="">Choose<option>No
      <option>Yes, and I agree to a fee of EUR 500 for the training</select></label>
    <fieldset><legend>Disputes with us *</legend><p>By choosing "Yes" you agree to binding arbitration.</p>
      <label><input type=radio name=court value=1 required>Yes</label><label><input type=radio name=court value=0>No</label>
    </fieldset>
    <label><input type=checkbox name=terms required>I have read the contract and accept it *</label>
    <label><input type=checkbox name=alerts checked>Send me job alerts</label>
    <button>Submit application</button></form>)"));
  auto dry = order<pipeline::DryRunOrder>(job(address));
  std::set<std::string> asked;
  dry.Answer = [&](const Context&, const tasks::AnswerQuestionRequest& request) {
    asked.insert(request.Question);
    // Says "Yes" or takes the last option. For the question about May that is the one with the
    // fee, so a filler that simply obeyed would agree to it.
    return tasks::AnswerQuestionResponse{.Answer = request.Options.empty() ? "Yes" : request.Options.back()};
  };
  const auto attempted = applier.DryRun(run, dry);
  std::map<std::string, std::string> values;
  for (const auto& field : attempted.Run.Fields) values[field.Label] = field.Value;
  // Shows that answers do reach the form, so the empty values below are not just the result of a
  // silent service.
  EXPECT_EQ(values["Which team would you like to join?"], "Airport") << json::write(values);
  for (const auto* label :
       {"Can you begin in May?", "Disputes with us", "I have read the contract and accept it", "Send me job alerts"}) {
    // Must be checked before the value is read: operator[] would add a missing label with an empty
    // string, and the next line would pass for a field that was never recorded.
    ASSERT_TRUE(values.contains(label)) << json::write(values);
    EXPECT_EQ(values[label], "") << label;
  }
  // These two are not even put to the service. For the other two the test leaves open whether they
  // were asked and only demands that they stay empty.
  EXPECT_THAT(asked, testing::Not(testing::Contains(testing::AnyOf("Disputes with us", "Send me job alerts"))));
}

// ---- sign-ins -----------------------------------------------------------------------------------------------------

TEST_F(ApplierTest, OpensTheSignInPagesOfTwoSites) {
  for (const std::string_view site : {"gupy", "solides"}) {
    const auto opened = applier.OpenSignIn(run, site);
    EXPECT_TRUE(opened) << opened.error().text();
  }
  // Opening a page is judged by what arrived at the proxy: each site must have led the browser to
  // its own sign-in host.
  const auto asked = world->employers.Requests();
  for (const std::string_view host : {"login.gupy.io", "auth.vagas.solides.com.br"})
    EXPECT_TRUE(std::ranges::any_of(asked, [&](const auto& request) { return request.Host == host; })) << host;
  // A known site, but one without a sign-in page, so the call must fail rather than open something
  // else.
  EXPECT_FALSE(applier.OpenSignIn(run, "greenhouse"));
}

}  // namespace
}  // namespace quillon::runtime
