#include "flows/site_flow.h"

#include "flows/test_road.h"

namespace quillon::flows {
namespace {

using SiteFlow = RoadTest;

TEST_F(SiteFlow, APageMayNotSendTheTabAnywhere) {
  forms::Run own;
  own.Life = Context().withTimeout(60s);
  own.Tab = world->Browser->NewTab(own.Life).value();
  ASSERT_TRUE(own.Tab.Navigate(own.Life, "https://acme.gupy.io/jobs/123"));
  const auto recipe = world->Recipes->Find("firstparty.gupy");
  const auto follow = [&](bool confined, const std::string& named) -> Result<std::string> {
    TRY(FollowLink(own, *recipe, confined, named, "Gupy form destination"));
    return PathOf(own);
  };
  // A relative address takes the host of the page opened above. The query isn't part of the path
  // that comes back.
  EXPECT_EQ(*follow(true, "/jobs/7?x=1"), "/jobs/7");
  constexpr std::string_view refused = "apply: recipe not authorized: Gupy form destination";
  EXPECT_EQ(follow(true, "https://careers.acme.example/jobs/1").error().text(), refused);
  // The right host isn't enough for a confined run: plain http to it is refused, too.
  EXPECT_EQ(follow(true, "http://acme.gupy.io/jobs/1").error().text(), refused);
  EXPECT_EQ(follow(false, "javascript:alert(1)").error().text(), refused);
  // The same address that the confined run was refused above, so the flag alone makes the
  // difference.
  EXPECT_EQ(*follow(false, "https://careers.acme.example/jobs/1"), "/jobs/1");
  (void)own.Tab.Close(own.Life);
}

// Marks or words that the program goes by may be others tomorrow, on the form's page or on any of its steps.
TEST_F(SiteFlow, WhatHasBeenRenamedMakesTheSiteLookDifferent) {
  struct Case {
    std::string posting, form;         // its page's address
    std::string_view attribute, word;  // what the page loses: an attribute, or a button's words
  };
  const Case cases[] = {
      {"https://jobs.smartrecruiters.com/Acme/743999912345678-engineer", "jobs.smartrecruiters.com/oneclick-ui/*",
       "data-test", ""},
      {"https://acme.gupy.io/jobs/123", "acme.gupy.io/candidates/*", "", "Save and continue"},
      {"https://acme.vagas.solides.com.br/vaga/12341", "perfil.vagas.solides.com.br/*", "", "Avançar"}};
  const auto expectStrange = [&](const Case& site) {
    const auto outcome = apply(site.posting);
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_TRUE(outcome.Err->is(adapters::ErrSiteChanged)) << told(outcome);
    EXPECT_THAT(broken, testing::Not(IsEmpty()));
    EXPECT_THAT(structure, testing::Not(HasSubstr("Ana")));
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  };
  profile.Answers.push_back({.Key = "cpf", .Text = "11144477735"});
  profile.Answers.push_back({.Key = "date_of_birth", .Text = "1990-02-01"});
  signIn("https://login.gupy.io/candidates/signin?email=ana@example.com");
  signIn("https://auth.vagas.solides.com.br/sign-in?email=ana@example.com");
  // Two rounds for each site: first another page stands in for the form, then the form loses a
  // mark or a button's words while it is being filled in.
  for (const Case& site : cases) {
    SCOPED_TRACE(site.posting);
    clock = &hasty;
    // From the second site on, the hook of the previous site's second round is still set here;
    // this round has to run without it.
    onProgress = {};
    // The name stands in the heading and in the button so that the check for "Ana" in the
    // structure has something to catch, while the tag and its id must still show up there.
    world->Proxy->prescribe(site.form, standins::Reply::html("<main id=new-form><h1>Hello Ana</h1>"
                                                             "<button id=begin>Begin, Ana</button></main>"));
    expectStrange(site);
    EXPECT_THAT(structure, HasSubstr("main id=new-form"));

    clock = &brisk;
    onProgress = [&](std::string_view phase) {
      if (phase != "filling") return;
      // Renames at once what is there, and through the observer what the page draws later. The new
      // text sets the observer off again, but "Onward" no longer equals the word, so it settles.
      EXPECT_TRUE(run->Tab.Call(run->Life, R"js((attribute, word) => {
        const rename = () => {
          if (attribute) document.querySelectorAll(`[${attribute}]`).forEach(element => element.removeAttribute(attribute));
          for (const button of document.querySelectorAll('button')) if (button.textContent === word) button.textContent = 'Onward';
        };
        new MutationObserver(rename).observe(document, {childList: true, subtree: true});
        rename();
      })js",
                                site.attribute, site.word));
    };
    expectStrange(site);
  }
}

TEST(SignedOut, OnlyASignInPageThatStaysIsAWall) {
  const Time start = Time::now();
  Time until = start + 5s;
  SignedOut out;
  const std::string blank = "https://acme.example/signin", portal = "https://login.example/";
  // The grace of 10 s starts at 4 s, which moves the limit from 5 s to 14 s.
  EXPECT_FALSE(out.Stays(blank, start + 4s, until));
  EXPECT_EQ(until, start + 14s) << "it gets its time, whatever the limit was";
  EXPECT_FALSE(out.Stays("", start + 13s, until));
  // The empty look at 13 s cleared the start, so the count begins again at 14 s although the page
  // is already known.
  EXPECT_FALSE(out.Stays(blank, start + 14s, until)) << "and anew after the page went on";
  EXPECT_FALSE(out.Stays(portal, start + 23s, until)) << "or led to another one";
  // Without its query this is a page seen before, so the count that the portal began at 23 s runs
  // on: 9 s now, and the full 10 s at the next look.
  EXPECT_FALSE(out.Stays(blank + "?again=1", start + 32s, until));
  EXPECT_TRUE(out.Stays(portal, start + 33s, until)) << "but not in a circle";
}

}  // namespace
}  // namespace quillon::flows
