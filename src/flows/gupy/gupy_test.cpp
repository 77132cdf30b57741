// Gupy: from the posting through its steps to the confirmation, and what only the candidate can do.
#include "flows/gupy/gupy_internal.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

// {"jobId":123,"source":"gupy_portal"}
constexpr std::string_view english =
    "https://acme.gupy.io/job/eyJqb2JJZCI6MTIzLCJzb3VyY2UiOiJndXB5X3BvcnRhbCJ9?jobBoardSource=gupy_portal";
// The plain form of a posting's address, beside the encoded one above. The first test goes through
// both and compares with `english` to pick the words it expects.
constexpr std::string_view portuguese = "https://acme-brasil.gupy.io/jobs/123";

// The candidate here has one current job, one degree without school or course, and one link. What
// the steps ask beyond that has to come from another source than these entries. SetUp signs nobody
// in, so a test that needs the account calls signIn or startAnew itself.
struct Gupy : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2018", .Current = true}};
    profile.Education = {{.Degree = "Bachelor's degree"}};
    profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/ana"}};
    // Only a pointer is handed over, to a member that lives as long as the fixture. A test that
    // changes to `hasty` has to set it back before it goes through whole steps again.
    clock = &patient;
  }
  static void signIn() { RoadTest::signIn("https://login.gupy.io/candidates/signin?email=ana@example.com"); }
  // The order matters: Forget also drops who was signed in, so a sign-in before it would be lost.
  void startAnew() const {
    world->Employers.Forget();
    signIn();
  }
  forms::HastyClock patient{3};  // the sign-in page and late questions take their own time
  // By an installed description, which never leaves its site.
  apply::Adapters installed(int maxSteps = 12) const {
    // The limit is exchanged in the description's raw text, so this works only while that text
    // spells `"maxSteps": 12` exactly so, with one space. With the default of 12 the text stays as
    // it is.
    const std::string document = text::replaceAll(world->Recipes->Find("firstparty.gupy")->Raw(), "\"maxSteps\": 12",
                                                  fmt::format("\"maxSteps\": {}", maxSteps));
    return {RecipeAdapter(
        adapters::BindRecipe(adapters::LoadRecipe(document).value(), adapters::Origin::Verified).value())};
  }
};

// Each posting goes through three runs: one without a permit that must send nothing, one with the
// permit made from it, and one more with the same permit, which must find the application already
// there.
TEST_F(Gupy, FormsAreFilledReviewedAndSentOnce) {
  std::vector<std::string> phases;
  // The list isn't emptied between the two postings. Only its last entry is looked at, right after
  // a dry run, so older phases don't matter.
  onProgress = [&](std::string_view phase) { phases.emplace_back(phase); };
  for (const auto posting : {english, portuguese}) {
    SCOPED_TRACE(posting);
    const bool inEnglish = posting == english;
    startAnew();
    // The two rounds differ in more than language: the English one uses the shipped adapters, the
    // Portuguese one an installed description and a question that appears late.
    adapters = inEnglish ? shippedAdapters(*world->Recipes) : installed();
    if (!inEnglish) world->Employers.Put(Obstacle::LateQuestion);
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_FALSE(dry.Clicked || dry.Submitted);
    EXPECT_THAT(broken, IsEmpty());
    EXPECT_EQ(phases.back(), "reviewing");
    // Exactly one element: a second attempt to send the answers would fail here, even if it was
    // held back too.
    EXPECT_THAT(dry.Blocked, ElementsAre(EndsWith("/answers"))) << "what would have gone to the company";
    // A dry run can't see past the answers it holds back, so its last field is an entry that
    // stands for the steps behind them.
    EXPECT_EQ(dry.Fields.back().ErrKind, "unseen_steps") << "and what comes after that";
    // Looks into the page that the engine kept after the dry run; `at(-1)` takes the last button
    // in document order.
    EXPECT_TRUE(*world->Engine->Kept()->Call<bool>(
        Context(), "() => [...document.querySelectorAll('#candidates-root button')].at(-1).disabled"));
    // Several steps of the curriculum are saved, yet the outcome names the draft as one side
    // effect.
    EXPECT_THAT(dry.SideEffects, ElementsAre(store::SideEffect(store::EffectDraftSave)));
    EXPECT_THAT(world->Employers.Applications(), IsEmpty()) << "a draft is no application";
    // Ten values, the curriculum alone. Institution and course aren't in the profile, so they hold
    // the written answer. The degree is expected in the words of the form's language.
    Values expected{{"name", "Ana Maria Souza"},
                    {"email", "ana@example.com"},
                    {"mobileNumber", "+55 11 98765-4321"},
                    {"city", "São Paulo"},
                    {"linkedin", "https://www.linkedin.com/in/ana"},
                    {"degree", inEnglish ? "Bachelor's degree" : "Graduação"},
                    {"institution", "I like well-made tools."},
                    {"course", "I like well-made tools."},
                    {"company", "Initech"},
                    {"role", "Backend Engineer"}};
    // Compared before anything is sent: the draft must hold these ten and none of the employer's
    // answers, which a dry run doesn't let out.
    EXPECT_EQ(valuesOf(world->Employers.Drafts()), expected) << told(dry);

    // The permit comes from this dry run's outcome. The late question of the Portuguese round must
    // therefore already be among the fields seen there.
    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_TRUE(sent.Clicked && sent.Submitted);
    EXPECT_EQ(sent.Confirmation, inEnglish ? "Application completed!" : "Candidatura finalizada!");
    const auto taken = world->Employers.Applications();
    ASSERT_EQ(taken.size(), 1u);
    // `merge` adds only keys that are not there yet, so the curriculum's values stay as they were.
    // Ten and four make 14 for the English posting; the late question makes 15 for the other.
    expected.merge(Values{{"salary", "60000"},
                          {"authorized", inEnglish ? "Yes" : "Sim"},
                          {"contract", inEnglish ? "Either" : "Tanto faz"},
                          {"why", "I like well-made tools."}});
    if (!inEnglish) expected["late_question"] = "I like well-made tools.";
    EXPECT_EQ(valuesOf(taken), expected);

    // A valid permit doesn't lead to a second application: the run ends where it looks for the
    // form, before any click.
    const auto again = apply(posting, &permit);
    ASSERT_TRUE(again.Err);
    EXPECT_EQ(again.Err->text(), "apply: application form not found: Gupy shows this application as already sent");
    EXPECT_FALSE(again.Clicked || again.Submitted);
  }
}

