// SmartRecruiters: from the posting through both panes to the confirmation.
#include "flows/site_flow.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

// The two postings differ in the employer part of the path: the tests expect English answers and
// an English confirmation from the first and Portuguese ones from the second.
constexpr std::string_view english = "https://jobs.smartrecruiters.com/Acme/743999912345678-backend-engineer";
constexpr std::string_view portuguese = "https://jobs.smartrecruiters.com/acme-brasil/743999912345678-backend";

// Adds to the shared road the two things these tests need again and again: the adapter of an
// installed description, and the permit that comes of a dry run of the English posting.
struct SmartRecruiters : RoadTest {
  // Binds the recipe of this site as a verified one and returns it as the sole adapter, so a run
  // can't fall back on a shipped one.
  apply::Adapters installed() const {
    return {RecipeAdapter(
        adapters::BindRecipe(world->Recipes->Find("firstparty.smartrecruiters"), adapters::Origin::Verified).value())};
  }
  // A failed dry run is only noted here, because an ASSERT can't stand in a function that returns
  // a value; the permit is then made from whatever the outcome holds.
  forms::Permit afterDryRun() {
    const auto dry = apply(english);
    EXPECT_FALSE(dry.Err) << told(dry);
    return reviewed(dry);
  }
};

TEST_F(SmartRecruiters, FormsAreFilledReviewedAndSentOnce) {
  // Just one link is in the profile. The form's Facebook, Twitter and website fields have none to
  // match, so the expected values below show the free-text answer in them.
  profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/ana"}};
  struct Case {
    std::string_view posting;
    bool confined;  // by an installed description, which never leaves its site
    std::string yes, no, confirmation;
  };
  const Case cases[] = {{english, false, "Yes", "No", "Application submitted!"},
                        {portuguese, true, "Sim", "Não", "Candidatura enviada!"}};
  for (const auto& [posting, confined, yes, no, confirmation] : cases) {
    SCOPED_TRACE(posting);
    // The sends and applications are counted below, so each round has to start with none left from
    // the one before.
    world->Employers.Forget();
    adapters = confined ? installed() : shippedAdapters(*world->Recipes);
    // No permit is passed, which makes this a dry run: it fills in the form and must neither click
    // nor submit.
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_THAT(broken, IsEmpty());
    EXPECT_FALSE(dry.Clicked || dry.Submitted);
    // The résumé has to be uploaded for the form to be complete, so this one request is allowed
    // even in a dry run; the site's wish to parse the file is held back and listed as blocked.
    const auto sends = world->Employers.Sends();
    ASSERT_EQ(sends.size(), 1u);
    EXPECT_THAT(sends[0].Path, EndsWith("/attachment/resume")) << "all that left the tab";
    EXPECT_THAT(dry.Blocked, ElementsAre(EndsWith("/resume/parse"))) << "and what it wanted beside it";
    EXPECT_THAT(dry.SideEffects, ElementsAre(store::SideEffect(store::EffectUpload)));
    // The page kept after the dry run must not offer a working send button. The button sits in the
    // shadow root of another element, where a selector from the document doesn't reach it, hence
    // the two steps.
    EXPECT_TRUE(*world->Engine->Kept()->Call<bool>(Context(), R"(() =>
        document.querySelector('[data-test="footer-submit"] spl-button').shadowRoot.querySelector('button').disabled)"));

    // The permit is made from what the dry run reported, and the second run is the one that may
    // click.
    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_TRUE(sent.Clicked && sent.Submitted);
    EXPECT_EQ(sent.Confirmation, confirmation);
    const auto taken = world->Employers.Applications();
    // The posting was opened by two runs, yet only the one with the permit may leave an
    // application behind.
    ASSERT_EQ(taken.size(), 1u);
    // The whole map is compared, so a field too many fails the test just like a wrong value. There
    // is no question-4 in it, for example: a value stored under that name would be an error.
    EXPECT_EQ(valuesOf(taken), (Values{{"first-name-input", "Ana Maria"},
                                       {"last-name-input", "Souza"},
                                       {"email-input", "ana@example.com"},
                                       {"confirm-email-input", "ana@example.com"},
                                       {"city", "São Paulo, São Paulo, Brazil"},
                                       {"phone", "+55 11 98765-4321"},
                                       {"linkedin-input", "https://www.linkedin.com/in/ana"},
                                       {"facebook-input", "I like well-made tools."},
                                       {"twitter-input", "I like well-made tools."},
                                       {"website-input", "I like well-made tools."},
                                       {"hiring-manager-message-input", "I like well-made tools."},
                                       {"question-1", yes},
                                       {"question-2", no},
                                       {"question-3", "60000"},
                                       {"question-5", "true"},
                                       {"question-6", confined ? "Prefiro não responder" : "I don't wish to answer"},
                                       {"consent", "true"}}))
        << told(dry) << told(sent);
    ASSERT_EQ(taken[0].Files.size(), 1u);
    EXPECT_EQ(taken[0].Files[0].Name, "resume.pdf");
    EXPECT_EQ(taken[0].Files[0].Content, "%PDF-1.7 resume");
  }
}

// Its scripts come seconds after the page, those of the questions after the page that holds them, and so do all
// answers.
TEST_F(SmartRecruiters, ASlowSiteGetsItsTime) {
  // Holds for both runs below, so the sending run has to be as patient as the dry one.
  slowDown();
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  // The salary question belongs to those that come late; finding it in the report shows that the
  // run waited for them and didn't take the pane for an empty one.
  EXPECT_THAT(told(dry), HasSubstr("What is your expected salary?"));
  const auto permit = reviewed(dry);
  const auto sent = apply(english, &permit);
  ASSERT_TRUE(sent.Submitted) << told(sent);
  EXPECT_EQ(valuesOf(world->Employers.Applications())["question-3"], "60000");
}

TEST_F(SmartRecruiters, WhatStandsInTheWay) {
  // Each obstacle must end in an error of its own, since the user has to do something different
  // about each.
  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingExpired},
                                              {Obstacle::SignInWall, adapters::ErrLoginWall},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall},
                                              {Obstacle::Captcha, adapters::ErrCaptchaToSolve}};
  for (const auto& [obstacle, error] : walls) {
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    clock = obstacle == Obstacle::Captcha
                ? &brisk
                : static_cast<const Clock*>(&hasty);  // that one is met at the end of the form
    const auto outcome = apply(english);
    ASSERT_TRUE(outcome.Err) << error.text() << told(outcome);
    // The texts have to be equal, so the plain error is expected here, with no detail behind it.
    EXPECT_EQ(outcome.Err->text(), error.text());
  }
  // Takes away the captcha of the last round, which would otherwise be met before the partner's
  // test.
  world->Employers.Forget();
  clock = &brisk;
  const auto test = apply("https://jobs.smartrecruiters.com/AcmeAssess/743999912345678-backend-engineer");
  ASSERT_TRUE(test.Err) << told(test);
  EXPECT_EQ(test.Err->text(), adapters::ErrAssessmentStep.text());
  EXPECT_THAT(test.Fields, testing::Not(IsEmpty())) << "what was filled in until then";
}

