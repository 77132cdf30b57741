// Sites that a recipe describes: the whole way, and what a recipe may decide.
#include "flows/recipe_plan.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using adapters::Origin;
using testing::HasSubstr;
using testing::IsEmpty;

// The paths of lever and ashby are the same, so only the host tells these two postings apart.
constexpr std::string_view greenhouse = "https://job-boards.greenhouse.io/acme/jobs/1",
                           lever = "https://jobs.lever.co/acme/0a1b2c3d-0000-4000-8000-00000000000f",
                           ashby = "https://jobs.ashbyhq.com/acme/0a1b2c3d-0000-4000-8000-00000000000f";

// Gives the profile a work authorization on top of what RoadTest sets up, and lets a test choose
// the origin under which a recipe is bound.
struct Described : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    profile.Preferences.WorkAuthorization = "Brazilian citizen";
  }
  // A recipe that can't be bound ends in value(), not in an adapter that does nothing.
  std::shared_ptr<const apply::Adapter> bound(std::string_view id, Origin origin) {
    return RecipeAdapter(adapters::BindRecipe(world->Recipes->Find(id), origin).value());
  }
};

// Each posting is gone through twice. The run without a permit has to fill in everything and send
// nothing; the one with the permit made from it has to send exactly one application.
TEST_F(Described, FormsAreFilledReviewedAndSentOnce) {
  struct Case {
    std::string_view posting, recipe;  // a recipe from outside takes the place of this build's
    std::string_view confirmation;
  };
  const Case cases[] = {
      {greenhouse, "firstparty.greenhouse", "Acme has it!"},
      {"https://boards.greenhouse.io/acme/jobs/1", "", "Thank you for applying"},
      {"https://www.acme.example/careers?gh_jid=1", "", "Acme has it!"},
      // With a survey of the employer's own, whose questions are required.
      {"https://job-boards.greenhouse.io/acme-survey/jobs/1", "", "has it!"},
      {lever, "firstparty.lever", "Application submitted"},
      {ashby, "firstparty.ashby", "Success"},
      // Without a box for the résumé on top, and with the survey in the same form.
      {"https://www.acme-brasil.example/careers?ashby_jid=0a1b2c3d-0000-4000-8000-00000000000f", "", "Success"}};
  for (const auto& [posting, recipe, confirmation] : cases) {
    SCOPED_TRACE(posting);
    // Applications are counted below, so each case starts without those of the one before.
    world->Employers.Forget();
    // A named recipe is the only adapter of its case and is bound as verified; an empty name takes
    // the shipped ones. The origin expected of the dry run follows from this.
    adapters = recipe.empty() ? shippedAdapters(*world->Recipes) : apply::Adapters{bound(recipe, Origin::Verified)};
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_THAT(broken, IsEmpty());
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
    EXPECT_TRUE(dry.Adapter.Complete());
    EXPECT_EQ(dry.AdapterOrigin, recipe.empty() ? "bundled" : "verified");

    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_FALSE(sent.Err) << told(sent);
    EXPECT_THAT(sent.Confirmation, HasSubstr(confirmation));
    // An ASSERT, because the first application is read right after it.
    ASSERT_EQ(world->Employers.Applications().size(), 1u);
    EXPECT_THAT(broken, IsEmpty());
    const standins::Application application = world->Employers.Applications()[0];
    // Whoever says something about a disability signs it, with the day.
    if (posting == lever) {
      // The day changes from run to run, so only its form is checked: ten characters, all of them
      // digits or slashes.
      EXPECT_THAT(application.value("eeo[disabilitySignatureDate]"), testing::MatchesRegex("[0-9/]{10}"));
    }
    for (const auto* offer : {"consent[marketing]", "5c100000-0000-4000-8000-000000000012"})
      EXPECT_EQ(application.value(offer), "") << "what else he is sent only he agrees to";
  }
}

// The server sends a form long before its scripts hear what is done in it, and files take their time.
TEST_F(Described, AFormIsFilledOnceItHasComeToLife) {
  // The delays of the slow parts are to be really waited for, so this test runs on the system's
  // clock.
  clock = &Clock::system();
  for (const std::string_view posting : {greenhouse, lever, ashby}) {
    SCOPED_TRACE(posting);
    world->Employers.Forget();
    // The obstacle is put up once and not taken away between the runs, so both the filling and the
    // sending have to cope with it.
    world->Employers.Put(Obstacle::SlowParts);
    const auto dry = apply(posting);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    ASSERT_TRUE(sent.Submitted) << told(sent);
    ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
    // Whether the résumé itself arrived: a form sent before its upload was through would lack it.
    EXPECT_EQ(world->Employers.Applications()[0].Files.at(0).Name, "resume.pdf");
  }
}

