// SmartRecruiters: from the posting through both panes to the confirmation.
#include "flows/site_flow.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using standins::Obstacle;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Values = std::map<std::string, std::string>;

// The employer's name in the path decides the language the tests expect: English words for Acme,
// Portuguese ones for acme-brasil.
constexpr std::string_view english = "https://jobs.smartrecruiters.com/Acme/743999912345678-backend-engineer";
constexpr std::string_view portuguese = "https://jobs.smartrecruiters.com/acme-brasil/743999912345678-backend";

struct SmartRecruiters : RoadTest {
  // Gives the paths of all sends on record, not just those of files. That is why a list with one
  // element proves that nothing else has left the tab.
  std::vector<std::string> uploads() const {
    std::vector<std::string> paths;
    for (const auto& send : world->Employers.Sends()) paths.push_back(send.Path);
    return paths;
  }
};

TEST_F(SmartRecruiters, FormsAreFilledReviewedAndSentOnce) {
  profile.Basics.Links = {{.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/ana"}};
  struct Case {
    std::string_view posting, yes, confirmation;
  };
  // Only the word for yes is kept here; the expected word for no is worked out from it further
  // down.
  const Case cases[] = {{english, "Yes", "Application submitted"}, {portuguese, "Sim", "Candidatura enviada"}};
  for (const auto& [posting, yes, confirmation] : cases) {
    SCOPED_TRACE(posting);
    // Without this the second posting would be checked against the sends and applications of the
    // first.
    world->Employers.Forget();
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_THAT(broken, IsEmpty());
    EXPECT_FALSE(dry.Clicked || dry.Submitted);
    // Exactly one request may leave in a dry run, that of the file; the site's attempt to have it
    // parsed must show up among the blocked ones.
    EXPECT_THAT(uploads(), ElementsAre(testing::EndsWith("/attachment/resume"))) << "all that left the tab";
    EXPECT_THAT(dry.Blocked, ElementsAre(testing::EndsWith("/resume/parse"))) << "and what it wanted beside it";
    EXPECT_THAT(dry.SideEffects, ElementsAre(store::SideEffect(store::EffectUpload)));
    // The form stays open after a dry run, so its send button has to be disabled. The call has a
    // limit of ten seconds, so a page that doesn't answer can't hang the test.
    EXPECT_TRUE(*world->Engine->Kept()->Call<bool>(Context().withTimeout(10s), R"(() =>
        document.querySelector('[data-test="footer-submit"]').shadowRoot.querySelector('button').disabled)"));

    const auto permit = reviewed(dry);
    // The same posting again, now with the permit from the report of the dry run: only this run
    // may click.
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_TRUE(sent.Clicked && sent.Submitted);
    EXPECT_EQ(sent.Confirmation, confirmation);
    const auto taken = world->Employers.Applications();
    ASSERT_EQ(taken.size(), 1u);
    // Collected into a map, so the order in which the fields arrived plays no part in the
    // comparison.
    Values stored;
    for (const auto& [name, value] : taken[0].Fields) stored[name] = value;
    // All names and values must match, with none to spare. The answer to question-2 follows from
    // the posting's yes: "Yes" gives "No", and "Sim" gives "Não".
    EXPECT_EQ(stored, (Values{{"first-name-input", "Ana"},
                              {"last-name-input", "Maria Souza"},
                              {"email-input", "ana@example.com"},
                              {"confirm-email-input", "ana@example.com"},
                              {"location-input", "São Paulo, São Paulo, Brazil"},
                              {"phone-number-input", "+55 11 98765-4321"},
                              {"linkedin-input", "https://www.linkedin.com/in/ana"},
                              {"hiring-manager-message-input", "I like well-made tools."},
                              {"question-1", std::string(yes)},
                              {"question-2", yes == "Yes" ? "No" : "Não"},
                              {"question-3", "60000"},
                              {"consent", "true"}}));
    ASSERT_EQ(taken[0].Files.size(), 1u);
    EXPECT_EQ(taken[0].Files[0].Name, "resume.pdf");
    EXPECT_EQ(taken[0].Files[0].Content, "%PDF-1.7 resume");
  }
}

TEST_F(SmartRecruiters, WhatStandsInPlaceOfTheForm) {
  // Set before the first round, so it holds for the walls and for the partner's test alike.
  clock = &hasty;
  const std::pair<Obstacle, Error> walls[] = {{Obstacle::Closed, adapters::ErrPostingExpired},
                                              {Obstacle::SignInWall, adapters::ErrLoginWall},
                                              {Obstacle::CaptchaWall, adapters::ErrCaptchaWall},
                                              {Obstacle::Captcha, adapters::ErrCaptchaToSolve}};
  for (const auto& [obstacle, error] : walls) {
    // Forgetting comes first and the new obstacle after it, so that each round meets one obstacle
    // only.
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(english);
    ASSERT_TRUE(outcome.Err) << error.text() << told(outcome);
    EXPECT_EQ(outcome.Err->text(), error.text());
  }
  // The captcha of the last round would stand in the way of the test that is wanted now.
  world->Employers.Forget();
  const auto test = apply("https://jobs.smartrecruiters.com/AcmeAssess/743999912345678-backend-engineer");
  ASSERT_TRUE(test.Err) << told(test);
  EXPECT_EQ(test.Err->text(), adapters::ErrAssessmentStep.text());
  // The partner's test comes after the form, so the fields filled in before it must still be
  // reported with the error.
  EXPECT_THAT(test.Fields, testing::Not(IsEmpty())) << "what was filled in until then";
}

TEST_F(SmartRecruiters, WhatComesOfTheClick) {
  // Done before the clock is changed, so the permit comes from a dry run with the usual time.
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  clock = &hasty;
  struct Case {
    Obstacle obstacle;
    std::string error;  // its end; empty: the application was confirmed
  };
  // The first two must end in a confirmed application, in spite of a banner or the employer's own
  // words of thanks; the other two must not, and each has its own ending of the error.
  const Case cases[] = {{Obstacle::CookieBanner, ""},
                        {Obstacle::OwnThankYou, ""},
                        {Obstacle::Refused, "/application)"},
                        {Obstacle::RefusedQuietly, "no confirmation detected"}};
  for (const auto& [obstacle, error] : cases) {
    SCOPED_TRACE(int(obstacle));
    world->Employers.Forget();
    world->Employers.Put(obstacle);
    const auto outcome = apply(english, &permit);
    // Expected in all four cases, the refused ones included: the button was pressed, whatever came
    // of it.
    EXPECT_TRUE(outcome.Clicked) << told(outcome);
    EXPECT_EQ(outcome.Submitted, error.empty()) << told(outcome) << outcome.Confirmation;
    if (!error.empty() && outcome.Err) { EXPECT_THAT(outcome.Err->text(), testing::EndsWith(error)); }
    // What the employer holds has to agree with what the run says: one application when it was
    // confirmed, none otherwise.
    EXPECT_EQ(world->Employers.Applications().size(), error.empty() ? 1u : 0u);
  }
}

// The site may still have the résumé of another application, and keep it when the new one isn't taken.
TEST_F(SmartRecruiters, OnlyTheResumeOfThisRunCounts) {
  const auto dry = apply(english);
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  clock = &hasty;
  // One old file has the very name of the new one and the other hasn't, so neither a matching name
  // nor just any listed file may pass for the upload.
  for (const std::string_view old : {"resume.pdf", "Ana 2019.pdf"}) {
    SCOPED_TRACE(old);
    world->Employers.Forget();
    // Puts the old file in place just before the upload, and turns the upload into a function that
    // does nothing. The zone then has a file and a value, though this run has sent none.
    onProgress = [&](std::string_view phase) {
      if (phase != "uploading") return;
      EXPECT_TRUE(run->Tab.Call(run->Life, R"js(name => {
        const zone = document.querySelector('spl-dropzone');
        const item = document.createElement('span');
        item.className = 'c-spl-file-list-item-name';
        item.textContent = name;
        zone.list.replaceChildren(item);
        zone.value = 'https://jobs.smartrecruiters.com/old';
        zone.upload = () => {};
      })js",
                                old));
    };
    const auto outcome = apply(english, &permit);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_TRUE(outcome.Err->is(adapters::ErrFieldsNeedReview)) << told(outcome);
    // The résumé is expected to be the first field of the report; at() throws if there are no
    // fields at all.
    EXPECT_EQ(outcome.Fields.at(0).Err, "the resume did not upload");
    EXPECT_FALSE(outcome.Clicked);
    EXPECT_THAT(world->Employers.Sends(), IsEmpty());
  }
}

TEST_F(SmartRecruiters, AnInstalledDescriptionStaysOnItsSite) {
  const auto recipe = world->Recipes->Find("firstparty.smartrecruiters");
  // Replaces the whole list of adapters, so the run can only use the recipe as an installed
  // description.
  adapters = {RecipeAdapter(adapters::BindRecipe(recipe, adapters::Origin::Verified).value())};
  // Filled in by the callback during the dry run and compared after it, which also fails the test
  // if the phase never came: the text would be empty.
  std::string refused;
  onProgress = [&](std::string_view phase) {
    if (phase != "reviewing") return;
    // The third argument confines the run to the site of the recipe, so a link to another host
    // must be refused.
    refused =
        FollowLink(*run, *recipe, true, "https://elsewhere.example/oneclick-ui/", "SmartRecruiters form destination")
            .error()
            .text();
    // Even a run that isn't confined must not follow a link that is a script and no web address.
    EXPECT_TRUE(
        FollowLink(*run, *recipe, false, "javascript:alert(1)", "").error().is(adapters::ErrRecipeNotAuthorized));
  };
  const auto dry = apply(english);
  // Both links were refused in the middle of this run, and it still has to end well: a refusal
  // must leave the form as it was.
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_EQ(refused, "apply: recipe not authorized: SmartRecruiters form destination");
  // The sending run goes without the callback, so the links aren't tried again.
  onProgress = nullptr;
  const auto permit = reviewed(dry);
  const auto sent = apply(english, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

}  // namespace
}  // namespace quillon::flows