TEST_F(SmartRecruiters, WhatAPageObjectsToIsShownToTheUser) {
  // The page is changed from within the run, at the moment it starts to fill, because the field
  // doesn't exist before the form is open.
  onProgress = [&](std::string_view phase) {
    if (phase != "filling") return;
    // The new getter hides the component's own value, so whatever is written reads back as empty
    // and the page objects to it. The phase may come more than once, and a property defined this
    // way can't be given another getter without an exception; the flag makes later calls return
    // early.
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      const field = document.querySelector('spl-input#website-input');
      if (field.needed) return;
      Object.defineProperty(field, 'value', {get: () => ''});
      field.needed = true;
    })js"));
  };
  const auto dry = apply(english);
  // An objection of the page is no error in a dry run: it goes into the report, next to the field,
  // for the user to see.
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(told(dry), HasSubstr("(llm) the form says: This field is required"));
}

TEST_F(SmartRecruiters, AFormMayHaveOnePageOnly) {
  // Here the first page is the last one too, so the run must come to the send button without any
  // step to a next page.
  constexpr std::string_view posting = "https://jobs.smartrecruiters.com/AcmePlain/743999912345678-backend-engineer";
  const auto dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(posting, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

TEST_F(SmartRecruiters, AFormMayHaveMorePages) {
  constexpr std::string_view posting = "https://jobs.smartrecruiters.com/AcmeThree/743999912345678-backend-engineer";
  const auto dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(posting, &permit);
  ASSERT_FALSE(sent.Err) << told(sent);
  const auto taken = world->Employers.Applications();
  ASSERT_EQ(taken.size(), 1u);
  // Both answers must be in the one application, so what was filled in on one page has to last
  // until the form is sent from another.
  EXPECT_EQ(taken[0].value("why"), "I like well-made tools.");
  EXPECT_EQ(taken[0].value("question-3"), "60000");
}

TEST_F(SmartRecruiters, WhatALaterPageAsksIsSentFromThere) {
  constexpr std::string_view posting = "https://jobs.smartrecruiters.com/AcmeThree/743999912345678-backend-engineer";
  // Not const, unlike the other dry runs: a field is taken out of it below to make a permit that
  // lacks it.
  forms::Outcome dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto asked = std::ranges::find(dry.Fields, "Why do you want to join us?", &store::FieldResult::Label);
  // Erasing the end iterator would be undefined, so the test must stop here when the question
  // wasn't reported.
  ASSERT_NE(asked, dry.Fields.end()) << told(dry);
  // Has to be made before the erasure, which changes the outcome that both permits come from.
  const auto all = reviewed(dry);
  dry.Fields.erase(asked);
  const auto fewer = reviewed(dry);
  // The user hasn't seen the question according to this permit, so the run has to stop before the
  // click.
  const auto stopped = apply(posting, &fewer);
  ASSERT_TRUE(stopped.Err && !stopped.Clicked) << told(stopped);
  // Clears the record of opened pages, so that the count at the end is that of the last run alone.
  world->Proxy->forget();
  const auto sent = apply(posting, &all);
  EXPECT_TRUE(sent.Submitted) << told(sent);
  // No page was loaded again: the run with the full permit went on in the form where the other one
  // had stopped.
  EXPECT_EQ(pagesOpened(), 0u);
}

TEST_F(SmartRecruiters, WhatComesOfTheClick) {
  const auto permit = afterDryRun();
  onProgress = [&](std::string_view phase) {
    // Switched only now, so that filling keeps its usual time and just the wait for a confirmation
    // is hurried. The run has started already, so its own clock is set, not the one of the
    // fixture.
    if (phase == "submitting") run->Clock = &hasty;
  };
  struct Case {
    Obstacle obstacle;
    std::string error;  // its end; empty: the application was confirmed
  };
  const Case cases[] = {{Obstacle::OwnThankYou, ""},
                        {Obstacle::Refused, "(HTTP 422)"},
                        {Obstacle::RefusedQuietly, "We could not process your application."}};
  for (const auto& [obstacle, error] : cases) {
    SCOPED_TRACE(int(obstacle));
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(english, &permit);
    // A refusal by HTTP 422 is a clear no, and the click counts as none. When the refusal comes
    // with a good status, the site may have the application, and the click must stay on record to
    // keep it from being sent twice.
    EXPECT_EQ(outcome.Clicked, obstacle != Obstacle::Refused)
        << "with a friendly status it may have it" << told(outcome);
    EXPECT_EQ(outcome.Submitted, error.empty()) << told(outcome) << outcome.Confirmation;
    if (!error.empty() && outcome.Err) { EXPECT_THAT(outcome.Err->text(), EndsWith(error)); }
    EXPECT_EQ(world->Employers.Applications().size(), error.empty() ? 1u : 0u);
  }
}

// The site may still have the résumé of another application, and keep it when the new one isn't taken.
TEST_F(SmartRecruiters, OnlyTheResumeOfThisRunCounts) {
  const auto permit = afterDryRun();
  // The first name is that of this run's own file, which a comparison by name would take for
  // success; the second is a different one.
  for (const std::string_view old : {"resume.pdf", "Ana 2019.pdf"}) {
    SCOPED_TRACE(old);
    world->Employers.Forget();
    // Makes the upload zone look finished before the run uses it: an old file in the list, an
    // address as its value, and an upload that does nothing.
    onProgress = [&](std::string_view phase) {
      if (phase != "uploading") return;
      EXPECT_TRUE(run->Tab.Call(run->Life, R"js(name => {
        const zone = document.querySelector('[data-test=resume-upload]');
        const item = document.createElement('span');
        item.className = 'c-spl-file-list-item-name';
        item.textContent = name;
        zone.list.replaceChildren(item);
        zone.value = 'https://jobs.smartrecruiters.com/old';
        zone.upload = () => {};
      })js",
                                old));
      run->Clock = &hasty;
    };
    const auto outcome = apply(english, &permit);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    // Either error will do: what matters is that the run stops without a click and blames the
    // résumé.
    EXPECT_TRUE(outcome.Err->is(adapters::ErrFieldsNeedReview) || outcome.Err->is(adapters::ErrRequiredFieldsUnfilled))
        << told(outcome);
    const auto resume = std::ranges::find(outcome.Fields, "Resume", &store::FieldResult::Label);
    ASSERT_NE(resume, outcome.Fields.end()) << told(outcome);
    EXPECT_THAT(resume->Err, testing::AnyOf("the resume did not upload", "file did not attach"));
    EXPECT_FALSE(outcome.Clicked);
    // The upload was replaced by an empty function, so there is no request at all, not even that
    // of the file.
    EXPECT_THAT(world->Employers.Sends(), IsEmpty());
  }
}

}  // namespace
}  // namespace quillon::flows
