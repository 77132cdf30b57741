// Applications on the imitated Workday: accounts, steps, what the site stored in the end, and what stands in the way.
#include "base/manual_clock.h"
#include "flows/test_road.h"
#include "flows/workday/workday_internal.h"
#include "i18n/i18n.h"
#include "profile/answer_keys.h"

namespace quillon::flows::workday {
namespace {

using testing::Each;
using testing::Not;

// Its host names the employer, acme, and its path the language and the site, Careers. Tests that
// need another language swap the "en-US" in it, and the address of the form is this one with
// "/apply/applyManually" behind it.
constexpr std::string_view english = "https://acme.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1";
constexpr std::string_view portuguese = "https://acme.wd5.myworkdayjobs.com/pt-BR/Careers/job/Lisbon/Engineer_R-1";
// On this host the employer stands in the path, after "recruiting", so the host alone doesn't tell
// whose site it is. The path has no language either, and the English option labels are expected
// from it.
constexpr std::string_view shared = "https://wd5.myworkdaysite.com/recruiting/acme/External/job/Lisbon/Engineer_R-1";
// Tests with this address run apply() without setUpAccount() before it and still expect filled
// fields, so they reach the steps without a password.
constexpr std::string_view withoutAccount =
    "https://acmeopen.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1";

// Secrets held in memory. Kept is what a run would find now, while Ever only grows, so a password
// that was taken out again can still be looked for in what the user was told. The transparent
// std::less<> lets Get() search by string_view without building a string.
struct Keyring final : forms::Secrets {
  std::map<std::string, std::string, std::less<>> Kept;
  std::vector<std::string> Ever;  // all passwords that were put in
  // Runs before the value is stored, so a test can look at what the site has received at the very
  // moment a password is to be kept.
  std::function<void()> OnSet;
  Result<void> Delete(std::string_view key) override {
    Kept.erase(std::string(key));
    return {};
  }
  // A missing key is no failure: the result succeeds and holds nullopt. That tells "no password
  // yet" apart from a keyring that can't be read.
  Result<std::optional<std::string>> Get(std::string_view key) override {
    const auto found = Kept.find(key);
    return found == Kept.end() ? std::nullopt : std::optional(found->second);
  }
  Result<void> Set(std::string_view key, std::string_view value) override {
    if (OnSet) OnSet();
    Kept[std::string(key)] = value;
    Ever.emplace_back(value);
    return {};
  }
};

// Gives each test the same applicant and a fresh keyring. What the profile leaves blank matters as
// much as what it says: the second job has no location and no highlights, and tests expect those
// fields to stay empty at the site.
struct WorkdayTest : RoadTest {
  void SetUp() override {
    RoadTest::SetUp();
    // Both names share one object. A test may set secrets to null to take the keyring away from
    // the run, and put it back later with its contents unchanged.
    secrets = keyring;
    profile.Basics.Links = {{.Label = "Site", .URL = "https://ana.example"}};
    // The current job comes first and has no end. "2021-03" is expected at the site as "03/2021"
    // with an empty end date, and the two highlights as one text with a bullet and a line each.
    profile.Experience = {{.Company = "Globex",
                           .Title = "Backend Engineer",
                           .Location = "São Paulo",
                           .Start = "2021-03",
                           .Current = true,
                           .Highlights = {"Built the payments service", "Led four people"}},
                          {.Company = "Initech", .Title = "Developer", .Start = "2018-01", .End = "2021-02"}};
    profile.Education = {{.School = "Universidade de São Paulo",
                          .Degree = "Bachelor of Science",
                          .Field = "Computer Science",
                          .Start = "2013-02",
                          .End = "2017-12"}};
    profile.Skills = {"C++", "PostgreSQL"};
    resume("the first résumé");
  }
  // The language is one setting for the whole process, so it goes back to English here, or a test
  // that switched it would change the messages of the next one. The passwords are taken from Ever
  // and not from Kept, since a failed set-up removes its password again.
  void TearDown() override {
    i18n::Set("en");

    // Whatever happened, nobody was told the password.
    for (const auto& password : keyring->Ever) EXPECT_THAT(progress, Each(Not(HasSubstr(password))));
  }
  // Overwrites the one file that the profile's résumé is read from. The text behind the PDF mark
  // tells the versions apart, so a test can prove which of them reached the site.
  void resume(std::string_view text) const {
    ASSERT_TRUE(files::writeAtomic(world->Home.path() / "resume.pdf", "%PDF-1.7 " + std::string(text)));
  }
  // Cookies belong to the browser and not to a tab, so a tab of its own is enough to end every
  // session. The keyring isn't touched: the next run has to sign in with the password it kept.
  static void signOut() {
    const auto tab = world->Browser->NewTab(Context()).value();
    EXPECT_TRUE(tab.Session().Send(Context(), "Network.clearBrowserCookies"));
    EXPECT_TRUE(tab.Close(Context()));
  }
  // With one file, answers its content. With none or several it answers a text such as "2 files",
  // which equals no expected résumé, so a leftover upload fails the comparison and the message
  // says why.
  static std::string storedResume(const standins::Application& application) {
    return application.Files.size() == 1 ? application.Files[0].Content
                                         : fmt::format("{} files", application.Files.size());
  }

