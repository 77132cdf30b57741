// Gupy: from the posting through its steps to the confirmation, and what only the candidate can do.
#include "base/manual_clock.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using standins::Obstacle;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using Values = std::map<std::string, std::string>;

constexpr std::string_view english = "https://acme.gupy.io/jobs/123";
constexpr std::string_view portuguese = "https://acme-brasil.gupy.io/jobs/123";

// Signs the candidate in before each test, so the tests can begin with the posting; a test that
// calls Forget has to sign in again, unless the missing account is its subject.
struct Gupy : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2018", .Current = true}};
    profile.Education = {{.Degree = "Bachelor's degree"}};
    profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/ana"}};
    signIn();
  }
  // What the candidate does, once.
  void signIn() const {
    // One limit for all that follows: opening the tab, loading the page and waiting for the
    // cookie.
    const Context limit = Context().withTimeout(60s);
    const auto tab = world->Browser->NewTab(limit).value();
    // The value of the first cookie for the sign-in address; empty when there is none or the
    // cookies can't be read.
    const auto session = [&] {
      const auto cookies = tab.Cookies(limit, {"https://login.gupy.io/"});
      return cookies && !cookies->empty() ? cookies->front().Value : "";
    };
    // Taken before the page is opened, because a session from an earlier sign-in may still be
    // there. Only a changed value shows that this sign-in worked; asking whether a cookie exists
    // would be true too early.
    const std::string before = session();
    ASSERT_TRUE(tab.Navigate(limit, "https://login.gupy.io/candidates/signin?email=ana@example.com"));
    ASSERT_TRUE(becomes([&] { return session() != before; }));
    (void)tab.Close(limit);
  }
  // Forget comes first, since it also drops who was signed in.
  void startAnew() const {
    world->Employers.Forget();
    signIn();
  }
  // Joins the fields of all applications into one map, where a later value replaces an earlier one
  // of the same name. It hides how many applications there were, so tests that care check the size
  // separately.
  static Values stored(const std::vector<standins::Application>& applications) {
    Values values;
    for (const auto& application : applications)
      for (const auto& [name, value] : application.Fields) values[name] = value;
    return values;
  }
};

// For each posting a dry run, a permit made from its outcome, the real application, and a further
// try with the same permit, which must end before any click.
TEST_F(Gupy, FormsAreFilledReviewedAndSentOnce) {
  std::vector<std::string> phases;
  onProgress = [&](std::string_view phase) { phases.emplace_back(phase); };
  for (const auto posting : {english, portuguese}) {
    SCOPED_TRACE(posting);
    const bool inEnglish = posting == english;
    startAnew();
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    // One check for two flags: it holds only if both are false.
    EXPECT_FALSE(dry.Clicked || dry.Submitted);
    EXPECT_THAT(broken, IsEmpty());
    EXPECT_EQ(phases.back(), "reviewing");
    // Exactly one request was held back, and it is the one that carries the answers; a repeated
    // try would add a second element.
    EXPECT_THAT(dry.Blocked, ElementsAre(EndsWith("/answers"))) << "what would have gone to the company";
    EXPECT_THAT(dry.SideEffects, ElementsAre(store::SideEffect(store::EffectDraftSave)));
    EXPECT_THAT(world->Employers.Applications(), IsEmpty()) << "a draft is no application";
    Values expected{{"name", "Ana Maria Souza"},
                    {"email", "ana@example.com"},
                    {"mobileNumber", "+55 11 98765-4321"},
                    {"city", "São Paulo"},
                    {"linkedin", "https://www.linkedin.com/in/ana"},
                    {"degree", inEnglish ? "Bachelor's degree" : "Doutorado"},
                    {"institution", "I like well-made tools."},
                    {"course", "I like well-made tools."},
                    {"company", "Initech"},
                    {"role", "Backend Engineer"}};
    EXPECT_EQ(stored(world->Employers.Drafts()), expected) << told(dry);

    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_TRUE(sent.Clicked && sent.Submitted);
    EXPECT_EQ(sent.Confirmation, inEnglish ? "Application completed!" : "Candidatura finalizada!");
    const auto taken = world->Employers.Applications();
    ASSERT_EQ(taken.size(), 1u);
    // Only new keys are added, so the ten values of the curriculum stay and four answers join
    // them: 14 in all.
    expected.merge(Values{{"salary", "60000"},
                          {"authorized", inEnglish ? "Yes" : "Sim"},
                          {"contract", inEnglish ? "Either" : "Tanto faz"},
                          {"why", "I like well-made tools."}});
    // Equality of the whole map also rejects a field that nobody expected, not only a wrong or
    // missing one.
    EXPECT_EQ(stored(taken), expected);

    const auto again = apply(posting, &permit);
    ASSERT_TRUE(again.Err);
    EXPECT_EQ(again.Err->text(), "apply: application form not found: Gupy shows this application as already sent");
    EXPECT_FALSE(again.Clicked || again.Submitted);
  }
}