// The steps of this check are in the base class and run against the address given. It needs the
// account, hence the sign-in first.
TEST_F(Gupy, NewQuestionsAreShownFirst) {
  signIn();
  expectNewQuestionsAreShownFirst(english);
}

TEST_F(Gupy, ASlowSiteGetsItsTime) {
  signIn();
  // Set after the sign-in, so that it is the application that has to cope with the delay.
  slowDown();
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(english, &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  // A missing salary would give an empty string here, since `[]` on a map adds the key, and the
  // comparison would fail.
  EXPECT_EQ(valuesOf(world->Employers.Applications())["salary"], "60000");
}

// What is around the steps nobody has seen.
TEST_F(Gupy, TheStepsAreKnownByMoreThanOneMark) {
  signIn();
  const auto dry = apply("https://acmebare.gupy.io/jobs/123");
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply("https://acmebare.gupy.io/jobs/123", &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

// The order of the parts counts: the first needs a candidate who isn't signed in, and the walls
// come before the first startAnew. From there on the patient clock is back, because those runs go
// through real steps.
TEST_F(Gupy, WhatStandsInTheWay) {
  clock = &hasty;
  const auto signedOut = apply(english);
  ASSERT_TRUE(signedOut.Err) << told(signedOut);
  EXPECT_EQ(signedOut.Err->text(), adapters::ErrGupySignIn.text());
  EXPECT_THAT(world->Employers.Sends(), IsEmpty()) << "nobody signs in for the candidate";
  world->Engine->CloseSignIns();

  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingClosed},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall}};
  // Forget leaves nobody signed in, and still the error is that of the wall. So a closed posting
  // or a captcha has to be told before the missing account is.
  for (const auto& [obstacle, error] : walls) {
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(english);
    ASSERT_TRUE(outcome.Err) << error.text() << told(outcome);
    EXPECT_EQ(outcome.Err->text(), error.text());
  }

  clock = &patient;
  startAnew();
  // The site's answer to saving the profile becomes a 422. The run must stop with an error of its
  // own and not go on as if the step were saved.
  world->Proxy->prescribe("private-api.gupy.io/user-management/candidate/profile", standins::Reply::json("nope", 422));
  const auto refused = apply(english);
  ASSERT_TRUE(refused.Err) << told(refused);
  EXPECT_THAT(refused.Err->text(), HasSubstr("Gupy did not")) << told(refused);

  startAnew();
  job.Company = "Acme Test";
  const auto test = apply("https://acmetest.gupy.io/jobs/1");
  ASSERT_TRUE(test.Err) << told(test);
  EXPECT_EQ(test.Err->text(),
            "apply: application form not found: a step only you can do: a Gupy test (logic, "
            "personality, knowledge or a timed quiz) is yours to take");
  // The same number as the curriculum's values in the first test: stopping at the candidate's own
  // step must not lose the fields filled before it.
  EXPECT_EQ(test.Fields.size(), 10u) << "what was filled in until then";

  startAnew();
  // With two steps allowed the run has to end with the limit's error, and the message must carry
  // the number from the description, not the usual 12.
  adapters = installed(2);
  const auto many = apply(english);
  ASSERT_TRUE(many.Err) << told(many);
  EXPECT_EQ(many.Err->text(), "apply: more than 2 Gupy steps");
}