  std::shared_ptr<Keyring> keyring = std::make_shared<Keyring>();
};

// Compares an application or a draft with the fixture's profile. Only labels picked from lists
// change with the language, such as "Mobile" and "Celular"; typed text stays the same. An empty
// value is a check too: "workExperience.2.companyName" must be empty because the profile has two
// jobs, numbered 0 and 1.
void expectStored(const standins::Application& stored, bool inPortuguese) {
  const auto either = [&](std::string_view one, std::string_view other) { return inPortuguese ? other : one; };
  const std::pair<std::string_view, std::string_view> expected[] = {
      {"name--legalName--firstName", "Ana Maria"},
      {"name--legalName--lastName", "Souza"},
      {"country--country", "Brazil"},
      {"phoneNumber--phoneType", either("Mobile", "Celular")},
      {"phoneNumber--countryPhoneCode", "Brazil (+55)"},
      {"phoneNumber--phoneNumber", "11987654321"},
      {"workExperience.0.jobTitle", "Backend Engineer"},
      {"workExperience.0.companyName", "Globex"},
      {"workExperience.0.location", "São Paulo"},
      {"workExperience.0.currentlyWorkHere", "true"},
      {"workExperience.0.startDate", "03/2021"},
      {"workExperience.0.endDate", ""},
      {"workExperience.0.roleDescription", "• Built the payments service\n• Led four people"},
      {"workExperience.1.companyName", "Initech"},
      {"workExperience.1.currentlyWorkHere", ""},
      {"workExperience.1.endDate", "02/2021"},
      {"workExperience.2.companyName", ""},
      {"education.0.degree", either("Bachelor's", "Bacharelado")},
      {"education.0.fieldOfStudy", "Computer Science"},
      {"skills--skills", "C++, PostgreSQL"},
      {"phoneNumber--phone-sms-opt-in", ""},
      {"phoneNumber--phone-whatsapp-opt-in", ""},
      {"primaryQuestionnaire--1a2b3c4d5e6f0003", either("Yes", "Sim")},
      {"webAddress.0.url", "https://ana.example"}};
  // EXPECT and not ASSERT, with the field's name beside it, so one run shows all the fields that
  // differ.
  for (const auto& [name, value] : expected) EXPECT_EQ(stored.value(name), value) << name;
}

// ---- the whole way ------------------------------------------------------------------------------------------------

TEST_F(WorkdayTest, AnAccountIsMadeAndTheApplicationSent) {
  const auto dry = apply(english);
  ASSERT_TRUE(dry.Err);
  EXPECT_TRUE(dry.Err->is(ErrWorkdayNeedsAccount)) << told(dry);
  EXPECT_THAT(world->Employers.Sends(), IsEmpty()) << "a dry run makes no account";
  EXPECT_THAT(keyring->Ever, IsEmpty());

  // The order matters: if the account were made first and the keyring then failed, the site would
  // have an account whose password nobody knows. The check stays in place for the rest of the
  // test, so a password that was set anew after the first save would fail it too.
  keyring->OnSet = [&] { EXPECT_THAT(world->Employers.Sends(), IsEmpty()) << "the password is kept first"; };
  const auto ready = setUpAccount(english);
  ASSERT_TRUE(ready) << ready.error().text();
  EXPECT_THAT(keyring->Kept, ElementsAre(testing::Key("workday:acme:ana@example.com")));
  for (const auto& draft : world->Employers.Drafts()) EXPECT_THAT(draft.Fields, IsEmpty()) << "only the account";

  // Adds requests to a host that isn't Workday's. Blocked must then name that host and no other,
  // which shows both sides of the guard: strange requests are held back, and the saves between the
  // steps go through.
  world->Employers.Put(Obstacle::Chatter);
  // A skill that the site's list doesn't offer must not hold the run up. Unfilled stays empty, and
  // expectStored still finds just "C++, PostgreSQL".
  profile.Skills.push_back("Juggling");  // Workday knows no such thing
  const auto filled = apply(english);
  ASSERT_FALSE(filled.Err) << told(filled);
  EXPECT_THAT(filled.Unfilled, IsEmpty()) << told(filled);
  // A dry run goes as far as the review, which means that Workday has saved the steps. Hence the
  // draft as its one side effect, while nothing was clicked to send it and no application exists.
  EXPECT_FALSE(filled.Clicked || filled.Submitted);
  EXPECT_THAT(filled.SideEffects, ElementsAre(store::EffectDraftSave));
  EXPECT_THAT(filled.Blocked, Contains("POST https://metrics.chatter.example/fetch"));
  EXPECT_THAT(filled.Blocked, Each(HasSubstr("chatter.example"))) << "what Workday saves between steps may pass";
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  ASSERT_THAT(world->Employers.Drafts(), SizeIs(1));
  expectStored(world->Employers.Drafts()[0], false);

  // The tab stays open, and nothing leaves it any more.
  const auto kept = world->Engine->Kept();
  ASSERT_TRUE(kept);
  // The permission to save lasts as long as fill() runs. The script therefore tries to send from
  // the page afterwards, and answers false only if the request was refused and the button is
  // disabled as well. The count of sends, taken before and after, proves the same from the site's
  // side.
  const size_t sends = world->Employers.Sends().size();
  EXPECT_FALSE(kept->Call<bool>(Context(), R"js(async () => {
    const button = document.querySelector('[data-automation-id=pageFooterNextButton]');
    const saved = await fetch(`${application.api}/submit`, {method: 'POST', body: '{}'}).then(() => true, () => false);
    return saved || !button.disabled;
  })js")
                   .value());
  EXPECT_EQ(world->Employers.Sends().size(), sends);

  // The draft already holds the file of the dry run. The submit has to replace it and not add to
  // it: storedResume answers the new content only when exactly one file is there.
  resume("the résumé of this job");
  const auto permit = reviewed(filled);
  const auto sent = apply(english, &permit);
  ASSERT_FALSE(sent.Err) << told(sent);
  EXPECT_TRUE(sent.Submitted);
  ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
  expectStored(world->Employers.Applications()[0], false);
  EXPECT_EQ(storedResume(world->Employers.Applications()[0]), "%PDF-1.7 the résumé of this job");
  EXPECT_THAT(broken, IsEmpty());