TEST_F(Described, ASiteThatLooksDifferentIsLeftToTheUser) {
  // No form ever comes here, so whatever waits for one runs to its end; this clock measures those
  // waits.
  clock = &hasty;
  // The page has a heading and a button but no field at all, so looking for the form by its looks
  // finds nothing either.
  world->Proxy->prescribe(
      "jobs.lever.co/acme/0a1b2c3d-0000-4000-8000-00000000000f/apply",
      standins::Reply::html("<main id=new-form><h1>Hello Ana</h1><div role=tablist data-qa=steps>"
                            "<button id=begin aria-expanded=false>Begin, Ana</button></div></main>"));
  const auto outcome = apply(lever);
  ASSERT_TRUE(outcome.Err) << told(outcome);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrSiteChanged)) << told(outcome);
  // What is told of the changed page holds its tags and attributes, which help to mend the recipe.
  // Its text stays out, since it may name the candidate: "Ana" stands in the heading and in the
  // button.
  EXPECT_THAT(structure, HasSubstr("main id=new-form"));
  EXPECT_THAT(structure, HasSubstr("button id=begin aria-expanded=false"));
  EXPECT_THAT(structure, testing::Not(HasSubstr("Ana")));
}

// The site keeps each answer as it is set, and the click brings it none.
TEST_F(Described, SingleAnswersGoToTheSiteInASubmitOnly) {
  // The two ways a site can treat an answer it didn't keep. Without the obstacle the run has to
  // stop before the click; with it the answer is given again and the application goes out.
  for (const bool takesBack : {false, true}) {
    SCOPED_TRACE(takesBack);
    world->Employers.Forget();
    if (takesBack) world->Employers.Put(Obstacle::TakesBack);
    const auto dry = apply(ashby);
    ASSERT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
    EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Value, HasSubstr("Only your resume"))));
    // The dry run leaves a draft with the résumé in it but without a single answer.
    ASSERT_THAT(world->Employers.Drafts(), SizeIs(1));
    EXPECT_THAT(world->Employers.Drafts()[0].Fields, IsEmpty());
    EXPECT_THAT(world->Employers.Drafts()[0].Files, SizeIs(1));

    // One isn't kept at first. Where the page takes it back it is given again; where nothing shows, nothing is sent.
    const auto permit = reviewed(dry);
    // Put up only after the dry run, so that it is the sending that meets it.
    world->Employers.Put(Obstacle::UnsavedAnswer, "*", 1);
    const auto sent = apply(ashby, &permit);
    if (!takesBack) {
      EXPECT_THAT(told(sent), HasSubstr("the site didn't take your answer to "));
      EXPECT_FALSE(sent.Clicked);
      EXPECT_THAT(world->Employers.Applications(), IsEmpty());
      // Nothing was sent in this case, so there is no application to look into.
      continue;
    }
    ASSERT_TRUE(sent.Submitted) << told(sent);
    ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
    const standins::Application application = world->Employers.Applications()[0];
    EXPECT_EQ(application.value("_systemfield_name"), "Ana Maria Souza");
    EXPECT_EQ(application.value("_systemfield_location"), "São Paulo, São Paulo, Brazil");
    // A "false" is an answer that was given; a question left open would not pass for it.
    EXPECT_EQ(application.value("5c100000-0000-4000-8000-000000000013"), "false") << "that he lives in the UK";
    EXPECT_EQ(application.value("5c100000-0000-4000-8000-000000000004"), "false") << "the visa";
    EXPECT_EQ(application.value("5c100000-0000-4000-8000-000000000006"), "London") << "one of three offices";
    EXPECT_NE(application.value("_systemfield_eeoc_gender"), "") << "the survey has a box of its own";
    EXPECT_TRUE(application.file("_systemfield_resume"));
  }
}

// A refusal has to come back in the site's words, with the application not counted as submitted,
// and a closed posting as an error of its own.
TEST_F(Described, WhatASiteSaysAgainstAnApplicationIsHeard) {
  struct Case {
    std::string_view posting;
    std::vector<std::pair<Obstacle, std::string_view>> answers;  // its own words, not a confirmation that never came
  };
  const Case cases[] = {
      {greenhouse, {{Obstacle::RefusedQuietly, "could not process your application"}}},
      {lever, {{Obstacle::RefusedQuietly, "error verifying your application"}}},
      {ashby, {{Obstacle::TooMany, "limit of applications"}, {Obstacle::Refused, "couldn't submit your application"}}}};
  for (const auto& [posting, answers] : cases) {
    SCOPED_TRACE(posting);
    world->Employers.Forget();
    // Made before any obstacle is up. The same permit then serves for every refusal and for the
    // closed posting.
    const auto permit = reviewed(apply(posting));
    for (const auto& [obstacle, says] : answers) {
      // Ashby has two answers, and the second must not meet what is left of the first.
      world->Employers.Forget();
      world->Employers.Put(obstacle);
      const auto refused = apply(posting, &permit);
      EXPECT_FALSE(refused.Submitted);
      EXPECT_THAT(told(refused), HasSubstr(says));
    }
    world->Employers.Forget();
    world->Employers.Put(Obstacle::Closed);
    const auto closed = apply(posting, &permit);
    // The error is tested before it is read, because an EXPECT that fails doesn't end the test.
    EXPECT_TRUE(closed.Err && closed.Err->is(adapters::ErrPostingClosed)) << told(closed);
  }
}