// The site opens an application where one left it.
TEST_F(Gupy, AnotherDryRunBeginsAtTheFirstStep) {
  signIn();
  const auto first = apply(english);
  ASSERT_FALSE(first.Err) << told(first);
  profile.Basics.Phone = "+55 21 91234-5678";
  const auto second = apply(english);
  ASSERT_FALSE(second.Err) << told(second);
  EXPECT_EQ(second.Fields.size(), first.Fields.size()) << told(second);
  EXPECT_EQ(valuesOf(world->Employers.Drafts())["mobileNumber"], "+55 21 91234-5678");
}

// One permit serves both cases, as neither ends in an application. The dry run's draft stays too,
// which is why one draft is expected each time.
TEST_F(Gupy, WhatComesOfTheClick) {
  signIn();
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // The clock changes only when the sending begins. Filling keeps the patient one, while the wait
  // for a confirmation that won't come is cut short.
  onProgress = [&](std::string_view phase) {
    if (phase == "submitting") run->Clock = &hasty;
  };
  for (const auto& [obstacle, end] :
       {std::pair(Obstacle::Refused, "(HTTP 422)"),
        std::pair(Obstacle::RefusedQuietly, "no confirmation detected: We could not process your application.")}) {
    SCOPED_TRACE(int(obstacle));
    world->Employers.Put(obstacle, "*", 1);
    const auto outcome = apply(english, &permit);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    // The two refusals differ here: one with an HTTP status leaves Clicked false, one that only
    // the page's words tell of leaves it true. Submitted is false for both.
    EXPECT_EQ(outcome.Clicked, obstacle != Obstacle::Refused) << told(outcome);
    EXPECT_FALSE(outcome.Submitted);
    EXPECT_THAT(outcome.Err->text(), EndsWith(end));
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
    EXPECT_EQ(world->Employers.Drafts().size(), 1u) << "saved answers are no application";
  }
}

// Sending the answers and ending the application are two requests on this posting. If the site
// shows the questions again after the first, the run must give up rather than send them twice.
TEST_F(Gupy, AnswersGoToTheCompanyOnce) {
  signIn();
  const auto dry = apply("https://acmeshort.gupy.io/jobs/123");
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // Counts anew at each call, over what the employers have received since the last Forget. That is
  // why one is expected again after startAnew, and not two.
  const auto answers = [] {
    return std::ranges::count_if(world->Employers.Sends(),
                                 [](const auto& send) { return send.Path.ends_with("/answers"); });
  };
  world->Employers.Put(Obstacle::ShownAgain);
  const auto again = apply("https://acmeshort.gupy.io/jobs/123", &permit);
  ASSERT_TRUE(again.Err) << told(again);
  EXPECT_THAT(again.Err->text(), EndsWith("isn't sent yet: finish it on Gupy)"));
  EXPECT_EQ(answers(), 1);
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());

  // "Finish" alone fits gupyEnd but not gupyFinal, so this run depends on the shorter words, which
  // count only where no other button is known.
  startAnew();
  const auto sent = apply("https://acmeshort.gupy.io/jobs/123", &permit);  // its last button says "Finish"
  ASSERT_FALSE(sent.Err) << told(sent);
  EXPECT_EQ(answers(), 1);
  EXPECT_EQ(world->Employers.Applications().size(), 1u);
}

// ---- single pages -------------------------------------------------------------------------------------------------