  // The first round still has the session, the second has to begin without one. Both must end with
  // the same sentence, whether the site says so at once or after the account. EndsWith is used
  // because the text of the underlying error stands before it.
  for (const bool signedIn : {true, false}) {
    if (!signedIn) signOut();
    const auto again = apply(english);
    ASSERT_TRUE(again.Err);
    EXPECT_THAT(again.Err->text(), EndsWith("Workday says you already applied to this job")) << signedIn;
  }
}

TEST_F(WorkdayTest, InPortugueseAndOnTheSharedHost) {
  world->Employers.Put(Obstacle::CookieBanner);  // over half of the page
  ASSERT_TRUE(setUpAccount(portuguese));
  // This third job gets into the draft with the dry run and is taken out of the profile before the
  // submit. The run has to delete that part of the form, or expectStored would find a company at
  // workExperience.2.
  profile.Experience.push_back({.Company = "Umbrella", .Title = "Trainee", .Start = "2016", .End = "2017"});
  const auto filled = apply(portuguese);
  ASSERT_FALSE(filled.Err) << told(filled);
  EXPECT_EQ(world->Employers.Drafts().at(0).value("workExperience.2.companyName"), "Umbrella");

  profile.Experience.pop_back();  // the draft still has it
  const auto permit = reviewed(filled);
  const auto sent = apply(portuguese, &permit);
  ASSERT_FALSE(sent.Err) << told(sent);
  ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
  expectStored(world->Employers.Applications()[0], true);

  // By an installed description, which may not leave the host.
  world->Employers.Forget();
  keyring->Kept.clear();
  // With a bound recipe in place of the built-in flow, the run also has to keep to the scheme and
  // host where it began, as stayHere() demands. The shared host is the harder case, since several
  // employers live on it.
  adapters = {RecipeAdapter(
      adapters::BindRecipe(world->Recipes->Find("firstparty.workday"), adapters::Origin::Verified).value())};
  ASSERT_TRUE(setUpAccount(shared));
  const auto seen = reviewed(apply(shared));
  // The permit in "seen" outlives the account it was reviewed with: site and keyring are emptied,
  // so the submit that follows starts without either and has to make the account on its way.
  world->Employers.Forget();
  keyring->Kept.clear();
  const auto there = apply(shared, &seen);
  ASSERT_FALSE(there.Err) << told(there);
  ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
  expectStored(world->Employers.Applications()[0], false);
  EXPECT_THAT(keyring->Kept, SizeIs(1)) << "a submit makes the account itself";
  EXPECT_THAT(apply(shared).Err->text(), EndsWith("Workday says you already applied to this job"));
}

TEST_F(WorkdayTest, NewQuestionsAreShownFirst) { expectNewQuestionsAreShownFirst(withoutAccount, false); }

// A step that Workday refuses must end the run with Workday's own words and the name of the step,
// in a dry run as well as in a submit. The last part does the same for a refusal that comes only
// after everything was filled in.
TEST_F(WorkdayTest, WhatWorkdayObjectsToIsSaid) {
  const auto permit = reviewed(apply(withoutAccount));
  // The page's fetch is replaced while the first step is being filled, thus before that step is
  // saved. Only addresses that end with "MyInfoPage" get the made-up objection; other requests
  // still go to the site.
  onProgress = [this](std::string_view) {
    if (progress.back() != "filling: My Information") return;
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      const send = window.fetch;
      window.fetch = (address, ...more) => String(address).endsWith('MyInfoPage')
        ? Promise.resolve(Response.json({problem: 'Enter a valid phone number.'})) : send(address, ...more);
    })js"));
  };
  for (const bool sends : {false, true}) {
    const auto stopped = apply(withoutAccount, sends ? &permit : nullptr);
    ASSERT_TRUE(stopped.Err) << told(stopped);
    EXPECT_THAT(stopped.Err->text(), HasSubstr("\"My Information\" step didn't go on: "));
    EXPECT_THAT(stopped.Err->text(), HasSubstr("Enter a valid phone number."));
    // Clicked speaks of the button that sends the application. The run stopped at an earlier step,
    // so it has to be false even with a permit.
    EXPECT_FALSE(stopped.Clicked);
  }

  onProgress = nullptr;
  world->Employers.Put(Obstacle::RefusedQuietly);
  const auto refused = apply(withoutAccount, &permit);
  ASSERT_TRUE(refused.Err) << told(refused);
  EXPECT_THAT(refused.Err->text(), HasSubstr("We could not process your application."));
  EXPECT_FALSE(refused.Submitted);
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());
}

TEST_F(WorkdayTest, ASavedDraftIsNoApplication) {
  // Country and phone code have to be found separately: the address gives Portugal, while
  // "+5511987654321" gives Brazil (+55) and the number 11987654321. Deriving the code from the
  // country would store a number that can't be called.
  profile.Basics.Location = "Lisbon, Portugal";  // with a number from elsewhere, in one piece
  profile.Basics.Phone = "+5511987654321";
  const auto permit = reviewed(apply(withoutAccount));
  // The button saves once more, and the page says so.
  onProgress = [this](std::string_view phase) {
    if (phase != "submitting") return;
    run->Clock = &hasty;
    // The listener sits on the window and in the capture phase, so it runs before the button's own
    // handlers, and stopImmediatePropagation keeps the click from them. What happens in its place
    // is one more save and a page that speaks of a draft, which must not pass for a confirmation.
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      addEventListener('click', event => {
        if (!event.target.matches('[data-automation-id=pageFooterNextButton]')) return;
        event.stopImmediatePropagation();
        fetch(`${application.api}/applyFlowReviewPage`, {method: 'PUT', body: '{"answers": {}}'}).then(() => {
          document.querySelector('main').textContent = 'Your draft was saved.';
        });
      }, true);
    })js"));
  };
  const auto sent = apply(withoutAccount, &permit);
  ASSERT_TRUE(sent.Err);
  EXPECT_TRUE(sent.Err->is(adapters::ErrNoConfirmation)) << told(sent);
  // The two flags part here: the button was clicked, but nothing confirmed the sending. Reporting
  // it as submitted would be false, and leaving out the click would hide that something may have
  // been sent.
  EXPECT_TRUE(sent.Clicked && !sent.Submitted);
  EXPECT_THAT(world->Employers.Applications(), IsEmpty());
  ASSERT_THAT(world->Employers.Drafts(), SizeIs(1));
  const auto draft = world->Employers.Drafts()[0];
  EXPECT_EQ(draft.value("emailAddress--emailAddress"), "ana@example.com");
  EXPECT_EQ(draft.value("country--country"), "Portugal");
  EXPECT_EQ(draft.value("phoneNumber--countryPhoneCode"), "Brazil (+55)");
  EXPECT_EQ(draft.value("phoneNumber--phoneNumber"), "11987654321");
}

