// Sólides: from the posting through the curriculum's tabs to the confirmation, and what only the candidate can do.
#include "flows/test_road.h"
#include "i18n/i18n.h"
#include "profile/answer_keys.h"

namespace quillon::flows {
namespace {

// The last digit decides what comes in the way.
std::string posting(int last) { return fmt::format("https://acme.vagas.solides.com.br/vaga/1234{}", last); }

// The fixture holds one candidate whose profile and saved answers are enough to fill the whole
// curriculum. A test calls apply with no permit for a dry run, turns its outcome into a permit
// with reviewed, and calls apply again with that permit to send. What the site took is then read
// from world->Employers: Drafts for saved curricula, Applications for sent ones, Sends for the
// requests that left the tab.
struct Solides : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    job.Location = "São Paulo, Brazil";
    profile.Experience = {{.Company = "Initech", .Title = "Backend Engineer", .Start = "2018", .Current = true}};
    profile.Education = {{.School = "USP", .Degree = "Bachelor's degree", .Field = "Computer Science"}};
    profile.Languages = {{.Name = "English", .Level = "Advanced"}};
    profile.Skills = {"PostgreSQL", "SQL"};
    save("cpf", "11144477735");
    save("date_of_birth", "1990-02-01");
    save("desired_salary:brl", "8000");
    // This answer has to stay the last one that SetUp adds: WhoHasMovedLivesInOnePlace takes the
    // postal code away with pop_back.
    profile.Answers.push_back({.Key = profile::QuestionKey("CEP"), .Question = "CEP", .Text = "01310-100"});
    signIn();
  }
  void save(std::string key, std::string text) {
    profile.Answers.push_back({.Key = std::move(key), .Text = std::move(text)});
  }
  static void signIn() { RoadTest::signIn("https://auth.vagas.solides.com.br/sign-in?email=ana@example.com"); }
  // Forget also drops who was signed in, so the sign-in has to come after it. The profile and its
  // answers stay as they are.
  void startAnew() const {
    world->Employers.Forget();
    signIn();
  }
  // For runs that must stop before anything is sent. The error has to match to the letter.
  // ASSERT_TRUE leaves only this helper, so a test that calls it goes on with its next case after
  // a failure.
  void expectError(const forms::Outcome& outcome, std::string_view text) const {
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_EQ(outcome.Err->text(), text) << told(outcome);
    EXPECT_FALSE(outcome.Submitted);
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  }
  // Lays the fields of the given applications into one map. When several hold the same name, the
  // last one wins, so after repeated saves the newest value is what a test sees.
  static Values stored(const std::vector<standins::Application>& applications) {
    Values values;
    for (const auto& application : applications)
      for (const auto& [name, value] : application.Fields) values[name] = value;
    return values;
  }
};