struct GupyPage : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    // One limit for the whole test: loading, each `show` and each look share these 120 seconds.
    own.Life = Context().withTimeout(120s);
    own.Tab = world->Browser->NewTab(own.Life).value();
    // A real page of the site has to be loaded first, because `show` changes the address with
    // replaceState, which a browser allows only within the same origin.
    ASSERT_TRUE(own.Tab.Navigate(own.Life, "https://acme.gupy.io/jobs/123"));
    ASSERT_TRUE(own.Tab.WaitLoad(own.Life));
  }
  void TearDown() override { (void)own.Tab.Close(own.Life); }
  // Puts a body under any path without loading a page. It is wrapped in the element that gupyRoot
  // names, where the looks expect the candidates' area.
  void show(std::string_view path, std::string_view body) const {
    ASSERT_TRUE(own.Tab.Call(own.Life, R"js((path, body) => {
      history.replaceState(null, '', path);
      document.body.innerHTML = `<div id="candidates-root"><h1>Step</h1>${body}</div>`;
    })js",
                             path, body));
  }
  // Only Life and Tab are set. That is enough for lookAtGupy and findButton, which look at the
  // page and don't click.
  forms::Run own;
};

TEST_F(GupyPage, StepsThatAreTheCandidatesOwn) {
  struct Case {
    std::string_view path, body, kind;
  };
  // The first rows are decided by the address, even with an empty body. Under `/x`, which names no
  // step, the words of a button or link decide. A hidden button doesn't count, and "Answer now" on
  // the employer's questions is no step of the candidate's own.
  const Case cases[] = {{"/candidates/applications/1/steps/4/advanced_english", "", "test"},
                        {"/candidates/applications/17/test", "", "test"},
                        {"/candidates/applications/1/steps/4/record_video", "", "video"},
                        {"/candidates/applications/1/steps/4/pre-interview", "", "pre-interview"},
                        {"/candidates/applications/1/steps/4/custom-questions", "<button>Answer now</button>", ""},
                        {"/x", "<button>Iniciar teste</button>", "test"},
                        {"/x", "<a href=#>Hacer la prueba</a>", "test"},
                        {"/x", "<button>Gravar vídeo</button>", "video"},
                        {"/x", "<button hidden>Start the test</button>", ""}};
  for (const auto& [path, body, kind] : cases) {
    show(path, body);
    EXPECT_EQ(lookAtGupy(own).NeedsYou, kind) << path << body;
  }
}

TEST_F(GupyPage, ButtonsAreKnownByTheirWords) {
  // The selector list for final buttons is empty, so there the words decide alone. "#second"
  // matters only in the third case, where "Next" and "Continue" both fit.
  const GupyWords words{.Final = std::string(gupyFinal),
                        .Advance = std::string(gupyAdvance),
                        .FinalSelectors = {},
                        .AdvanceSelectors = {"#second"}};
  struct Case {
    std::string_view body, found;  // the words of the button, with "!" before one that ends the application
  };
  // A final button wins over one that leads on. Disabled, it isn't found on the page, but it is in
  // a dialog. A dialog without a known button hides the page's "Continuar", except when it is the
  // cookie banner. The last row doesn't fit because the patterns are anchored at both ends.
  const Case cases[] = {
      {"<button>Voltar</button><button>Salvar e continuar</button>", "Salvar e continuar"},
      {"<button>Continue</button><button>Finish application</button>", "!Finish application"},
      {"<button>Next</button><p id=second><button>Continue</button></p>", "Continue"},
      {"<button disabled>Finalizar candidatura</button>", ""},
      {"<button>Continuar</button><div role=dialog><button disabled>Enviar respuestas</button></div>",
       "!Enviar respuestas"},
      {"<button>Continuar</button><div role=dialog><button>Fechar</button></div>", ""},
      {"<button>Continuar</button><div role=dialog id=onetrust-banner-sdk><button>Aceitar</button></div>", "Continuar"},
      {"<button>How to finish application forms</button>", ""}};
  for (const auto& [body, found] : cases) {
    show("/x", body);
    const auto button = findButton(own, words);
    const std::string text = button ? (button->Final ? "!" : "") + *button->Element.Call<std::string>(
                                                                       own.Life, "function() { return this.innerText }")
                                    : "";
    EXPECT_EQ(text, found) << body;
  }
}

}  // namespace
}  // namespace quillon::flows