// Nothing but the names of its items tells what a part is for, and one job is asked for at least.
TEST_F(WorkdayTest, PartsWithNamesOfTheEmployersOwn) {
  // One link may belong in two places: in the list of web addresses and in a field that is meant
  // for LinkedIn alone. The checks below want it in both.
  profile.Basics.Links.push_back({.Label = "LinkedIn", .URL = "https://www.linkedin.com/in/ana"});
  const auto dry = apply(withoutAccount);
  ASSERT_FALSE(dry.Err) << told(dry);
  EXPECT_THAT(told(dry), HasSubstr("WhatsApp Opt-in [checkbox] = \"\" (skipped) \n")) << "that is for him to say";
  EXPECT_THAT(told(dry), Not(HasSubstr("no place")));
  const auto permit = reviewed(dry);
  const auto sent = apply(withoutAccount, &permit);
  ASSERT_FALSE(sent.Err) << told(sent);
  EXPECT_TRUE(sent.Submitted) << "the form for an account that follows is no wall";
  const auto stored = world->Employers.Applications().at(0);
  expectStored(stored, false);
  EXPECT_EQ(stored.value("webAddress.1.url"), "https://www.linkedin.com/in/ana");
  EXPECT_EQ(stored.value("socialNetworkAccounts--linkedInAccount"), "https://www.linkedin.com/in/ana");
  EXPECT_EQ(storedResume(stored), "%PDF-1.7 the first résumé");

  // What finds no place is named, and keeps nothing back.
  world->Employers.Forget();
  // Takes the part headed "Portfolio" out of the page as filling begins, so the profile's link has
  // nowhere to go. The "?." lets the script pass when the part isn't there.
  onProgress = [this](std::string_view phase) {
    if (phase != "filling" || !run) return;
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      const part = [...document.querySelectorAll('h4')].find(heading => heading.textContent === 'Portfolio');
      part?.parentElement.remove();
    })js"));
  };
  // Without any job the form still asks for one, so its required title must turn up in the result
  // as an empty field and not vanish with the part.
  profile.Experience.clear();
  const auto left = apply(withoutAccount);
  EXPECT_THAT(told(left), HasSubstr("\"https://ana.example\" has no place in this form"));
  EXPECT_THAT(told(left), HasSubstr("Work Experience 1: Job Title [text * ?] = \"\""));
}

TEST_F(WorkdayTest, SaysSoWhenTheSiteHasChanged) {
  // Expects three things of a page the flow can't read: the error for a changed site, an entry in
  // "broken" with the names that were looked for, and an early end. The 25 seconds lie below the
  // 30 that reach() allows, so the run must have stopped because the page was at rest and not
  // because its time ran out.
  const auto expectStrange = [&](std::string_view address) {
    const Time start = clock->now();
    const auto outcome = apply(address);
    ASSERT_TRUE(outcome.Err);
    EXPECT_TRUE(outcome.Err->is(adapters::ErrSiteChanged)) << told(outcome);
    EXPECT_LT(clock->now() - start, 25s) << "it doesn't wait for what won't come";
    EXPECT_THAT(broken, Contains(HasSubstr("applyFlowPage")));
  };
  expectStrange("https://acmeopen.wd5.myworkdayjobs.com/en-US/Careers/jobTasks/completed/application");
  onProgress = [&](std::string_view phase) {  // from the first step on nothing has its name any more
    if (phase != "filling") return;
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      const forget = () => document.querySelectorAll('[data-automation-id]').forEach(element => {
        element.removeAttribute('data-automation-id');
      });
      new MutationObserver(forget).observe(document, {childList: true, subtree: true});
    })js"));
  };
  expectStrange(withoutAccount);
}

TEST_F(WorkdayTest, ThePostingLeadsToAFormThatHasNotTheUsualAddress) {
  const std::string form = std::string(withoutAccount).substr(8) + "/apply/applyManually";
  world->Employers.Put(Obstacle::Closed, form, 1);
  const auto dry = apply(withoutAccount);
  EXPECT_FALSE(dry.Err) << told(dry);
  EXPECT_FALSE(dry.Fields.empty());
}

// ---- worse days ---------------------------------------------------------------------------------------------------

// Whatever an earlier visit left, in whatever language, and however the site behaves: in the end it holds what the
// profile says, and no more.
struct WorseDay {
  // Name becomes the name of the test and may hold only letters and digits. Language replaces
  // "en-US" in the address, and Mobile is how that language calls the kind of phone the site must
  // hold in the end.
  std::string_view Name, Language, Mobile;
  std::optional<Obstacle> Put;
  std::string_view Meanwhile, Script;  // what happens while this is filled in
  std::string_view Refusal;            // why nothing is sent
};
struct WorkdayOnWorseDays : WorkdayTest, testing::WithParamInterface<WorseDay> {};
// Meanwhile is the label of a field, and Script runs in the page when progress reports that field.
// An empty Refusal means that the application has to be sent in spite of the trouble; otherwise it
// is a text the result must contain, and nothing may be sent.
const WorseDay worseDays[] = {
    {"OldThingsStay", "en-US", "Mobile", Obstacle::KeepsOld, "", "",
     "an older file could not be deleted: resume.pdf\n"},
    {"SlowParts", "de-DE", "Mobil", Obstacle::SlowParts, "", "", ""},
    {"TheSessionEnds", "es-ES", "Móvil", Obstacle::EndedSession, "", "", ""},
    {"APageLoadsAnew", "fr-FR", "Portable", {}, "Why do you want to work here?", "() => { location.reload() }", ""},
    {"TheResumeIsReadForLong",
     "en-GB",
     "Mobile",
     {},
     "Type to Add Skills",
     "() => { document.querySelector('[data-automation-id=add-button]').click() }",
     ""},
    {"NoPlaceForTheResume",
     "en-US",
     "Mobile",
     {},
     "City",
     "() => { setInterval(() => document.querySelector("
     "'[data-automation-id=attachments-FileUpload]')?.parentElement.remove(), 20) }",
     "Resume/CV [file * ?] = \"\" (skipped) it did not show this time"}};