// The form stays, asks for eight characters, and is sent once more by the user.
TEST_F(Described, AnEmailedCodeIsTypedIntoTheFormThatWasSent) {
  userLooksOn = true;  // otherwise it is his at once
  const auto permit = reviewed(apply(greenhouse));
  world->Employers.Put(Obstacle::EmailedCode);
  // Here the test acts as the user: once the run reports the phase "code", it reads the mail,
  // types the code and presses the button. A failed ASSERT leaves only this function, so the
  // checks after the run still take place.
  onProgress = [&](std::string_view phase) {
    if (phase != "code") return;
    ASSERT_THAT(world->Employers.Mails(), SizeIs(1));
    // Only the first box is given the focus. The characters go in one at a time, and it is up to
    // the page to move on to the next box.
    ASSERT_TRUE(run->Tab.Await(run->Life, "#security-input-0")->Focus(run->Life));
    for (const char letter : world->Employers.Mails()[0].Code)
      ASSERT_TRUE(run->Tab.InsertText(run->Life, std::string(1, letter)));
    ASSERT_TRUE(run->Tab.Await(run->Life, "#application-form button[type=submit]")->Click(run->Life));
  };
  const auto sent = apply(greenhouse, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
  // The button is pressed a second time with the code, yet only one application may come of it.
  EXPECT_THAT(world->Employers.Applications(), SizeIs(1));
}

TEST_F(Described, ATownIsPickedWhereTheSiteKnowsIt) {
  struct Case {
    std::string_view posting, home, value;  // "" and a reason where the site doesn't know the town
  };
  // A home with a short state, one with a dash and one abroad are found under the site's own
  // wording. Marfa is the town that neither site knows.
  const Case cases[] = {{greenhouse, "Austin, TX", "Austin, Texas, United States"},
                        {greenhouse, "Campinas - SP", "Campinas, São Paulo, Brazil"},
                        {greenhouse, "Stuttgart, Germany", "Stuttgart"},
                        {greenhouse, "Marfa, TX", ""},
                        {lever, "Austin, TX", "Austin, Texas, United States"},
                        {lever, "Marfa, TX", ""}};
  for (const auto& [posting, home, value] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", posting, home));
    world->Employers.Forget();
    profile.Basics.Location = home;
    const auto dry = apply(posting);
    // The sites don't ask for the place in the same way, so either intent will do.
    const auto place = std::ranges::find_if(
        dry.Fields, [](const auto& field) { return field.Intent == "location" || field.Intent == "city"; });
    ASSERT_NE(place, dry.Fields.end()) << told(dry);
    EXPECT_EQ(place->Value, value) << told(dry);
    // The two sides must agree: for Marfa the value is empty and the reason names the town, for
    // Austin there is a value and no such reason.
    EXPECT_EQ(text::contains(place->Err, "Marfa"), value.empty()) << place->Err;
    EXPECT_EQ(place->NeedsReview, home == "Marfa, TX");
    // Where the place is required, the form stays incomplete and no sending is tried. Where it is
    // optional, the empty place goes on to the submit below.
    if (place->Required && value.empty()) {
      EXPECT_THAT(dry.Unfilled, testing::Not(IsEmpty()));
      continue;
    }
    // What he has seen and sends all the same isn't held up again.
    const auto permit = reviewed(dry);
    const auto sent = apply(posting, &permit);
    EXPECT_TRUE(sent.Submitted) << told(sent);
  }
}

TEST_F(Described, ABannerOverHalfTheWindowHidesNothing) {
  // The banner is there in both runs, so the fields as well as the click on the button have to get
  // past it.
  world->Employers.Put(standins::Obstacle::CookieBanner);
  const auto dry = apply(greenhouse);
  EXPECT_FALSE(dry.Err);
  EXPECT_THAT(dry.Unfilled, IsEmpty()) << told(dry);
  const auto permit = reviewed(dry);
  const auto sent = apply(greenhouse, &permit);
  EXPECT_TRUE(sent.Submitted) << told(sent);
}

// A site that only its installed recipe knows: its form is told from others by what the page shows.
std::string recipeWith(std::string_view first, std::string_view second) {
  // Only the part that goes through fmt::format doubles its braces; the raw text before it is
  // taken as it stands. Neither variant is a default and they differ only in name and selector, so
  // the selectors alone decide. They go in unescaped and must not contain a quote.
  return R"({"schema":1,"id":"firstparty.acme","version":"1.0.0","variant":"default","source":"acme",)"
         R"("match":{"hosts":["careers.acme.example"]},"navigation":{"applicationPath":)"
         R"({"hosts":["careers.acme.example"],"suffix":"/apply"}},"variants":[)" +
         fmt::format(R"({{"name":"one","when":{{"selectors":["{}"]}},"form":{{"roots":["main form"]}},)"
                     R"("submit":{{"buttons":["form button"],"successUrl":["/thanks"]}}}},)"
                     R"({{"name":"two","when":{{"selectors":["{}"]}},"form":{{"roots":["main form"]}},)"
                     R"("submit":{{"buttons":["form button"],"successUrl":["/thanks"]}}}}]}})",
                     first, second);
}

// One posting under four recipes: one variant fits, then the other against an older permit, then
// both, then neither.
TEST_F(Described, ThePageTellsWhichVariantItShows) {
  constexpr std::string_view posting = "https://careers.acme.example/jobs/1";
  const auto installed = [&](std::string_view first, std::string_view second) {
    const auto recipe = adapters::LoadRecipe(recipeWith(first, second));
    EXPECT_TRUE(recipe) << recipe.error().text();
    adapters = {RecipeAdapter(adapters::BindRecipe(*recipe, Origin::Verified).value())};
  };
  clock = &hasty;
  // The page has "#resume" and no "#nothing", so only the second variant holds.
  installed("#nothing", "#resume");
  const auto dry = apply(posting);
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_EQ(dry.Adapter.AdapterVariant, "two");
  EXPECT_THAT(broken, IsEmpty());
  const auto permit = reviewed(dry);
  EXPECT_TRUE(apply(posting, &permit).Submitted);

  // The selectors change places: the same page is now variant "one", while the permit was made for
  // "two".
  installed("#resume", "#nothing");
  auto changed = reviewed(dry).operator*();
  // The digest is emptied so that the refusal comes from the variant, which is what this part is
  // about.
  changed.ReviewedAdapter.AdapterDigest = "";
  const auto other = forms::PermitOffice::Issue(changed);
  const auto refused = apply(posting, &other);
  EXPECT_EQ(refused.Err->text(),
            "apply: the reviewed adapter is not the selected one: reviewed variant \"two\" (selected \"one\")");
  // The selected variant is told even though the run was refused, because ChoosePlan() notes it
  // before the check.
  EXPECT_EQ(refused.Adapter.AdapterVariant, "one");

  // "main" is on the page as well, so both hold. That ends the run; the fallback is only for no
  // match.
  installed("#resume", "main");
  EXPECT_EQ(apply(posting).Err->text(), "apply: more than one recipe form variant matches this page: one, two");

  installed("#nothing", "#neither");
  const auto fallback = apply(posting);
  EXPECT_FALSE(fallback.Err) << told(fallback);
  EXPECT_EQ(fallback.Adapter.AdapterVariant, "generic:fallback");
  // Exactly one report, which names the variants tried and ends with what was used in their place.
  EXPECT_THAT(broken, testing::ElementsAre(testing::AllOf(HasSubstr("recipe variants one, two: "),
                                                          testing::EndsWith(": generic finder"))));
}

// Neither by a description from outside nor by this build's own while nobody watches: the mark in an address is no
// proof.
TEST_F(Described, APageThatOnlyCarriesTheSitesMarkGetsNothing) {
  // The address has the site's mark, but its frame never appears. The page's own email field is
  // the bait: a run that went on regardless would have something to fill in.
  for (const Origin origin : {Origin::Verified, Origin::Bundled}) {
    // An employer's page that never puts the site's form into itself, but has one of its own.
    world->Proxy->prescribe("www.acme.example/careers", standins::Reply::html("<form><input name=email></form>"));
    adapters = {bound("firstparty.greenhouse", origin)};
    const auto without = apply("https://www.acme.example/careers?gh_jid=1");
    ASSERT_TRUE(without.Err);
    EXPECT_THAT(without.Err->text(), testing::EndsWith("was not found on this page"));
    // Stopping isn't enough: no field may have been handled before the error.
    EXPECT_THAT(without.Fields, IsEmpty());
  }
}

}  // namespace
}  // namespace quillon::flows
