// An application goes to the posting's employer, whatever form his page shows.
#include "apply/choose.h"
#include "flows/test_road.h"

namespace quillon::flows {
namespace {

// Pages of Garoapath that hold, or lead to, a form of Acme's.
constexpr std::string_view withFrame = "https://www.garoapath.example/lent?gh_jid=1",
                           withLink = "https://careers.garoapath.example/jobs/lent";

// The job belongs to Garoapath unless a test changes it, while the pages may lead to somebody
// else's form. Several tests turn a dry run into a permit with reviewed(), change what the site
// shows and apply again.
struct WhoseForm : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    job.Company = "Garoapath";
    clock = &hasty;
  }
  // The refusal has to come before anything is typed, so the outcome may not hold a single field,
  // not even a row that names the form. ASSERT_TRUE leaves just this helper; the calling test goes
  // on.
  static void expectOthers(const forms::Outcome& outcome) {
    ASSERT_TRUE(outcome.Err) << told(outcome);
    EXPECT_TRUE(outcome.Err->is(adapters::ErrOthersForm)) << told(outcome);
    EXPECT_EQ(adapters::KindOf(*outcome.Err), "other_employer");
    EXPECT_THAT(outcome.Fields, IsEmpty()) << "nothing was typed";
    EXPECT_FALSE(outcome.Clicked);
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  }
};

TEST_F(WhoseForm, AListedPostingsFormCarriesItsBoardAndNumber) {
  clock = &Clock::system();  // each of these forms comes, however busy the computer is
  // The number agrees with gh_jid=1 in the address, so the mismatch lies in the board: garoapath
  // is listed, and the form belongs to acme.
  job.Source = "greenhouse";
  job.BoardSlug = "garoapath";
  job.ExternalID = "1";
  for (const bool looksOn : {false, true}) {
    userLooksOn = looksOn;
    expectOthers(apply(withFrame));
  }
  userLooksOn = false;
  job.Company = "Acme";
  job.BoardSlug = "acme";
  const auto own = apply("https://www.acme.example/careers?gh_jid=1");
  EXPECT_FALSE(own.Err) << told(own);
  EXPECT_TRUE(apply::AutoReady(adapters, job));
  // Company and board still agree, so the number alone, 2 in the listing against 1 in the address,
  // has to bring about the refusal.
  job.ExternalID = "2";
  expectOthers(apply("https://www.acme.example/careers?gh_jid=1"));
}

// Here the job has no source, board or number to hold the form against. The dry run therefore goes
// through, and a row with the company's name leaves the judgement to the user.
TEST_F(WhoseForm, OfAnyOtherPostingTheReviewNamesTheCompany) {
  userLooksOn = true;
  for (const std::string_view posting : {withFrame, withLink}) {
    SCOPED_TRACE(posting);
    // The pass before has left Acme excluded; without this line the dry run for the second posting
    // would be refused.
    profile.Preferences.ExcludedCompanies = {};
    const auto dry = apply(posting);
    EXPECT_FALSE(dry.Err) << told(dry);
    EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Value, "acme (Greenhouse)"))) << told(dry);
    EXPECT_FALSE(apply::AutoReady(adapters, job)) << "a number in his own address proves nothing";
    // The review says acme and the user has written "Acme, Inc.", so the exclusion must hold
    // whatever the case and the suffix. It turns the run that has just passed into a refusal.
    profile.Preferences.ExcludedCompanies = {"Acme, Inc."};
    expectOthers(apply(posting));
  }
}

// What the review tells beside the answers is none of them: where no file was asked for, nobody has applied yet.
TEST_F(WhoseForm, ItsNameInTheReviewMakesNoFirstStepTheLast) {
  // Neither page asks for a file. The first sends its field by script and stays where it is, the
  // second posts from inside a frame, so an unfinished form has to be recognised in both.
  const std::string_view byItself = R"html(<h1>Apply</h1><form id=form onsubmit="return false"><label>E-mail <input
    name=mail></label><button type=button
    onclick="fetch('/check', {method: 'POST', body: form.mail.value}).catch(() => 0)">Continue</button></form>)html";
  const std::string_view inFrame = R"html(<h1>Apply</h1><iframe style="width: 600px; height: 300px" srcdoc="
    <form method=post action=/check><label>E-mail <input name=mail></label><button>Next</button></form>"></iframe>)html";
  for (const std::string_view page : {byItself, inFrame}) {
    SCOPED_TRACE(page);
    world->Proxy->prescribe("apply.acme.example/jobs/1", standins::Reply::html(std::string(page)));
    const auto dry = apply("https://apply.acme.example/jobs/1");
    ASSERT_FALSE(dry.Err) << told(dry);
    // The row gives host and path without the scheme. The framed page is named by its outer
    // address as well, since a srcdoc frame has none of its own.
    EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Value, "apply.acme.example/jobs/1")))
        << told(dry);
    EXPECT_THAT(dry.Fields, Contains(testing::Field(&store::FieldResult::Label, "The form's next steps"))) << told(dry);
  }
}