INSTANTIATE_TEST_SUITE_P(Each, WorkdayOnWorseDays, testing::ValuesIn(worseDays),
                         [](const auto& day) { return std::string(day.param.Name); });

// Fills a draft from an older profile, then submits with the present one under the day's trouble,
// and compares all that the site holds. Anything of the old profile that survives shows up as a
// difference.
TEST_P(WorkdayOnWorseDays, TheSiteHoldsTheProfile) {
  const profile::Profile now = profile;
  profile::Profile then = profile;
  then.Basics.Phone = "+351 912 345 678";
  then.Basics.Location = "Lisbon, Portugal";
  then.Basics.Links = {{.URL = "https://old.example"}, {.URL = "https://ana.example"}};
  then.Answers.push_back({.Key = profile::QuestionKey("Address Line 1"), .Text = "Rua Velha 1"});
  // The list is built from copies before it replaces the old one, so the entries 1 and 0 in it are
  // still Initech and Globex. The old draft thus has Umbrella, Initech, Globex where the present
  // profile has Globex, Initech: one job too many, and another order.
  then.Experience = {{.Company = "Umbrella",
                      .Title = "Trainee",
                      .Location = "Raccoon City",
                      .Start = "2016-01",
                      .Current = true,
                      .Highlights = {"Carried samples"}},
                     then.Experience[1],
                     then.Experience[0]};
  // Initech is second in both profiles, so its part of the form may well be used again. The
  // present profile has no location or highlights for it, and these two must be cleared and not
  // just left alone.
  then.Experience[1].Location = "Hamburg";
  then.Experience[1].Highlights = {"Wrote the reports"};
  then.Education.push_back({.School = "Escola Técnica", .Degree = "High School", .Start = "2009", .End = "2012"});
  then.Skills = {"Excel", "PostgreSQL"};

  const auto& [name, language, mobile, obstacle, meanwhile, script, refusal] = GetParam();
  const std::string address = text::replaceAll(english, "en-US", language);
  resume("of another job");
  profile = then;
  ASSERT_TRUE(setUpAccount(address));
  const auto before = apply(address);
  ASSERT_FALSE(before.Err) << told(before);
  // Makes sure that the old line really is in the draft. Without this, finding it empty in the end
  // would prove nothing.
  ASSERT_EQ(world->Employers.Drafts().at(0).value("address--addressLine1"), "Rua Velha 1");

  profile = now;
  resume("of this job");
  // The session ends once, as fill() begins anew after an interruption but gives up at its third
  // visit. The other obstacles stay for the whole run.
  if (obstacle) world->Employers.Put(*obstacle, "*", obstacle == Obstacle::EndedSession ? 1 : INT_MAX);
  // Parts that are drawn late come by the browser's own time, so the run has to wait by real time
  // as well.
  if (obstacle == Obstacle::SlowParts) clock = &Clock::system();
  bool happened = meanwhile.empty();
  onProgress = [&](std::string_view) {
    // The script runs once only. After a reload the same field is filled again, and a script that
    // reloaded the page each time would use up all visits. Where nothing is to happen, the flag is
    // true from the start.
    if (happened || progress.back() != fmt::format("filling: {}", meanwhile)) return;
    happened = true;
    EXPECT_TRUE(run->Tab.Call(run->Life, script));
  };
  const auto permit = reviewed(before);
  const auto sent = apply(address, &permit);
  EXPECT_TRUE(happened);
  if (!refusal.empty()) {
    // A refused submit still has saved steps, so the draft is checked too: it must not mix the old
    // job's details with the new profile although nothing was sent.
    ASSERT_TRUE(sent.Err && sent.Err->is(adapters::ErrRequiredFieldsUnfilled)) << told(sent);
    EXPECT_THAT(told(sent), HasSubstr(refusal));
    EXPECT_THAT(world->Employers.Applications(), IsEmpty());
    const auto draft = world->Employers.Drafts().at(0);
    EXPECT_EQ(draft.value("workExperience.1.location"), "") << "Hamburg was another job's";
    EXPECT_EQ(draft.value("workExperience.1.roleDescription"), "");
    return;
  }
  ASSERT_FALSE(sent.Err) << told(sent);
  ASSERT_THAT(world->Employers.Applications(), SizeIs(1));
  const auto stored = world->Employers.Applications()[0];
  EXPECT_EQ(storedResume(stored), "%PDF-1.7 of this job");
  // The whole map is compared, so a field that is stored but not listed here fails the test just
  // as a wrong value does. That is how leftovers in places nobody thought of are found.
  const std::map<std::string, std::string> expected{
      {"source--source", "Careers Page"},
      {"previousWorker--candidateIsPreviousWorker", "false"},
      {"country--country", "Brazil"},
      {"name--legalName--firstName", "Ana Maria"},
      {"name--legalName--lastName", "Souza"},
      {"address--addressLine1", ""},
      {"address--city", "São Paulo"},
      {"address--countryRegion", "São Paulo"},
      {"address--postalCode", ""},
      {"phoneNumber--phoneType", std::string(mobile)},
      {"phoneNumber--countryPhoneCode", "Brazil (+55)"},
      {"phoneNumber--phoneNumber", "11987654321"},
      {"phoneNumber--phone-sms-opt-in", ""},
      {"phoneNumber--phone-whatsapp-opt-in", ""},
      {"workExperience.0.jobTitle", "Backend Engineer"},
      {"workExperience.0.companyName", "Globex"},
      {"workExperience.0.location", "São Paulo"},
      {"workExperience.0.currentlyWorkHere", "true"},
      {"workExperience.0.startDate", "03/2021"},
      {"workExperience.0.roleDescription", "• Built the payments service\n• Led four people"},
      {"workExperience.1.jobTitle", "Developer"},
      {"workExperience.1.companyName", "Initech"},
      {"workExperience.1.location", ""},
      {"workExperience.1.currentlyWorkHere", ""},
      {"workExperience.1.startDate", "01/2018"},
      {"workExperience.1.endDate", "02/2021"},
      {"workExperience.1.roleDescription", ""},
      {"education.0.schoolName", "Universidade de São Paulo"},
      {"education.0.degree", "Bachelor's"},
      {"education.0.fieldOfStudy", "Computer Science"},
      {"education.0.gradeAverage", ""},
      {"webAddress.0.url", "https://ana.example"},
      {"primaryQuestionnaire--1a2b3c4d5e6f0001", "Yes"},
      {"primaryQuestionnaire--1a2b3c4d5e6f0002", "No"},
      {"primaryQuestionnaire--1a2b3c4d5e6f0003", "Yes"},
      {"primaryQuestionnaire--1a2b3c4d5e6f0004", "I like well-made tools."},
      {"termsAndConditions--acceptTermsAndAgreements", "true"},
      {"selfIdentifiedDisabilityData--disabilityForm", language == "es-ES" ? "Español" : "English"},
      {"selfIdentifiedDisabilityData--name", "Ana Maria Souza"},
      {"selfIdentifiedDisabilityData--disabilityStatus", "I do not want to answer"}};
  std::map<std::string, std::string> held = valuesOf({stored});
  // These entries are taken out before the comparison because they don't follow from the profile
  // alone. The skills are compared by themselves below, without regard to order, and splitList
  // drops the repeated ones.
  std::erase_if(held, [](const auto& field) { return field.first.starts_with("personalInfo"); });  // of the country
  held.erase("selfIdentifiedDisabilityData--dateSignedOn");                                        // today
  held.erase("skills--skills");  // stands several times
  EXPECT_EQ(held, expected) << told(sent);
  EXPECT_THAT(splitList(stored.value("skills--skills")), testing::UnorderedElementsAre("C++", "PostgreSQL"));
}