// Three runs over one posting: the dry run saves the curriculum and stops, the run with the permit
// sends it, and a third with the same permit finds it sent and must not click again.
TEST_F(Solides, TheCurriculumIsFilledReviewedAndSentOnce) {
  world->Employers.Put(Obstacle::Chatter);
  const auto dry = apply(posting(1));
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
  EXPECT_FALSE(dry.Clicked || dry.Submitted);
  EXPECT_THAT(broken, IsEmpty());
  EXPECT_THAT(world->Employers.Applications(), IsEmpty()) << "a saved curriculum is no application";
  EXPECT_THAT(world->Employers.Sends(), SizeIs(1)) << "all that left the tab";
  EXPECT_THAT(dry.Blocked, Contains("POST https://metrics.chatter.example/fetch")) << "and what it wanted beside it";
  EXPECT_THAT(dry.SideEffects, testing::ElementsAre(store::SideEffect(store::EffectDraftSave)));
  // After the dry run, the button that sends must stand disabled in the tab that is kept.
  EXPECT_TRUE(*world->Engine->Kept()->Call<bool>(Context(), "() => document.querySelector('[data-sends]').disabled"));
  // The values are compared as the page's masks leave them, not as the profile holds them:
  // 11144477735 becomes 111.444.777-35, 1990-02-01 becomes 01/02/1990 and 8000 becomes R$
  // 8.000,00. Optional fields that the profile can't answer are expected as empty strings, so a
  // guess in one of them fails the test too.
  const Values expected{{"about.name", "Ana Maria Souza"},
                        {"about.cpf", "111.444.777-35"},
                        {"about.birthDate", "01/02/1990"},
                        {"about.email", "ana@example.com"},
                        {"about.secondaryEmail", ""},
                        {"about.phone", "(11) 98765-4321"},
                        {"about.zipCode", "01310-100"},
                        {"about.state", "São Paulo"},
                        {"about.city", "São Paulo"},
                        {"experience.0.company", "Initech"},
                        {"experience.0.role", "Backend Engineer"},
                        {"education.0.level", "Ensino superior"},
                        {"education.0.institution", "I like well-made tools."},
                        {"skills.0.level", "3"},
                        {"skills.1.level", "1"},  // nothing in the profile speaks of Kubernetes
                        {"languages.0.level", "3"},
                        {"other.salary", "R$\u00a08.000,00"},
                        {"other.instagram", ""},
                        {"other.facebook", ""},
                        {"other.videoUrl", ""},
                        {"other.recommendation", "Não"},
                        {"other.killerQuestions.0", "I like well-made tools."},
                        {"other.killerQuestions.1", "Não"},
                        {"other.killerQuestions.2", "Noite"}};
  EXPECT_EQ(stored(world->Employers.Drafts()), expected) << told(dry);

  world->Employers.Put(Obstacle::CookieBanner);
  const auto permit = reviewed(dry);
  const auto sent = apply(posting(1), &permit);
  ASSERT_FALSE(sent.Err) << told(sent);
  EXPECT_TRUE(sent.Clicked && sent.Submitted);
  EXPECT_EQ(sent.Confirmation, "Candidatura efetuada com sucesso!");
  EXPECT_THAT(world->Employers.Applications(), SizeIs(1));
  Values taken = stored(world->Employers.Applications());
  // The sent application names its vacancy, which the saved draft doesn't. Without that field both
  // must hold the same values, so nothing changed between the review and the sending.
  taken.erase("vacancy");
  EXPECT_EQ(taken, expected) << told(sent);

  // The permit is still at hand here, so it is the page's own word that the application was sent
  // that has to stop the run.
  const auto again = apply(posting(1), &permit);
  ASSERT_TRUE(again.Err);
  EXPECT_EQ(again.Err->text(), "apply: application form not found: Sólides shows this application as already sent");
  EXPECT_FALSE(again.Clicked || again.Submitted);
}

TEST_F(Solides, ASlowSiteGetsItsTime) {
  slowDown();
  const auto dry = apply(posting(1));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(posting(1), &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  // The state is read from the application and not from the draft, so both runs have to get
  // through at the slow pace.
  EXPECT_EQ(stored(world->Employers.Applications())["about.state"], "São Paulo");
}

TEST_F(Solides, WhatAMaskWouldSpoilIsNotTyped) {
  // Puts another CPF and date of birth into the saved answers, starts the site afresh so that no
  // earlier curriculum fills the fields, and returns the dry run's report as text.
  const auto told_ = [&](std::string_view cpf, std::string_view born) {
    for (auto& answer : profile.Answers) {
      if (answer.Key == "cpf") answer.Text = cpf;
      if (answer.Key == "date_of_birth") answer.Text = born;
    }
    world->Employers.Forget();
    signIn();
    return told(apply(posting(1)));
  };
  // A short date is read first and written out in full before it is typed: 14/3/79 becomes
  // 14/03/1979. The mask alone would have put the digits 14379 in the wrong places.
  EXPECT_THAT(told_("11144477735", "14/3/79"), HasSubstr("\"14/03/1979\""));
  EXPECT_THAT(told_("11144477735", "spring 1979"), HasSubstr("\"spring 1979\" is not a date"));
  // The check digits of 111444777 are 35, so a number that ends in 36 is a slip. The field stays
  // empty and the report says why.
  EXPECT_THAT(told_("11144477736", "14/3/79"), HasSubstr("CPF [text * ?] = \"\" (skipped) the CPF in your answers"));
}

TEST_F(Solides, WhatOnlyTheCandidateCanDo) {
  const auto step = [](std::string_view why) { return fmt::format("{}: {}", adapters::ErrUserStep, why); };
  expectError(apply(posting(6)), step("the posting requires a driver's license (CNH): save that you have one in your "
                                      "answers, or open it on Sólides yourself"));
  // The language holds for the whole program, so it is set back to English before the next
  // expectation is read.
  i18n::Set(i18n::Portuguese);
  expectError(apply(posting(7)), step("a vaga pede que você confirme que atende aos requisitos (vaga afirmativa ou "
                                      "exclusiva para PCD): abra-a na Sólides"));
  i18n::Set(i18n::English);
  // The test is asked for only once the curriculum is done. The outcome therefore carries the
  // filled fields as well as the error, unlike a run that stops at the posting.
  const auto untested = apply(posting(8));
  expectError(untested, step("Sólides asks for its Profiler (a behavioural test) before it sends the application: take "
                             "it on Sólides yourself, then run this again"));
  EXPECT_THAT(untested.Fields, testing::Not(IsEmpty()));
  world->Employers.Put(Obstacle::Captcha);
  expectError(apply(posting(1)), adapters::ErrCaptchaToSolve.text());

  world->Employers.Forget();  // and with it who was signed in
  clock = &hasty;
  expectError(apply(posting(1)), adapters::ErrSolidesSignIn.text());
  EXPECT_THAT(world->Employers.Sends(), IsEmpty()) << "nobody signs in for him";
}

TEST_F(Solides, WhatStandsInPlaceOfTheCurriculum) {
  clock = &hasty;
  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingClosed},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall}};
  for (const auto& [obstacle, error] : walls) {
    startAnew();
    world->Employers.Put(obstacle);
    expectError(apply(posting(1)), error.text());
  }
  startAnew();
  // The address has no posting number, so no page of a curriculum can be worked out from it. The
  // error shows the address without its query.
  expectError(apply("https://acme.vagas.solides.com.br/sobre?de=mim"),
              "apply: application form not found: no Sólides posting id in https://acme.vagas.solides.com.br/sobre");
}

