/*
 * Runs the LinkedIn assistance against a fake browser, a stored state and a clock that the tests
 * move by hand. A test sets a hook such as OnDo, which decides how the browser ends a step, then
 * opens the step, waits for it and looks at its phase, the stored records and the tasks in `done`.
 * Moving the clock gets a test past the waiting times between steps, and restart() shows what
 * survives in the store; tests that go on with steps set their hook again after it. The last tests
 * need no browser and check plain functions on suggestions and profiles.
 */
#include "assist/test_linked_in.h"
#include "store/profile_records.h"

namespace quillon::assist {
namespace {

using linkedin::Outcome;
using linkedin::Progress;
using linkedin::Task;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

const std::string rita = "https://www.linkedin.com/in/rita-campos";

struct AssistTest : testing::Test, TestLinkedIn {
  // The browser ends every step so.
  void steps(Outcome outcome) {
    // The outcome is captured by value, because the hook runs after steps() has returned. The task
    // is noted first, so done.back() tells what the browser was asked to type.
    browser->OnDo = [this, outcome](const Context&, const Task& task, const Progress&) {
      done.push_back(task);
      return Result<Outcome>(outcome);
    };
  }
  // Gives 0 when drafting fails, after marking the test as failed. Without an argument every draft
  // goes to the same address.
  int64_t draft(std::string url = rita) {
    const auto drafted = linkedIn->Outreach.DraftOutreach({"Rita Campos", "Talent Partner", "Acme", std::move(url)});
    EXPECT_OK(drafted);
    return drafted ? drafted->ID : 0;
  }
  // Returns either the text of the refusal or the phase in which the step ended, so that a test
  // can compare both with one string. The step runs in the background, hence the wait before its
  // phase is read.
  std::string invited(int64_t id, bool bare = false) {
    const auto opened =
        bare ? linkedIn->Outreach.OpenOutreachInviteBare(id) : linkedIn->Outreach.OpenOutreachAssist(id);
    if (!opened) return opened.error().text();
    wait();
    return step().Phase;
  }
  std::vector<Task> done;
};

// ---- one step at a time -------------------------------------------------------------------------------------------

TEST_F(AssistTest, OneStepUsesTheBrowserAndTheUserMayStopIt) {
  // Atomic, because the hook sets it on another thread than the one that waits for it.
  std::atomic<bool> begun = false;
  browser->OnDo = [&](const Context& context, const Task&, const Progress& progress) -> Result<Outcome> {
    progress("fallback", "https://www.linkedin.com/in/me");
    begun = true;
    // Stopping the step cancels the context, which ends the sleep with an error. Without the stop,
    // the step would end as submitted after 60 seconds.
    TRY(context.sleep(60s));
    return Outcome{.Kind = "submitted"};
  };
  // Called again below to show two different refusals: first while a step is open, later while
  // LinkedIn is being read.
  const auto item = [&] { return linkedIn->Suggestions.FillLinkedInProfileItem("location", {}); };
  ASSERT_OK(item());
  ASSERT_TRUE(becomes([&] { return begun.load(); }));
  EXPECT_THAT(item().error().text(), HasSubstr("a LinkedIn step is already open"));
  // The window can't be closed while a step is using it.
  EXPECT_FALSE(linkedIn->Steps.CloseWindow());
  EXPECT_EQ(clipboard, "Lisbon");
  EXPECT_TRUE(step().Copied && step().Active);

  linkedIn->Steps.StopLinkedInAssist();
  wait();
  EXPECT_EQ(step().Phase, "stopped");
  EXPECT_EQ(program.events.last("linkedin:assist")["step"]["active"].boolean(), false);
  // A stopped step must not mark its item as done.
  EXPECT_THAT(*linkedIn->Suggestions.ProfileItemsDone(), IsEmpty());

  // The variable holds the turn until the test ends, so the next attempt finds it taken.
  const auto reading = busy.tryTake();
  EXPECT_THAT(item().error().text(), HasSubstr("LinkedIn is being read right now"));
}

TEST_F(AssistTest, AFaultOfTheProgramEndsTheStep) {
  // The exception must end in a message and an inactive step. If the step stayed active, every
  // later one would be refused as already open.
  browser->OnDo = [](const Context&, const Task&, const Progress&) -> Result<Outcome> {
    throw std::runtime_error("x");
  };
  ASSERT_OK(linkedIn->Suggestions.FillLinkedInProfileItem("location", {}));
  wait();
  EXPECT_THAT(step().Message, HasSubstr("internal error"));
  EXPECT_FALSE(step().Active);
}

// ---- warnings -----------------------------------------------------------------------------------------------------

TEST_F(AssistTest, EachWarningPausesWhatItShouldAlsoAfterARestart) {
  struct Case {
    std::string kind;
    bool weekly;
    // Right after it, once cleared: notes, bare invitations, the program's own work. Then again when the day is over.
    std::string cleared, nextDay;
    bool clearable;
  };
  // A limit pauses everything for a day; if it is weekly, notes and bare invitations stay paused
  // after that and only the program's own work may go on. A used up quota of notes stops nothing
  // but notes, yet for longer than a day. The last three kinds pause nothing once cleared.
  for (const Case& one :
       {Case{"captcha", false, "notes bare auto", "", true}, Case{"checkpoint", false, "notes bare auto", "", true},
        Case{"restricted", false, "notes bare auto", "", false}, Case{"limit", false, "notes bare auto", "", false},
        Case{"limit", true, "notes bare auto", "notes bare", false}, Case{"note_quota", false, "notes", "notes", true},
        Case{"odd", false, "", "", true}, Case{"email", false, "", "", true},
        Case{"signed_out", false, "", "", true}}) {
    SCOPED_TRACE(one.kind);
    // Each case begins without the warning of the one before, and the clock is set back at the end
    // of the loop for the same reason.
    ASSERT_OK(store.Set("linkedin.assist.blocked", ""));
    const Time then = clock.now();
    steps({.Kind = "blocked", .Block = one.kind, .Weekly = one.weekly});
    ASSERT_OK(linkedIn->Suggestions.FillLinkedInProfileItem("location", {}));
    wait();
    EXPECT_EQ(step().Phase, "blocked");
    EXPECT_THAT(step().Message, HasSubstr("LinkedIn"));
    // From here on the pause can only come from the store.
    restart();

    // Lists what is paused at the clock's present time, for example "notes bare", or nothing when
    // no warning is in force.
    const auto paused = [&] {
      const auto block = *linkedIn->Warnings.InForce();
      std::vector<std::string> what;
      if (block && block->pausesNotes(clock.now())) what.push_back("notes");
      if (block && block->pausesBareInvites(clock.now())) what.push_back("bare");
      if (block && block->pausesAutomation(clock.now())) what.push_back("auto");
      return text::join(what, " ");
    };
    const bool concernsOnePage = one.kind == "email" || one.kind == "signed_out";
    // Before anything is cleared, only these three kinds let work go on. Even the unknown kind
    // "odd" has to be acknowledged first.
    EXPECT_EQ(linkedIn->Warnings.CheckCleared().has_value(), concernsOnePage || one.kind == "note_quota");
    const auto cleared = linkedIn->Steps.ClearLinkedInAssist();
    EXPECT_EQ(cleared.has_value(), one.clearable);
    // These warnings don't give way to the user's word before the next day. The test acknowledges
    // them in the store itself, so that the pauses below are compared under the same condition as
    // for the others.
    if (!cleared) {
      EXPECT_THAT(cleared.error().text(), HasSubstr("tomorrow at 12:00"));
      AssistBlock block;
      ASSERT_TRUE(*store.GetJSON("linkedin.assist.blocked", block));
      block.Acknowledged = true;
      ASSERT_OK(store.SetJSON("linkedin.assist.blocked", block));
    }
    EXPECT_EQ(paused(), one.cleared);
    // One minute more than a day, so that a pause of exactly 24 hours is over.
    clock.advance(24h + 1min);
    EXPECT_EQ(paused(), one.nextDay);
    clock.set(then);
  }
}

// The three warnings come together in one record. Its kind is that of the last, the captcha, but
// Until still reaches to 1 April because of the quota of notes, and the restriction keeps it from
// being cleared, which a captcha alone would allow.
TEST_F(AssistTest, ANewWarningTakesNoPauseBack) {
  linkedIn->Warnings.Record("note_quota", false);
  linkedIn->Warnings.Record("restricted", false);
  linkedIn->Warnings.Record("captcha", false);
  const auto block = *linkedIn->Warnings.InForce();
  ASSERT_TRUE(block);
  EXPECT_EQ(block->Kind, "captcha");
  EXPECT_EQ(*block->Until, Time::fromLocal(2026, 4, 1));
  EXPECT_TRUE(block->ResumeAt && !block->Acknowledged);
  EXPECT_FALSE(linkedIn->Warnings.Clear());
}

TEST_F(AssistTest, TimesReadAsPeopleSayThem) {
  // Half an hour before midnight, so that the calendar day decides and not the hours between:
  // 00:05 is only 35 minutes away and is still "tomorrow". A day further off gets its weekday and
  // date.
  const Time now = Time::fromLocal(2026, 3, 3, 23, 30);
  EXPECT_EQ(WhenWord(Time::fromLocal(2026, 3, 3, 23, 59), now), "today at 23:59");
  EXPECT_EQ(WhenWord(Time::fromLocal(2026, 3, 4, 0, 5), now), "tomorrow at 00:05");
  EXPECT_EQ(WhenWord(Time::fromLocal(2026, 3, 10, 9, 7), now), "Tue, Mar 10 at 09:07");
}

// ---- writing to people --------------------------------------------------------------------------------------------

TEST_F(AssistTest, InvitationsKeepTheirPace) {
  steps({.Kind = "submitted"});
  const int64_t first = draft(), second = draft();
  EXPECT_EQ(invited(first), "sent");
  EXPECT_EQ(done.back().Text, "Hello Rita");
  EXPECT_EQ(invited(first), "this note is already marked sent");
  // After 10 seconds 35 are left, so the pause between two invitations is 45 seconds. The restart
  // doesn't move the clock, and the same 35 show that the time of the last one is stored.
  clock.advance(10s);
  EXPECT_EQ(invited(second), "wait 35 more seconds before opening the next recruiter");
  restart();
  steps({.Kind = "submitted"});
  EXPECT_EQ(invited(second), "wait 35 more seconds before opening the next recruiter");

  // The first invitation has used up this budget of 1. The clock goes past the 45 seconds, so that
  // the budget and not the pace refuses the next note.
  ASSERT_OK(linkedIn->Steps.SetLinkedInNoteBudget(1));
  clock.advance(1min);
  EXPECT_THAT(invited(second), HasSubstr("you've used this month's 1 of 1 invitation notes"));
  // A bare invitation needs no note from the budget, so the month's count stays at 1.
  EXPECT_EQ(invited(second, true), "sent");
  EXPECT_TRUE(store.OutreachDraft(second)->WithoutNote);
  EXPECT_EQ(linkedIn->Steps.GetLinkedInAssist()->NotesMonth, 1);

  // Back among the drafts and sent with its note after all, it counts as a note.
  ASSERT_OK(linkedIn->Outreach.SetOutreachStatus(second, "drafted"));
  ASSERT_OK(linkedIn->Steps.SetLinkedInNoteBudget(5));
  clock.advance(1min);
  EXPECT_EQ(invited(second), "sent");
  EXPECT_EQ(linkedIn->Steps.GetLinkedInAssist()->NotesMonth, 2);

  // Begins at 2 because two drafts have gone out; the second counts once although it was sent
  // twice. Thirteen more make 15, the most for one day.
  for (int sent = 2; sent < 15; ++sent) {
    clock.advance(1min);
    EXPECT_EQ(invited(draft(), true), "sent");
  }
  clock.advance(1min);
  // The limit of the day also holds for an invitation without a note.
  EXPECT_THAT(invited(draft(), true), HasSubstr("you've sent 15 notes today"));
}

TEST_F(AssistTest, OnlyLinkedInAddressesAreOpened) {
  // Each address fails for its own reason: no encryption, a port, a user name, a foreign host that
  // begins like LinkedIn's, another subdomain, a backslash, or no address at all.
  for (const char* address :
       {"http://www.linkedin.com/in/x", "https://www.linkedin.com:8/in/x", "https://me@linkedin.com/in/x",
        "https://linkedin.com.example.com/in/x", "https://br.linkedin.com/in/x", "https://www.linkedin.com\\in", "x"})
    EXPECT_FALSE(CheckLinkedInURL(address)) << address;
  // Upper and lower case make no difference in the scheme and the host.
  EXPECT_OK(CheckLinkedInURL("HTTPS://WWW.LinkedIn.com/in/x"));
  // A draft may be made without an address, but its invitation can't be opened.
  EXPECT_EQ(invited(draft("")), "add the recruiter's LinkedIn profile address first");
}

TEST_F(AssistTest, AMessageFollowsTheAcceptance) {
  jobs::Job job = pipeline::posting("lever", "acme", "1", "Backend Engineer");
  program.put(job, store::StatusQueued, 90);
  const auto drafted = linkedIn->Outreach.DraftJobOutreach({.Name = "Rita Campos", .ProfileURL = rita}, job.ID);
  ASSERT_OK(drafted);
  // The input had neither a headline nor a company. The headline gets a general word, and the
  // company comes from the job.
  EXPECT_EQ(asked.back().Recruiter.Headline, "Recruiter");
  EXPECT_EQ(asked.back().Recruiter.Company, "acme");
  EXPECT_EQ(linkedIn->Outreach.GetJobFollowUp(job.ID)->Drafts.size(), 1u);

  steps({.Kind = "submitted"});
  EXPECT_EQ(invited(drafted->ID), "sent");
  // Goes past the pace, so that the refusal is about the missing acceptance and nothing else.
  clock.advance(1min);
  EXPECT_THAT(linkedIn->Outreach.OpenOutreachMessage(drafted->ID).error().text(), HasSubstr("once Rita Campos has"));
  // Written with capitals, unlike the address in the draft, because the comparison must ignore
  // case.
  browser->Network = linkedin::NetworkPage{"connections", {"Rita-Campos", "somebody"}};
  const auto check = linkedIn->Numbers.CheckAcceptances();
  ASSERT_OK(check);
  EXPECT_THAT(check->Accepted, ElementsAre(drafted->ID));
  EXPECT_THAT(check->Messages, ElementsAre(drafted->ID));
  ASSERT_OK(linkedIn->Outreach.OpenOutreachMessage(drafted->ID));
  wait();
  EXPECT_EQ(done.back().Text, "Thank you for connecting.");
  // A message goes out once; opening it again is refused.
  EXPECT_THAT(linkedIn->Outreach.OpenOutreachMessage(drafted->ID).error().text(), HasSubstr("already sent"));
}

TEST_F(AssistTest, WhatLinkedInDidntConfirmCountsAsSentUntilHeSaysOtherwise) {
  steps({.Kind = "submitted", .Unconfirmed = true});
  const int64_t id = draft();
  // Reads the draft from the store at each call, so that every check sees its present state.
  const auto now = [&] { return linkedIn->Outreach.ListOutreachDrafts()->front(); };
  EXPECT_EQ(invited(id), "sent");
  EXPECT_THAT(step().Message, HasSubstr("LinkedIn didn't show"));
  restart();
  // The new browser after the restart needs its hook again, and the message at the end of the test
  // depends on it too.
  steps({.Kind = "submitted", .Unconfirmed = true});
  EXPECT_TRUE(now().Unconfirmed && now().Status == "sent");
  // An invitation without confirmation counts towards the day's number like any other. Setting it
  // back to drafted takes both the count and the mark away.
  EXPECT_EQ(linkedIn->Steps.GetLinkedInAssist()->SentToday, 1);
  EXPECT_EQ(invited(id), "this note is already marked sent");
  ASSERT_OK(linkedIn->Outreach.SetOutreachStatus(id, "drafted"));
  EXPECT_FALSE(now().Unconfirmed);
  EXPECT_EQ(linkedIn->Steps.GetLinkedInAssist()->SentToday, 0);

  // A message that he sent by hand isn't offered again, and may be after all.
  ASSERT_OK(linkedIn->Outreach.SetOutreachStatus(id, "accepted"));
  ASSERT_OK(linkedIn->Outreach.UpdateOutreachMessage(id, "Thank you"));
  ASSERT_OK(linkedIn->Outreach.SetOutreachMessaged(id, true));
  EXPECT_THAT(linkedIn->Outreach.OpenOutreachMessage(id).error().text(), HasSubstr("already sent"));
  ASSERT_OK(linkedIn->Outreach.SetOutreachMessaged(id, false));
  clock.advance(1min);
  EXPECT_OK(linkedIn->Outreach.OpenOutreachMessage(id));
  wait();
  // The hook still reports no confirmation, so the message gets the same mark as the invitation
  // did.
  EXPECT_TRUE(now().MessagedAt && now().Unconfirmed);
}

// His last word holds for the step that is open: it would type the old one.
TEST_F(AssistTest, AStepEndsWhenHeDecidesOtherwise) {
  // Keeps the step open for a minute unless its context is cancelled, which leaves time for each
  // decision to end it.
  browser->OnDo = [](const Context& context, const Task&, const Progress& progress) -> Result<Outcome> {
    progress("needs_open", "");
    TRY(context.sleep(1min));
    return Outcome{.Kind = "submitted"};
  };
  auto& outreach = linkedIn->Outreach;
  // Saves the text that the draft already has. As nothing changes, the open step must go on.
  const auto same = [&](int64_t id) { return outreach.UpdateOutreachNote(id, "Hello Rita"); };
  // Each decision gets a draft of its own, since it leaves the draft changed or deleted, and a
  // minute on the clock, so that the pace doesn't refuse the step.
  for (const auto& decide : std::initializer_list<std::function<Result<void>(int64_t)>>{
           [&](int64_t id) { return outreach.UpdateOutreachNote(id, "Good morning"); },
           [&](int64_t id) { return outreach.SetOutreachStatus(id, "skipped"); },
           [&](int64_t id) { return outreach.DeleteOutreachDraft(id); }}) {
    clock.advance(1min);
    const int64_t id = draft();
    ASSERT_OK(outreach.OpenOutreachAssist(id));
    ASSERT_OK(same(id));
    EXPECT_TRUE(step().Active);
    ASSERT_OK(decide(id));
    wait();
    EXPECT_EQ(step().Phase, "stopped");
  }
}

// The former's contacts, suggestions, numbers and permissions go with him, and so does what is still being made for
// him.
TEST_F(AssistTest, AnotherPersonBeginsWithNothing) {
  const int64_t id = draft();
  steps({.Kind = "submitted"});
  EXPECT_EQ(invited(id), "sent");
  // These are set to something other than their initial values. Otherwise the checks at the end
  // couldn't tell what was forgotten from what was never there.
  ASSERT_OK(linkedIn->Steps.AllowLinkedInSaving(true));
  ASSERT_OK(linkedIn->Steps.SetLinkedInNoteBudget(40));
  ASSERT_OK(store.AddStatsSnapshot({clock.now(), 31}));
  ASSERT_OK(store.SaveLinkedInSuggestions({{.Headline = "His"}, clock.now()}));

  // Runs while the draft is being written, so the person changes between the request and its
  // answer. The finished draft must then be refused and not stored for the new person.
  onDraft = [&] {
    EXPECT_OK(store.RestoreSyncData({.AnotherPerson = true}, {}));
    (void)linkedIn->ForgetPerson();
  };
  EXPECT_THAT(linkedIn->Outreach.DraftOutreach({"Eva Stone", "Recruiter", "", ""}).error().text(),
              HasSubstr("for the person whose profile was here before"));
  onDraft = {};
  EXPECT_THAT(*linkedIn->Outreach.ListOutreachDrafts(), IsEmpty());
  EXPECT_EQ(linkedIn->Numbers.GetLinkedInStats()->Snapshots.size(), 0u);
  EXPECT_FALSE(*linkedIn->Suggestions.GetLinkedInSuggestions());
  const auto state = *linkedIn->Steps.GetLinkedInAssist();
  EXPECT_FALSE(state.Step || state.SaveAllowed || state.NextOpenAt);
  EXPECT_EQ(state.SentToday + state.SentWeek, 0);
  // Back from 40 to the number that holds without a setting.
  EXPECT_EQ(state.NoteBudget, 5);
}

// ---- reading ------------------------------------------------------------------------------------------------------

TEST_F(AssistTest, NumbersReadBeforeACaptchaAreKept) {
  browser->Numbers.Report = {.Stats = {.ProfileViews = 31, .Followers = 400}, .Missing = {"connections"}};
  // The browser returns numbers and an error together. The numbers are stored as a snapshot, and
  // the error becomes a note instead of failing the whole call.
  browser->Numbers.Err = Error::of(linkedin::NeedsYouError{.Kind = "captcha"});
  const auto stats = linkedIn->Numbers.RefreshLinkedInStats();
  ASSERT_OK(stats);
  EXPECT_EQ(stats->Snapshots.size(), 1u);
  EXPECT_THAT(stats->Note, HasSubstr("showed a captcha"));
  EXPECT_EQ(program.events.last("linkedin:background")["reason"].string(), "captcha");

  restart();
  // The captcha is remembered over the restart, and the reading is refused before the browser is
  // used, as the count of 0 shows.
  EXPECT_TRUE(linkedIn->Numbers.RefreshLinkedInStats().error().is(ErrSignInFirst));
  EXPECT_EQ(browser->Reads, 0);
  // A successful sign-in lifts the refusal.
  browser->OnSignIn = [](const Context&) { return Result<void>(); };
  const auto signedIn = linkedIn->SignIns.LinkedInSignInAgain();
  ASSERT_OK(signedIn);
  EXPECT_FALSE(signedIn->NeedsSignIn || signedIn->SigningIn);
}

TEST_F(AssistTest, ItReadsByItselfOnceADayAtMost) {
  // Every reading that takes place fails, so the test also shows that a failed attempt uses up the
  // day.
  browser->Numbers.Err = linkedin::ErrNoNumbers;
  ASSERT_OK(linkedIn->Numbers.MaybeRefreshLinkedInStats());
  EXPECT_EQ(browser->Reads, 0);  // nobody has signed in here
  const files::fs::path cookies = store.Dir() / "browser-profile/Default/Network";
  ASSERT_OK(files::makeFolders(cookies));
  ASSERT_OK(files::writeAtomic(cookies / "Cookies", "x"));
  // The cookie file and this time together stand for a sign-in in the program's own browser.
  ASSERT_OK(store.SetJSON("linkedin.signedInHere", clock.now()));
  EXPECT_THAT(linkedIn->Numbers.MaybeRefreshLinkedInStats().error().text(), HasSubstr("Copy diagnostics"));
  clock.advance(23h);
  ASSERT_OK(linkedIn->Numbers.MaybeRefreshLinkedInStats());
  // This puts the clock 7 hours before the last attempt, since 23 hours had passed. A time in the
  // future must not count as long ago, so there is still only one reading.
  clock.advance(-30h);  // the clock was set back
  ASSERT_OK(linkedIn->Numbers.MaybeRefreshLinkedInStats());
  EXPECT_EQ(browser->Reads, 1);
}

TEST_F(AssistTest, AnImportCanBeCancelledAndKeepsNothingThen) {
  // Cancels from within the reading, so that the check after it fails every time and the test
  // doesn't depend on timing.
  browser->OnScrape = [&](const Context& context) -> Result<linkedin::ProfileText> {
    linkedIn->SignIns.CancelLinkedIn();
    TRY(context.check());
    return linkedin::ProfileText{"Text", rita};
  };
  int kept = 0;
  const auto keep = [&](const profile::Profile& profile) {
    ++kept;
    EXPECT_EQ(profile.Basics.Links.back().URL, rita);
    return Result<void>();
  };
  // Cancelling is no error: the call succeeds with false and never hands over a profile. The
  // warning further down gives an error instead.
  EXPECT_FALSE(*linkedIn->SignIns.ReadProfile(keep));
  browser->OnScrape = [](const Context&) { return Result<linkedin::ProfileText>({"Text", rita}); };
  EXPECT_TRUE(*linkedIn->SignIns.ReadProfile(keep));
  EXPECT_EQ(kept, 1);
  browser->OnScrape = [](const Context&) -> Result<linkedin::ProfileText> {
    return fail(Error::of(linkedin::BlockedError{.Kind = "restricted"}));
  };
  EXPECT_FALSE(linkedIn->SignIns.ReadProfile(keep));
  // The call before has recorded the warning, so this one is refused because of the pause.
  EXPECT_THAT(linkedIn->SignIns.ReadProfile(keep).error().text(), HasSubstr("paused after LinkedIn showed a warning"));
}

// ---- finding people and jobs --------------------------------------------------------------------------------------

TEST_F(AssistTest, ACompanyIsOnlySearchedWhenItIsTheOne) {
  // Empties the list of opened pages first, so that each check sees the pages of one search only.
  const auto find = [&](FindRecruitersInput input) {
    browser->Opened.clear();
    return *linkedIn->Recruiters.LinkedInFindRecruiters(std::move(input));
  };
  browser->People = std::vector<linkedin::Person>{
      {.Name = "Rita Campos", .Headline = "Technical Recruiter at Acme", .ProfileURL = rita + "/"}};
  // Two companies have exactly this name, so none is chosen and all three hits are offered, Acmen
  // too. The spaces around the name in the search don't count.
  browser->Companies =
      std::vector<linkedin::CompanyHit>{{"Acme", "acme", ""}, {"Acme", "acme-2", ""}, {"Acmen", "a", ""}};
  auto result = find({.Company = " Acme "});
  EXPECT_FALSE(result.Company);
  EXPECT_TRUE(result.Several);
  EXPECT_EQ(result.Choices.size(), 3u);

  // Now only one name is equal, and the similar one no longer stands in the way.
  browser->Companies = std::vector<linkedin::CompanyHit>{{"Acme", "acme", ""}, {"Acmen", "a", ""}};
  // Differs from the address of the person found in upper and lower case. The draft must be
  // recognized all the same, which gives the status "drafted" below.
  draft("https://www.linkedin.com/in/RITA-campos/");
  result = find({.Company = "Acme", .Keywords = "technical  recruiter", .Region = "Brazil"});
  EXPECT_THAT(browser->Opened, ElementsAre("companies Acme", "company acme", "people 77: technical recruiter Brazil"));
  ASSERT_EQ(result.Recruiters.size(), 1u);
  EXPECT_EQ(result.Recruiters[0].Status, "drafted");
  // With a known id the search for the company is left out. Without keywords it looks for
  // "recruiter".
  result = find({.Company = "Acme", .CompanyID = "9"});
  EXPECT_THAT(browser->Opened, ElementsAre("people 9: recruiter"));

  // A warning in the middle of a search stops the next one, and what the window shows can still be read once cleared.
  browser->People = fail(Error::of(linkedin::BlockedError{.Kind = "captcha"}));
  EXPECT_THAT(linkedIn->Recruiters.LinkedInFindRecruiters({.Company = "Acme"}).error().text(), HasSubstr("a captcha"));
  ASSERT_OK(linkedIn->Steps.ClearLinkedInAssist());
  // Clearing the warning doesn't end the pause of 24 hours for searches. Reading what the window
  // already shows is allowed.
  EXPECT_THAT(linkedIn->Recruiters.LinkedInFindRecruiters({.Company = "Acme"}).error().text(),
              HasSubstr("paused for 24 hours after LinkedIn's warning, until tomorrow"));
  browser->People = std::vector<linkedin::Person>();
  EXPECT_OK(linkedIn->Recruiters.LinkedInReadRecruiters(""));
}

TEST_F(AssistTest, JobsOfASearchAreOpenedOneAfterTheOther) {
  // The list has no loaded card but seven that aren't loaded, so the user is told to scroll
  // instead of hearing that there are no jobs.
  browser->Search = linkedin::JobSearch{.NotLoaded = 7};
  EXPECT_THAT(linkedIn->FoundJobs.ImportLinkedInJobs().error().text(), HasSubstr("scroll the list"));
  browser->Search = linkedin::JobSearch{.Cards = {{.JobID = "1000001", .Title = "Backend Engineer", .Company = "Acme"},
                                                  {.JobID = "1000002", .Title = "Data Engineer", .Company = "Acme"}}};
  ASSERT_EQ(linkedIn->FoundJobs.ImportLinkedInJobs()->Added, 2);

  const auto next = [&] {
    // Three seconds are enough for the pace between two postings. The direct call further down
    // leaves the clock alone and is refused.
    clock.advance(3s);
    return linkedIn->FoundJobs.LinkedInOpenNextJob();
  };
  const std::string description = "We look for somebody who writes services in C++ and keeps them running.";
  browser->Postings["1000002"] = {.JobID = "1000002",
                                  .Title = "Data Engineer",
                                  .Company = "Acme",
                                  .Location = "Lisbon",
                                  .Description = description,
                                  .EasyApply = true};
  // One of them fails to open; the walk goes on without it, and begins anew when no other one is left.
  int failed = 0, opened = 0;
  // Only 1000002 has a posting to open. Whichever job comes first, one attempt opens it and the
  // other fails; the third finds only the failed one left, tries it again and fails once more.
  for (int i = 0; i < 3; ++i) next() ? ++opened : ++failed;
  EXPECT_EQ(opened, 1);
  EXPECT_EQ(failed, 2);
  EXPECT_EQ(*linkedIn->FoundJobs.LinkedInJobsWaiting(), 1);
  EXPECT_THAT(linkedIn->FoundJobs.LinkedInOpenNextJob().error().text(), HasSubstr("one posting at a time"));
  // The page opened for 1000001 now says that it is 1000002. Its content must not be stored under
  // the wrong job.
  browser->Postings["1000001"] = browser->Postings["1000002"];
  EXPECT_THAT(next().error().text(), HasSubstr("another posting"));

  // LinkedIn has removed the last one: it isn't asked for again.
  browser->Gone = "1000001";
  EXPECT_THAT(next().error().text(), HasSubstr("has removed this posting"));
  // A removed posting gives an error too, but it leaves the queue, while a failure to open keeps
  // the job waiting.
  EXPECT_EQ(*linkedIn->FoundJobs.LinkedInJobsWaiting(), 0);

  browser->Shown = "1000003";
  browser->Postings["1000003"] = {.URL = "https://www.linkedin.com/jobs/view/1000003/",
                                  .JobID = "1000003",
                                  .Title = "Architect",
                                  .Company = "Acme",
                                  .Description = description,
                                  .ApplyURL = "https://jobs.lever.co/acme/5ac21346-8e0c-4494-8e7a-3eb92ff77902"};
  const auto added = linkedIn->FoundJobs.AddLinkedInJob();
  ASSERT_OK(added);
  // Taken from the address where one applies, not from LinkedIn, where the posting was found.
  EXPECT_EQ(added->ATS, "lever");
  EXPECT_EQ(store.JobPoster(added->Result.Job.ID)->value().Name, "Rita Campos");
}

// ---- the user's profile -------------------------------------------------------------------------------------------

TEST_F(AssistTest, SuggestionsAreFilledInOneByOne) {
  profile::Profile read = program.profile;
  // The LinkedIn profile needs a position with an id, because an edit is later led to that
  // position by it.
  read.Experience = {{.ID = "p1", .Company = "Acme", .Title = "Engineer"}};
  ASSERT_OK(store.SaveSource(profile::SourceLinkedIn, read));
  onOptimize = [](const tasks::OptimizeLinkedInRequest& request) {
    // The headline has spaces around it and one skill is blank; the first must be trimmed and the
    // second must never be offered.
    tasks::OptimizeLinkedInResponse answer{.Headline = " Engineer who ships ", .SkillsToAdd = {"C++", " ", "SQL"}};
    answer.ExperienceEdits.push_back({.Index = 0, .Company = "Acme", .Title = "Engineer", .Description = "Built it."});
    return Result<tasks::OptimizeLinkedInResponse>(answer);
  };
  const auto suggestions = linkedIn->Suggestions.OptimizeLinkedIn();
  ASSERT_OK(suggestions);
  EXPECT_EQ(suggestions->Headline, "Engineer who ships");
  steps({.Kind = "submitted", .Via = "app"});

  // Returns the refusal, or else the text that the browser was given to type.
  const auto save = [&](const std::string& key) -> std::string {
    const auto begun = linkedIn->Suggestions.SaveLinkedInSuggestion(key);
    if (!begun) return begun.error().text();
    wait();
    return done.back().Text;
  };
  EXPECT_THAT(save("headline"), HasSubstr("isn't turned on"));
  ASSERT_OK(linkedIn->Steps.AllowLinkedInSaving(true));
  EXPECT_EQ(save("headline"), "Engineer who ships");
  // Refused because of the pace. The clock hasn't moved since the headline was saved.
  EXPECT_EQ(save("about"), "wait 60 more seconds before Quillon saves the next edit for you");
  clock.advance(1min);
  // The key "skills" saves one skill with each call, the next one that isn't added yet. The third
  // call finds none, since the blank one doesn't count.
  EXPECT_EQ(save("skills"), "C++");
  clock.advance(1min);
  EXPECT_EQ(save("skills"), "SQL");
  clock.advance(1min);
  EXPECT_EQ(save("skills"), "every suggested skill is added already");
  const std::string role = "exp:" + suggestions->ExperienceEdits[0].ExperienceID;
  EXPECT_EQ(save(role), "Built it.");
  // The edit named position 0 of the profile, and this is the id of that position.
  EXPECT_EQ(done.back().PositionID, "p1");
  // Each skill has its own mark, and "skills" joins them once all are added. Taking that one back
  // below removes the marks of the single skills as well.
  EXPECT_THAT(linkedIn->Steps.GetLinkedInAssist()->Applied,
              testing::UnorderedElementsAre("headline", "skill:C++", "skill:SQL", "skills", role));
  ASSERT_OK(linkedIn->Suggestions.SetLinkedInSuggestionApplied("skills", false));
  EXPECT_THAT(linkedIn->Steps.GetLinkedInAssist()->Applied, testing::UnorderedElementsAre("headline", role));
}

TEST(Suggestions, KeysHaveOneForm) {
  for (const std::string key : {"about", "skill:Go", "exp-0", "note-12"}) EXPECT_TRUE(ValidSuggestionKey(key)) << key;
  // A number with a leading zero is refused, since "exp-3" and "exp-03" would otherwise be two
  // marks for the same edit. Blank names and missing or negative numbers are refused too.
  for (const std::string key : {"", "skill: ", "exp-03", "note--1", "note-", "item:location", "exp:0123"})
    EXPECT_FALSE(ValidSuggestionKey(key)) << key;
}

TEST(Suggestions, TheHintNamesWhatIsLeft) {
  // The first title isn't named, because the hint lists only the others: of A and B only B is
  // left. With one title, no location and "any", only the last choice remains.
  EXPECT_EQ(OpenToWorkHint({"A", "B"}, {"L"}, "remote"),
            "Then pick the other titles (B), your locations (L), remote, and \"Recruiters only\".");
  EXPECT_EQ(OpenToWorkHint({"A"}, {}, "any"), "Then pick \"Recruiters only\".");
}

TEST(Baseline, OffersWhatLinkedInDoesNotShow) {
  profile::Profile onLinkedIn, resume, user;
  // The two spaces and the capital are meant to differ from the résumé's "built the API", which
  // must still count as shown.
  onLinkedIn.Experience = {{.Company = "Rota", .Title = "Developer", .Highlights = {"Built the  API"}},
                           {.Company = "Acme", .Title = "Engineer"}};
  resume.Experience = {{.Company = "Rota", .Title = "Developer", .Highlights = {"built the API", "Cut costs"}},
                       {.Company = "Elsewhere", .Title = "Cook", .Highlights = {"Soup"}}};
  // "Cut costs" is in the résumé too and is offered only once, from there. This source adds just
  // what is new.
  user.Experience = {{.Company = "Rota", .Title = "Developer", .Highlights = {"Cut costs", "Led three people"}}};
  const std::vector<profile::Achievement> bank{
      {.Title = "Faster", .Experience = {.Company = "Acme", .Title = "Engineer"}, .Tech = {"Go"}}, {.Title = "Alone"}};
  const Complements found =
      LinkedInComplements({{"resume", resume}, {"user", user}, {"linkedin", onLinkedIn}}, {}, bank, onLinkedIn);
  std::string seen;
  for (const auto& role : found.Roles)
    seen += fmt::format("{} {}: {}|{}\n", role.Index, role.Source, text::join(role.Highlights, ","),
                        text::join(role.Skills, ","));
  // Index 0 is Rota and 1 is Acme, in the order of the LinkedIn profile. Only the beginning is
  // compared, so the test leaves open what follows these three.
  EXPECT_THAT(seen, testing::StartsWith("0 resume: Cut costs|\n0 user: Led three people|\n1 bank: Faster"));

  // After the profile was read again, edits follow their positions, and each position takes one.
  store::LinkedInSuggestions suggestions;
  // A hash that doesn't fit the profile makes the edits look for their positions again.
  suggestions.BaselineHash = "old";
  // Both edits claim index 0, which is Rota, but name Acme. The first moves to 1, where Acme
  // stands, with case ignored; the second finds that position taken and gets -1.
  for (int i = 0; i < 2; ++i)
    suggestions.ExperienceEdits.push_back({.Index = 0, .Company = "ACME", .Title = "engineer"});
  suggestions = OnBaseline(suggestions, onLinkedIn);
  EXPECT_EQ(suggestions.ExperienceEdits[0].Index, 1);
  EXPECT_EQ(suggestions.ExperienceEdits[1].Index, -1);
}

}  // namespace
}  // namespace quillon::assist