// The answer is gone from the profile, but the draft still has its text. The dry run leaves it
// there and lists it with the mark "(site)", so the user can tell it from what his profile filled
// in.
TEST_F(WorkdayTest, TheUserSeesWhatADraftKeeps) {
  profile.Answers.push_back({.Key = profile::QuestionKey("Address Line 1"), .Text = "Rua Augusta 1"});
  ASSERT_FALSE(apply(withoutAccount).Err);
  profile.Answers.pop_back();
  const auto dry = apply(withoutAccount);
  EXPECT_THAT(told(dry), HasSubstr("Address Line 1 [text] = \"Rua Augusta 1\" (site)"));
  EXPECT_EQ(world->Employers.Drafts().at(0).value("address--addressLine1"), "Rua Augusta 1");
}

// ---- what stands in the way ---------------------------------------------------------------------------------------

// Workday leads the employer to the account's address, and no form can change that.
TEST_F(WorkdayTest, ACorrectedAddressGetsAnAccountOfItsOwn) {
  // The address is part of the key under which a password is kept. With a new one the run finds no
  // password, and a dry run asks for an account although the old one still exists.
  ASSERT_TRUE(setUpAccount(english));
  profile.Basics.Email = "ana@souza.example";
  const auto dry = apply(english);
  ASSERT_TRUE(dry.Err) << told(dry);
  EXPECT_TRUE(dry.Err->is(ErrWorkdayNeedsAccount)) << told(dry);
  ASSERT_TRUE(setUpAccount(english));
  EXPECT_TRUE(keyring->Kept.contains("workday:acme:ana@souza.example"));
}

TEST_F(WorkdayTest, EveryWallOfTheAccountHasItsSentence) {
  const std::string key = accountKey("acme", profile.Basics.Email);
  const auto outcomeOf = [&](const Result<void>& done) {
    return done ? "none" : std::string(adapters::KindOf(done.error()));
  };
  // Both languages go through the same walls, because the flow tells several of them by the words
  // on the page. The steps within a round build on each other: the account made at the first wall
  // is the one that is verified, locked out and found again later.
  for (const auto& [language, address] : {std::pair(i18n::English, english), std::pair(i18n::Portuguese, portuguese)}) {
    SCOPED_TRACE(language);
    i18n::Set(language);
    world->Employers.Forget();
    keyring->Kept.clear();
    EXPECT_EQ(adapters::KindOf(*apply(address).Err), "needs_account");

    world->Employers.Put(Obstacle::EmailedCode);
    EXPECT_EQ(outcomeOf(setUpAccount(address)), "verify_email");
    EXPECT_TRUE(keyring->Kept.contains(key)) << "the account exists";
    // The second try finds the kept password and meets the same wall. It must not report an
    // account that exists already, which would send the user looking for a password he never
    // chose.
    EXPECT_EQ(outcomeOf(setUpAccount(address)), "verify_email");
    const auto tab = world->Browser->NewTab(Context()).value();
    ASSERT_TRUE(tab.Navigate(Context(), world->Employers.Mails().at(0).Link));
    ASSERT_TRUE(tab.Close(Context()));
    EXPECT_EQ(outcomeOf(setUpAccount(address)), "none");

    signOut();
    // Puts a wrong password into the keyring and keeps the right one for the sign-in by hand
    // further down. The wrong one has to stay after the failure: a refused sign-in is no reason to
    // throw a password away.
    const std::string password = std::exchange(keyring->Kept[key], "Some other password 1");
    const auto wrong = setUpAccount(address);
    EXPECT_EQ(outcomeOf(wrong), "sign_in_failed");
    EXPECT_TRUE(wrong.error().is(ErrWorkdaySignInFailed));
    EXPECT_TRUE(keyring->Kept.contains(key));

    // He signs in himself, with the password that he has chosen anew.
    const auto own = world->Browser->NewTab(Context()).value();
    ASSERT_TRUE(own.Navigate(Context(), address));
    ASSERT_TRUE(own.WaitLoad(Context()));
    // Sends the sign-in from the page itself, so the browser gets the session. The path
    // "/en-US/Careers/job/Lisbon/Engineer_R-1" becomes "/en-US/Careers/login". The set-up then
    // succeeds through that session, though the keyring still has the wrong password.
    ASSERT_TRUE(own.Call(Context(),
                         "(email, password) => standIn.send(location.pathname.replace(/\\/job\\/.*/, '/login'), "
                         "{email, password})",
                         profile.Basics.Email, password));
    ASSERT_TRUE(own.Close(Context()));
    EXPECT_EQ(outcomeOf(setUpAccount(address)), "none");

    signOut();
    // The site knows the account but the keyring doesn't. A new password can't open it, so none
    // may be left in the keyring, where a later run would take it for the right one.
    keyring->Kept.clear();
    const auto known = setUpAccount(address);
    EXPECT_EQ(outcomeOf(known), "account_exists");
    EXPECT_THAT(known.error().text(), HasSubstr("ana@example.com"));
    EXPECT_THAT(keyring->Kept, IsEmpty());

    secrets = nullptr;
    EXPECT_THAT(setUpAccount(address).error().text(), HasSubstr("Workday")) << "nowhere to keep a password";
    secrets = keyring;
  }
}