TEST_F(WhoseForm, ItStaysTheOneThatWasReviewed) {
  const std::string posting = "careers.garoapath.example/jobs/1";
  const auto dry = apply(fmt::format("https://{}", posting));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // The address stays the same and its content changes: the posting now leads to Acme's board,
  // which was not there when the user reviewed it.
  world->Proxy->prescribe(
      posting, standins::Reply::html(
                   "<h1>Backend Engineer</h1><a href='https://job-boards.greenhouse.io/acme/jobs/1'>Apply now</a>"));
  expectOthers(apply(fmt::format("https://{}", posting), &permit));
}

TEST_F(WhoseForm, ASiteThatHasKeptTheFirstStepsGoesOnWithTheSameOne) {
  const std::string site = "careers.garoapath.example/application/";
  // The three addresses show the same form. With C9317/contact reviewed, C9317/work counts as a
  // later step of that application, while C9318/work is another one although its last part is the
  // same.
  for (const std::string_view step : {"C9317/contact", "C9317/work", "C9318/work"})
    world->Proxy->prescribe(site + std::string(step), standins::Reply::html(R"(<h1>Apply</h1><form method=post>
      <label>Full name* <input name=name required></label><label>Email* <input name=email required></label><label>CV*
      <input type=file name=cv required></label><button>Submit application</button></form>)"));
  const auto dry = apply(fmt::format("https://{}C9317/contact", site));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  expectOthers(apply(fmt::format("https://{}C9318/work", site), &permit));
  const auto later = apply(fmt::format("https://{}C9317/work", site), &permit);
  // Rules out this one refusal; a run that ends in some other error still passes.
  EXPECT_FALSE(later.Err && later.Err->is(adapters::ErrOthersForm)) << told(later);
}

// Some number each visit; another job at the same address is another one.
TEST_F(WhoseForm, ANumberOfTheVisitMakesNoOtherForm) {
  const std::string form = "careers.garoapath.example/embed/apply";
  const auto show = [&](std::string_view title) {
    world->Proxy->prescribe(form, standins::Reply::html(fmt::format(R"(<h1>{}</h1><form method=post><label>Full name*
      <input name=name required></label><label>Email* <input name=email required></label><label>CV* <input type=file name=cv
      required></label><button>Submit application</button></form>)",
                                                                    title)));
  };
  show(job.Title);
  const auto dry = apply(fmt::format("https://{}?s=102", form));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  // The number changes in both later runs, from 102 to 104 and to 103. One is refused and the
  // other isn't, so it is the title that decides.
  show("Night porter");
  expectOthers(apply(fmt::format("https://{}?s=104", form), &permit));
  show(job.Title);
  const auto later = apply(fmt::format("https://{}?s=103", form), &permit);
  EXPECT_FALSE(later.Err && later.Err->is(adapters::ErrOthersForm)) << told(later);
}

// Many companies have their forms on one system, each visit begins where the last one ended, and its hosts change.
TEST_F(WhoseForm, AFormThatHasMovedIsKnownByWhatItShows) {
  // Sets up the redirect and its target together and returns the posting's address, not the
  // target's. Each run thus starts at the same posting and is carried to wherever the form has
  // moved.
  const auto show = [&](std::string_view address, std::string_view heading) {
    world->Proxy->prescribe("careers.garoapath.example/jobs/1",
                            standins::Reply::redirect(fmt::format("https://{}", address)));
    world->Proxy->prescribe(std::string(address), standins::Reply::html(fmt::format(
                                                      R"({}<form method=post><label>Full name* <input name=name
      required></label><label>Email* <input name=email required></label><label>CV* <input type=file name=cv required></label>
      <button>Submit application</button></form>)",
                                                      heading)));
    return "https://careers.garoapath.example/jobs/1";
  };
  const std::string own = "<h1>Backend Engineer</h1><p>Garoapath Ltda</p>";
  const auto dry = apply(show("eu1.system.example/apply/contact", own));
  ASSERT_FALSE(dry.Err) << told(dry);
  const auto permit = reviewed(dry);
  const std::string step = "<h1>Your work</h1><p>Your application to Garoapath as Backend Engineer</p>";
  // Held against the reviewed eu1.system.example/apply/contact, a later step passes when it shows
  // both title and company, on eu7 of the same system too. It is refused when it names neither,
  // when it names Acme, when Garoapath merely stands in a list below Acme, and when the domain is
  // another, however well the text fits.
  const std::tuple<std::string_view, std::string, bool> cases[] = {
      {"eu1.system.example/apply/work", step, true},
      {"eu7.system.example/apply/work", step, true},
      {"eu1.system.example/apply/work", "<h1>Your work</h1>", false},
      {"eu1.system.example/apply/work", "<h1>Backend Engineer</h1><p>Acme</p>", false},
      {"eu7.system.example/apply/contact", "<h1>Backend Engineer</h1><p>Acme</p><ul><li>Garoapath</ul>", false},
      {"eu1.other.example/apply/work", step, false}};
  for (const auto& [address, heading, isOurs] : cases) {
    SCOPED_TRACE(fmt::format("{} {}", address, heading));
    const auto later = apply(show(address, heading), &permit);
    if (isOurs) {
      EXPECT_FALSE(later.Err && later.Err->is(adapters::ErrOthersForm)) << told(later);
    } else {
      expectOthers(later);
    }
  }
}

}  // namespace
}  // namespace quillon::flows