TEST_F(Solides, WhatComesOfTheClick) {
  // One dry run of posting 1 gives the permit for all the cases, also for the one that applies to
  // posting 9.
  const auto dry = apply(posting(1));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  struct Case {
    std::optional<Obstacle> obstacle;
    std::string error;         // its end
    int last = 1;              // of the posting
    std::string instead = "";  // what the page's button does without sending anything
  };
  // Members that are left out keep their defaults: posting 1 and the page's own button. The error
  // is compared by its end, since its beginning may differ.
  const Case cases[] = {{{}, "this CPF is on another Sólides account (HTTP 409)", 9},
                        {{}, "did not send the application (no request after the click)", 1, "0"},
                        {{},
                         "take it on Sólides yourself, then run this again",
                         1,
                         "document.body.insertAdjacentHTML('beforeend', '<button>Preencher Profiler</button>')"},
                        {Obstacle::Refused, "Sólides answered HTTP 422: Falha ao finalizar a candidatura"},
                        {Obstacle::RefusedQuietly, adapters::ErrNoConfirmation.text()},
                        {Obstacle::OwnThankYou, adapters::ErrNoConfirmation.text()}};  // its own words are missing
  for (const auto& [obstacle, error, last, instead] : cases) {
    SCOPED_TRACE(error);
    startAnew();
    if (obstacle) world->Employers.Put(*obstacle);
    // The hook acts only when the phase is "submitting". Until then the form is filled with the
    // usual clock and the untouched button, so each case differs only in what follows the click.
    onProgress = [&](std::string_view phase) {
      if (phase != "submitting") return;
      run->Clock = &hasty;
      if (instead.empty()) return;
      // The text becomes the body of an arrow function: "0" gives a button that does nothing, and
      // the longer one puts a Profiler button on the page.
      EXPECT_TRUE(run->Tab.Call(
          run->Life, fmt::format("() => {{ document.querySelector('[data-sends]').onclick = () => {} }}", instead)));
    };
    const auto outcome = apply(posting(last), &permit);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_THAT(outcome.Err->text(), EndsWith(error)) << told(outcome);
    // Clicked has to agree with countsForNothing: an error that it accepts leaves Clicked false,
    // and any other error leaves it true.
    EXPECT_EQ(outcome.Clicked, !countsForNothing(*outcome.Err));
    EXPECT_FALSE(outcome.Submitted);
  }
}