// Moves the tab to another employer after the run has begun and expects that nothing is sent at
// all. The two hosts differ only in "acme" and "acmetwo", so comparing beginnings or the common
// domain wouldn't tell them apart.
TEST_F(WorkdayTest, APasswordGoesToItsOwnEmployerOnly) {
  keyring->Kept[accountKey("acme", profile.Basics.Email)] = "Correct-horse-1";
  // This password was never put in through Set(), so it is entered by hand for the check in
  // TearDown() to cover it.
  keyring->Ever = {"Correct-horse-1"};
  userLooksOn = true;  // nobody else's page loads otherwise
  onProgress = [this](std::string_view phase) {
    if (phase != "opening" || !run) return;
    EXPECT_TRUE(run->Tab.Navigate(run->Life,
                                  "https://acmetwo.wd5.myworkdayjobs.com/en-US/Careers/job/Lisbon/Engineer_R-1/"
                                  "apply/applyManually"));
    EXPECT_TRUE(run->Tab.WaitLoad(run->Life));
  };
  const auto outcome = apply(english);
  ASSERT_TRUE(outcome.Err);
  EXPECT_TRUE(outcome.Err->is(adapters::ErrRecipeNotAuthorized)) << told(outcome);
  EXPECT_THAT(world->Employers.Sends(), IsEmpty());
}

TEST_F(WorkdayTest, ACaptchaOrAClosedPostingIsSaid) {
  clock = &hasty;
  world->Employers.Put(Obstacle::CaptchaWall, "*", 1);
  EXPECT_TRUE(apply(english).Err->is(adapters::ErrCaptchaWall));
  world->Employers.Forget();
  for (const auto address : {english, portuguese}) {
    world->Employers.Put(Obstacle::Closed);
    const auto closed = apply(address);
    EXPECT_TRUE(closed.Err && closed.Err->is(adapters::ErrPostingClosed)) << told(closed);
    world->Employers.Forget();
  }

  // One that comes up when the account is to be made: then there is none, and no password for it.
  onProgress = [this](std::string_view phase) {
    if (phase != "opening" || !run) return;
    // The replaced fetch shows the captcha and returns a promise that never settles. A run that
    // only waited for the answer would learn nothing; it has to look at the page meanwhile.
    EXPECT_TRUE(run->Tab.Call(run->Life, R"js(() => {
      window.fetch = () => {
        const frame = document.createElement('iframe');
        frame.title = 'reCAPTCHA';
        document.body.append(frame);
        return new Promise(() => {});
      };
    })js"));
  };
  const auto made = setUpAccount(english);
  ASSERT_FALSE(made);
  EXPECT_TRUE(made.error().is(adapters::ErrCaptchaWall)) << made.error().text();
  // One password was put in before the request went out, and Kept is empty again afterwards: since
  // no account came of it, it had to be removed.
  EXPECT_THAT(keyring->Ever, SizeIs(1));
  EXPECT_THAT(keyring->Kept, IsEmpty());
}

// ---- pieces -------------------------------------------------------------------------------------------------------

TEST(Workday, LetsItsOwnSavesPass) {
  const auto patterns = wdSteps("https://acme.wd5.myworkdayjobs.com", "acme", "External");
  ASSERT_TRUE(patterns);
  // The patterns are tried against method, blank and address in one text. "~" stands for the
  // employer's origin to keep the lists below short.
  const auto passes = [&](std::string_view request) {
    return std::ranges::any_of(*patterns, [&](const auto& pattern) {
      return Pattern(pattern).matches(text::replaceAll(request, "~", "https://acme.wd5.myworkdayjobs.com"));
    });
  };
  for (const auto request : {"PUT ~/wday/cxs/acme/External/jobs/x", "POST ~/wday/calypso/cxs/apply/acme/External/x?a=b",
                             "POST ~/External/login", "POST ~/en-US/External/register",
                             "POST ~/wday/cxs/acme/jobapplication/1/termslockmoment"})
    EXPECT_TRUE(passes(request)) << request;
  // Each request misses in one respect: the method, the employer, the site, the host or the rest
  // of the path. "acmeXwd5" would match if the dots of the origin were put into the pattern
  // unescaped, as a dot there fits any character.
  for (const auto request : {"GET ~/wday/cxs/acme/External/jobs/x", "PUT ~/wday/cxs/globex/External/jobs/x",
                             "PUT ~/wday/cxs/acme/Other/x", "POST ~/Other/login",
                             "POST https://acmeXwd5.myworkdayjobs.com/External/login", "PUT ~/wday/cxs/acme/External/"})
    EXPECT_FALSE(passes(request)) << request;
  // A site with this name can't be told from the fixed "jobapplication" in Workday's own
  // addresses, so the call fails and names both parts instead of returning patterns.
  EXPECT_EQ(wdSteps("https://x.test", "acme", "JobApplication").error().text(),
            R"(workday: no tenant or site for the step saves ("acme", "JobApplication"))");
}