// The three postings share the sign-in from SetUp. The part without an account has to come last,
// because Forget would take the account from the others.
TEST_F(Gupy, WhatOnlyTheCandidateCanDo) {
  clock = &hasty;
  const std::pair<std::string_view, std::string_view> steps[] = {
      {"https://acmetest.gupy.io/jobs/1",
       "a Gupy test (logic, personality, knowledge or a timed quiz) is yours to take"},
      {"https://acmevideo.gupy.io/jobs/1", "a video answer is yours to record"},
      {"https://acmewhatsapp.gupy.io/jobs/1", "Gupy's pre-interview on WhatsApp is yours to do"}};
  for (const auto& [posting, reason] : steps) {
    const auto outcome = apply(posting);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_EQ(outcome.Err->text(), fmt::format("{}: {}", adapters::ErrUserStep, reason));
    // The run got as far as the candidate's own step, and what it filled in before must still be
    // reported.
    EXPECT_THAT(outcome.Fields, testing::Not(IsEmpty()));
  }

  world->Employers.Forget();  // and with it who was signed in
  const auto outcome = apply(english);
  ASSERT_TRUE(outcome.Err) << told(outcome);
  EXPECT_EQ(outcome.Err->text(), adapters::ErrGupySignIn.text());
  EXPECT_THAT(world->Employers.Sends(), IsEmpty()) << "nobody signs in for him";
  world->Engine->CloseLoginWall();
}

TEST_F(Gupy, WhatStandsInPlaceOfTheForm) {
  clock = &hasty;
  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingClosed},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall}};
  for (const auto& [obstacle, error] : walls) {
    // Signed in anew for each wall, so that the error can't come from a missing account.
    startAnew();
    world->Employers.Put(obstacle);
    const auto outcome = apply(english);
    ASSERT_TRUE(outcome.Err) << error.text() << told(outcome);
    EXPECT_EQ(outcome.Err->text(), error.text());
  }
}

// The permit is made once, from a dry run with the usual clock, and serves all cases. The quick
// clock is set only afterwards, for the waits that end without a confirmation.
TEST_F(Gupy, WhatComesOfTheClick) {
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  clock = &hasty;
  struct Case {
    Obstacle obstacle;
    std::string error;  // its end; empty: the application was confirmed
  };
  // The first two end in an error with the given ending; a cookie banner lies over the page but
  // must not keep the application from being confirmed.
  const Case cases[] = {{Obstacle::Refused, "/finish)"},
                        {Obstacle::RefusedQuietly, "no confirmation detected"},
                        {Obstacle::CookieBanner, ""}};
  for (const auto& [obstacle, error] : cases) {
    SCOPED_TRACE(int(obstacle));
    std::cout << int(obstacle) << " " << Time::now().unixSeconds() << std::endl;
    startAnew();
    world->Employers.Put(obstacle);
    (void)apply(english);  // the curriculum is saved
    const auto outcome = apply(english, &permit);
    EXPECT_TRUE(outcome.Clicked) << told(outcome);
    EXPECT_EQ(outcome.Submitted, error.empty()) << told(outcome) << outcome.Confirmation;
    if (!error.empty() && outcome.Err) { EXPECT_THAT(outcome.Err->text(), EndsWith(error)); }
    // Just one of the two lists holds an entry: after a refusal no application and one draft,
    // after a confirmation one application and no draft.
    EXPECT_EQ(world->Employers.Applications().size(), error.empty() ? 1u : 0u);
    EXPECT_EQ(world->Employers.Drafts().size(), error.empty() ? 0u : 1u);
  }
}

// The dry run has to meet the late question itself, so that the permit covers it; otherwise the
// real run would come upon something the candidate hasn't seen.
TEST_F(Gupy, AnAnswerMayOpenAnotherQuestion) {
  world->Employers.Put(Obstacle::LateQuestion);
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(dry.Blocked, ElementsAre(EndsWith("/answers"))) << "one try is enough to know";
  const auto permit = reviewed(dry);
  const auto sent = apply(english, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
  // If the question had been left out, `[]` would give an empty string and the comparison would
  // fail.
  EXPECT_EQ(stored(world->Employers.Applications())["late_question"], "I like well-made tools.");
}

// The same description is used twice, first with its limit lowered to 2, then unchanged. That the
// second goes through to the end shows that the limit alone stopped the first.
TEST_F(Gupy, AnInstalledDescriptionLimitsTheSteps) {
  const auto original = world->Recipes->Find("firstparty.gupy");
  // A replacement in the raw text: it takes effect only if the description spells the limit
  // exactly like this.
  const auto few = adapters::LoadRecipe(text::replaceAll(original->Raw(), "\"maxSteps\": 12", "\"maxSteps\": 2"));
  ASSERT_TRUE(few) << few.error().text();
  adapters = {RecipeAdapter(adapters::BindRecipe(*few, adapters::Origin::Verified).value())};
  const auto outcome = apply(english);
  ASSERT_TRUE(outcome.Err) << told(outcome);
  EXPECT_EQ(outcome.Err->text(), "apply: more than 2 Gupy steps");

  adapters = {RecipeAdapter(adapters::BindRecipe(original, adapters::Origin::Verified).value())};
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  EXPECT_TRUE(apply(english, &permit).Submitted);
}

}  // namespace
}  // namespace quillon::flows