TEST_F(Solides, WhoHasMovedLivesInOnePlace) {
  ASSERT_FALSE(apply(posting(1)).Err);
  Values held = stored(world->Employers.Drafts());
  EXPECT_EQ(held["about.city"] + ", " + held["about.state"] + ", " + held["about.zipCode"],
            "São Paulo, São Paulo, 01310-100");
  // SetUp added the postal code last, so this removes that answer and no other.
  profile.Answers.pop_back();  // the new postal code isn't known
  // The site isn't reset between the rounds, so each one meets the curriculum of the round before.
  // São Paulo stands between two towns of Minas Gerais, which makes the state change every time.
  // The first two places give only the town, from which the state is looked up; "Itabira, MG"
  // names it by its code.
  for (const auto& [location, city] :
       {std::pair("Belo Horizonte, Brazil", "Belo Horizonte"), std::pair("São Paulo, Brazil", "São Paulo"),
        std::pair("Itabira, MG", "Itabira")}) {
    profile.Basics.Location = location;
    const auto dry = apply(posting(1));
    ASSERT_FALSE(dry.Err) << told(dry);
    held = stored(world->Employers.Drafts());
    EXPECT_EQ(held["about.city"], city);
    // The pairs hold plain character pointers. Without the string_view, the comparison would be
    // between addresses and not between texts.
    EXPECT_EQ(held["about.state"], std::string_view(city) == "São Paulo" ? "São Paulo" : "Minas Gerais") << told(dry);
    // The first run saved 01310-100. It belongs to the old address and the new one isn't known, so
    // the field has to be emptied and not kept.
    EXPECT_EQ(held["about.zipCode"], "") << told(dry);
  }
}

TEST_F(Solides, TheLastButtonMayHaveOtherWords) {
  const auto dry = apply(posting(5));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // The button has to be recognized in both runs: in the dry one to know that the end is reached,
  // in this one to press it.
  const auto sent = apply(posting(5), &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

TEST_F(Solides, AnAnswerMayOpenAnotherQuestion) {
  clock = &Clock::system();  // the page takes its time to ask
  world->Employers.Put(Obstacle::LateQuestion);
  const auto dry = apply(posting(1));
  ASSERT_FALSE(dry.Err) << told(dry);
  // The question appears only after another answer, so finding it in the draft shows that the tab
  // was looked over again before it was saved.
  EXPECT_EQ(stored(world->Employers.Drafts())["late_question"], "I like well-made tools.");
}

TEST_F(Solides, NewQuestionsAreShownFirst) {
  clock = &Clock::system();
  expectNewQuestionsAreShownFirst(posting(1));
}

TEST_F(Solides, WhatTheSiteObjectsToIsShownToTheUser) {
  // Adds a required field to the first tab just as its filling is announced. The phase that the
  // hook is given isn't enough to tell the tabs apart, so the last progress line is compared.
  onProgress = [&](std::string_view) {
    if (progress.back() != "filling: Sólides: sobre") return;
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      const field = document.createElement('input');
      field.setAttribute('aria-label', 'Órgão emissor');
      field.dataset.needed = field.dataset.qlSkip = '';
      document.querySelector('form').firstElementChild.after(field);
    })js"));
  };
  const auto dry = apply(posting(1));
  ASSERT_FALSE(dry.Err) << told(dry);
  // The site's objection is reported on the field itself and the run ends without an error. No
  // request leaves the tab, because the tab with the gap is never saved.
  EXPECT_THAT(told(dry), HasSubstr("Órgão emissor [text * ?] = \"\" (skipped) the form says: Campo obrigatório"));
  EXPECT_THAT(world->Employers.Sends(), IsEmpty());
}

TEST_F(Solides, ACurriculumThatIsNotTakenIsSaidSo) {
  // The site forgets the candidate while the last tab is being filled, so the save that follows is
  // turned down. The site's own message has to reach the error.
  onProgress = [&](std::string_view) {
    if (progress.back() == "filling: Sólides: outros") world->Employers.Forget();
  };
  expectError(apply(posting(1)), "apply: Sólides did not save the curriculum: Houve uma falha ao salvar os dados");
}

TEST_F(Solides, AnInstalledDescriptionLimitsTheTabs) {
  const auto original = world->Recipes->Find("firstparty.solides");
  // The limit is changed in the recipe's raw text, so the words here must match it exactly, spaces
  // included. Otherwise the recipe would stay as it was and the error below would not come.
  const auto few = adapters::LoadRecipe(text::replaceAll(original->Raw(), "\"maxSteps\": 8", "\"maxSteps\": 1"));
  ASSERT_TRUE(few) << few.error().text();
  adapters = {RecipeAdapter(adapters::BindRecipe(*few, adapters::Origin::Verified).value())};
  expectError(apply(posting(1)), "apply: more than 1 Sólides steps");

  adapters = {RecipeAdapter(adapters::BindRecipe(original, adapters::Origin::Verified).value())};
  // Posting 6 stops in WhatOnlyTheCandidateCanDo because nothing is saved about a license. With
  // this answer it goes through to the end.
  save("drivers_license", "Yes");
  const auto dry = apply(posting(6));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(posting(6), &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

}  // namespace
}  // namespace quillon::flows