TEST(Workday, ReadsWhatBelongsToAnEmployer) {
  const auto at = [](std::string_view address) { return siteAt(Url::parse(address).value()); };
  for (const auto address :
       {shared, english, std::string_view("https://wd5.myworkdaysite.com/pt-BR/recruiting/acme/X/job")})
    EXPECT_EQ(at(address).Tenant, "acme") << address;
  EXPECT_EQ(at(shared).Site, "External");
  EXPECT_EQ(at(english).Site, "Careers");
  // The page must agree in scheme, host and employer. On the shared host the employer is the
  // deciding part: globex has the same host as acme and must not get its password.
  const std::pair<std::string_view, bool> pages[] = {
      {"https://wd5.myworkdaysite.com/recruiting/acme/External/login", true},
      {"https://wd5.myworkdaysite.com/recruiting/globex/External/login", false},
      {"http://wd5.myworkdaysite.com/recruiting/acme/External/login", false},
      {"https://wd3.myworkdaysite.com/recruiting/acme/External/login", false},
      {"https://acme.example/recruiting/acme/External/login", false}};
  for (const auto& [page, own] : pages) EXPECT_EQ(isOwnPage(at(shared), page), own) << page;
  // Even a page with the very same address is refused when the host is not one of Workday's,
  // however much its path looks like one.
  EXPECT_FALSE(
      isOwnPage(at("https://acme.example/recruiting/acme/X/job"), "https://acme.example/recruiting/acme/X/job"));
}

TEST(Workday, KnowsTheAddressOfAForm) {
  const auto form = [](std::string_view address) {
    const auto found = formOf(Url::parse(address).value());
    return found ? found->text() : "";
  };
  // The addition goes behind the path and before the query, which is kept. An address that already
  // ends in "/apply" and one without a posting have no form address, so reach() stays on the page
  // it has.
  EXPECT_EQ(form(fmt::format("{}?x=1", english)), fmt::format("{}/apply/applyManually?x=1", english));
  EXPECT_EQ(form(shared), fmt::format("{}/apply/applyManually", shared));
  EXPECT_EQ(form(fmt::format("{}/apply", english)), "");
  EXPECT_EQ(form("https://acme.wd5.myworkdayjobs.com/en-US/Careers"), "");
}

TEST(Workday, UnderstandsItsLanguages) {
  struct Case {
    std::string_view pattern, text;
    bool fits;
  };
  // The pairs lie close together on purpose. "Ihre Bewerbung wurde noch nicht eingereicht" fails
  // because the pattern allows only "erfolgreich" between "wurde" and "eingereicht", and
  // "Verifique a senha" because the account or the address must follow the verb.
  const Case cases[] = {{words::VerifyEmail, "We sent you an email. Please verify your account.", true},
                        {words::VerifyEmail, "Confirme seu endereço de e-mail para continuar.", true},
                        {words::VerifyEmail, "Usuário ou senha inválidos. Verifique a senha e tente de novo.", false},
                        {words::AccountExists, "Já existe uma conta com este endereço de e-mail.", true},
                        {words::AccountExists, "A senha precisa de 8 caracteres.", false},
                        {words::Received, "Sua candidatura foi enviada.", true},
                        {words::Received, "Sua candidatura foi salva como rascunho.", false},
                        {words::Received, "Your application has been saved.", false},
                        {words::Submit, "Salvar e continuar", false},
                        {words::Submit, "Absenden", true},
                        {words::Submit, "Speichern und fortfahren", false},
                        {words::Received, "Ihre Bewerbung wurde erfolgreich eingereicht.", true},
                        {words::Received, "Ihre Bewerbung wurde noch nicht eingereicht.", false},
                        {words::Received, "Votre candidature a été envoyée.", true},
                        {words::VerifyEmail, "Bitte bestätigen Sie Ihre E-Mail-Adresse.", true},
                        {words::VerifyEmail, "Verifique su contraseña.", false},
                        {words::AccountExists, "Ya existe una cuenta con este correo.", true}};
  for (const auto& [pattern, text, fits] : cases) EXPECT_EQ(Pattern(pattern).matches(text), fits) << text;
}

TEST(Workday, TakesListsAndPasswordsApart) {
  // The second "a" is dropped, and the comma followed by a line end yields no empty piece. The
  // order of first appearance stays.
  EXPECT_THAT(splitList("a; b, a,\nc"), ElementsAre("a", "b", "c"));
  // Case and surrounding blanks don't count, so an email typed a little differently later still
  // finds its password.
  EXPECT_EQ(accountKey("Acme", " Ana@Example.com "), "workday:acme:ana@example.com");
  EXPECT_EQ(stepName("", "applyFlowMyExpPage"), "My Exp");
  // The passwords are random, so one sample would prove little. Each must have 20 characters with
  // all four kinds among them, and none that is easily misread, such as l and 1 or O and 0.
  for (int i = 0; i < 100; ++i) {
    const std::string password = newPassword();
    EXPECT_EQ(password.size(), 20u);
    for (const auto kind : {"[a-z]", "[A-Z]", "[2-9]", "[!@#$%*_-]"}) EXPECT_TRUE(Pattern(kind).matches(password));
    EXPECT_FALSE(Pattern("[lIO01]").matches(password));
  }
}

}  // namespace
}  // namespace quillon::flows::workday
